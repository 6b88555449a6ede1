/*
 * Builds one row of a team list and adapts it to its width. The constructor makes all widgets
 * once: pictogram, texts, chips with an optional control, and the trailing widget. After that
 * set() only changes what they show and resizeEvent() only moves the outer two, so a row can be
 * filled again at any time without being rebuilt.
 */
#include "administration/team/team_row.h"

#include "ui/beside_or_below.h"
#include "ui/controls/copyable_label.h"
#include "ui/display/icon_view.h"
#include "ui/even_columns.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

constexpr int teamIconSize = 24, controlHeight = 36;
constexpr int leastWideWidth = 688; // in a page of 720
constexpr int besideTexts = 108; // pictogram, control and the gaps around them
constexpr int leastWidthWithControl = 460; // beside the longest role and state

TeamRow::TeamRow(QWidget* trailing, QWidget* control)
    : Card({.padding = 0}), icon_(new IconView({}, teamIconSize)),
      title_(new CopyableLabel({.weight = Weight::bold, .lines = 2})),
      detail_(new CopyableLabel({.size = 12, .color = &UiColors::secondaryText, .lines = 2})), trailing_(trailing)
{
    QHBoxLayout* row = rowIn(this, 12, {16, 8, 8, 8});
    icon_->setFixedHeight(controlHeight);
    row->addWidget(icon_);

    auto* parts = new QWidget;
    // The limit for the inner part is 688 - 108 = 580: at 579 the chips go below the texts, at 580
    // they stand beside them.
    auto* columns = new EvenColumns(
        parts, {.columns = [](int width) { return width < leastWideWidth - besideTexts ? 1 : 2; }, .gap = 8});
    auto* texts = new QWidget;
    texts->setMinimumHeight(controlHeight);
    QVBoxLayout* lines = columnIn(texts, 2);
    lines->addStretch(1);
    lines->addWidget(title_);
    lines->addWidget(detail_);
    lines->addStretch(1);
    auto* chipRow = new QWidget;
    auto* chips = new FlowLayout(chipRow);
    // Taking the array element by reference stores the new chip in chips_ while it is added, so
    // all four exist before set() is called.
    for (StatusChip*& chip : chips_)
        chips->addWidget(chip = new StatusChip);
    auto* facts = new QWidget;
    auto* factLine = new BesideOrBelow(facts, {.leastWidth = leastWidthWithControl, .gap = 8, .lineGap = 4});
    factLine->addWidget(chipRow);
    if (control)
        factLine->addWidget(control);
    auto* factPlace = new QWidget;
    columnIn(factPlace)->addWidget(facts, 0, Qt::AlignVCenter);
    columns->addWidget(texts);
    columns->addWidget(factPlace);
    row->addWidget(parts, 1);

    // A hidden trailing widget still takes its room, so the texts end at the same place in rows
    // with and without it.
    QSizePolicy policy = trailing->sizePolicy();
    policy.setRetainSizeWhenHidden(true);
    trailing->setSizePolicy(policy);
    row->addWidget(trailing);
}

void TeamRow::resizeEvent(QResizeEvent* event)
{
    Card::resizeEvent(event);
    // Once the row stacks its parts it grows tall, and the outer widgets stay level with the title
    // instead of sinking to the middle.
    const Qt::Alignment place = width() < leastWideWidth ? Qt::AlignTop : Qt::AlignVCenter;
    layout()->setAlignment(icon_, place);
    layout()->setAlignment(trailing_, place);
}

void TeamRow::set(const TeamRowContent& content)
{
    icon_->setIcon(content.icon);
    icon_->setColor(content.isShutOut ? &UiColors::error : &UiColors::secondaryText);
    title_->setText(content.title);
    detail_->setText(content.detail);
    detail_->setVisible(!content.detail.isEmpty());
    // Chips past mostChips are not shown. A member can need all four: role, status, right to issue
    // and the mark for oneself.
    for (int i = 0; i < mostChips; ++i) {
        chips_[i]->setVisible(i < content.chips.size());
        if (i < content.chips.size())
            chips_[i]->set(content.chips[i]);
    }
}
