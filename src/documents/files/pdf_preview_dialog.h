#pragma once

#include "api/api_reply.h"
#include "ui/dialogs/dialog.h"

class Button;
class PdfView;
class SegmentedChoice;

// A document over the whole window. Closing it saves and prints nothing.
class PdfPreviewDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    explicit PdfPreviewDialog(DownloadedFile file);

private:
    void addTools();
    void refresh();
    Task<> print();

    DownloadedFile file_;
    PdfView* view_;
    IconButton *smaller_ = nullptr, *larger_ = nullptr;
    ElidedLabel* percent_ = nullptr;
    SegmentedChoice* paper_ = nullptr;
    Button* print_ = nullptr;
};

// Ready when it has been closed.
Task<> showPdfPreview(QWidget& screen, DownloadedFile file);
