/*
 * Stacks a bold title and one row for each text, with a muted dot in front; an empty list leaves
 * just the title.
 */
#include "ui/controls/titled_bullet_list.h"

#include "ui/controls/copyable_label.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

TitledBulletList::TitledBulletList(const QString& title, const QStringList& texts, QWidget* parent) : QWidget(parent)
{
    QVBoxLayout* column = columnIn(this, 6);
    column->addWidget(new ElidedLabel(title, {.weight = Weight::bold, .lines = 0}));
    for (const QString& text : texts) {
        QHBoxLayout* line = addRow(column, 8);
        auto* dot = new ElidedLabel(u"•"_s, {.color = &UiColors::secondaryText});
        // The dot keeps its own width and the text gets the rest, so wrapped lines stay clear of
        // the dot.
        dot->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Preferred);
        line->addWidget(dot, 0, Qt::AlignTop);
        auto* label = new CopyableLabel({.lines = 0});
        label->setText(text);
        line->addWidget(label, 1);
    }
}
