#include "pricing/order_pricing_dialog.h"

#include "pricing/markup_profiles_section.h"
#include "pricing/pricing_summary_panel.h"
#include "pricing/tax_mode_dialog.h"
#include "ui/controls/card.h"
#include "ui/controls/check_row.h"
#include "ui/controls/note_box.h"
#include "ui/dialogs/questions.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

OrderPricingDialog::OrderPricingDialog(ApiClient& api, const QString& orderId)
    : DialogOf({.title = u"Ценообразование заказа"_s, .width = 808}), state_(api, orderId), colleagues_(new NoteBox),
      summary_(new PricingSummaryPanel),
      wholeBars_(new CheckRow({.text = u"Учитывать закупку целыми хлыстами"_s,
          .hint =
              u"Профиль, штапик и армирование рассчитываются по целым хлыстам длиной из настроек производства."_s})),
      profiles_(new MarkupProfilesSection(state_.profiles())),
      newPrices_(noteLabel(u"Цены пересчитаются при сохранении"_s))
{
    auto* help = new HelpButton(u"Ценообразование заказа"_s,
        u"В этом окне менеджер проверяет итоговую стоимость заказа: себестоимость, наценку, НДС, итог и фиктивную "
        "скидку для КП. НДС и фиктивная скидка относятся к текущему заказу. Наценки берутся из применённого профиля. "
        "Если профиль не применён и в заказе ещё нет сохранённых условий ценообразования, используются правила по "
        "умолчанию из раздела «Финансы»."_s);
    help->setHint(u"Что здесь настраивается"_s);
    header()->addWidget(help);

    auto* content = new QWidget;
    QVBoxLayout* column = columnIn(content, 16);
    for (QWidget* part : std::initializer_list<QWidget*>{colleagues_, summary_, wholeBarsCard(), profiles_})
        column->addWidget(part);
    view_ = new LoadView(content);
    view_->setMinimumHeight(220); // the dialog grows once, when the terms are here
    body()->addWidget(view_);
    newPrices_->setContentsMargins(12, 0, 0, 0); // where the text of a button would begin
    addBesideButtons(newPrices_);
    close_ = addCancelButton(u"Закрыть"_s);
    save_ = addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled, .busyText = u"Сохраняем..."_s});

    connect(&state_, &OrderPricingState::changed, this, &OrderPricingDialog::refresh);
    connect(view_, &LoadView::retried, &state_, &OrderPricingState::load);
    connect(summary_, &PricingSummaryPanel::taxPressed, this, &OrderPricingDialog::chooseTaxMode);
    connect(summary_, &PricingSummaryPanel::discountTyped, &state_, &OrderPricingState::setOfferDiscount);
    connect(save_, &Button::clicked, this, &OrderPricingDialog::save);
    state_.load();
    refresh();
}

QWidget* OrderPricingDialog::wholeBarsCard()
{
    setElementKey(wholeBars_, u"pricing-stock-bars-checkbox"_s);
    auto* card = new Card({.isClickable = true});
    card->setFocusPolicy(Qt::NoFocus); // the box inside has it
    columnIn(card, 0)->addWidget(wholeBars_);
    connect(card, &Card::clicked, wholeBars_, &CheckRow::click);
    connect(wholeBars_, &CheckRow::clicked, &state_, &OrderPricingState::setWholeBars);
    return card;
}

void OrderPricingDialog::refresh()
{
    const QJsonObject terms = state_.terms();
    colleagues_->set(savedByColleague(state_.colleaguesTerms().join(u'\n')));
    colleagues_->setVisible(!state_.colleaguesTerms().isEmpty());
    summary_->show(pricingSummaryRows(terms, state_.preview()));
    if (!state_.changes().offerDiscount)
        summary_->setDiscount(offerDiscountOf(terms));
    wholeBars_->setChecked(isWholeBarPricing(terms));
    profiles_->refresh();
    newPrices_->setVisible(state_.willChangePrices());
    view_->show(state_.isLoading(), state_.loadErrorText()); // last: what appears is complete and stays in its place

    const bool isProfileBusy = state_.profiles().isBusy();
    setBusy(state_.isSaving());
    close_->setEnabled(!isProfileBusy);
    close_->setFocusPolicy(state_.isLoading() ? Qt::NoFocus : Qt::StrongFocus); // Tab begins with what appears then
    save_->setText(isProfileBusy ? u"Сохраняем профиль..."_s : u"Сохранить"_s);
    save_->setEnabled(state_.canSave() || state_.isSaving());
    setError(state_.errorText());
}

Task<> OrderPricingDialog::chooseTaxMode()
{
    const QJsonObject terms = state_.terms();
    if (const auto mode = co_await openDialog(*this, new TaxModeDialog(state_.taxChoices(), taxModeOf(terms).code)))
        state_.setTaxMode(*mode);
}

Task<> OrderPricingDialog::save()
{
    if (co_await state_.save())
        closeWith(state_.answer());
}

void OrderPricingDialog::cancel()
{
    if (state_.isPerhapsSaved())
        closeWith({});
    else
        DialogOf::cancel();
}
