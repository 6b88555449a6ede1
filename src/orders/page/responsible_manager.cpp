#include "orders/page/responsible_manager.h"

#include "order_data/order_requests.h"
#include "orders/open_order/order_page_state.h"
#include "orders/page/responsible_manager_picker.h"

using namespace Qt::StringLiterals;

// Nothing while something else has the order for itself, or when a quantity could not be written or the list not read.
static Task<std::optional<QList<QJsonObject>>> managersFor(OrderPageState& state)
{
    auto operation = state.beginOrderOperation();
    if (!operation || !co_await state.flushPendingQuantities())
        co_return std::nullopt;
    QString problem;
    try {
        co_return co_await fetchResponsibleManagers(state.api());
    } catch (const std::exception& failure) {
        problem = messageOf(failure, u"Не удалось загрузить список менеджеров"_s);
    }
    operation.reset();
    co_await state.tellProblem(problem);
    co_return std::nullopt;
}

Task<> setResponsibleManager(OrderPageState& state, QWidget& screen)
{
    if (state.isOrderPageBlocked())
        co_return;
    const auto managers = co_await managersFor(state);
    if (!managers)
        co_return;
    const auto current = responsibleManagerOf(state.order());
    const auto chosen = co_await showResponsibleManagerPicker(screen, *managers, current ? current->id : QString());
    if (!chosen)
        co_return;
    const QString id = *chosen;
    const auto isThere = [id](const QJsonObject& order) {
        const auto manager = responsibleManagerOf(order);
        return manager && manager->id == id;
    };
    const bool isDone = co_await state.write(
        [&state, id](
            std::optional<int> revision) { return putResponsibleManager(state.api(), state.orderId(), id, revision); },
        isThere, {.prefix = {}, .withoutReason = u"Не удалось сменить ответственного"_s});
    if (!isDone)
        co_return;
    state.notices().tell(u"Ответственный менеджер изменён"_s, TopToastType::success);
    co_await state.reloadOrderDetail({.keepRecalcResults = true, .keepPreview = true});
}
