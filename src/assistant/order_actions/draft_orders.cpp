#include "assistant/order_actions/draft_orders.h"

#include "assistant/assistant_controller.h"
#include "assistant/order_actions/add_to_order_confirmation.h"
#include "assistant/order_actions/eligible_order_picker.h"
#include "assistant/order_actions/order_action_gate.h"
#include "ui/dialogs/toast.h"

#include <QApplication>

DraftOrders::DraftOrders(ApiClient& api, AiAssistantController& assistant, QWidget& page)
    : api_(api), assistant_(assistant), page_(page)
{
    connect(&assistant, &AiAssistantController::newOrderWanted, this, &DraftOrders::createOrderFromDraft);
    connect(&assistant, &AiAssistantController::orderPositionWanted, this, &DraftOrders::addDraftToOrder);
}

// Nothing: the draft cannot be ordered after all, and the member has been told.
Task<std::optional<OrderActionScope>> DraftOrders::confirmedDraft()
{
    const QPointer<AiProductDraftTab> tab = assistant_.activeProductDraftTab();
    if (!tab)
        co_return std::nullopt;
    const bool isConfirmed = co_await tab->construction().syncConstructorEdits();
    if (!tab || tab != assistant_.activeProductDraftTab())
        co_return std::nullopt;
    tab->construction().noteEdits();
    if (isConfirmed && isDraftReadyForOrderAction(*tab))
        co_return orderActionScopeOf(*tab);
    QString reason = tab->construction().notice(); // why Core hasn't confirmed it
    if (isConfirmed || reason.isEmpty())
        reason = orderActionBlockReason(orderActionFactsOf(assistant_));
    if (!reason.isEmpty())
        showTopToast(page_, reason, {.type = TopToastType::warning});
    co_return std::nullopt;
}

bool DraftOrders::tryBegin()
{
    const bool isSecondPress = done_.isValid() && done_.elapsed() < QApplication::doubleClickInterval();
    return !isSecondPress && !std::exchange(isRunning_, true);
}

Task<> DraftOrders::addDraftToOrder()
{
    if (!tryBegin())
        co_return;
    const BusyGuard running(this, [this] { isRunning_ = false; });
    const std::optional<OrderActionScope> scope = co_await confirmedDraft();
    if (!scope)
        co_return;
    const std::shared_ptr<OrderAddition> addition = co_await additionOf(*scope);
    if (!addition)
        co_return;
    const auto result = co_await openDialog(page_, new AiAddToOrderConfirmation(addition));
    unansweredAdditions_.removeAll(addition);
    if (result) {
        done_.start();
        assistant_.showOrderResult(addition->scope(), *result);
    } else if (addition->confirmation().isOpen())
        unansweredAdditions_.append(addition);
    else if (addition->confirmation().isRefused() && !isOrderActionScopeCurrent(addition->scope()))
        showTopToast(page_, addition->notice(), {.type = TopToastType::warning}); // it closed before that was read
}

// One that nobody knows the end of goes on before the same window can be added again.
Task<std::shared_ptr<OrderAddition>> DraftOrders::additionOf(OrderActionScope scope)
{
    for (const std::shared_ptr<OrderAddition>& one : unansweredAdditions_)
        if (isSameWindow(one->scope(), scope)) {
            one->resume(scope);
            co_return one;
        }
    auto* picker = new AiEligibleOrderPicker(api_, scope.draft.productionId);
    connect(scope.tab, &AiProductDraftTab::dialogsOutdated, picker, [picker] { closeDialog(picker); });
    connect(scope.tab, &QObject::destroyed, picker, [picker] { closeDialog(picker); });
    const auto order = co_await openDialog(page_, picker);
    if (!order)
        co_return nullptr;
    const auto scopeNow = co_await confirmedDraft(); // Core may have corrected it once more meanwhile
    if (!scopeNow)
        co_return nullptr;
    auto addition = std::make_shared<OrderAddition>(api_, *scopeNow, *order);
    addition->prepare();
    co_return addition;
}
