/*
 * Sets a document on A4 sheets and gives it back as the bytes of a PDF made in memory. DemoPaper's
 * methods choose sizes and spacing; Page owns the writer and the painter and does the drawing.
 * They share the running height `y`: a block reserves room with `need`, which may turn the page,
 * writes at `y` and then moves `y` down. Helpers such as `write`, `rule`, `blocks` and `figures`
 * leave `y` to their caller. A header has to come first, and `finish` last, because it ends the
 * painter.
 */
#include "demo/documents/demo_paper.h"

#include <QBuffer>
#include <QFontMetricsF>
#include <QImage>
#include <QPageSize>
#include <QPainter>
#include <QPainterPath>
#include <QPdfWriter>
#include <QTextLayout>

#include <algorithm>
#include <numeric>

using namespace Qt::StringLiterals;

// Everything is measured in points.

namespace {

constexpr QSizeF sheet{595, 842};
constexpr double margin = 42;
constexpr double innerWidth = 595 - 2 * margin;
constexpr double lowestLine = 842 - 56; // below it stands the page's foot

constexpr QColor ink{0x1F, 0x29, 0x33};
constexpr QColor mutedInk{0x5F, 0x6B, 0x78};
constexpr QColor hairline{0xD5, 0xDA, 0xE0};
constexpr QColor warningInk{0xB4, 0x53, 0x09};

struct PaperText {
    int size = 9;
    int weight = 400;
    QColor color = ink;

    double lineHeight() const { return size * 1.4; }
    QFont font() const
    {
        QFont font(u"Rivton"_s);
        // A pixel is a point here, because beginPage scales the painter to 72 units per inch.
        // Without hinting, widths grow evenly with the size, so a line measured here still fits
        // when drawn at the writer's resolution.
        font.setPixelSize(size);
        font.setWeight(QFont::Weight(weight));
        font.setHintingPreference(QFont::PreferNoHinting);
        return font;
    }
    double widthOf(const QString& text) const { return QFontMetricsF(font()).horizontalAdvance(text); }
};

// Measuring and writing both break their lines here, so a height reserved through heightOf agrees
// with what `write` fills. A line break in the text starts a new paragraph, and a word too long
// for the width is split.
QStringList linesOf(const QString& text, double width, const PaperText& look)
{
    QStringList lines;
    for (const QString& paragraph : text.split(u'\n')) {
        QTextLayout layout(paragraph, look.font());
        QTextOption option;
        option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
        layout.setTextOption(option);
        layout.beginLayout();
        for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
            // The width decides where the line ends, so it must be set before start and length are
            // read and before the next line is made.
            line.setLineWidth(width);
            // The space at a break is cut off; otherwise it would push lines set to the right away
            // from their edge.
            lines.append(paragraph.mid(line.textStart(), line.textLength()).trimmed());
        }
        layout.endLayout();
    }
    return lines;
}

double heightOf(const QString& text, double width, const PaperText& look)
{
    // linesOf makes one line even of an empty text. Answering 0 here matches `write`, which draws
    // nothing for it.
    return text.isEmpty() ? 0 : double(linesOf(text, width, look).size()) * look.lineHeight();
}

// Whole pieces side by side, as many as a line has room for.
QStringList linesOfPieces(const QStringList& pieces, double width, const PaperText& look)
{
    QStringList lines;
    for (const QString& piece : pieces) {
        // Filled greedily. A piece wider than the line stands alone here and is wrapped later,
        // when it is written.
        const QString longer = lines.isEmpty() ? piece : lines.last() + u"  ·  "_s + piece;
        if (!lines.isEmpty() && look.widthOf(longer) <= width)
            lines.last() = longer;
        else
            lines.append(piece);
    }
    return lines;
}

// A long name is written smaller rather than over many lines.
PaperText lookOfName(const QString& name, double width, int size)
{
    PaperText look{.size = size, .weight = 700};
    // Goes down a point at a time until the name fits on two lines. It stops at 10, where a very
    // long name may still take more, so callers have to measure the result.
    while (look.size > 10 && linesOf(name, width, look).size() > 2)
        --look.size;
    return look;
}

