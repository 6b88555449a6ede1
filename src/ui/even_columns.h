#pragma once

#include <QLayout>

#include <functional>
#include <memory>
#include <vector>

struct EvenColumnsOptions {
    std::function<int(int width)> columns; // how many stand beside each other
    int gap = 12;
};

// Cells of one width, row by row, each row as high as its tallest cell: the cards of a choice, the fields of a form.
// Hidden ones leave no gap.
//
//     new EvenColumns(cards, {.columns = [](int width) { return width < 560 ? 1 : 2; }})
class EvenColumns : public QLayout {
public:
    EvenColumns(QWidget* parent, EvenColumnsOptions options);

    void addItem(QLayoutItem* item) override { cells_.emplace_back(item); }
    int count() const override { return int(cells_.size()); }
    QLayoutItem* itemAt(int index) const override { return index < count() ? cells_[index].get() : nullptr; }
    QLayoutItem* takeAt(int index) override;
    Qt::Orientations expandingDirections() const override { return Qt::Horizontal; }

    QSize sizeHint() const override;
    QSize minimumSize() const override;
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override;
    void setGeometry(const QRect& place) override;

private:
    using Cells = std::vector<QLayoutItem*>;
    std::vector<Cells> rowsOf(int columns) const;
    int columnWidth(int width, int columns) const;

    EvenColumnsOptions options_;
    std::vector<std::unique_ptr<QLayoutItem>> cells_;
};
