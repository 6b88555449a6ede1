/*
 * Places the controls of PositionParts in two ways: in the cells of a table row, and in the lines
 * of a card. Both show() methods pass the position on to the parts, which compare it with what
 * they showed last, and rename the row only if something differs. The parts are made without a
 * parent, so the layouts here have to take in every one of them.
 */
#include "orders/positions/position_row.h"

#include "orders/positions/columns_layout.h"
#include "orders/positions/position_picture.h"
#include "orders/positions/position_status_label.h"
#include "orders/positions/position_texts.h"
#include "orders/prices/offer_line_marker.h"
#include "orders/prices/position_price_display.h"
#include "ui/controls/menu.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/fields/quantity_stepper.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static constexpr QMargins textMargins{0, 0, 12, 0}; // to the next column

PositionTableRow::PositionTableRow(ThumbnailConstructionCache& constructions, QWidget* parent)
    : PositionsTableRow(Place::middle, parent), parts_(StepperLook::row, constructions)
{
    const auto textCell = [](std::initializer_list<QWidget*> texts) {
        auto* cell = withGap(new QVBoxLayout, 2, textMargins);
        for (QWidget* text : texts)
            cell->addWidget(text);
        return cell;
    };
    cells()->addCell(textCell({parts_.number, parts_.label}));
    // The margin counts in the picture's sizeHint(); PositionsSectionBody adds the same gap when
    // it works out the width of this column.
    parts_.picture->setContentsMargins(0, 0, PositionColumns::pictureGap, 0);
    cells()->addCell(parts_.picture, Qt::AlignLeft);
    cells()->addCell(textCell({parts_.type}));
    cells()->addCell(textCell({parts_.sizes, parts_.construction, parts_.marker, parts_.notes}));
    cells()->addCell(textCell({parts_.summaryTitle, parts_.summary}));
    cells()->addCell(parts_.quantity, Qt::AlignLeft);
    cells()->addCell(parts_.price);
    cells()->addCell(parts_.menu, Qt::AlignRight);
}

void PositionTableRow::show(const ShownPosition& position)
{
    if (parts_.show(position))
        parts_.nameRow(*this, displayLabelOf(position.number, position.label));
}

PositionCard::PositionCard(ThumbnailConstructionCache& constructions, QWidget* parent)
    : Card({.isClickable = true}, parent), parts_(StepperLook::card, constructions)
{
    auto* row = rowIn(this, 8);
    row->addWidget(parts_.picture);
    auto* details = addColumn(row, 2, 1);
    for (QWidget* line : std::initializer_list<QWidget*>{parts_.number, parts_.label, parts_.type, parts_.sizes,
             parts_.construction, parts_.marker, parts_.summaryTitle, parts_.summary, parts_.notes, parts_.price})
        details->addWidget(line);
    row->addWidget(parts_.quantity);
    row->addWidget(parts_.menu);
    row->addWidget(new IconView(u"chevron_right"_s));
}

// The card joins number and label in one line: "3" and "Кухня" become "Позиция 3 · Кухня" with an
// empty label. A changed label still counts as a change, since it is now part of the number. The
// spoken name goes without the word "Позиция".
void PositionCard::show(const ShownPosition& position)
{
    const QString label = displayLabelOf(position.number, position.label);
    ShownPosition onCard = position;
    onCard.number = u"Позиция "_s + label;
    onCard.label.clear(); // stands in the same line
    if (parts_.show(onCard))
        parts_.nameRow(*this, label);
}
