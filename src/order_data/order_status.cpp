#include "order_data/order_status.h"

#include "core/codes.h"
#include "core/numbers.h"
#include "core/strict_json.h"
#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<OrderStatusTransitionKind> transitionKinds[] = {
    {OrderStatusTransitionKind::forward, "forward"_L1},
    {OrderStatusTransitionKind::rollback, "rollback"_L1},
    {OrderStatusTransitionKind::cancel, "cancel"_L1},
};

// Words for the stages, as normalizeStatusWord leaves them.
const QHash<QString, QString>& codesOfStatusWords()
{
    static const QHash<QString, QString> codes{
        {u"замер"_s, u"measurement"_s},
        {u"в расчете"_s, u"calculation"_s},
        {u"расчет"_s, u"calculation"_s},
        {u"кп"_s, u"calculation"_s},
        {u"коммерческое предложение"_s, u"calculation"_s},
        {u"в работе"_s, u"in_work"_s},
        {u"производство"_s, u"production"_s},
        {u"готовность"_s, u"ready"_s},
        {u"готово"_s, u"ready"_s},
        {u"к монтажу"_s, u"ready"_s},
        {u"готово к монтажу"_s, u"ready"_s},
        {u"готовность к монтажу"_s, u"ready"_s},
        {u"на монтаже"_s, u"on_installation"_s},
        {u"завершено"_s, u"completed"_s},
        {u"выполнено"_s, u"completed"_s},
        {u"отменен"_s, u"cancelled"_s},
    };
    return codes;
}

const OrderSystemStatus* find(const QList<OrderSystemStatus>& statuses, QStringView code)
{
    const auto found = std::ranges::find(statuses, code, &OrderSystemStatus::statusCode);
    return found == statuses.end() ? nullptr : &*found;
}

std::optional<Argb> colorOf(const QJsonObject& json)
{
    const QJsonValue color = json.value("color_value"_L1);
    return color.isDouble() ? std::optional(Argb(color.toInteger())) : std::nullopt;
}

int sortOrderOf(const QJsonObject& json)
{
    return wholeNumber(strictNumber(json.value("sort_order"_L1)).value_or(0));
}

// Behind those with the same place.
template <typename Entry> void insertInOrder(QList<Entry>& sorted, const Entry& entry)
{
    sorted.insert(std::ranges::upper_bound(sorted, entry.sortOrder, {}, &Entry::sortOrder), entry);
}

QList<OrderSystemStatus> readSystemStatuses(const QJsonArray& list)
{
    struct Entry {
        OrderSystemStatus status;
        int sortOrder;
    };
    QList<Entry> entries;
    for (const QJsonObject& json : objectsOf(list))
        if (isSystemOrderStatus(textOf(json, u"status_code")))
            insertInOrder(entries, {parseOrderSystemStatus(json), sortOrderOf(json)});
    QList<OrderSystemStatus> statuses;
    for (const Entry& entry : entries)
        statuses.append(entry.status);
    return statuses;
}

// Older servers send only codes: what the change means follows from the places of the two stages.
OrderStatusTransition transitionTo(const QString& target, const QString& current)
{
    using enum OrderStatusTransitionKind;
    const auto& stages = builtInOrderStatuses();
    const auto* to = find(stages, target);
    const auto* from = find(stages, current);
    const auto kind = target == "cancelled"_L1 ? cancel : from && to < from ? rollback : forward;
    return {.status = target, .kind = kind, .requiresReason = kind != forward};
}

} // namespace

QString nameOf(OrderStatusTransitionKind kind)
{
    return codeOf(transitionKinds, kind);
}

const QList<OrderSystemStatus>& builtInOrderStatuses()
{
    static const QList<OrderSystemStatus> statuses{
        {u"measurement"_s, u"Замер"_s, 0xFF9E9E9E},
        {u"calculation"_s, u"КП"_s, 0xFFFF9800},
        {u"in_work"_s, u"В работе"_s, 0xFF66BB6A},
        {u"production"_s, u"Производство"_s, 0xFF7E57C2},
        {u"ready"_s, u"Готовность"_s, 0xFF26A69A},
        {u"on_installation"_s, u"На монтаже"_s, 0xFF5C6BC0},
        {u"completed"_s, u"Завершено"_s, 0xFF43A047},
        {u"cancelled"_s, u"Отменён"_s, 0xFFEF5350},
    };
    return statuses;
}

bool isSystemOrderStatus(QStringView code)
{
    return find(builtInOrderStatuses(), code);
}

Argb orderStatusColor(const QString& code, std::optional<Argb> explicitColor, const QString& statusWord)
{
    if (explicitColor)
        return *explicitColor;
    if (const auto* status = find(builtInOrderStatuses(), code))
        return status->color;
    const auto* named = find(builtInOrderStatuses(), codesOfStatusWords().value(normalizeStatusWord(statusWord)));
    return named ? named->color : unknownStatusColor;
}

