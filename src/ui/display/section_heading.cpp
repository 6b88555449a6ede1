/*
 * Puts an optional icon, a column of title and subtitle, and any added controls into one row. The
 * constructor fills the labels through the setters, so an empty subtitle is hidden from the start.
 */
#include "ui/display/section_heading.h"

#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"

SectionHeading::SectionHeading(const QString& icon, const QString& title, const QString& subtitle, QWidget* parent)
    : QWidget(parent), row_(rowIn(this, 12)), title_(headingLabel({})), subtitle_(noteLabel({}))
{
    if (!icon.isEmpty())
        row_->addWidget(new IconView(icon, 22, &UiColors::accent), 0, Qt::AlignTop);
    auto* texts = addColumn(row_, 2, 1);
    texts->addWidget(title_);
    texts->addWidget(subtitle_);
    setTitle(title);
    setSubtitle(subtitle);
}

void SectionHeading::setTitle(const QString& title)
{
    title_->setText(title);
}

void SectionHeading::setSubtitle(const QString& subtitle)
{
    subtitle_->setText(subtitle);
    subtitle_->setVisible(!subtitle.isEmpty());
}

void SectionHeading::addTrailing(QWidget* control)
{
    // Controls stand in the order in which they are added.
    row_->addWidget(control);
}
