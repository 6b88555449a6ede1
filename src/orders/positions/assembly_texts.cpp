#include "orders/positions/assembly_texts.h"

#include "core/json.h"
#include "core/numbers.h"
#include "core/text.h"
#include "orders/positions/position_texts.h"

#include <QSet>

using namespace Qt::StringLiterals;

namespace {

QSet<int> moduleQuantitiesOf(const QJsonObject& group, const ShownQuantity& shown)
{
    QSet<int> quantities;
    for (const QJsonObject& module : objectsOf(listOf(group, u"modules")))
        if (const auto quantity = moduleQuantityOf(module, shown); quantity.value_or(0) > 0)
            quantities.insert(*quantity);
    return quantities;
}

} // namespace

QString assemblyTitle(const QJsonObject& group, int displayNumber)
{
    QString name = trimmedTextOf(group, u"name");
    if (const auto dash = name.indexOf(u'—'); dash > 0) // what follows describes the whole
        name = name.left(dash).trimmed();
    return QString::number(displayNumber) + u" · "_s + (name.isEmpty() ? u"Сборка"_s : name);
}

QString moduleLabelOf(const QJsonObject& module)
{
    const QString fallback = (u"Модуль "_s + trimmedTextOf(module, u"module_index")).trimmed();
    return positionLabelOf(objectOf(module, u"item"), fallback);
}

QString connectorLabelOf(const QJsonObject& connection)
{
    const auto millimetres = [&](QStringView key, const QString& before = {}) {
        const QString size = textOf(connection, key);
        return size.isEmpty() ? QString() : before + size + u" мм"_s;
    };
    QStringList parts{textOf(connection, u"connector_name"), textOf(connection, u"connector_article"),
        millimetres(u"connector_width_mm"), millimetres(u"length_mm", u"длина "_s)};
    parts.removeAll(QString());
    return parts.isEmpty() ? u"Соединитель"_s : parts.join(u", "_s);
}

QString assemblySizesText(const QJsonObject& group)
{
    return textOr(group.value("width_mm"_L1), u"—"_s) + u" × "_s + textOr(group.value("height_mm"_L1), u"—"_s);
}

QString assemblyPartsText(const QJsonObject& group)
{
    return u"%1 мод. · %2 соед."_s.arg(listOf(group, u"modules").size()).arg(listOf(group, u"connections").size());
}

std::optional<int> moduleQuantityOf(const QJsonObject& module, const ShownQuantity& shown)
{
    if (const QJsonObject item = objectOf(module, u"item"); parseLooseInt(item.value("quantity"_L1)))
        return shown(item);
    const auto quantity = parseLooseInt(module.value("quantity"_L1));
    return quantity ? std::optional(wholeNumber(double(*quantity))) : std::nullopt;
}

std::optional<int> assemblyCommonQuantity(const QJsonObject& group, const ShownQuantity& shown)
{
    if (const auto own = parseLooseInt(group.value("quantity"_L1)); own.value_or(0) > 0)
        return wholeNumber(double(*own));
    const QSet<int> quantities = moduleQuantitiesOf(group, shown);
    return quantities.size() == 1 ? std::optional(*quantities.begin()) : std::nullopt;
}

bool assemblyHasMixedQuantities(const QJsonObject& group, const ShownQuantity& shown)
{
    return !parseLooseInt(group.value("quantity"_L1)) && moduleQuantitiesOf(group, shown).size() > 1;
}

QString assemblyQuantityLabel(const QJsonObject& group, const ShownQuantity& shown)
{
    if (const double own = numberOf(group, u"quantity"); own > 0)
        return formatNumber(own, 0, 3, false) + u" шт"_s;
    if (const auto common = assemblyCommonQuantity(group, shown))
        return QString::number(*common) + u" шт"_s;
    return assemblyHasMixedQuantities(group, shown) ? u"разное"_s : u"—"_s;
}

bool hasConfirmedPrice(const QJsonObject& group)
{
    const QString status = textOf(group, u"pricing_status");
    return !status.isEmpty() && status != "price_incomplete"_L1 && !firstOf(group, {"total_price"_L1}).isUndefined();
}

AssemblyStatus assemblyStatusLine(const QJsonObject& group)
{
    if (group.value("completion_status"_L1) == "draft"_L1)
        return {u"Черновик — не участвует в расчёте"_s, QColor(0xb2, 0x6a, 0x00)};
    if (group.value("status"_L1) == "blocked"_L1)
        return {textOr(group.value("status_reason"_L1), u"Нужна проверка"_s), QColor(0xc6, 0x28, 0x28)};
    return {hasConfirmedPrice(group) ? QString() : u"Цена не подтверждена"_s};
}
