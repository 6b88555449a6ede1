/*
 * Lays out a pressable row from an optional icon, wrapping texts and a mark supplied by the
 * subclass. The row itself paints nothing; its children show the state. Busy and read-only are
 * separate flags, and either one stops presses.
 */
#include "ui/controls/toggle_row.h"

#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"

// The mark must not be null and must have its final size already, because the layout is computed
// from it here.
ToggleRow::ToggleRow(const ToggleRowOptions& options, QWidget* mark, QWidget* parent)
    : Pressable(parent), mark_(mark), ring_(new BusyRing(20)), text_(new ElidedLabel({}, {.lines = 0})),
      hint_(noteLabel({}))
{
    constexpr int above = 4, lineHeight = 20;
    setCheckable(true);
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred); // long texts wrap
    auto* row = rowIn(this, 12, {options.indent, above, 0, above});
    if (!options.icon.isEmpty()) {
        auto* icon = new IconView(options.icon);
        icon->setFixedHeight(mark->height());
        row->addWidget(icon, 0, Qt::AlignTop);
    }
    auto* texts = addColumn(row, 2, 1);
    // A mark 28 high gives an inset of 4, which centres a 20 high line beside it.
    const int inset = (mark->height() - lineHeight) / 2; // the first line stands beside the mark
    texts->setContentsMargins(0, inset, 0, inset);
    texts->addWidget(text_);
    texts->addWidget(hint_);
    const int place = options.isMarkFirst ? 0 : -1;
    row->insertWidget(place, mark, 0, Qt::AlignTop);
    row->insertWidget(place, ring_, 0, Qt::AlignTop);
    ring_->setFixedWidth(std::max(ring_->width(), mark->width())); // the text does not move
    ring_->hide();
    setText(options.text);
    setHint(options.hint);
    connect(this, &ToggleRow::toggled, mark, qOverload<>(&QWidget::update));
}

void ToggleRow::setText(const QString& text)
{
    Pressable::setText(text);
    text_->setText(text);
}

void ToggleRow::setHint(const QString& hint)
{
    hint_->setText(hint);
    hint_->setVisible(!hint.isEmpty());
    setAccessibleDescription(hint);
}

void ToggleRow::setBusy(bool isBusy)
{
    isBusy_ = isBusy;
    // Mark and ring are swapped, never shown together.
    mark_->setVisible(!isBusy);
    ring_->setVisible(isBusy);
}

void ToggleRow::setReadOnly(bool isReadOnly)
{
    isReadOnly_ = isReadOnly;
    // Only the mark is disabled, not the row, so the texts keep their normal colours.
    mark_->setEnabled(!isReadOnly);
    setCursor(isReadOnly ? Qt::ArrowCursor : Qt::PointingHandCursor);
}
