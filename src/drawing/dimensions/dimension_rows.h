#pragma once

#include "drawing/dimension_layout.h"

#include <array>

// Places chains of dimensions around a drawing, row by row. What the chains measure is the business of
// dimension_layout.cpp.

enum class DimensionSide { top, right, bottom, left };

// A part of a chain, along its side.
struct DimensionSpan {
    double from = 0;
    double to = 0;
    int valueMm = 0;
    SizedDivisions moved = {};
    // How far inside of the drawing the extension lines start, where a slanted or arched outline leaves its edge.
    double fromDepth = 0;
    double toDepth = 0;
};

// Dimensions on one line. Distances count from the drawing outwards, before the label factor.
struct DimensionChain {
    DimensionKind kind = DimensionKind::width;
    DimensionSide side = DimensionSide::top;
    QList<DimensionSpan> spans;
    double lineDistance = 28; // at least: rows that are already there push it outwards
    double textDistance = 8; // from the line to the middle of the text
    double textSize = 12;
    QString prefix;
    QString unit;
    double leastLength = 0; // shorter parts stay without a value
};

class DimensionRows {
public:
    // The rows stand around `area`, which holds the drawing and what lies beside it.
    DimensionRows(const QRectF& drawing, const QRectF& area, double labelFactor)
        : drawing_(drawing), area_(area), factor_(labelFactor)
    {
    }

    void add(const DimensionChain& chain) { add(QList<DimensionChain>{chain}); }
    void add(const QList<DimensionChain>& row); // chains that share a line and do not meet on it

    void addPacked(QList<DimensionChain> chains); // as many on each line as fit beside each other

    // The wanted side, or the opposite one when only that is free of what lies beside the drawing.
    DimensionSide freeSide(DimensionSide wanted) const;
    bool hasRows(DimensionSide side) const { return reach_[std::size_t(side)] > 0; }

    DimensionLayout take();

private:
    struct Label {
        QString text;
        double width = 0;
        int level = -1; // 0 beside the line, the next ones further out; -1 when there is no room
    };

    bool isFree(DimensionSide side) const; // of what lies beside the drawing
    QList<Label> labelsOf(const DimensionChain& chain) const;
    // From where to where a chain reaches along its side, its texts included.
    std::pair<double, double> extentOf(const DimensionChain& chain) const;
    double textDistance(const DimensionChain& chain, int level) const;
    void place(const DimensionChain& chain, const QList<Label>& labels, double line);

    QRectF drawing_;
    QRectF area_;
    double factor_;
    std::array<double, 4> reach_{}; // of the rows on each side
    QList<Dimension> dimensions_;
};

// Clears texts that would lie on an earlier one or on `taken`, and breaks extension lines where they meet a text.
void keepTextsApart(QList<Dimension>& dimensions, QList<QRectF> taken, double labelFactor);

// An extension line that runs through a nearer chain would look like one of its divisions.
void openCrossings(QList<Dimension>& dimensions, double gap);
