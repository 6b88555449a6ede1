/*
 * Takes a draft from the typed form to one created order. prepare() builds the request from the
 * form, checks that the answer belongs to it and hands the token of a ready answer to the
 * confirmation; create() then sends the same stored request with that token. Changing the form or
 * going back drops the preparation, and neither does anything while a call runs or the
 * confirmation is open.
 */
#include "assistant/order_actions/order_creation.h"

#include "assistant/conversation/local_id.h"

using namespace Qt::StringLiterals;

namespace {

bool isAnswerTo(const AiCreateOrderPreparation& answer, const AiCreateOrderRequest& request, const QString& requestId)
{
    return answer.conversationId == request.conversationId && answer.requestId == requestId
        && answer.productionId == request.productionId && answer.draftId == request.draftId
        && answer.idempotencyKey == request.idempotencyKey && answer.customer == request.customer
        && answer.order == request.order;
}

// The parameters are taken by value, so the coroutine owns them while it waits. It needs neither
// the OrderCreation nor the lambda in create() that started it.
Task<AiCreateOrderResult> confirmCreation(OrderCreationSteps steps, AiCreateOrderRequest request, QString token)
{
    const AiCreateOrderResult result = co_await steps.confirm(request, makeLocalId(u"order-confirm"), token);
    if (result.idempotencyKey != request.idempotencyKey)
        throw FormatError(u"The answer is that to another confirmation"_s);
    co_return result;
}

} // namespace

OrderCreation::OrderCreation(AiCreateOrderRequest subject, OrderCreationSteps steps)
    : steps_(std::move(steps)), request_(std::move(subject))
{
    connect(&confirmation_, &State::changed, this, [this] { touch(); });
}

void OrderCreation::setForm(const NewOrderForm& form)
{
    // An equal form returns here, so setting the same texts again costs neither the key nor the
    // preparation.
    if (isBusy() || confirmation_.isOpen() || form == form_)
        return;
    form_ = form;
    confirmation_.renewKey();
    goBack();
}

void OrderCreation::goBack()
{
    if (isBusy() || confirmation_.isOpen())
        return;
    preparation_.reset();
    isPreparationLost_ = false;
    confirmation_.drop();
    touch();
}

void OrderCreation::endWithDraft()
{
    isDraftExpired_ = true;
    confirmation_.expire();
    touch();
}

QString OrderCreation::notice() const
{
    if (isBusy())
        return {};
    if (confirmation_.isOpen())
        return unansweredMessage;
    // Asked before the stage, because endWithDraft() expires the confirmation as well. The advice
    // given for that stage, to prepare again, would lead nowhere: prepare() returns at once for an
    // expired draft.
    if (isDraftExpired_)
        return u"Срок черновика истёк. Закройте это окно и опишите изделие ещё раз: данные клиента подставятся в новый "
               u"заказ."_s;
    if (confirmation_.isRefused())
        return u"Сервер отклонил создание заказа. Вернитесь к данным и подготовьте подтверждение заново."_s;
    if (confirmation_.stage() == ConfirmationStage::expired)
        return u"Подтверждение устарело. Вернитесь и подготовьте его заново."_s;
    return isPreparationLost_
        ? u"Не удалось подготовить подтверждение. Ничего не создано. Проверьте данные и повторите."_s
        : QString();
}

AiCreateOrderRequest OrderCreation::requestFor(const NewOrderForm& form) const
{
    AiCreateOrderRequest request = request_;
    request.idempotencyKey = confirmation_.key();
    request.customer = {
        .name = form.name.trimmed(), .phone = form.phone.trimmed(), .email = nonEmptyTrimmed(form.email)};
    bool isNumber = false;
    // Empty text or "2a" is no number, and then both the floor and the elevator are left out; " 3
    // " gives floor 3 and sends the elevator with it.
    const int floor = form.floor.trimmed().toInt(&isNumber);
    request.order = {.address = nonEmptyTrimmed(form.address),
        .floor = isNumber ? std::optional(floor) : std::nullopt,
        .hasElevator = isNumber ? std::optional(form.hasElevator) : std::nullopt,
        .notes = nonEmptyTrimmed(form.notes),
        .installationRequired = form.isInstallationRequired};
    return request;
}

Task<> OrderCreation::prepare()
{
    if (isBusy() || isDraftExpired_ || confirmation_.isOpen())
        co_return;
    // Clears the last answer and the mark of a failure. It has to come before isPreparing_ is set,
    // since goBack() does nothing while busy.
    goBack();
    isPreparing_ = true;
    const BusyGuard preparing(this, [this] {
        isPreparing_ = false;
        touch();
    });
    request_ = requestFor(form_);
    const QString requestId = makeLocalId(u"order-prepare");
    try {
        const AiCreateOrderPreparation answer = co_await steps_.prepare(request_, requestId);
        // The throw ends in the catch below, so an answer to something else counts as a lost
        // preparation and preparation_ stays empty.
        if (!isAnswerTo(answer, request_, requestId))
            throw FormatError(u"The answer is that to another order"_s);
        // A blocked answer is kept too, so that its blockers can be read, but it gives the
        // confirmation no token.
        preparation_ = answer;
        if (isCreateOrderPreparationReady(answer))
            confirmation_.hold(*answer.confirmationToken, *answer.expiresAt);
    } catch (const std::exception&) {
        isPreparationLost_ = true;
    }
}

Task<std::optional<AiCreateOrderResult>> OrderCreation::create()
{
    if (!steps_.isCurrent())
        confirmation_.expire();
    co_return co_await confirmation_.send<AiCreateOrderResult>(
        [steps = steps_, request = request_](const QString& token) { return confirmCreation(steps, request, token); });
}
