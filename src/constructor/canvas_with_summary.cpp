/*
 * Places a summary panel beside the canvas, below it or nowhere, as summaryPlacement() decides
 * from the facts and the size. Each resize and each change of the specification runs refresh(),
 * which turns the one box layout and resets the limits of the scroll area, so nothing is left over
 * from the previous placement.
 */
#include "constructor/canvas_with_summary.h"

#include "specification/constructor_colors.h"
#include "specification/narrow_parts.h"
#include "specification/view/position_preview_panel.h"
#include "ui/display/divider.h"
#include "ui/layouts.h"

#include <QScrollArea>

#include <algorithm>

static constexpr int summaryWidth = 320, mostHeightBelow = 220;

CanvasWithSummary::CanvasWithSummary(QWidget* canvas, SpecificationState& specification, QWidget* parent)
    : QWidget(parent), specification_(specification), parts_(columnIn(this, 0)), line_(new Divider),
      area_(new QScrollArea), panel_(new PositionPreviewPanel)
{
    parts_->addWidget(canvas, 1);
    parts_->addWidget(line_);
    parts_->addWidget(area_);
    area_->setWidgetResizable(true);
    area_->setFrameShape(QFrame::NoFrame);
    area_->setFocusPolicy(Qt::NoFocus);
    auto* place = new ConstructorSurface;
    columnIn(place, 0)->addWidget(panel_, 0, Qt::AlignTop);
    area_->setWidget(place);
    connect(panel_, &PositionPreviewPanel::stepPressed, &specification_, &SpecificationState::openAt);
    connect(&specification_, &State::changed, this, &CanvasWithSummary::refresh);
    refresh();
}

void CanvasWithSummary::resizeEvent(QResizeEvent* /*event*/)
{
    refresh();
}

void CanvasWithSummary::refresh()
{
    const PositionFacts& facts = specification_.facts();
    const bool hasTallStrip = height() >= leastTallEditor && !facts.construction().rootSection.paneId.isEmpty();
    // A quick estimate does not ask for a placement and takes the default one.
    const SummaryPlacement placement =
        facts.host.isQuickEstimate ? SummaryPlacement() : summaryPlacement(facts, size(), hasTallStrip);
    const bool isBeside = placement.place == SummaryPlace::beside;
    parts_->setDirection(isBeside ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    line_->setVisible(placement.place == SummaryPlace::below);
    area_->setVisible(placement.place != SummaryPlace::hidden);
    // Equal minimum and maximum fix the column at 320 beside the canvas. Below it the width is
    // free and the height is capped instead.
    area_->setMinimumWidth(isBeside ? summaryWidth : 0);
    area_->setMaximumWidth(isBeside ? summaryWidth : QWIDGETSIZE_MAX);
    area_->setMaximumHeight(isBeside ? QWIDGETSIZE_MAX : mostHeightBelow);
    panel_->show(specification_.summary());
    if (!isBeside)
        return area_->widget()->layout()->setContentsMargins(12, 12, 12, 12);
    // It begins beside the drawing, and moves up before anybody has to scroll.
    constexpr int side = 12, below = 32;
    // The panel has just got new content, so its layout must be brought up to date before the
    // height is measured, at 320 - 2 * 12 = 296 wide.
    panel_->layout()->activate();
    const int needed = panel_->layout()->totalHeightForWidth(summaryWidth - 2 * side);
    // With a height of 700, 500 needed and a placement top of 200, 700 - 500 - 32 gives 168, so
    // the panel moves up by 32. At a height of 900 it stays at 200, at 520 it stops at 12. The
    // std::min keeps the lower bound from passing the upper one, which std::clamp requires.
    const int top = std::clamp(height() - needed - below, std::min(side, placement.top), placement.top);
    area_->widget()->layout()->setContentsMargins(side, top, side, below);
}
