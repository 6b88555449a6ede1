#include "assistant/draft_view/calculation_notes_box.h"

CalculationNotesBox::CalculationNotesBox(
    const QString& title, const QList<AiCalculationReason>& reasons, NoteTone tone, QWidget* parent)
    : NoteBox({.text = reasonLines(reasons), .title = title, .tone = tone}, parent)
{
}
