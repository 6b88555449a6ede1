#pragma once

#include "construction/summary_block.h"

#include <QByteArray>
#include <QColor>
#include <QSizeF>
#include <QStringList>

#include <functional>
#include <memory>

class QPainter;

// How a company's documents look. See the operations of its document design.
struct DemoPaperDesign {
    QString companyName;
    QString tagline = {};
    QStringList requisites = {}; // phone, addresses
    QString layout = {}; // code of the header's template; empty: the first one
    QColor accent{0x25, 0x63, 0xEB};
    QByteArray logo = {}; // a picture file
};

using DemoSketch = std::function<void(QPainter&, QSizeF)>; // from the upper left corner, its size in points

using DemoFigures = QList<std::pair<QString, QString>>; // "Сумма", "24 500 ₽"

// One position of a document.
struct DemoPaperCard {
    QString title;
    QList<SummaryBlock> blocks = {}; // what it is made of
    DemoFigures figures = {}; // at its foot
    DemoSketch sketch = {}; // none: the texts take the whole width
    bool isLarge = false; // the sketch above the texts, over half a page
    double roomBelow = 0; // on the same page, for what must not stand alone on the next one
};

// A PDF of A4 pages, written from top to bottom. A block that has no room left begins the next page.
class DemoPaper {
public:
    DemoPaper(const DemoPaperDesign& design, const QString& name); // the name stands at the foot of every page
    DemoPaper(DemoPaper&& other) noexcept;
    ~DemoPaper();

    void header(); // the company's, on top of the first page
    void heading(const QString& title, const QString& subtitle = {});
    void facts(const DemoFigures& facts); // side by side: "Клиент", "Иванов"; without empty ones
    void section(const QString& title);
    void text(const QString& text); // a paragraph
    void warning(const QString& text);
    // The first row is the head. Columns take their shares of the width; `numbers` stand to the right.
    void table(const QList<QStringList>& rows, const QList<int>& shares, const QList<int>& numbers = {});
    void card(const DemoPaperCard& card);
    void sketch(QSizeF size, const DemoSketch& paint);
    void totals(const DemoFigures& lines); // the last one is what counts
    static double heightOfTotals(qsizetype lines);
    void pageBreak(); // nothing on a page that is still empty
    QByteArray finish(); // the file

private:
    struct Page;
    std::unique_ptr<Page> page_;
};
