/*
 * Stacks the toolbar, a line about the side shown, the scrolled canvas and a hint line in one
 * column, and keeps their texts and visibility in step with the position. A change of the
 * position, of the compact mode or of the strip ends in refresh(), which reads the facts anew. The
 * profile strip comes from outside through setStrip(), so the code also has to work before there
 * is one.
 */
#include "constructor/canvas_column.h"

#include "construction/profiles/lamination_view_label.h"
#include "constructor/canvas/canvas_scroller.h"
#include "constructor/canvas/constructor_canvas.h"
#include "constructor/canvas_header_toolbar.h"
#include "specification/narrow_parts.h"
#include "specification/profiles/selected_profiles_strip.h"
#include "ui/display/elided_label.h"
#include "ui/display/hairline.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

CanvasColumn::CanvasColumn(EditedPosition& position, Notices& notices, QWidget* parent)
    : QWidget(parent), position_(position), toolbar_(new CanvasHeaderToolbar(position)),
      canvas_(new ConstructorCanvas(position, notices)), sideLine_(new ConstructorSurface),
      side_(new ElidedLabel({}, {.size = 12, .weight = Weight::medium, .lines = 2})),
      hintLine_(setElementKey(new ConstructorSurface, u"constructor-interaction-hints"_s)),
      hint_(new ElidedLabel(
          {}, {.size = 11, .color = &UiColors::secondaryText, .lines = 2, .alignment = Qt::AlignHCenter}))
{
    column_ = columnIn(this, 0);
    column_->addWidget(toolbar_);
    column_->addWidget(new Hairline);
    columnIn(sideLine_, 0, {12, 6, 12, 6})->addWidget(side_);
    column_->addWidget(sideLine_);
    column_->addWidget(new CanvasScroller(canvas_), 1);
    columnIn(hintLine_, 0, {16, 6, 16, 6})->addWidget(hint_);
    column_->addWidget(hintLine_);
    connect(&position_, &State::changed, this, &CanvasColumn::refresh);
    refresh();
}

void CanvasColumn::setCompact(bool isCompact)
{
    isCompact_ = isCompact;
    toolbar_->setCompact(isCompact);
    canvas_->setCompact(isCompact);
    refresh();
}

void CanvasColumn::setStrip(SelectedProfilesStrip* strip)
{
    // The toolbar has index 0 and its hairline 1, so the strip goes in at 2 and pushes the side
    // line down. A widget added above that point in the constructor shifts this number.
    constexpr int afterHairline = 2;
    strip_ = strip;
    column_->insertWidget(afterHairline, strip);
    refresh();
}

void CanvasColumn::resizeEvent(QResizeEvent* event)
{
    // A resize can come before setStrip(), when there is nothing to adapt yet.
    if (strip_)
        strip_->setLow(height() < leastTallEditor);
    QWidget::resizeEvent(event);
}

bool CanvasColumn::hasProfiles() const // or will have them in a moment
{
    // Loading counts as having profiles, so the strip takes its place before the elements arrive.
    // After that a snapshot with an empty id counts as none.
    const PositionFacts& facts = position_.facts();
    const auto& profile = facts.construction().profileSnapshot;
    return facts.production.elements.isLoading() || (profile && !profile->id.isEmpty());
}

void CanvasColumn::refresh()
{
    const PositionHost& host = position_.facts().host;
    if (strip_)
        strip_->setVisible(hasProfiles() && host.viewSettings.showSelectedProfiles && !isCompact_);
    side_->setText(laminationViewLabelText(position_.facts().construction()));
    // The whole line goes, not just its label, or its margins would leave a gap.
    sideLine_->setHidden(side_->text().isEmpty());
    hintLine_->setVisible(host.viewSettings.showInteractionHints);
    hint_->setText(host.isViewOnly ? u"Режим просмотра · изменения конструкции отключены"_s
            : isCompact_
            ? u"Долгий тап — разделить секцию или выбрать створку  •  Тап по размеру — редактировать"_s
            : u"Правый клик — разделить секцию или выбрать тип открывания  •  Клик на размер — редактировать"_s);
}