// Light accents carry dark texts.
QColor inkOn(const QColor& background)
{
    // Weighs the channels by how bright they look: pure yellow comes to 0.886 and gets dark ink,
    // pure red to 0.299 and gets white.
    const double light = 0.299 * background.redF() + 0.587 * background.greenF() + 0.114 * background.blueF();
    return light > 0.62 ? ink : QColor(Qt::white);
}

} // namespace

// `buffer` points at `file`, the writer at the buffer and the painter at the writer, so a Page has
// to stay where it was made. DemoPaper holds it by pointer and can be moved all the same. Members
// are destroyed from last to first, which takes down the painter before the devices under it.
struct DemoPaper::Page {
    DemoPaperDesign design;
    QString name;
    QImage logo;
    QByteArray file;
    QBuffer buffer{&file};
    std::optional<QPdfWriter> writer;
    QPainter painter;
    int number = 1;
    double y = margin;
    bool isEmpty = true;

    Page(const DemoPaperDesign& given, const QString& givenName)
        : design(given), name(givenName), logo(QImage::fromData(given.logo))
    {
        // The buffer must be open before the writer uses it, and page size and margins must be set
        // before the painter begins, which opens the first page. With no margins, the origin is
        // the corner of the sheet.
        buffer.open(QIODevice::WriteOnly);
        writer.emplace(&buffer);
        writer->setPageSize(QPageSize(QPageSize::A4));
        writer->setPageMargins({});
        writer->setTitle(name);
        writer->setCreator(design.companyName);
        painter.begin(&*writer);
        beginPage();
    }

    void beginPage()
    {
        // The old scale has to go first, or it would multiply from page to page. At 1200 dots per
        // inch, a point is 1200 / 72 = 16.67 device units.
        painter.resetTransform();
        painter.scale(writer->resolution() / 72.0, writer->resolution() / 72.0);
        painter.setRenderHint(QPainter::Antialiasing);
        const PaperText look{.size = 7, .color = mutedInk};
        // The foot is written as the page begins, while the total count is still unknown, so it
        // names just the current page. It lies below `lowestLine`, where blocks that fit their
        // page do not reach.
        rule(sheet.height() - 42, 0.5, hairline);
        write({margin, sheet.height() - 36}, innerWidth, design.companyName + u"   ·   "_s + name, look);
        write({margin, sheet.height() - 36}, innerWidth, u"Страница %1"_s.arg(number), look, Qt::AlignRight);
        y = margin;
        isEmpty = true;
    }

    void nextPage()
    {
        // Counted up before beginPage, which prints the number in the foot.
        ++number;
        writer->newPage();
        beginPage();
    }

    // Room for a block of this height, on the next page if need be.
    void need(double height)
    {
        // An empty page is not turned, so a block taller than a page starts at the top and runs
        // over instead of leaving a blank page behind. Callers must read `y` after this call, not
        // before.
        if (!isEmpty && y + height > lowestLine)
            nextPage();
        isEmpty = false;
    }

    void gap(double height)
    {
        // Space that parts two blocks is dropped at the top of a page, where there is nothing to
        // part.
        if (!isEmpty)
            y += height;
    }

    void rule(double at, double thickness, const QColor& color, double left = margin, double width = innerWidth)
    {
        painter.fillRect(QRectF(left, at, width, thickness), color);
    }

    // Answers the height of its lines.
    double write(QPointF at, double width, const QString& text, const PaperText& look, Qt::Alignment side = {})
    {
        if (text.isEmpty())
            return 0;
        painter.setFont(look.font());
        painter.setPen(look.color);
        double top = at.y();
        for (const QString& line : linesOf(text, width, look)) {
            const double free = width - look.widthOf(line);
            const double shift = side & Qt::AlignRight ? free : side & Qt::AlignHCenter ? free / 2 : 0;
            // The painter places text by its baseline, not by its top: at size 10, a line is 14
            // high and its baseline lies 10.7 below the top.
            painter.drawText(QPointF(at.x() + shift, top + look.size * 1.07), line);
            top += look.lineHeight();
        }
        return top - at.y();
    }

    void sketch(QPointF at, QSizeF size, const DemoSketch& paint)
    {
        // A sketch sees its own corner as the origin and may change pen, font or scale; restoring
        // keeps that away from the next block.
        painter.save();
        painter.translate(at);
        paint(painter, size);
        painter.restore();
    }

