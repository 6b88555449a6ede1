#include "finance/prices/purchase_price_section.h"

#include "finance/finance_screen_state.h"
#include "finance/finance_selectors.h"
#include "finance/price_import/price_import_cards.h"
#include "finance/prices/price_card.h"
#include "ui/controls/button.h"
#include "ui/controls/note_box.h"
#include "ui/controls/tab_strip.h"
#include "ui/layouts.h"
#include "ui/pages/set_blocked.h"

using namespace Qt::StringLiterals;

static const QString comingLater = u"Будет добавлено позже"_s;
static const QString windowHardware = u"window"_s, doorHardware = u"door"_s;

static TabStrip* buildHardwareScopeTabs()
{
    const auto coming = [](const QString& key, const QString& text) {
        return Choice{.key = key, .text = text, .hint = comingLater, .isEnabled = false};
    };
    return new TabStrip({{windowHardware, u"Оконная фурнитура"_s}, {doorHardware, u"Дверная фурнитура"_s},
        coming(u"portals"_s, u"Порталы ХСТ"_s), coming(u"folding"_s, u"Гармошки"_s)});
}

static QList<Choice> buildFinancePriceTabs(const FinanceChoice& choice)
{
    QList<Choice> tabs;
    for (const PriceTabEntry& entry : priceTabs()) {
        const bool isMade = entry.table || entry.open;
        tabs.append({.key = entry.key,
            .text = entry.text,
            .hint = isMade ? QString() : comingLater,
            .isEnabled = entry.table || (entry.open && !choice.productionId.isEmpty())});
    }
    return tabs;
}

static NoteBoxOptions buildCoverageCacheBanner(const PriceCoverageMap& coverage)
{
    return {.text = unconfirmedCoverageText(coverage),
        .icon = u"cloud_off"_s,
        .tone = NoteTone::attention,
        .buttonText = u"Повторить"_s};
}

PurchasePriceSection::PurchasePriceSection(FinanceScreenState& state)
    : state_(state), banner_(new NoteBox), body_(new QWidget), tabs_(new TabStrip),
      hardwareScopes_(buildHardwareScopeTabs()), selectors_(new FinanceSelectors(state)), cards_(new QWidget)
{
    QVBoxLayout* column = columnIn(this, 12);
    column->addWidget(banner_);
    column->addWidget(body_);
    QVBoxLayout* body = columnIn(body_, 16);
    body->addWidget(tabs_);
    body->addWidget(hardwareScopes_);
    body->addWidget(selectors_);
    columnIn(cards_, 0);
    body->addWidget(cards_);
    connect(banner_, &NoteBox::pressed, &state.prices(), &PriceCoverageState::loadPriceCoverage);
    connect(tabs_, &TabStrip::chosen, this, &PurchasePriceSection::openTab);
    connect(hardwareScopes_, &TabStrip::chosen, &state, [&state](const QString& key) {
        state.selectFinanceHardwareScope(
            key == doorHardware ? FinanceHardwareScope::door : FinanceHardwareScope::window);
    });
    connect(&state, &FinanceScreenState::changed, this, &PurchasePriceSection::refresh);
    refresh();
}

void PurchasePriceSection::openTab(const QString& key)
{
    for (const PriceTabEntry& entry : priceTabs())
        if (entry.key == key && entry.tab)
            state_.selectFinancePriceTab(*entry.tab);
        else if (entry.key == key && entry.open)
            entry.open(*this, state_);
    refreshTabs(); // a dialog is no tab
}

void PurchasePriceSection::refresh()
{
    const PriceCoverageMap coverage = state_.prices().coverage();
    const bool isUnconfirmed = isCoverageUnconfirmed(coverage);
    banner_->setVisible(isUnconfirmed);
    if (isUnconfirmed)
        banner_->set(buildCoverageCacheBanner(coverage));
    banner_->button()->setBusy(state_.isLoadingCoverage());
    refreshTabs();
    showPriceCard();
    showImportCards();
    setBlocked(body_, isUnconfirmed, BlockLook::faded);
}

void PurchasePriceSection::refreshTabs()
{
    tabs_->setTabs(buildFinancePriceTabs(state_.choice()));
    tabs_->setCurrent(priceTabOf(state_.choice().tab).key);
    selectors_->setVisible(state_.choice().tab != FinancePriceTab::glass); // its card has all there is to choose
    hardwareScopes_->setVisible(state_.choice().tab == FinancePriceTab::hardware);
    hardwareScopes_->setCurrent(
        state_.choice().hardwareScope == FinanceHardwareScope::door ? doorHardware : windowHardware);
}

void PurchasePriceSection::showPriceCard()
{
    const PriceTable* open = state_.prices().table();
    if (open && !cardOfTable_.contains(open)) {
        auto* card = new PriceCard(state_, *open);
        cards_->layout()->addWidget(card);
        cardOfTable_.insert(open, card);
    }
    // Materials belong to a production alone: without one there is nothing to say of them.
    const bool isOfNothing =
        state_.choice().tab == FinancePriceTab::installationMaterials && state_.choice().productionId.isEmpty();
    for (auto card = cardOfTable_.cbegin(); card != cardOfTable_.cend(); ++card)
        card.value()->setVisible(card.key() == open && !isOfNothing);
}

void PurchasePriceSection::showImportCards()
{
    const PriceListKind open = state_.priceImport().target().kind;
    const bool isImported = state_.choice().tab != FinancePriceTab::installationMaterials; // these are typed
    if (isImported && !importCards_.contains(open)) {
        auto* cards = new PriceImportCards(state_, open);
        body_->layout()->addWidget(cards);
        importCards_.insert(open, cards);
    }
    for (auto cards = importCards_.cbegin(); cards != importCards_.cend(); ++cards)
        cards.value()->setVisible(isImported && cards.key() == open);
}
