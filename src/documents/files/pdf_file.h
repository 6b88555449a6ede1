#pragma once

#include <QBuffer>
#include <QPdfDocument>

// A PDF in memory. The toolkit reads from the buffer as long as the document lives, and lets one thread at a time draw.
class PdfFile {
    QBuffer buffer_;
    QPdfDocument document_;

public:
    explicit PdfFile(const QByteArray& bytes);

    bool isReadable() const { return !sizes_.isEmpty(); }
    const QList<QSizeF>& pageSizes() const { return sizes_; } // in points
    // The same shape with at most 160 MB. Only plans on large paper are cut down to it.
    static QSize affordable(QSizeF pixels);
    QImage picture(int page, QSize pixels); // on white paper; takes up to a second, from any thread

private:
    QList<QSizeF> sizes_;
};
