#include "assistant/draft_view/calculation_notes_box.h"

using namespace Qt::StringLiterals;

static QString reasonLines(const QList<AiCalculationReason>& reasons)
{
    QStringList lines;
    for (const AiCalculationReason& reason : reasons)
        lines << u"• "_s + reason.message;
    return lines.join(u'\n');
}

CalculationNotesBox::CalculationNotesBox(
    const QString& title, const QList<AiCalculationReason>& reasons, NoteTone tone, QWidget* parent)
    : NoteBox({.text = reasonLines(reasons), .title = title, .tone = tone}, parent)
{
}
