#pragma once

#include "core/answer.h"
#include "ui/theme/theme.h"

#include <QDialog>

// Opens a file or print dialog of the system, which then frees itself. `read` takes the answer from it once the member
// has agreed; nothing when he cancelled. Its parent is the screen that asks: they end together.
template <typename Value> QFuture<std::optional<Value>> openSystemDialog(QDialog* dialog, std::function<Value()> read)
{
    const auto answer = std::make_shared<Answer<Value>>();
    const auto result = answer->future();
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    dialog->setPalette(paletteOf(colorsOf(dialog->parentWidget()))); // where the toolkit draws it
    QObject::connect(dialog, &QDialog::accepted, dialog, [answer, read = std::move(read)] { answer->give(read()); });
    dialog->open();
    return result;
}
