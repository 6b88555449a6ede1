#include "documents/files/pdf_preview_dialog.h"
#include "documents/files/saved_file_notice.h"
#include "tools/gallery/exhibit.h"

#include <QBuffer>
#include <QPainter>
#include <QPdfWriter>

using namespace Qt::StringLiterals;

namespace {

QByteArray somePdf()
{
    QBuffer bytes;
    bytes.open(QIODevice::WriteOnly);
    QPdfWriter paper(&bytes);
    paper.setPageSize(QPageSize(QPageSize::A4));
    paper.setResolution(72);
    QPainter painter(&paper);
    for (int page = 1; page <= 12; ++page) {
        if (page > 1)
            paper.newPage();
        painter.setFont(QFont(u"Rivton"_s, 16));
        painter.drawText(0, 30, u"Коммерческое предложение № 1042, лист %1"_s.arg(page));
        painter.setFont(QFont(u"Rivton"_s, 9));
        for (int line = 0; line < 30; ++line)
            painter.drawText(0, 60 + line * 20,
                u"Окно с двумя створками 1400 × 1500 мм · 2 шт · 42 800 ₽"_s);
    }
    painter.end();
    return bytes.data();
}

DownloadedFile offer()
{
    return {somePdf(), u"КП 1042 v2.pdf"_s};
}

const Exhibit preview(
    u"pdf-preview"_s, [] { return new QWidget; }, [](QWidget& page) { showPdfPreview(page, offer()); });
const Exhibit broken(
    u"pdf-broken"_s, [] { return new QWidget; },
    [](QWidget& page) {
        showPdfPreview(page, {offer().bytes.first(200), u"КП 1042 v2.pdf"_s});
    });
const Exhibit saved(
    u"pdf-saved"_s, [] { return new QWidget; },
    [](QWidget& page) { showSavedFileNotice(page, offer(), u"/КП 1042 v2 (2).pdf"_s); });

} // namespace
