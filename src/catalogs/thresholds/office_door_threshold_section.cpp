/*
 * Builds the page of office door thresholds: an introduction, a card for each profile system, and
 * a panel in place of the cards when there are none. The state member does the loading and saving.
 * Its changed signal drives refresh(), which hands each card its current record, while its other
 * signals become this widget's own saved signal and a toast.
 */
#include "catalogs/thresholds/office_door_threshold_section.h"

#include "catalogs/thresholds/threshold_system_card.h"
#include "ui/beside_or_below.h"
#include "ui/controls/button.h"
#include "ui/dialogs/toast.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/navigation.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

static QWidget* officeDoorIntroCard(Navigation& navigation, bool isOfOneSystem)
{
    auto* texts = new QWidget;
    auto* lines = columnIn(texts, 4);
    lines->addWidget(new ElidedLabel(u"Двери офисные"_s, {.weight = Weight::bold}));
    lines->addWidget(new ElidedLabel(isOfOneSystem
            ? u"Алюминиевый порог, способ стыковки и соединители для этой профильной системы берутся из каталога "
              "поставщика."_s
            : u"Алюминиевый порог настраивается отдельно для каждой профильной системы. Размеры, способ стыковки и "
              "соединители берутся из каталога поставщика."_s,
        {.color = &UiColors::secondaryText, .lines = 0}));
    auto* card = new Card({.padding = 18});
    auto* row = new BesideOrBelow(card, {.leastWidth = 700});
    row->addWidget(texts);
    // For a single system the card ends here, without the button that leads to the catalogue.
    if (isOfOneSystem)
        return card;
    auto* open =
        new Button({.text = u"Открыть каталог профилей"_s, .icon = u"open_in_new"_s, .kind = ButtonKind::outlined});
    row->addWidget(open);
    // An aligned widget keeps its own width instead of filling the row when it comes below the
    // texts.
    row->setAlignment(open, Qt::AlignLeft);
    QObject::connect(open, &Button::clicked, card, [&navigation] { navigation.goTo(u"/catalog"_s); });
    return card;
}

// buildContent() already uses systems_ and withoutSystems_ while view_ is being initialised, so
// the header has to declare both before view_: members are initialised in the order of their
// declaration, not of this list.
OfficeDoorThresholdSection::OfficeDoorThresholdSection(
    const Services& services, const QString& productionId, const QString& profileSystemId)
    : state_(services.api, productionId, profileSystemId), systems_(new KeyedRows({.gap = 12})),
      withoutSystems_(new StatePanel({.icon = u"horizontal_rule"_s,
          .title = u"Нет включённой профильной системы"_s,
          .text =
              u"Включите профильную систему в справочниках — после этого здесь появятся правила офисных дверей."_s})),
      view_(new LoadView(buildContent(services.navigation, !profileSystemId.isEmpty())))
{
    columnIn(this)->addWidget(view_);
    view_->setEmpty({.icon = u"factory"_s,
        .title = u"Нет активных производств"_s,
        .text = u"Сначала нужно активное производство, затем можно включать фурнитуру."_s});
    connect(view_, &LoadView::retried, &state_, &OfficeDoorThresholdState::loadThresholds);
    connect(&state_, &OfficeDoorThresholdState::changed, this, &OfficeDoorThresholdSection::refresh);
    connect(&state_, &OfficeDoorThresholdState::saved, this, &OfficeDoorThresholdSection::saved);
    connect(&state_, &OfficeDoorThresholdState::told, this, [this](const QString& message, bool isError) {
        showTopToast(*this, message, {.type = isError ? TopToastType::error : TopToastType::success});
    });
    // Comes after the connections so that no signal of the load is missed. The refresh() that
    // follows shows the state at hand without waiting for a signal.
    state_.loadThresholds();
    refresh();
}

QWidget* OfficeDoorThresholdSection::buildContent(Navigation& navigation, bool isOfOneSystem)
{
    auto* content = new QWidget;
    auto* column = columnIn(content, 14);
    column->addWidget(officeDoorIntroCard(navigation, isOfOneSystem));
    column->addWidget(systems_);
    column->addWidget(withoutSystems_);
    // Takes the spare height, so that a few cards stay at the top.
    column->addStretch(1);
    return content;
}

void OfficeDoorThresholdSection::refresh()
{
    const QList<ThresholdSystem>& systems = state_.systems();
    // No production at all makes the whole view empty, whereas a production without systems still
    // shows the introduction and the panel below it.
    view_->show(state_.isLoading(), state_.errorText(), !state_.hasProduction());
    withoutSystems_->setVisible(systems.isEmpty());
    systems_->setVisible(!systems.isEmpty());
    // Cards are matched by id. The state replaces its records on a load or a save, so a card is
    // built with the id and receives the current record through refresh().
    systems_->show(rowsOf(
        systems, &ThresholdSystem::id,
        [this](const ThresholdSystem& system) { return new ThresholdSystemCard(state_, system.id); },
        [](ThresholdSystemCard* card, const ThresholdSystem& system) { card->refresh(system); }));
}
