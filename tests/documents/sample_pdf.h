#pragma once

#include <QBuffer>
#include <QPainter>
#include <QPdfWriter>

// A PDF with one word on each page: its number. Wide pages come where `isWide` says so.
inline QByteArray samplePdf(int pages, const QList<int>& widePages = {})
{
    QBuffer bytes;
    bytes.open(QIODevice::WriteOnly);
    QPdfWriter paper(&bytes);
    paper.setPageMargins({});
    QPainter painter;
    for (int page = 1; page <= pages; ++page) {
        paper.setPageSize(QPageSize(QPageSize::A4));
        paper.setPageOrientation(widePages.contains(page) ? QPageLayout::Landscape : QPageLayout::Portrait);
        if (page == 1)
            painter.begin(&paper);
        else
            paper.newPage();
        painter.fillRect(0, 0, paper.width(), paper.height() / 2, Qt::blue);
        painter.drawText(1000, paper.height() - 1000, QString::number(page));
    }
    painter.end();
    return bytes.data();
}
