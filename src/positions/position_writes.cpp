#include "positions/position_writes.h"

#include "api/lost_answer.h"
#include "construction/position_record.h"
#include "order_data/lost_write.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_record.h"
#include "order_data/position_save_requests.h"
#include "positions/position_log.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

Task<QJsonObject> sendPosition(ApiClient& api, PositionWrite write)
{
    const auto& [orderId, itemId, groupId, keptModuleIndex, isAssembly, body, picture, revision, formerIds] = write;
    if (isAssembly)
        co_return groupId.isEmpty() ? co_await postAssemblyGroup(api, orderId, body, revision)
                                    : co_await putAssemblyGroup(api, orderId, groupId, body, revision);
    if (!groupId.isEmpty())
        co_return co_await dissolveAssemblyGroup(api, orderId, groupId, body, keptModuleIndex, revision);
    co_return itemId.isEmpty() ? co_await postItem(api, orderId, body, revision)
                               : co_await updateOrderItem(api, orderId, itemId, body, revision);
}

enum class Likeness {
    panes, // nobody else has those of a new construction, whatever a colleague has changed in it since
    everything
};

bool holdsConstruction(const QJsonObject& stored, const QJsonObject& written, Likeness likeness)
{
    try {
        const Construction there = constructionFromPositionRecord(stored);
        const Construction ours = constructionFromPositionRecord(written);
        return likeness == Likeness::panes ? there.rootSection.paneId == ours.rootSection.paneId : there == ours;
    } catch (const FormatError&) {
        return false;
    }
}

bool holdsItem(const QJsonObject& stored, const PositionWrite& write)
{
    if (write.itemId.isEmpty())
        return holdsConstruction(stored, write.body, Likeness::panes);
    return textOf(stored, u"id") == write.itemId && holdsConstruction(stored, write.body, Likeness::everything)
        && textOf(stored, u"notes") == textOf(write.body, u"notes")
        && integerOf(stored, u"quantity") == integerOf(write.body, u"quantity");
}

// Without a window that was stored before.
bool isNewGroup(const PositionWrite& write)
{
    return write.isAssembly && write.assemblyGroupId.isEmpty()
        && std::ranges::none_of(objectsOf(listOf(write.body, u"modules")),
            [](const QJsonObject& module) { return module.contains("item_id"_L1); });
}

// Known by its first window: a colleague may have joined others to it since, or have left only this one.
bool holdsNewGroup(const QJsonObject& stored, const PositionWrite& write)
{
    const QJsonObject first = objectOf(objectsOf(listOf(write.body, u"modules")).first(), u"item");
    const QList<QJsonObject> modules = objectsOf(listOf(stored, u"modules"));
    return std::ranges::any_of(modules, [&first](const QJsonObject& module) {
        return holdsConstruction(objectOf(module, u"item"), first, Likeness::panes);
    }) || (modules.isEmpty() && holdsConstruction(stored, first, Likeness::panes));
}

// A window that was joined keeps its position, which can stand in one assembled position only.
bool isJoinedModule(const QJsonObject& there, const QJsonObject& ours)
{
    const QString itemId = textOf(ours, u"item_id");
    return itemId.isEmpty() ? holdsConstruction(objectOf(there, u"item"), objectOf(ours, u"item"), Likeness::everything)
                            : moduleItemIdOf(there) == itemId;
}

bool holdsGroup(const QJsonObject& stored, const PositionWrite& write)
{
    const QList<QJsonObject> modules = objectsOf(listOf(stored, u"modules"));
    const QList<QJsonObject> written = objectsOf(listOf(write.body, u"modules"));
    if (write.assemblyGroupId.isEmpty())
        return std::ranges::equal(modules, written, isJoinedModule);
    const auto isSame = [&](const QJsonObject& there, const QJsonObject& ours) {
        return holdsConstruction(objectOf(there, u"item"), objectOf(ours, u"item"), Likeness::everything);
    };
    const auto isJoinedAlike = [](const QJsonObject& there, const QJsonObject& ours) {
        return std::ranges::all_of(
            ours.keys(), [&](const QString& key) { return there.value(key) == ours.value(key); });
    };
    return textOf(stored, u"id") == write.assemblyGroupId && textOf(stored, u"name") == textOf(write.body, u"name")
        && integerOf(stored, u"quantity") == integerOf(write.body, u"quantity")
        && std::ranges::equal(modules, written, isSame)
        && std::ranges::equal(
            objectsOf(listOf(stored, u"connections")), objectsOf(listOf(write.body, u"connections")), isJoinedAlike);
}

std::optional<QJsonObject> writtenPositionIn(const QJsonObject& order, const PositionWrite& write)
{
    if (write.revision && readRevision(order) == write.revision)
        return std::nullopt; // nobody has written anything since
    const QList<QJsonObject> groups = objectsOf(listOf(order, u"assembly_groups"));
    const bool isGroupThere = std::ranges::any_of(
        groups, [&](const QJsonObject& group) { return textOf(group, u"id") == write.assemblyGroupId; });
    if (!write.isAssembly && isGroupThere)
        return std::nullopt; // still in one piece
    const QList<QJsonObject> items = objectsOf(listOf(order, u"items"));
    const auto holds = isNewGroup(write) ? holdsNewGroup : write.isAssembly ? holdsGroup : holdsItem;
    for (const QJsonObject& stored : isNewGroup(write) ? groups + items : write.isAssembly ? groups : items)
        if (!write.formerIds.contains(textOf(stored, u"id")) && holds(stored, write))
            return stored;
    return std::nullopt;
}

} // namespace

static Task<QJsonObject> answerOf(ApiClient& api, PositionWrite write)
{
    const QJsonObject answer = co_await sendPosition(api, write);
    if (textOf(answer, u"id").isEmpty()) // perhaps not even the company's server
        throw FormatError(u"Сервер прислал не то, что ожидалось"_s);
    co_return answer;
}

UnansweredWrite::UnansweredWrite()
    : std::runtime_error("Сервер не ответил. Возможно, позиция уже сохранена. Сохраните ещё раз: второй такой же не "
                         "появится.")
{
}

Task<std::optional<QJsonObject>> findWrittenPosition(ApiClient& api, PositionWrite write)
{
    const auto found = std::make_shared<std::optional<QJsonObject>>();
    const LostWrite fate =
        co_await lookForLostWrite(api, write.orderId, write.revision, [write, found](const QJsonObject& order) {
            *found = writtenPositionIn(order, write);
            if (*found)
                (*found)->insert("revision"_L1, order.value("revision"_L1));
            return found->has_value();
        });
    if (fate == LostWrite::unknown)
        throw UnansweredWrite();
    co_return *found;
}

Task<QJsonObject> writePosition(ApiClient& api, PositionWrite write)
{
    const std::shared_ptr<void> announced = api.announceWrite(); // also while it is looked for
    if (write.picture.isValid()) {
        const PicturedPosition pictured = co_await write.picture;
        const QString key = u"constructor_preview_data_url"_s;
        write.body.insert(key, pictured.draft.modules.first().item.value(key));
    }
    logPositionWrite(write);
    QElapsedTimer timer;
    timer.start();
    const QJsonObject answer =
        co_await answerOrFound(api, answerOf(api, write), [&api, write] { return findWrittenPosition(api, write); });
    logWrittenPosition(write, answer);
    logSaveTiming(write.isAssembly, "confirmed_write", timer);
    co_return answer;
}
