#pragma once

#include "editing/position_facts.h"
#include "specification/filling/filling_section_model.h"
#include "specification/frame/frame_section_model.h"

#include <QSize>

// The position in a few rows beside the canvas, each with how far it has come, and what to do next.

enum class SpecificationSummaryItemState { selected, defaultValue, pending, checking, warning };

struct SpecificationSummaryItem {
    QString key; // the element's fixed name
    QString title;
    QString value;
    QStringList details = {}; // further lines
    SpecificationSummaryItemState state = SpecificationSummaryItemState::selected;
    QString note = {}; // small, below the row
    std::optional<SpecStep> opens = {}; // the step that a press leads to
    QString place = {}; // the element of that step which is brought into sight; empty: its head
    bool isInline = false; // "title: value" in one line

    bool operator==(const SpecificationSummaryItem&) const = default;
};

struct SpecificationSummary {
    QList<SpecificationSummaryItem> items;
    SpecificationSummaryItemState hintState = SpecificationSummaryItemState::selected;
    QString hint; // "Выберите заполнение"

    bool operator==(const SpecificationSummary&) const = default;
};

SpecificationSummary buildSpecificationSummary(
    const PositionFacts& facts, const FrameSectionModel& frame, const FillingSectionModel& filling);

// Where the summary stands: beside the canvas, below it where that is narrow, nowhere in small windows.
enum class SummaryPlace { hidden, beside, below };
struct SummaryPlacement {
    SummaryPlace place = SummaryPlace::hidden;
    int top = 0; // beside the canvas: from here on, under what floats there
};
SummaryPlacement summaryPlacement(const PositionFacts& facts, QSize area, bool hasProfileStrip);
