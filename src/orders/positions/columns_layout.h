#pragma once

#include <QLayout>

#include <functional>
#include <memory>
#include <vector>

// One row of a table whose cells are widgets. The widths come from the table, so that every row has the same columns; a
// cell stands at middle height.
class ColumnsLayout : public QLayout {
public:
    using Widths = std::function<QList<int>(int)>; // of all columns, for the width that is there; 0: not shown

    ColumnsLayout(QWidget* parent, Widths widths, QMargins margins);
    ~ColumnsLayout() override;

    void addCell(QWidget* cell, Qt::Alignment side = {}); // without a side it takes the whole width
    void addCell(QLayout* cell);

    void addItem(QLayoutItem* item) override { cells_.emplace_back(item); }
    int count() const override { return int(cells_.size()); }
    QLayoutItem* itemAt(int index) const override { return index < count() ? cells_[index].get() : nullptr; }
    QLayoutItem* takeAt(int index) override;
    Qt::Orientations expandingDirections() const override { return Qt::Horizontal; }

    QSize sizeHint() const override { return minimumSize(); }
    QSize minimumSize() const override;
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override;
    void invalidate() override;
    void setGeometry(const QRect& place) override;

private:
    Widths widths_;
    std::vector<std::unique_ptr<QLayoutItem>> cells_;
    mutable int measuredWidth_ = -1, measuredHeight_ = 0; // tables ask for them again and again
};