    // In columns from left to right; answers the height of the longest one.
    double blocks(QPointF at, double width, const QList<SummaryBlock>& blocks, int columns, bool isWritten)
    {
        const PaperText strong{.size = 9, .weight = 500};
        const PaperText plain{.size = 8, .color = mutedInk};
        constexpr double gap = 12;
        const double columnWidth = (width - gap * (columns - 1)) / columns;
        // Blocks are dealt out in turn: with three columns, the fourth stands under the first. The
        // pass that measures and the pass that writes add up the same heights, so a change to the
        // spacing has to apply to both.
        QList<double> heights(columns, 0);
        for (qsizetype i = 0; i < blocks.size(); ++i) {
            double& height = heights[i % columns];
            const double left = at.x() + double(i % columns) * (columnWidth + gap);
            const QString lines = blocks[i].lines.join(u'\n');
            const double head = heightOf(blocks[i].title, columnWidth, strong);
            if (isWritten) {
                write({left, at.y() + height}, columnWidth, blocks[i].title, strong);
                write({left, at.y() + height + head}, columnWidth, lines, plain);
            }
            height += head + heightOf(lines, columnWidth, plain) + 4;
        }
        return *std::ranges::max_element(heights);
    }

    // The last one stands at the right edge, where sums are looked for.
    void figures(QPointF at, double width, const DemoFigures& figures)
    {
        const PaperText label{.size = 7, .color = mutedInk};
        const PaperText value{.size = 10, .weight = 700};
        const double share = width / double(figures.size());
        for (qsizetype i = 0; i < figures.size(); ++i) {
            // A single figure stays at the left; the right edge is for the last of several.
            const Qt::Alignment side = i > 0 && i == figures.size() - 1 ? Qt::AlignRight : Qt::Alignment();
            const QPointF place = at + QPointF(double(i) * share, 0);
            write(place, share, figures[i].first, label, side);
            write(place + QPointF(0, label.lineHeight()), share, figures[i].second, value, side);
        }
    }

    // As large as the box allows; answers the width that it takes.
    double drawLogo(const QRectF& box)
    {
        // There is no image if the design has no logo or its bytes cannot be read. The width 0
        // tells the caller to leave no room for it.
        if (logo.isNull())
            return 0;
        const QSizeF size = QSizeF(logo.size()).scaled(box.size(), Qt::KeepAspectRatio);
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.drawImage(QRectF({box.left(), box.center().y() - size.height() / 2}, size), logo);
        return size.width();
    }

    double requisites(double top, double width, const QColor& color)
    {
        const PaperText look{.size = 8, .color = color};
        double height = 0;
        for (const QString& line : std::as_const(design.requisites))
            height += write({margin + innerWidth - width, top + height}, width, line, look, Qt::AlignRight);
        return height;
    }

    void standardHeader()
    {
        const double left = innerWidth * 0.52;
        const double right = innerWidth * 0.44;
        // Two columns grow separately, `above` on the left and `beside` on the right, and the line
        // goes below the longer one. They take 52 and 44 percent of the width, so they cannot
        // touch.
        double above = y;
        double beside = y;
        // Without a logo the name stands large on the left; with one it moves to the right, above
        // the requisites.
        if (logo.isNull()) {
            above += write({margin, above}, left, design.companyName, lookOfName(design.companyName, left, 18));
        } else {
            drawLogo({margin, y, left, 48});
            above += 48;
            beside += write({margin + innerWidth - right, beside}, right, design.companyName,
                {.size = 11, .weight = 700}, Qt::AlignRight);
        }
        above += write({margin, above + 4}, left, design.tagline, {.size = 8, .color = mutedInk});
        beside += requisites(beside + 2, right, mutedInk);
        y = std::max(above, beside) + 10;
        rule(y, 2.5, design.accent);
        y += 2.5;
    }

    void compactHeader()
    {
        const double logoWidth = drawLogo({margin, y, 90, 26});
        const double left = margin + (logoWidth > 0 ? logoWidth + 10 : 0);
        // What the logo takes is taken from the name, so the left side ends at half the width: a
        // logo 60 wide moves the text by 70 and leaves 255.5 - 70 = 185.5.
        const double width = innerWidth * 0.5 - (left - margin);
        const double title = write({left, y + 1}, width, design.companyName, lookOfName(design.companyName, width, 12));
        const double tagline = write({left, y + 1 + title}, width, design.tagline, {.size = 7, .color = mutedInk});
        const double half = innerWidth * 0.48;
        const PaperText small{.size = 8, .color = mutedInk};
        const QString lines = linesOfPieces(design.requisites, half, small).join(u'\n');
        const double contacts = write({margin + innerWidth - half, y + 2}, half, lines, small, Qt::AlignRight);
        y += std::max({26.0, title + tagline + 1, contacts + 2}) + 7;
        rule(y, 1.2, design.accent);
        y += 1.2;
    }

