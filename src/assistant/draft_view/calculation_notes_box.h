#pragma once

#include "assistant/contracts/calculation_card.h"
#include "ui/controls/note_box.h"

// Why a price is not complete, or what it leaves out.
class CalculationNotesBox : public NoteBox {
    Q_OBJECT

public:
    CalculationNotesBox(
        const QString& title, const QList<AiCalculationReason>& reasons, NoteTone tone, QWidget* parent = nullptr);
};
