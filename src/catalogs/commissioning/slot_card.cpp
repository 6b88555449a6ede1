#include "catalogs/commissioning/slot_card.h"

#include "ui/display/elided_label.h"
#include "ui/layouts.h"

#include <QEvent>

SlotCard::SlotCard(RowKind kind, QWidget* parent)
    : Card({}, parent), isBlocked_(kind == RowKind::blocked),
      title_(new ElidedLabel({}, {.weight = Weight::bold, .lines = 0})), help_(noteLabel({})),
      statement_(new ElidedLabel(
          {}, {.weight = Weight::bold, .color = isBlocked_ ? &UiColors::text : &UiColors::main, .lines = 0})),
      note_(new ElidedLabel({},
          {.weight = isBlocked_ ? Weight::medium : Weight::normal,
              .color = isBlocked_ ? &UiColors::error : &UiColors::text,
              .lines = 0}))
{
    auto* column = columnIn(this, 4);
    for (ElidedLabel* line : {title_, help_, statement_, note_})
        column->addWidget(line);
    if (isBlocked_)
        setEdge(&UiColors::error);
    colour();
}

void SlotCard::refresh(const OnboardingRow& row)
{
    const std::pair<ElidedLabel*, QString> lines[] = {
        {title_, row.label}, {help_, row.help}, {statement_, row.statement}, {note_, row.note}};
    for (const auto& [line, text] : lines) {
        line->setText(text);
        line->setVisible(!text.isEmpty());
    }
    colour();
}

void SlotCard::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::PaletteChange)
        colour();
    Card::changeEvent(event);
}

void SlotCard::colour()
{
    const UiColors& colors = colorsOf(this);
    setFilling(isBlocked_ ? mixed(colors.surface, colors.error, 0.06) : mixed(colors.surface, colors.text, 0.03));
}