    // A coloured panel from edge to edge.
    void accentHeader()
    {
        const QColor color = inkOn(design.accent);
        const double half = innerWidth * 0.46;
        const double logoRoom = logo.isNull() ? 0 : 104;
        const double nameWidth = innerWidth - half - logoRoom - 8;
        PaperText title = lookOfName(design.companyName, nameWidth, 16);
        title.color = color;
        const PaperText small{.size = 8, .color = color};
        // Everything is measured before anything is drawn, because the panel has to lie under the
        // texts and its height depends on them. The requisites are measured line by line, just as
        // they are written.
        double contacts = 0;
        for (const QString& line : std::as_const(design.requisites))
            contacts += heightOf(line, half, small);
        const double words =
            heightOf(design.companyName, nameWidth, title) + heightOf(design.tagline, nameWidth, small) + 2;
        const double height = std::max({52.0, words, contacts});
        // Starts at the upper edge of the sheet and ignores `y`, with 22 above and 22 below the
        // tallest part. For contents 60 high, the panel is 104.
        painter.fillRect(QRectF(0, 0, sheet.width() + 1, height + 44), design.accent);
        if (!logo.isNull()) {
            // The white plate keeps the logo visible on any accent. A logo of at most 80 × 40 on a
            // plate of 92 × 52 leaves 6 or more on each side.
            const QRectF plate(margin, 22 + (height - 52) / 2, 92, 52);
            QPainterPath rounded;
            rounded.addRoundedRect(plate, 6, 6);
            painter.fillPath(rounded, Qt::white);
            const QSizeF size = QSizeF(logo.size()).scaled({80, 40}, Qt::KeepAspectRatio);
            drawLogo(QRectF({plate.center().x() - size.width() / 2, plate.center().y() - size.height() / 2}, size));
        }
        const double top = 22 + (height - words) / 2;
        const double below = write({margin + logoRoom, top}, nameWidth, design.companyName, title);
        write({margin + logoRoom, top + below + 2}, nameWidth, design.tagline, small);
        requisites(22 + (height - contacts) / 2, half, color);
        y = height + 44;
    }
};

DemoPaper::DemoPaper(const DemoPaperDesign& design, const QString& name) : page_(std::make_unique<Page>(design, name))
{
}

// Defaulted here, where Page is complete: deleting it through the pointer needs its full
// definition. The same goes for the destructor.
DemoPaper::DemoPaper(DemoPaper&& other) noexcept = default;

DemoPaper::~DemoPaper() = default;

void DemoPaper::header()
{
    // The page counts as used from here on, so that later gaps and page turns take effect. A
    // layout with another name gets the standard header.
    page_->isEmpty = false;
    if (page_->design.layout == "compact"_L1)
        page_->compactHeader();
    else if (page_->design.layout == "accent"_L1)
        page_->accentHeader();
    else
        page_->standardHeader();
    page_->y += 20;
}

void DemoPaper::heading(const QString& title, const QString& subtitle)
{
    // Enough for a title and a subtitle of one line each: 25.2 + 12.6 + 12 = 49.8.
    page_->need(60);
    page_->y += page_->write({margin, page_->y}, innerWidth, title, {.size = 18, .weight = 700});
    page_->y += page_->write({margin, page_->y + 2}, innerWidth, subtitle, {.size = 9, .color = mutedInk}) + 12;
}

