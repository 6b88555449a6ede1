/*
 * Builds all widgets of the setup card once and afterwards only copies state into them. refresh()
 * takes the readiness, the permission and the busy flags from the shared CatalogReadinessState;
 * the card does not listen to that state itself, so refresh() has to be called after a change.
 * Presses go the other way: two buttons call the state directly, and the tile links go through
 * Navigation. Both are held by reference and have to outlive the card.
 */
#include "catalogs/production/catalog_setup_card.h"

#include "catalogs/production/catalog_readiness_state.h"
#include "catalogs/production/readiness_tile.h"
#include "ui/controls/button.h"
#include "ui/display/detail_line.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/even_columns.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/navigation.h"

using namespace Qt::StringLiterals;

CatalogSetupCard::CatalogSetupCard(CatalogReadinessState& state, Navigation& navigation)
    : Card({.padding = 16}), state_(state),
      profiles_(new ReadinessTile(
          {.icon = u"view_column"_s, .title = u"Профильные системы"_s, .linkText = u"Открыть каталог профилей"_s})),
      hardware_(new ReadinessTile({.icon = u"settings_input_component"_s,
          .title = u"Оконная фурнитура"_s,
          .linkText = u"Открыть каталог фурнитуры"_s})),
      issues_(new KeyedRows({.gap = 4})),
      warnings_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0})),
      complete_(new Button({.text = u"Завершить настройку"_s,
          .icon = u"check"_s,
          .kind = ButtonKind::filled,
          .busyText = u"Завершаем…"_s})),
      check_(new Button({.text = u"Проверить готовность"_s, .icon = u"refresh"_s, .kind = ButtonKind::outlined})),
      whoCompletes_(new ElidedLabel(u"Завершить настройку может руководитель компании."_s))
{
    setElementKey(this, u"production-catalog-onboarding"_s);
    QVBoxLayout* column = columnIn(this, 12);
    QHBoxLayout* head = addRow(column, 12);
    head->addWidget(new IconView(u"fact_check"_s, 24, &UiColors::main), 0, Qt::AlignTop);
    QVBoxLayout* texts = addColumn(head, 4, 1);
    texts->addWidget(headingLabel(u"Настройте каталоги своего производства"_s));
    texts->addWidget(paragraphLabel(u"Все опубликованные каталоги доступны для просмотра. Включите только те системы, "
                                    "с которыми работает ваша компания."_s));
    buildTiles(column, navigation);
    column->addWidget(issues_);
    column->addWidget(warnings_);
    buildButtons(column);
}

// The lambdas keep a reference to the navigation for as long as the tiles and the card live, not
// just for this call.
void CatalogSetupCard::buildTiles(QVBoxLayout* column, Navigation& navigation)
{
    auto* tiles = new QWidget;
    column->addWidget(tiles);
    // 260 is the minimum width that ReadinessTile gives itself, so the two have to change
    // together. The sum is 532: at 531 the tiles stand one below the other, at 532 side by side.
    constexpr int leastForTwo = 2 * 260 + 12;
    auto* layout = new EvenColumns(tiles, {.columns = [](int width) { return width < leastForTwo ? 1 : 2; }});
    layout->addWidget(profiles_);
    layout->addWidget(hardware_);
    connect(profiles_, &ReadinessTile::linkPressed, this, [&navigation] { navigation.goTo(u"/catalog"_s); });
    connect(hardware_, &ReadinessTile::linkPressed, this, [&navigation] { navigation.goTo(u"/catalog/hardware"_s); });
}

void CatalogSetupCard::buildButtons(QVBoxLayout* column)
{
    auto* buttons = new QWidget;
    column->addWidget(buttons);
    auto* row = new FlowLayout(buttons);
    // The casts give the braced list one element type; without them Button* and ElidedLabel* could
    // not be deduced to a common one.
    for (QWidget* part :
        {static_cast<QWidget*>(complete_), static_cast<QWidget*>(check_), static_cast<QWidget*>(whoCompletes_)})
        row->addWidget(part);
    setElementKey(complete_, u"complete-production-catalog-setup-button"_s);
    connect(complete_, &Button::clicked, &state_, &CatalogReadinessState::completeProductionCatalogSetup);
    connect(check_, &Button::clicked, &state_, &CatalogReadinessState::checkAgain);
}

// Without a known readiness nothing is touched, not even the busy signs, and the card keeps what
// it showed before.
void CatalogSetupCard::refresh()
{
    const auto& readiness = state_.readiness();
    if (!readiness)
        return;
    profiles_->setCount(readiness->enabledProfileSystemCount);
    hardware_->setCount(readiness->enabledWindowHardwareSystemCount);
    // The message is the key as well as the whole content of a row. A changed text is therefore a
    // new row, and an existing one has nothing to update, which is why the last function is empty.
    issues_->show(rowsOf(
        readiness->issues, &ReadinessIssue::message,
        [](const ReadinessIssue& issue) { return new DetailLine(u"info_outline"_s, issue.message); },
        [](DetailLine*, const ReadinessIssue&) {}));
    // Hidden rather than left empty: a layout skips a hidden widget together with the gap beside
    // it.
    issues_->setVisible(!readiness->issues.isEmpty());
    QStringList warnings;
    for (const ReadinessIssue& warning : readiness->warnings)
        warnings.append(warning.message);
    warnings_->setText(warnings.join(u'\n'));
    warnings_->setVisible(!warnings.isEmpty());
    // mustComplete() shows either this button or the line that says who may finish, never both. A
    // member who may finish, but not yet, still sees the button, disabled by canComplete.
    complete_->setVisible(state_.mustComplete());
    complete_->setEnabled(readiness->canComplete);
    complete_->setBusy(state_.isCompleting());
    // A readiness is known at this point, so isChecking() comes down to whether a load is running.
    check_->setBusy(state_.isChecking());
    whoCompletes_->setVisible(!state_.mustComplete());
}

// The tint is mixed from the colours of the theme as they are now, so it has to be mixed again
// when they change.
void CatalogSetupCard::refreshTint()
{
    const UiColors& colors = colorsOf(this);
    setFilling(mixed(colors.surface, colors.main, 0.06));
}

void CatalogSetupCard::changeEvent(QEvent* event)
{
    // The constructor takes no parent and sets no tint. Putting the card into a laid out widget
    // sends ParentChange, and that brings the first tint; PaletteChange brings the later ones.
    if (event->type() == QEvent::PaletteChange || event->type() == QEvent::ParentChange)
        refreshTint();
    Card::changeEvent(event);
}
