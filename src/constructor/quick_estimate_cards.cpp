#include "constructor/quick_estimate_cards.h"

#include "construction/hardware/hardware_summary.h"
#include "core/json.h"
#include "editing/sashes.h"
#include "editing/spec_steps.h"
#include "ui/controls/card.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/sideways_row.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static QuickEstimateCard profileCard(const PositionFacts& facts)
{
    const auto& profile = facts.construction().profileSnapshot;
    const bool isChosen = profile && !profile->id.isEmpty() && !profile->label.isEmpty()
        && (!facts.host.isProfileOpen || facts.progress.isProfileChosen);
    return {.key = u"ai-quick-profile-card"_s,
        .title = u"Профиль"_s,
        .value = isChosen ? profile->label : u"Не выбран"_s,
        .brand = isChosen ? resolveProfileBrandLogo(profile->label) : std::nullopt,
        .brandKey = u"ai-quick-profile-logo"_s};
}

static QuickEstimateCard glassCard(const Construction& construction)
{
    const bool isWithout = construction.glassApplicability == ConfigApplicability::notApplicable;
    return {.key = u"ai-quick-glass-card"_s,
        .title = u"Стеклопакет"_s,
        .step = SpecStep::filling,
        .value = isWithout               ? u"Без стеклопакета"_s
            : construction.glassSnapshot ? construction.glassSnapshot->label
                                         : u"Не выбран"_s};
}

static std::optional<Brand> quickHardwareLogo(const QString& systemCode, const QList<QJsonObject>& systems)
{
    for (const QJsonObject& entry : applicableHardwareSystems(systems)) {
        const QJsonObject system = unwrapHardwareSystem(entry);
        const QString code = textOf(system, u"system_code");
        if ((code.isEmpty() ? u"accado-v1"_s : code) == systemCode)
            return resolveHardwareBrand(textOf(system, u"brand"), systemCode, textOf(system, u"series"));
    }
    return std::nullopt;
}

static QuickEstimateCard hardwareCard(const PositionFacts& facts)
{
    QuickEstimateCard card{.key = u"ai-quick-hardware-card"_s,
        .title = u"Фурнитура"_s,
        .step = SpecStep::hardware,
        .brandKey = u"ai-quick-hardware-logo"_s};
    switch (hardwareSelectionMode(facts)) {
    case HardwareSelectionMode::withoutHardware:
        card.value = u"Не требуется"_s;
        break;
    case HardwareSelectionMode::deferSelection:
        card.value = u"Не выбрана"_s;
        break;
    case HardwareSelectionMode::accado: {
        const QList<QJsonObject>& systems = facts.production.hardwareSystems.shown();
        const QString code = facts.construction().hardwareSelection.value_or(HardwareSelection()).systemCode;
        card.value = hardwareSystemDisplayName(code, systems);
        card.brand = quickHardwareLogo(code, systems);
        break;
    }
    }
    return card;
}

QList<QuickEstimateCard> buildQuickEstimateCards(const PositionFacts& facts)
{
    QList<QuickEstimateCard> cards{profileCard(facts), glassCard(facts.construction()), hardwareCard(facts)};
    for (QuickEstimateCard& card : cards) {
        card.canOpen = !facts.host.isViewOnly && canOpenSpecTab(facts.construction(), card.step);
        card.isCurrent = card.step == facts.progress.step;
    }
    return cards;
}

class QuickEstimateCards::View : public Card {
public:
    View()
        : Card({.isClickable = true, .padding = 0}),
          title_(new ElidedLabel({}, {.size = 12, .weight = Weight::bold, .lines = 2})),
          value_(new ElidedLabel({}, {.size = 12, .lines = 2})), logo_(new Wordmark({}, {48, 20})),
          mark_(new IconView({}, 20))
    {
        auto* row = rowIn(this, 8, {14, 10, 14, 10});
        auto* texts = addColumn(row, 3, 1);
        texts->addStretch(1);
        texts->addWidget(title_);
        texts->addWidget(value_);
        texts->addStretch(1);
        row->addWidget(logo_);
        row->addWidget(mark_);
        setFixedHeight(72);
    }

    void show(const QuickEstimateCard& card)
    {
        setElementKey(this, card.key);
        setElementKey(logo_, card.brandKey);
        setAccessibleName(card.title + u": "_s + card.value);
        title_->setText(card.title);
        value_->setText(card.value);
        title_->setColor(card.canOpen ? &UiColors::text : &UiColors::secondaryText);
        value_->setColor(card.canOpen ? &UiColors::text : &UiColors::secondaryText);
        logo_->setBrand(card.brand);
        hasLogo_ = card.brand.has_value();
        placeLogo();
        mark_->setIcon(card.canOpen ? u"chevron_right"_s : u"lock"_s);
        setChosen(card.isCurrent);
        setClickable(card.canOpen);
        setEnabled(card.canOpen);
    }

protected:
    void resizeEvent(QResizeEvent* event) override
    {
        Card::resizeEvent(event);
        placeLogo();
    }

private:
    void placeLogo()
    {
        constexpr int leastForLogo = 188; // below it the words would break in their middle
        logo_->setVisible(hasLogo_ && width() >= leastForLogo);
    }

    bool hasLogo_ = false;
    ElidedLabel *title_, *value_;
    Wordmark* logo_;
    IconView* mark_;
};

QuickEstimateCards::QuickEstimateCards(QWidget* parent) : ConstructorSurface(parent), row_(new SidewaysRow(12))
{
    columnIn(this, 0, {12, 10, 12, 12})->addWidget(row_);
    for (const SpecStep step : {SpecStep::frame, SpecStep::filling, SpecStep::hardware}) {
        auto* view = new View;
        row_->row()->addWidget(view, 1);
        views_.append(view);
        connect(view, &QAbstractButton::clicked, this, [this, step] { emit opened(step); });
    }
}

void QuickEstimateCards::show(const QList<QuickEstimateCard>& cards)
{
    for (qsizetype i = 0; i < std::min(cards.size(), views_.size()); ++i)
        views_[i]->show(cards[i]);
}

void QuickEstimateCards::resizeEvent(QResizeEvent* event)
{
    ConstructorSurface::resizeEvent(event);
    spread();
}

void QuickEstimateCards::spread()
{
    constexpr int leastForAll = 560, cardWidth = 190;
    const bool hasRoom = width() >= leastForAll;
    row_->row()->setSpacing(hasRoom ? 12 : 10);
    for (View* view : std::as_const(views_)) {
        view->setMinimumWidth(hasRoom ? 0 : cardWidth);
        view->setMaximumWidth(hasRoom ? QWIDGETSIZE_MAX : cardWidth);
    }
}
