/*
 * Joins the wizard, the price list panel and the commissioning state in one dialog. Signals from
 * these three lead to refresh, which works out the subtitle, the buttons and the busy look anew
 * instead of tracking single changes. Saving asks about a pending price list first, then leaves
 * the writing to the state and closes only when that succeeds.
 */
#include "catalogs/commissioning/commissioning_dialog.h"

#include "catalogs/commissioning/onboarding_wizard.h"
#include "price_lists/assortment_questions.h"
#include "price_lists/price_list_panel.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

// Members are built in the order of the header, and this list relies on it: the state takes the
// notices, the wizard takes the state and the panel, and the view takes the wizard.
CommissioningDialog::CommissioningDialog(
    const Services& services, const QString& productionId, const QJsonObject& entry)
    : DialogOf<bool>({.width = 920, .isTall = true, .mostHeight = 760, .closesOutside = false, .asksAtCross = true}),
      state_(services.api, notices_, productionId, entry),
      priceList_(new PriceListPanel(services, PriceListKind::hardware)),
      wizard_(new OnboardingWizard(state_, priceList_)), view_(new LoadView(wizard_, Reload::keepsContent))
{
    setTitle(state_.maker().title);
    setContent(view_);
    auto* close = new Button({.text = u"Закрыть"_s, .kind = ButtonKind::text});
    addBesideButtons(close);
    back_ = addButton({.text = u"Назад"_s, .icon = u"arrow_back"_s, .kind = ButtonKind::outlined});
    next_ = addButton(
        {.text = u"Далее"_s, .icon = u"arrow_forward"_s, .kind = ButtonKind::filled, .busyText = u"Сохранение..."_s});
    save_ = addButton({.text = state_.maker().saveText,
        .icon = u"save"_s,
        .kind = ButtonKind::filled,
        .busyText = u"Сохранение..."_s});
    connect(close, &Button::clicked, this, &CommissioningDialog::leave);
    connect(back_, &Button::clicked, this, [this] { wizard_->step(-1); });
    connect(next_, &Button::clicked, this, [this] { wizard_->step(1); });
    connect(save_, &Button::clicked, this, &CommissioningDialog::save);
    connect(view_, &LoadView::retried, &state_, &CommissioningState::load);
    connect(wizard_, &OnboardingWizard::opened, this, &CommissioningDialog::refresh);
    connect(&state_, &CommissioningState::changed, this, &CommissioningDialog::refresh);
    connect(priceList_, &PriceListPanel::busyChanged, this, &CommissioningDialog::refresh);
    connect(priceList_, &PriceListPanel::attachmentChanged, &state_, &CommissioningState::setPriceListAttached);
    connect(priceList_, &PriceListPanel::changed, &state_, &CommissioningState::priceListChanged);
    // Comes after the connections, so that whatever the panel signals because of its target
    // reaches the state.
    priceList_->setTarget(
        {PriceListKind::hardware, productionId, state_.hardwareSystemId()}, state_.maker().priceListGap);
    state_.load();
    refresh();
}

void CommissioningDialog::refresh()
{
    // The wizard is brought up to date first, since the subtitle and the buttons below are read
    // from it.
    wizard_->refresh();
    view_->show(state_.isLoading(), state_.errorText());
    setSubtitle(wizard_->description());
    // `back_` still has the visibility that the previous refresh left, so this has to be read
    // before setVisible below. It is true in the one refresh in which sections appear, and the
    // focus moves only then.
    const bool isShown = !state_.sections().isEmpty(), isFirstShown = isShown && back_->isHidden();
    const bool isLast = isShown && wizard_->isLast();
    back_->setVisible(isShown);
    back_->setEnabled(!wizard_->isFirst());
    next_->setVisible(isShown && !isLast);
    next_->setEnabled(isShown);
    save_->setVisible(isLast);
    setMainButton(isLast ? save_ : next_);
    if (isFirstShown)
        next_->setFocus(); // not "Закрыть", which was all there was
    setBusy(state_.isSaving() || priceList_->isBusy());
}

bool CommissioningDialog::hasUnsavedWork() const
{
    return state_.hasUnsavedChoices() || priceList_->hasUnsavedWork() || Dialog::hasUnsavedWork();
}

void CommissioningDialog::cancel()
{
    // While a price list request is running its outcome is open, so the opener is told to read
    // again rather than be left with old data.
    closeWith(state_.isServerChanged() || priceList_->isBusy());
}

Task<> CommissioningDialog::save()
{
    if (priceList_->hasUnsavedWork() && !co_await askToDropPriceList(*this))
        co_return;
    // After a failed save the dialog stays open with the choices; the state has already told the
    // reason.
    if (co_await state_.save())
        closeWith(true);
}

Task<bool> showCommissioningDialog(QWidget& opener, Services services, QString productionId, QJsonObject entry)
{
    co_return (co_await openDialog(opener, new CommissioningDialog(services, productionId, entry))).value_or(false);
}
