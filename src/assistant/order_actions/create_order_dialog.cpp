#include "assistant/order_actions/create_order_dialog.h"

#include "assistant/order_actions/new_order_fields.h"
#include "assistant/order_actions/order_to_create.h"
#include "ui/controls/note_box.h"
#include "ui/dialogs/questions.h"
#include "ui/element_key.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

AiCreateOrderDialog::AiCreateOrderDialog(std::shared_ptr<OrderCreation> creation)
    : DialogOf({.title = u"Данные нового заказа"_s,
        .icon = u"person_add"_s,
        .width = 680,
        .mostHeight = 820,
        .closesOutside = false}),
      creation_(std::move(creation))
{
    setElementKey(this, u"ai-order-creation-dialog"_s);
    fields_ = new NewOrderFields(creation_->form());
    order_ = setElementKey(new OrderToCreate, u"ai-order-confirmation-card"_s);
    notice_ = new NoteBox;
    body()->addWidget(fields_);
    body()->addWidget(order_);
    body()->addWidget(notice_);
    body()->addStretch();
    buildButtons();
    connect(fields_, &NewOrderFields::changed, this, [this] { creation_->setForm(fields_->form()); });
    connect(creation_.get(), &State::changed, this, &AiCreateOrderDialog::refresh);
    refresh();
}

void AiCreateOrderDialog::buildButtons()
{
    cancel_ = addCancelButton(u"Отменить"_s);
    back_ = setElementKey(addButton({.text = u"Назад"_s}), u"ai-order-back"_s);
    prepare_ = setElementKey(addButton({.text = u"Проверить и подготовить"_s,
                                 .icon = u"fact_check"_s,
                                 .kind = ButtonKind::filled,
                                 .busyText = u"Проверяем…"_s}),
        u"ai-order-prepare"_s);
    create_ = setElementKey(addButton({.text = u"Создать заказ"_s,
                                .icon = u"add_shopping_cart"_s,
                                .kind = ButtonKind::filled,
                                .busyText = u"Создаём…"_s}),
        u"ai-order-confirm"_s);
    connect(back_, &Button::clicked, creation_.get(), &OrderCreation::goBack);
    connect(prepare_, &Button::clicked, this, &AiCreateOrderDialog::prepare);
    connect(create_, &Button::clicked, this, &AiCreateOrderDialog::create);
}

void AiCreateOrderDialog::refresh()
{
    const auto& preparation = creation_->preparation();
    const OrderConfirmation& confirmation = creation_->confirmation();
    const bool isReady = preparation && isCreateOrderPreparationReady(*preparation) && !confirmation.isRefused();
    setTitle(preparation ? u"Подтверждение"_s : u"Данные нового заказа"_s);
    fields_->setVisible(!preparation);
    order_->setVisible(preparation.has_value());
    if (preparation)
        order_->show(*preparation);
    notice_->set({.text = creation_->notice(), .tone = NoteTone::attention});
    notice_->setVisible(!creation_->notice().isEmpty());

    cancel_->setVisible(!preparation || isReady);
    back_->setText(isReady ? u"Назад"_s : u"Вернуться к данным"_s);
    back_->setVisible(preparation.has_value());
    back_->setEnabled(!confirmation.isOpen()); // whoever changes something would create another order
    prepare_->setVisible(!preparation);
    prepare_->setEnabled(!creation_->isDraftExpired());
    create_->setVisible(isReady);
    create_->setEnabled(creation_->mayBeCreated() || creation_->isBusy());
    create_->setText(
        confirmation.stage() == ConfirmationStage::expired ? u"Подтверждение устарело"_s : u"Создать заказ"_s);
    setMainButton(!preparation ? prepare_ : isReady ? create_ : back_);
    patience = confirmation.isSending() ? 60s : 8s; // what is being created is awaited: the service has 40 s for it
    setBusy(creation_->isBusy());
    if (!std::exchange(hasPreparation_, preparation.has_value()) && hasPreparation_)
        back_->setFocus(); // a hasty Enter neither creates an order nor throws away what was typed
    if (isOutdated_)
        leaveOutdated();
}

void AiCreateOrderDialog::prepare()
{
    if (!fields_->showWhatIsWrong())
        return;
    creation_->setForm(fields_->form()); // whatever was typed while something else was under way
    creation_->prepare();
}

Task<> AiCreateOrderDialog::create()
{
    if (const std::optional<AiCreateOrderResult> result = co_await creation_->create())
        closeWith(*result);
}

void AiCreateOrderDialog::leaveOutdated()
{
    isOutdated_ = true;
    if (!creation_->confirmation().isOpen())
        closeDialog(this);
}

bool AiCreateOrderDialog::hasUnsavedWork() const
{
    return creation_->confirmation().isOpen() || (!creation_->isDraftExpired() && Dialog::hasUnsavedWork());
}

Task<> AiCreateOrderDialog::leave()
{
    if (creation_->confirmation().isOpen())
        co_await leaveUnanswered();
    else
        co_await Dialog::leave();
}

void AiCreateOrderDialog::cancel()
{
    if (creation_->confirmation().isOpen())
        leaveUnanswered();
    else
        closeDialog(this);
}

Task<> AiCreateOrderDialog::leaveUnanswered()
{
    const Confirmation question{.title = u"Заказ мог быть создан"_s,
        .text = u"Ответ сервера не получен. Проверьте список заказов: заказ клиента %1 может уже быть в нём."_s.arg(
            creation_->form().name.trimmed()),
        .confirmText = u"Закрыть"_s,
        .cancelText = u"Вернуться"_s};
    if (!creation_->confirmation().isSending() && co_await confirmDialog(*this, question))
        closeDialog(this);
}
