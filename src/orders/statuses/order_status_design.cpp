#include "orders/statuses/order_status_design.h"

#include "core/replaced_words.h"
#include "core/text.h"
#include "order_data/order_status_requests.h"

#include <QColor>

#include <algorithm>

using namespace Qt::StringLiterals;

static const QString newPrefix = u"new "_s; // the server's ids hold no blank

QString newSubstatusId()
{
    static int last = 0;
    return newPrefix + QString::number(++last);
}

QList<OrderSubstatus> OrderStatusDesign::substatusesOf(const QString& stageCode) const
{
    return activeSubstatusesOf({.substatuses = substatuses}, stageCode);
}

void OrderStatusDesign::moveStage(int index, int by)
{
    const int target = index + by;
    if (target >= 0 && target < stages.size())
        stages.swapItemsAt(index, target);
}

bool OrderStatusDesign::hasSubstatus(const QString& stageCode, const QString& label, const QString& exceptId) const
{
    const QString word = normalizeStatusWord(label);
    return std::ranges::any_of(substatuses, [&](const OrderSubstatus& one) {
        return one.id != exceptId && one.systemStatus == stageCode && normalizeStatusWord(one.label) == word;
    });
}

QJsonObject OrderStatusDesign::looks() const
{
    QJsonArray looks;
    const auto add = [&looks](const QString& id, const QString& label, Argb color) {
        looks.append(QJsonObject{
            {u"id"_s, id}, {u"label"_s, label}, {u"color"_s, QColor::fromRgba(color).name(QColor::HexArgb)}});
    };
    for (const OrderSystemStatus& stage : stages)
        add(stage.statusCode, stage.label, stage.color);
    for (const OrderSubstatus& substatus : substatuses)
        add(substatus.id, substatus.label, substatus.color);
    return {{u"looks"_s, looks}};
}

QString replacedLooksText(const QList<ReplacedValue>& replaced, const OrderStatusDesign& opened)
{
    static const QHash<QString, QString> colorNames{{u"#ff78909c"_s, u"серо-голубой"_s}, {u"#ff9e9e9e"_s, u"серый"_s},
        {u"#ff42a5f5"_s, u"голубой"_s}, {u"#ffff9800"_s, u"оранжевый"_s}, {u"#ff7e57c2"_s, u"фиолетовый"_s},
        {u"#ff26a69a"_s, u"бирюзовый"_s}, {u"#ff5c6bc0"_s, u"синий"_s}, {u"#ff43a047"_s, u"зелёный"_s},
        {u"#ff66bb6a"_s, u"светло-зелёный"_s}, {u"#ffef5350"_s, u"красный"_s}, {u"#ff8d6e63"_s, u"коричневый"_s}};
    QHash<QString, QString> labels{{u"label"_s, u"название"_s}, {u"color"_s, u"цвет"_s}};
    for (const QJsonObject& look : objectsOf(listOf(opened.looks(), u"looks")))
        labels.insert(textOf(look, u"id"), u"«%1»"_s.arg(textOf(look, u"label")));
    return replacedTexts(replaced, labels, {{u"color"_s, colorNames}}).join(u'\n');
}

namespace {

template <typename Value> void keepNewer(Value& own, const Value& before, const Value& now)
{
    if (own == before)
        own = now;
}

const OrderSystemStatus& stageIn(const QList<OrderSystemStatus>& all, const QString& code) // all hold all eight
{
    return *std::ranges::find(all, code, &OrderSystemStatus::statusCode);
}

} // namespace

void OrderStatusDesign::takeNewerStages(const QList<OrderSystemStatus>& before, const QList<OrderSystemStatus>& now)
{
    for (OrderSystemStatus& stage : stages) {
        const OrderSystemStatus &then = stageIn(before, stage.statusCode), &newer = stageIn(now, stage.statusCode);
        keepNewer(stage.label, then.label, newer.label);
        keepNewer(stage.color, then.color, newer.color);
    }
    if (!std::ranges::equal(stages, before, {}, &OrderSystemStatus::statusCode, &OrderSystemStatus::statusCode))
        return; // the member has put them in an order of his own
    QList<OrderSystemStatus> sorted;
    for (const OrderSystemStatus& newer : now)
        sorted.append(stageIn(stages, newer.statusCode));
    stages = sorted;
}

void OrderStatusDesign::takeNewerSubstatuses(const QList<OrderSubstatus>& before, const QList<OrderSubstatus>& now)
{
    for (auto own = substatuses.begin(); own != substatuses.end();) {
        const auto then = std::ranges::find(before, own->id, &OrderSubstatus::id);
        const auto newer = std::ranges::find(now, own->id, &OrderSubstatus::id);
        if (then != before.end() && newer != now.end()) {
            keepNewer(own->label, then->label, newer->label);
            keepNewer(own->color, then->color, newer->color);
            keepNewer(own->sortOrder, then->sortOrder, newer->sortOrder);
        } else if (then != before.end() && *own == *then) {
            own = substatuses.erase(own); // a colleague has switched it off
            continue;
        } else if (then != before.end()) {
            own->id = newSubstatusId(); // likewise, but the member has just worked on it
        }
        ++own;
    }
}

OrderStatusCatalog OrderStatusDesign::takeNewer(const OrderStatusCatalog& before, OrderStatusCatalog now)
{
    takeNewerStages(before.systemStatuses, now.systemStatuses);
    takeNewerSubstatuses(before.substatuses, now.substatuses);
    now.substatuses.removeIf([&](const OrderSubstatus& saved) {
        if (std::ranges::find(before.substatuses, saved.id, &OrderSubstatus::id) != before.substatuses.end())
            return false;
        const auto own = std::ranges::find_if(substatuses, [&](const OrderSubstatus& one) {
            return one.id.startsWith(newPrefix) && one.systemStatus == saved.systemStatus
                && normalizeStatusWord(one.label) == normalizeStatusWord(saved.label);
        });
        if (own == substatuses.end())
            return true; // a colleague's, which is not ours to delete
        own->id = saved.id;
        return false;
    });
    return now;
}

Task<> saveOrderStatusDesign(ApiClient& api, OrderStatusDesign design, OrderStatusCatalog before)
{
    co_await putSystemOrderStatuses(api, design.stages);
    for (const OrderSubstatus& substatus : std::as_const(design.substatuses)) {
        if (substatus.id.startsWith(newPrefix))
            co_await createOrderSubstatus(api, substatus);
        else if (!before.substatuses.contains(substatus))
            co_await patchOrderSubstatus(api, substatus);
    }
    for (const OrderSubstatus& substatus : std::as_const(before.substatuses))
        if (std::ranges::find(design.substatuses, substatus.id, &OrderSubstatus::id) == design.substatuses.end())
            co_await deleteOrderSubstatus(api, substatus.id);
}