QString orderStatusLabelOf(const QString& code, const OrderStatusCatalog& catalog)
{
    for (const auto* statuses : {&catalog.systemStatuses, &builtInOrderStatuses()})
        if (const auto* status = find(*statuses, code))
            return status->label;
    return code;
}

Argb orderStatusColorOf(const QString& code, const OrderStatusCatalog& catalog, const QString& statusWord)
{
    const auto* status = find(catalog.systemStatuses, code);
    return orderStatusColor(code, status ? std::optional(status->color) : std::nullopt, statusWord);
}

QHash<QString, QString> orderStatusLabelMap(const OrderStatusCatalog& catalog)
{
    QHash<QString, QString> labels;
    for (const OrderSystemStatus& status : builtInOrderStatuses())
        labels.insert(status.statusCode, orderStatusLabelOf(status.statusCode, catalog));
    return labels;
}

QHash<QString, Argb> orderStatusColorMap(const OrderStatusCatalog& catalog)
{
    QHash<QString, Argb> colors;
    for (const OrderSystemStatus& status : builtInOrderStatuses())
        colors.insert(status.statusCode, orderStatusColorOf(status.statusCode, catalog));
    return colors;
}

QList<OrderSubstatus> activeSubstatusesOf(const OrderStatusCatalog& catalog, const QString& stageCode)
{
    QList<OrderSubstatus> active;
    for (const OrderSubstatus& one : catalog.substatuses)
        if (one.isActive && one.systemStatus == stageCode)
            insertInOrder(active, one);
    return active;
}

QString readyScenarioLabel(std::optional<bool> installationRequired)
{
    if (!installationRequired)
        return u"Сценарий не выбран"_s;
    return *installationRequired ? u"С монтажом"_s : u"Без монтажа"_s;
}

OrderSystemStatus parseOrderSystemStatus(const QJsonObject& json)
{
    const QString code = textOf(json, u"status_code");
    return {
        .statusCode = code,
        .label = trimmedOrNull(json, u"label").value_or(orderStatusLabelOf(code)),
        .color = orderStatusColor(code, colorOf(json)),
    };
}

QJsonObject orderSystemStatusToJson(const OrderSystemStatus& status)
{
    return {{u"status"_s, status.statusCode}, {u"label"_s, status.label}, {u"color"_s, qint64(status.color)}};
}

OrderSubstatus parseOrderSubstatus(const QJsonObject& json)
{
    return {
        .id = textOf(json, u"id"),
        .systemStatus = textOf(json, u"system_status"),
        .label = textOf(json, u"label"),
        .color = colorOf(json).value_or(defaultSubstatusColor),
        .sortOrder = sortOrderOf(json),
        .isActive = boolOf(json, u"is_active", true),
    };
}

OrderStatusCatalog parseOrderStatusCatalog(const QJsonObject& answer)
{
    OrderStatusCatalog catalog;
    // Half a list would leave orders without a stage: then all are the built-in ones.
    if (const auto stages = readSystemStatuses(listOf(answer, u"system_statuses"));
        stages.size() == builtInOrderStatuses().size())
        catalog.systemStatuses = stages;
    for (const QJsonObject& json : objectsOf(listOf(answer, u"substatuses")))
        if (const OrderSubstatus one = parseOrderSubstatus(json); one.isActive && isSystemOrderStatus(one.systemStatus))
            catalog.substatuses.append(one);
    return catalog;
}

bool isOfferedTransition(QStringView currentCode, QStringView targetCode)
{
    return !(currentCode == u"ready" && targetCode == u"on_installation")
        && !(currentCode == u"on_installation" && targetCode == u"completed");
}

QList<OrderStatusTransition> parseStatusTransitions(const QJsonObject& answer)
{
    const QString current = textOf(answer, u"current_status");
    const auto isOffered = [&](const QString& target) {
        return isSystemOrderStatus(target) && isOfferedTransition(current, target);
    };
    QList<OrderStatusTransition> transitions;
    if (const QJsonValue described = answer.value("transitions"_L1); described.isArray()) {
        for (const QJsonObject& json : objectsOf(described.toArray()))
            if (const QString target = textOf(json, u"status"); isOffered(target))
                transitions.append({
                    .status = target,
                    .kind =
                        memberOf(transitionKinds, textOf(json, u"kind")).value_or(OrderStatusTransitionKind::forward),
                    .requiresReason = isTrue(json, u"requires_reason"),
                    .warning = trimmedTextOf(json, u"warning"),
                });
        return transitions;
    }
    for (const QJsonValue& entry : listOf(answer, u"available"))
        if (const QString target = textOf(entry); isOffered(target))
            transitions.append(transitionTo(target, current));
    return transitions;
}
