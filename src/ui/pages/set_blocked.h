#pragma once

#include <QString>

class QWidget;

enum class BlockLook {
    unchanged,
    faded, // to 82 %
    veil // with a card that says what is going on
};

// The area stays readable, also its lists to their ends, but takes neither clicks nor the keyboard. What had the focus
// gets it back.
//
//     setBlocked(body_, state_.isSaving(), BlockLook::veil, u"Сохраняем…"_s);
void setBlocked(QWidget* area, bool isBlocked, BlockLook look = BlockLook::unchanged, const QString& text = {});
