#pragma once

#include "core/task.h"

#include <QPageSize>

class QWidget;

struct PrintJob {
    QString name = QStringLiteral("Document"); // in the printer's queue
    QPageSize::PageSizeId paper = QPageSize::A4; // proposed; the member may choose another one
};

// Asks for printer and pages in the system's dialog, then prints in the background. True once everything has been
// handed to the printer, false when the member cancelled. Throws a FileError.
Task<bool> printPdfDocument(QWidget& screen, QByteArray pdf, PrintJob job = {});
