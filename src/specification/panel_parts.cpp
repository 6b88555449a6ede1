#include "specification/panel_parts.h"

PanelSectionCaption::PanelSectionCaption(const QString& text, QWidget* parent)
    : ElidedLabel(text, {.size = 11, .weight = Weight::bold, .color = &UiColors::secondaryText, .lines = 0}, parent)
{
    QFont spaced = font();
    spaced.setLetterSpacing(QFont::AbsoluteSpacing, 0.8);
    setFont(spaced);
}

CountChip::CountChip(const QString& label, std::optional<int> count, QWidget* parent)
    : StatusChip({.text = label + QStringLiteral(": ") + QString::number(count.value_or(0))}, parent)
{
}

QVBoxLayout* addPanelSection(QBoxLayout* section, const QString& caption)
{
    auto* part = new QWidget;
    auto* column = columnIn(part, 8);
    column->addWidget(new PanelSectionCaption(caption));
    section->addWidget(part);
    return column;
}
