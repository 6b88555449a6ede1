#include "catalog_data/production_switch.h"

#include "core/json.h"

#include <stdexcept>

using namespace Qt::StringLiterals;

bool ProductionSwitch::isSeenIn(const QJsonObject& entry) const
{
    return isTrue(entry, key) == isOn;
}

QJsonObject ProductionSwitch::bodyFor(const QJsonObject& entryNow) const
{
    const QJsonValue notes = entryNow.value("notes"_L1);
    QJsonObject body{{key, isOn}, {u"notes"_s, notes.isUndefined() ? QJsonValue() : notes}}; // left out: emptied
    for (const auto& [needed, whatHappened] :
        {std::pair(u"is_enabled"_s, u"система уже выключена в другом окне или другим сотрудником"_s),
            {u"is_default"_s, u"в другом окне или другим сотрудником выбор по умолчанию уже изменён"_s}}) {
        if (needed == key)
            break;
        if (!isTrue(entryNow, needed))
            throw std::runtime_error(whatHappened.toStdString());
        body.insert(needed, true);
    }
    return body;
}
