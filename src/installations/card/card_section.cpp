/*
 * Lays out a section as a heading above an inner column, which derived sections fill through
 * body().
 */
#include "installations/card/card_section.h"

#include "ui/display/section_heading.h"
#include "ui/layouts.h"

CardSection::CardSection(const QString& icon, const QString& title, const QString& subtitle)
    : heading_(new SectionHeading(icon, title, subtitle))
{
    auto* column = columnIn(this, 12);
    column->addWidget(heading_);
    body_ = addColumn(column, 12);
}
