#pragma once

#include "ui/pressable.h"

class ColumnsLayout;

// The columns of the positions table, in this order: number, picture, type, sizes, construction, quantity, price, menu.
struct PositionColumns {
    static constexpr int leastPicture = 128;
    int picture = leastPicture; // as wide as the widest drawing needs

    static constexpr int pictureGap = 16; // to the next column
    static constexpr int padding = 16; // left and right of a row
    static constexpr int quantityIndent = 28; // a minus stands before the number
    int leastWidth() const; // of a row; a narrower place scrolls sideways
    QList<int> widths(int width) const; // what is left over goes to the texts; 0: there is no room for it

    bool operator==(const PositionColumns&) const = default;
};

// One line of the positions table. All lines together look like one card.
class PositionsTableRow : public Pressable {
    Q_OBJECT

public:
    enum class Place { head, middle, last };

    explicit PositionsTableRow(Place place = Place::middle, QWidget* parent = nullptr);

    void setColumns(const PositionColumns& columns);
    void setPlace(Place place, bool hasDivider); // the divider stands below

protected:
    ColumnsLayout* cells() const { return cells_; }
    bool takesPresses() const override { return place_ != Place::head; }
    void paintEvent(QPaintEvent* event) override;

private:
    PositionColumns columns_;
    ColumnsLayout* cells_;
    Place place_;
    bool hasDivider_ = true;
};

class PositionsTableHead : public PositionsTableRow {
    Q_OBJECT

public:
    explicit PositionsTableHead(QWidget* parent = nullptr);
};
