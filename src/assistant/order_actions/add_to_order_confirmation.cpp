/*
 * Asks for a last confirmation before a product is added to an order. The work is done by the
 * shared OrderAddition: it prepares the price and effect, sends the addition and signals each
 * change, and refresh() redraws the whole dialog from it. The dialog closes with a result when the
 * addition succeeds. If the draft behind it changes or goes, it closes without one, but not while
 * the confirmation is still open, because the position may already be in the order.
 */
#include "assistant/order_actions/add_to_order_confirmation.h"

#include "assistant/order_actions/dialog_section.h"
#include "assistant/order_actions/product_lines.h"
#include "core/text.h"
#include "ui/controls/note_box.h"
#include "ui/dialogs/questions.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

QStringList linesOf(const AiWorkspaceActionCalculation& price)
{
    // Both totals are dereferenced below, so a calculation that is not ready must stop here; the
    // price section then gets no lines.
    if (!isActionCalculationReady(price))
        return {};
    return {formatMoney(*price.lineTotal, 2, 2), u"Итого заказа: "_s + formatMoney(*price.orderTotal, 2, 2)};
}

void showNote(NoteBox& box, const QString& text, NoteTone tone)
{
    // An empty text hides the box, so callers can pass an empty string for "nothing to say".
    box.set({.text = text, .tone = tone});
    box.setVisible(!text.isEmpty());
}

} // namespace

AiAddToOrderConfirmation::AiAddToOrderConfirmation(std::shared_ptr<OrderAddition> addition)
    : DialogOf({.title = u"Подтверждение добавления"_s, .width = 568, .closesOutside = false}),
      addition_(std::move(addition))
{
    // refresh() touches the widgets of both builders, so they come before the first connection and
    // the first refresh.
    buildBody();
    buildButtons();
    connect(addition_.get(), &State::changed, this, &AiAddToOrderConfirmation::refresh);
    // An addition need not come from a draft tab; without one there is nothing that could outdate
    // the dialog.
    if (AiProductDraftTab* tab = addition_->scope().tab) {
        connect(tab, &AiProductDraftTab::dialogsOutdated, this, &AiAddToOrderConfirmation::leaveOutdated);
        connect(tab, &QObject::destroyed, this, &AiAddToOrderConfirmation::leaveOutdated);
        // Expiry goes to the addition, not to the dialog: its change comes back through refresh(),
        // and the dialog stays to show it.
        connect(tab, &AiProductDraftTab::expired, addition_.get(), &OrderAddition::endWithDraft);
    }
    refresh();
}

void AiAddToOrderConfirmation::buildBody()
{
    constexpr int around = 32;
    ring_ = new BusyRing;
    ring_->setContentsMargins(0, around, 0, around);
    content_ = new QWidget;
    // The ring and the content share the body and take turns; refresh() shows one of them at a
    // time.
    body()->addWidget(ring_, 0, Qt::AlignHCenter);
    body()->addWidget(content_);

    auto* column = columnIn(content_, 14);
    order_ = new AiDialogSection(u"Заказ"_s);
    product_ = new AiDialogSection(u"Изделие"_s);
    price_ = new AiDialogSection(u"Предварительная цена"_s);
    effect_ = new AiDialogSection(u"Что изменится"_s);
    for (AiDialogSection* section : {order_, product_, price_, effect_})
        column->addWidget(section);
    // blockers_ gives the reasons from the calculation, notice_ what the addition itself reports.
    // Both may be visible together.
    blockers_ = new NoteBox;
    notice_ = new NoteBox;
    column->addWidget(blockers_);
    column->addWidget(notice_);
    column->addWidget(
        noteLabel(u"Существующее выпущенное КП не изменится. Core повторно проверит заказ перед записью."_s));
}

