#include "documents/files/pdf_file.h"

#include <QPainter>

#include <cmath>

PdfFile::PdfFile(const QByteArray& bytes)
{
    buffer_.setData(bytes);
    buffer_.open(QIODevice::ReadOnly);
    document_.load(&buffer_);
    if (document_.status() == QPdfDocument::Status::Ready)
        for (int page = 0; page < document_.pageCount(); ++page)
            sizes_ << document_.pagePointSize(page);
}

QSize PdfFile::affordable(QSizeF pixels)
{
    constexpr double most = 4e7;
    return (pixels * std::min(1.0, std::sqrt(most / (pixels.width() * pixels.height())))).toSize();
}

QImage PdfFile::picture(int page, QSize pixels)
{
    QImage paper(pixels, QImage::Format_RGB32);
    if (paper.isNull())
        return paper; // more than the memory holds
    paper.fill(Qt::white);
    QPainter(&paper).drawImage(0, 0, document_.render(page, pixels));
    return paper;
}
