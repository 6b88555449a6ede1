#include "orders/positions/positions_table_row.h"

#include "orders/positions/columns_layout.h"
#include "ui/display/elided_label.h"
#include "ui/theme/colors.h"
#include "ui/theme/painting.h"

#include <QPainter>

#include <numeric>

using namespace Qt::StringLiterals;

QList<int> PositionColumns::widths(int width) const
{
    enum Column { number, sketch, type, sizes, construction, quantity, price, menu };
    QList<int> widths{80, picture, 140, 156, 340, 120, 168, 40};
    const QList<int> usual = widths;
    int missing = std::accumulate(widths.begin(), widths.end(), 0) - width;
    const auto give = [&](Column column, int least) {
        const int given = std::clamp(missing, 0, widths[column] - least);
        widths[column] -= given;
        missing -= given;
    };
    // A price that is out of sight is no price: what only describes the position gives way first, in the end wholly.
    give(construction, 120);
    give(type, 88);
    give(sizes, 124);
    give(number, 66);
    give(price, 152);
    give(sketch, leastPicture); // else one wide window would take the descriptions of all
    for (const Column described : {construction, type})
        if (missing > 0)
            missing -= std::exchange(widths[described], 0);
    int rest = std::max(0, -missing);
    if (widths[construction] == 0) {
        for (const Column column : {price, number, sketch}) { // they need fewer lines then
            const int regained = std::min(rest, usual[column] - widths[column]);
            widths[column] += regained;
            rest -= regained;
        }
        widths[sizes] += rest;
        return widths;
    }
    widths[number] += rest / 10;
    widths[sizes] += rest * 3 / 10;
    widths[construction] += rest - rest / 10 - rest * 3 / 10;
    return widths;
}

int PositionColumns::leastWidth() const
{
    const QList<int> least = widths(0);
    return std::accumulate(least.begin(), least.end(), 2 * padding);
}

PositionsTableRow::PositionsTableRow(Place place, QWidget* parent)
    : Pressable(parent), cells_(new ColumnsLayout(this, [this](int width) { return columns_.widths(width); },
                             {PositionColumns::padding, 5, PositionColumns::padding, 5})),
      place_(place)
{
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred);
}

void PositionsTableRow::setColumns(const PositionColumns& columns)
{
    if (std::exchange(columns_, columns) == columns)
        return;
    cells_->invalidate();
    updateGeometry();
}

void PositionsTableRow::setPlace(Place place, bool hasDivider)
{
    if (std::exchange(place_, place) != place || std::exchange(hasDivider_, hasDivider) != hasDivider)
        update();
}

void PositionsTableRow::paintEvent(QPaintEvent* /*event*/)
{
    constexpr int radius = 8;
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    if (place_ == Place::head)
        painter.fillRect(rect(), colors.page); // rows pass below it
    // The edges that belong to the rows above and below lie outside of this one.
    const QRectF card =
        QRectF(rect()).adjusted(0, place_ == Place::head ? 0 : -2 * radius, 0, place_ == Place::last ? 0 : 2 * radius);
    drawBox(painter, card, radius, colors.surface, colors.outline);
    if (place_ != Place::last && hasDivider_)
        painter.fillRect(1, height() - 1, width() - 2, 1, colors.outline);
    if (place_ == Place::head)
        return;
    drawBox(painter, card, radius, stateLayer(colors.text));
    if (showsFocus())
        drawFocusRing(painter, rect(), radius, colors);
}

PositionsTableHead::PositionsTableHead(QWidget* parent) : PositionsTableRow(Place::head, parent)
{
    setFocusPolicy(Qt::NoFocus);
    setCursor(Qt::ArrowCursor);
    const QStringList titles{
        u"№"_s, u"Эскиз"_s, u"Тип"_s, u"Размеры"_s, u"Конструкция / профиль"_s, u"Кол-во"_s, u"Цена"_s, QString()};
    for (const QString& title : titles) {
        const bool isPrice = title == u"Цена"_s;
        const int left = title == u"Кол-во"_s ? PositionColumns::quantityIndent : 0;
        auto* cell = new ElidedLabel(title,
            {.size = 12,
                .weight = Weight::bold,
                .color = &UiColors::secondaryText,
                .lines = 2,
                .alignment = isPrice ? Qt::AlignRight : Qt::AlignLeft});
        cell->setContentsMargins(left, 5, isPrice ? 24 : 0, 5); // above the prices, not above their signs
        cells()->addCell(cell);
    }
}