void AiAddToOrderConfirmation::buildButtons()
{
    addCancelButton(u"Отменить"_s);
    prepare_ =
        setElementKey(addButton({.text = u"Повторить"_s, .kind = ButtonKind::filled}), u"ai-workspace-add-reprepare"_s);
    add_ = setElementKey(addButton({.text = u"Добавить позицию"_s,
                             .icon = u"playlist_add_check"_s,
                             .kind = ButtonKind::filled,
                             .busyText = u"Проверяем…"_s}),
        u"ai-workspace-add-confirm"_s);
    // Preparing again goes straight to the addition. Adding passes through the dialog's own add(),
    // because the dialog has to close with the result.
    connect(prepare_, &Button::clicked, addition_.get(), &OrderAddition::prepare);
    connect(add_, &Button::clicked, this, &AiAddToOrderConfirmation::add);
}

void AiAddToOrderConfirmation::refresh()
{
    const auto& preparation = addition_->preparation();
    const OrderConfirmation& confirmation = addition_->confirmation();
    // Only a wait with nothing to show brings the ring. Once a preparation is there, the content
    // stays visible while the addition is busy.
    const bool isEmpty = addition_->isBusy() && !preparation;
    ring_->setVisible(isEmpty);
    content_->setVisible(!isEmpty);
    order_->setLines({addition_->order().orderNumberDisplay, addition_->order().clientDisplayName});
    product_->setLines(preparation ? linesOfProduct(preparation->product) : QStringList());
    price_->setLines(preparation ? linesOf(preparation->calculation) : QStringList());
    effect_->setLines(preparation ? QStringList{preparation->effect.message} : QStringList());
    showNote(*blockers_, preparation ? reasonLines(preparation->calculation.blockers) : QString(), NoteTone::error);
    showNote(*notice_, addition_->notice(), NoteTone::attention);

    const bool isStale = confirmation.stage() == ConfirmationStage::expired;
    prepare_->setText(isStale ? u"Подготовить заново"_s : u"Повторить"_s);
    // The two buttons exclude each other: either a preparation may be made again or the position
    // may be added. The main button below follows the same condition.
    prepare_->setVisible(addition_->mayBePrepared());
    add_->setVisible(!addition_->mayBePrepared());
    add_->setEnabled(addition_->mayBeAdded());
    setMainButton(addition_->mayBePrepared() ? prepare_ : add_);
    patience = confirmation.isSending() ? 60s : 8s; // what is being added is awaited: the service has 30 s for it
    setBusy(addition_->isBusy());
    // leaveOutdated() may have had to wait for an open confirmation. Each change of the addition
    // tries again, so the dialog closes as soon as the confirmation is no longer open.
    if (isOutdated_)
        leaveOutdated();
}

Task<> AiAddToOrderConfirmation::add()
{
    // Without a result the dialog stays, and refresh() shows what the addition has to say.
    if (const std::optional<AiWorkspaceActionResult> result = co_await addition_->add())
        closeWith(*result);
}

bool AiAddToOrderConfirmation::hasUnsavedWork() const
{
    // An open confirmation counts as unsaved work, since closing now would leave its outcome
    // unknown.
    return addition_->confirmation().isOpen();
}

// The draft has changed or gone. What may have been added meanwhile still has to be found out.
void AiAddToOrderConfirmation::leaveOutdated()
{
    // Remembered even when the dialog cannot close yet; refresh() picks it up later.
    isOutdated_ = true;
    if (!addition_->confirmation().isOpen())
        closeDialog(this);
}

void AiAddToOrderConfirmation::cancel()
{
    // leave() may have to wait for an answer from the user, so it runs as a task of its own and is
    // not awaited here.
    leave();
}

Task<> AiAddToOrderConfirmation::leave()
{
    const Confirmation question{.title = u"Позиция могла быть добавлена"_s,
        .text = u"Ответ сервера не получен. Проверьте заказ %1: позиция может уже быть в нём."_s.arg(
            addition_->order().orderNumberDisplay),
        .confirmText = u"Закрыть"_s,
        .cancelText = u"Вернуться"_s};
    // The question is asked only while the confirmation is open; otherwise the left side is true
    // and the dialog closes at once. Choosing to return leaves everything as it was.
    if (!addition_->confirmation().isOpen() || co_await confirmDialog(*this, question))
        closeDialog(this);
}
