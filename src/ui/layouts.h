#pragma once

#include <QBoxLayout>

// Rows and columns without margins, so that every gap is one that was written down.
//
//     auto* page = columnIn(this, 16);
//     auto* buttons = addRow(page, 8);

template <typename Layout> Layout* withGap(Layout* layout, int gap, QMargins margins = {})
{
    layout->setSpacing(gap);
    layout->setContentsMargins(margins);
    return layout;
}

inline QVBoxLayout* columnIn(QWidget* widget, int gap = 8, QMargins margins = {})
{
    return withGap(new QVBoxLayout(widget), gap, margins);
}
inline QHBoxLayout* rowIn(QWidget* widget, int gap = 8, QMargins margins = {})
{
    return withGap(new QHBoxLayout(widget), gap, margins);
}

// The same as a part of another row or column, at its end.
inline QVBoxLayout* addColumn(QBoxLayout* outer, int gap = 8, int stretch = 0)
{
    auto* layout = withGap(new QVBoxLayout, gap);
    outer->addLayout(layout, stretch);
    return layout;
}
inline QHBoxLayout* addRow(QBoxLayout* outer, int gap = 8, int stretch = 0)
{
    auto* layout = withGap(new QHBoxLayout, gap);
    outer->addLayout(layout, stretch);
    return layout;
}
