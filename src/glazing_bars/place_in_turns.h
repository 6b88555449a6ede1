#pragma once

#include "ui/layouts.h"

#include <QGridLayout>

// One is seen at a time, in the same place. The tallest gives the height, so that nothing moves when they change.
inline void placeInTurns(QWidget* place, std::initializer_list<QWidget*> parts)
{
    auto* layout = withGap(new QGridLayout(place), 0);
    for (QWidget* part : parts) {
        QSizePolicy policy = part->sizePolicy();
        policy.setRetainSizeWhenHidden(true);
        part->setSizePolicy(policy);
        layout->addWidget(part, 0, 0);
    }
}
