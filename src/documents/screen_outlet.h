#pragma once

#include "documents/document_outlet.h"

class QWidget;

// Hands documents out over a screen: its dialogs stand over that screen and go with it. Pass the screen or dialog
// itself, never a row or button that a refresh replaces.
class ScreenOutlet : public DocumentOutlet {
public:
    explicit ScreenOutlet(QWidget& screen) : screen_(screen) { }

    Task<bool> deliver(DocumentAction action, DownloadedFile file) override;

private:
    QWidget& screen_;
};
