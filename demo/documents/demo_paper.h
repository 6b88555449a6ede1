#pragma once

#include <QByteArray>
#include <QColor>
#include <QStringList>

#include <functional>
#include <memory>

class QPainter;

// How a company's documents look. See the operations of its document design.
struct DemoPaperDesign {
    QString companyName;
    QStringList requisites = {}; // lines in the header
    QString layout = {}; // code of the header's template; empty: the first one
    QColor accent{0x1f, 0x5f, 0x8b};
    QByteArray logo = {}; // a picture file
};

// A PDF of A4 pages, written from top to bottom. A block that has no room left begins the next page.
class DemoPaper {
public:
    explicit DemoPaper(const DemoPaperDesign& design);
    ~DemoPaper();

    void heading(const QString& title, const QString& subtitle = {});
    void text(const QString& text); // a paragraph
    void section(const QString& title);
    // The first row is the head. Columns take their shares of the width; `numbers` stand to the right.
    void table(const QList<QStringList>& rows, const QList<int>& shares, const QList<int>& numbers = {});
    void total(const QString& label, const QString& amount);
    // `paint` gets a painter whose origin is the sketch's upper left corner, and its size in points.
    void sketch(QSizeF size, const std::function<void(QPainter&, QSizeF)>& paint);
    void pageBreak();
    QByteArray finish(); // the file

private:
    struct Page;
    std::unique_ptr<Page> page_;
};
