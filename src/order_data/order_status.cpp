#include "order_data/order_status.h"

#include "core/codes.h"
#include "core/numbers.h"
#include "core/strict_json.h"
#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

struct Stage {
    Code<OrderStage> code;
    QStringView label;
    Argb color;
    QStringView words = {}; // further ones that people use for it, as normalizeStatusWord leaves them
};

constexpr Stage stages[] = {
    {{OrderStage::measurement, "measurement"_L1}, u"Замер", 0xFF9E9E9E},
    {{OrderStage::calculation, "calculation"_L1}, u"КП", 0xFFFF9800, u"в расчете|расчет|коммерческое предложение"},
    {{OrderStage::inWork, "in_work"_L1}, u"В работе", 0xFF66BB6A},
    {{OrderStage::production, "production"_L1}, u"Производство", 0xFF7E57C2},
    {{OrderStage::ready, "ready"_L1}, u"Готовность", 0xFF26A69A,
        u"готово|к монтажу|готово к монтажу|готовность к монтажу"},
    {{OrderStage::onInstallation, "on_installation"_L1}, u"На монтаже", 0xFF5C6BC0},
    {{OrderStage::completed, "completed"_L1}, u"Завершено", 0xFF43A047, u"выполнено"},
    {{OrderStage::cancelled, "cancelled"_L1}, u"Отменён", 0xFFEF5350},
};

struct StageCodes {
    Code<OrderStage> list[std::size(stages)];
};
constexpr StageCodes stageCodes = [] {
    StageCodes codes{};
    for (std::size_t i = 0; i < std::size(stages); ++i)
        codes.list[i] = stages[i].code;
    return codes;
}();
static_assert(isComplete(stageCodes.list));

constexpr Code<OrderStatusTransitionKind> transitionKinds[] = {
    {OrderStatusTransitionKind::forward, "forward"_L1},
    {OrderStatusTransitionKind::rollback, "rollback"_L1},
    {OrderStatusTransitionKind::cancel, "cancel"_L1},
};
static_assert(isComplete(transitionKinds));

std::optional<OrderStage> stageSpokenOf(const QString& statusWord)
{
    static const QHash<QString, OrderStage> words = [] {
        QHash<QString, OrderStage> all;
        for (const Stage& stage : stages) {
            all.insert(normalizeStatusWord(stage.label), stage.code.member);
            for (const QStringView word : stage.words.split(u'|', Qt::SkipEmptyParts))
                all.insert(word.toString(), stage.code.member);
        }
        return all;
    }();
    const auto word = words.constFind(normalizeStatusWord(statusWord));
    return word == words.constEnd() ? std::nullopt : std::optional(*word);
}

const OrderSystemStatus* find(const QList<OrderSystemStatus>& statuses, QStringView code)
{
    const auto found = std::ranges::find(statuses, code, &OrderSystemStatus::statusCode);
    return found == statuses.end() ? nullptr : &*found;
}

const OrderSystemStatus& builtIn(OrderStage stage)
{
    return *find(builtInOrderStatuses(), codeOf(stage));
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
    for (const Entry& entry : std::as_const(entries))
        if (!find(statuses, entry.status.statusCode))
            statuses.append(entry.status);
    for (const OrderSystemStatus& status : builtInOrderStatuses())
        if (!find(statuses, status.statusCode))
            statuses.append(status);
    return statuses;
}

// Older servers send only codes: what the change means follows from the places of the two stages.
OrderStatusTransition transitionTo(const QString& target, const QString& current)
{
    using enum OrderStatusTransitionKind;
    const auto from = memberOf(stageCodes.list, current), to = memberOf(stageCodes.list, target);
    const auto kind = to == OrderStage::cancelled ? cancel : from && to < from ? rollback : forward;
    return {.status = target, .kind = kind, .requiresReason = kind != forward};
}

} // namespace

QString codeOf(OrderStage stage)
{
    return codeOf(stageCodes.list, stage);
}

std::optional<OrderStage> orderStageNamed(QStringView code)
{
    return memberOf(stageCodes.list, code);
}

std::optional<OrderStage> orderStageOf(const QJsonObject& order)
{
    return orderStageNamed(textOf(order, u"status"));
}

QString nameOf(OrderStatusTransitionKind kind)
{
    return codeOf(transitionKinds, kind);
}

const QList<OrderSystemStatus>& builtInOrderStatuses()
{
    static const QList<OrderSystemStatus> statuses = [] {
        QList<OrderSystemStatus> all;
        for (const Stage& stage : stages)
            all.append({stage.code.word, stage.label.toString(), stage.color});
        return all;
    }();
    return statuses;
}

bool isSystemOrderStatus(QStringView code)
{
    return memberOf(stageCodes.list, code).has_value();
}

Argb orderStatusColor(const QString& code, std::optional<Argb> explicitColor, const QString& statusWord)
{
    if (explicitColor)
        return *explicitColor;
    if (const auto* status = find(builtInOrderStatuses(), code))
        return status->color;
    const auto named = stageSpokenOf(statusWord);
    return named ? builtIn(*named).color : unknownStatusColor;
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
    OrderStatusCatalog catalog{.systemStatuses = readSystemStatuses(listOf(answer, u"system_statuses"))};
    for (const QJsonObject& json : objectsOf(listOf(answer, u"substatuses")))
        if (const OrderSubstatus one = parseOrderSubstatus(json); one.isActive && isSystemOrderStatus(one.systemStatus))
            catalog.substatuses.append(one);
    return catalog;
}

bool isOfferedTransition(QStringView currentCode, QStringView targetCode)
{
    const auto from = memberOf(stageCodes.list, currentCode), to = memberOf(stageCodes.list, targetCode);
    return !(from == OrderStage::ready && to == OrderStage::onInstallation)
        && !(from == OrderStage::onInstallation && to == OrderStage::completed);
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