void DemoPaper::facts(const DemoFigures& facts)
{
    const PaperText label{.size = 7, .color = mutedInk};
    const PaperText value{.size = 10, .weight = 500};
    constexpr double gap = 16;
    constexpr double width = (innerWidth - gap) / 2;
    // Empty facts are dropped before pairs are formed, so the next known fact moves up and no hole
    // is left.
    DemoFigures known;
    for (const auto& fact : facts)
        if (!fact.second.isEmpty())
            known.append(fact);
    for (qsizetype first = 0; first < known.size(); first += 2) {
        const auto row = known.mid(first, 2);
        // Both columns take the height of the taller one, and the pair is reserved as a whole, so
        // a page turn cannot part it.
        double height = 0;
        for (const auto& [name, text] : row)
            height = std::max(height, label.lineHeight() + heightOf(text, width, value));
        page_->need(height);
        for (qsizetype column = 0; column < row.size(); ++column) {
            const double left = margin + double(column) * (width + gap);
            page_->write({left, page_->y}, width, row[column].first, label);
            page_->write({left, page_->y + label.lineHeight()}, width, row[column].second, value);
        }
        page_->y += height + 6;
    }
    page_->y += 8;
}

void DemoPaper::section(const QString& title)
{
    page_->gap(8);
    // Holds the title together with its beginning: 60 less 21.8 for a title of one line leaves
    // room for three lines of text.
    page_->need(60);
    page_->painter.fillRect(QRectF(margin, page_->y + 2, 3, 13), page_->design.accent);
    page_->y += page_->write({margin + 9, page_->y}, innerWidth - 9, title, {.size = 12, .weight = 700}) + 5;
}

void DemoPaper::text(const QString& text)
{
    const PaperText look{.size = 9};
    // Room is asked for line by line, so a long text can run on over the page. `y` moves by a full
    // line even where `write` answers 0, which keeps blank lines between paragraphs.
    for (const QString& line : linesOf(text, innerWidth, look)) {
        page_->need(look.lineHeight());
        page_->write({margin, page_->y}, innerWidth, line, look);
        page_->y += look.lineHeight();
    }
    page_->y += 5;
}

void DemoPaper::warning(const QString& text)
{
    const PaperText look{.size = 9, .color = warningInk};
    const double height = heightOf(text, innerWidth - 14, look);
    page_->need(height);
    page_->write({margin, page_->y}, 12, u"!"_s, {.size = 9, .weight = 700, .color = warningInk});
    page_->write({margin + 10, page_->y}, innerWidth - 14, text, look);
    page_->y += height + 2;
}

// The first row is the head, so `rows` must not be empty, and the shares must add up to more than
// zero. `numbers` lists the columns that are set to the right.
void DemoPaper::table(const QList<QStringList>& rows, const QList<int>& shares, const QList<int>& numbers)
{
    constexpr double padding = 5;
    // Shares of 3, 1 and 1 make a unit of 511 / 5 = 102.2 and columns of 306.6, 102.2 and 102.2.
    const double unit = innerWidth / std::accumulate(shares.begin(), shares.end(), 0);
    const auto place = [&](const QStringList& cells, const PaperText& look, bool isWritten) {
        double height = 0;
        double left = margin;
        for (int column = 0; column < shares.size(); ++column) {
            const double width = shares[column] * unit;
            // A row with too few cells gets empty ones.
            const QString text = cells.value(column);
            const double inside = width - 2 * padding;
            height = std::max(height, heightOf(text, inside, look));
            if (isWritten)
                page_->write({left + padding, page_->y + 4}, inside, text, look,
                    numbers.contains(column) ? Qt::AlignRight : Qt::Alignment());
            left += width;
        }
        return height + 8;
    };
    const PaperText headLook{.size = 8, .weight = 500, .color = mutedInk};
    const double headHeight = place(rows.first(), headLook, false);
    const auto head = [&] {
        page_->painter.fillRect(QRectF(margin, page_->y, innerWidth, headHeight), QColor(0xF3, 0xF5, 0xF7));
        place(rows.first(), headLook, true);
        page_->y += headHeight;
    };
    // The head does not stay alone at the foot of a page: a row of one line takes 12.6 + 8 = 20.6
    // and fits into the 24.
    page_->need(headHeight + 24);
    head();
    for (const QStringList& row : rows.sliced(1)) {
        const PaperText look{.size = 9};
        const double height = place(row, look, false);
        // `need` does not say whether it turned the page, so the numbers are compared; on a new
        // page, the head is repeated before the row.
        const int before = page_->number;
        page_->need(height);
        if (page_->number != before)
            head();
        place(row, look, true);
        page_->y += height;
        page_->rule(page_->y, 0.5, hairline);
    }
    page_->y += 10;
}

