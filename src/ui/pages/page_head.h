#pragma once

#include "ui/layouts.h"
#include "ui/pages/centred_layout.h"
#include "ui/pages/scroll_page.h"

// Rows that stay above the `ScrollPage` of a page. In a wide window both begin at the same left edge.
inline QVBoxLayout* addPageHead(QVBoxLayout* page, int spaceBelow = 8)
{
    auto* head = new QWidget;
    auto* middle = new CentredLayout(head, ScrollPageOptions().mostWidth);
    middle->setContentsMargins(24, 12, 24, spaceBelow);
    auto* rows = new QWidget;
    middle->addWidget(rows);
    page->addWidget(head);
    return columnIn(rows, 12);
}
