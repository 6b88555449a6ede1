#pragma once

#include "tests/support/wait_for.h"

#include <QApplication>
#include <QFileDialog>
#include <QLineEdit>

// The dialog of the system that is open, as a test can use it: files and printers are chosen outside of our window.
template <typename Dialog> Dialog* openedSystemDialog()
{
    Dialog* found = nullptr;
    waitFor([&] {
        for (QWidget* window : QApplication::topLevelWidgets())
            if (auto* dialog = qobject_cast<Dialog*>(window); dialog && dialog->isVisible())
                found = dialog;
        return found != nullptr;
    });
    return found;
}

// Picks a file, or names the one to write. An empty path cancels.
inline void answerFileDialog(const QString& path)
{
    auto* dialog = openedSystemDialog<QFileDialog>();
    if (!dialog)
        throw std::runtime_error("No file dialog opens");
    if (path.isEmpty())
        return dialog->reject();
    dialog->findChild<QLineEdit*>()->setText(path);
    static_cast<QDialog*>(dialog)->accept();
}