void DemoPaper::card(const DemoPaperCard& card)
{
    constexpr double gap = 16;
    constexpr double figuresHeight = 34;
    constexpr double leastLarge = 220, mostLarge = 470;
    constexpr QSizeF small(156, 120);
    const PaperText title{.size = 11, .weight = 700};
    // A small sketch stands to the left of the texts, a large one above them. Without a sketch the
    // texts take the full width.
    const bool isBeside = card.sketch && !card.isLarge;
    const double left = isBeside ? margin + small.width() + gap : margin;
    const double width = margin + innerWidth - left;
    const int columns = card.isLarge ? 3 : 2;

    const double titleHeight = heightOf(card.title, innerWidth, title) + 6;
    const double texts =
        page_->blocks({left, 0}, width, card.blocks, columns, false) + (card.figures.isEmpty() ? 0 : figuresHeight);
    const double least = titleHeight + (isBeside ? std::max(small.height(), texts) : texts);
    // The 20 covers the 9 above the title and the 10 below the card. A large sketch asks for its
    // least height here and grows below into what is left.
    page_->need(least + 20 + (card.sketch && card.isLarge ? leastLarge + gap : 0) + card.roomBelow);

    page_->rule(page_->y, 0.75, hairline);
    page_->y += 9;
    page_->write({margin, page_->y}, innerWidth, card.title, title);
    page_->y += titleHeight;
    if (isBeside) {
        page_->sketch({margin, page_->y}, small, card.sketch);
    } else if (card.sketch) {
        // Takes what remains after texts, spacing and `roomBelow`: at `y` 300 with texts of 100,
        // that is 786 - 300 - 100 - 16 - 10 = 360. At `y` 80 it would be 580 and is held at 470.
        const double height = std::min(lowestLine - page_->y - texts - gap - 10 - card.roomBelow, mostLarge);
        page_->sketch({margin, page_->y}, {innerWidth, height}, card.sketch);
        page_->y += height + gap;
    }
    page_->blocks({left, page_->y}, width, card.blocks, columns, true);
    page_->y += isBeside ? std::max(small.height(), texts) : texts;
    // `y` is already below the texts here, so the figures are placed back from it and stand at the
    // bottom of the card, level with the lower part of a small sketch.
    if (!card.figures.isEmpty())
        page_->figures({left, page_->y - figuresHeight + 7}, width, card.figures);
    page_->y += 10;
}

void DemoPaper::sketch(QSizeF size, const DemoSketch& paint)
{
    page_->need(size.height());
    page_->sketch({margin + (innerWidth - size.width()) / 2, page_->y}, size, paint);
    page_->y += size.height() + 10;
}

// Both heightOfTotals and `totals` use these, so the room a card reserves through `roomBelow`
// agrees with what is written later. Three lines take 2 × 17 + 36 = 70.
static constexpr double totalHeight = 17, grandTotalHeight = 36;

double DemoPaper::heightOfTotals(qsizetype lines)
{
    return lines == 0 ? 0 : double(lines - 1) * totalHeight + grandTotalHeight;
}

void DemoPaper::totals(const DemoFigures& lines)
{
    constexpr double left = margin + innerWidth / 2, width = innerWidth / 2;
    // Reserved as a whole, so the sum is not parted from the lines that lead to it.
    page_->need(heightOfTotals(lines.size()));
    for (const auto& [label, amount] : lines) {
        // Compared by address, since two lines may carry the same amount.
        const bool isLast = &amount == &lines.last().second;
        const PaperText look{.size = isLast ? 13 : 10, .weight = isLast ? 700 : 400};
        if (isLast)
            page_->rule(page_->y + 2, 1.2, page_->design.accent, left, width);
        const double top = page_->y + (isLast ? 8 : 0);
        page_->write({left, top}, width, label, {look.size, look.weight, isLast ? ink : mutedInk});
        page_->write({left, top}, width, amount, look, Qt::AlignRight);
        page_->y += isLast ? grandTotalHeight : totalHeight;
    }
}

void DemoPaper::pageBreak()
{
    // A second call in a row does nothing, so no blank page arises.
    if (!page_->isEmpty)
        page_->nextPage();
}

QByteArray DemoPaper::finish()
{
    // Ending the painter completes the PDF in the buffer, so it must happen before the buffer is
    // closed and the bytes are read. Nothing can be drawn afterwards.
    page_->painter.end();
    page_->buffer.close();
    return page_->file;
}
