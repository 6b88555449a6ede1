#pragma once

#include "core/answer.h"
#include "ui/theme/theme.h"

#include <QDialog>

// Opens a file or print dialog of the system, which then frees itself. `read` takes the answer from it once the member
// has agreed; nothing when he cancelled. It goes with its parent: the screen that asks.
template <typename Value> QFuture<std::optional<Value>> openSystemDialog(QDialog* dialog, std::function<Value()> read)
{
    const auto answer = std::make_shared<Answer<Value>>();
    const auto result = answer->future();
    QObject::connect(dialog, &QDialog::finished, dialog, [answer, dialog, read = std::move(read)](int code) {
        answer->give(code == QDialog::Accepted ? std::optional(read()) : std::nullopt);
        dialog->deleteLater();
    });
    dialog->setPalette(paletteOf(colorsOf(dialog->parentWidget()))); // where the toolkit draws it
    dialog->open();
    return result;
}
