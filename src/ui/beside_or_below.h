#pragma once

#include <QLayout>

#include <memory>
#include <vector>

struct BesideOrBelowOptions {
    int leastWidth; // of a place in which they stand beside each other
    int gap = 16;
    int lineGap = 12;
    int indent = 0; // of the second one when it stands below
    int besideWidth = 0; // of the second one when it stands beside; 0: what it asks for
    int firstWidth = 0; // of the first one then; else it takes what the second one leaves
};

// A text and what belongs to it: the first widget takes the free width and the second stands at its end, or below it
// where that is too narrow.
//
//     auto* head = new BesideOrBelow(this, {.leastWidth = 640});
//     head->addWidget(title);
//     head->addWidget(buttons);
class BesideOrBelow : public QLayout {
public:
    BesideOrBelow(QWidget* parent, BesideOrBelowOptions options);

    void addItem(QLayoutItem* item) override { items_.emplace_back(item); }
    int count() const override { return int(items_.size()); }
    QLayoutItem* itemAt(int index) const override { return index < count() ? items_[index].get() : nullptr; }
    QLayoutItem* takeAt(int index) override;
    Qt::Orientations expandingDirections() const override { return Qt::Horizontal; }

    QSize sizeHint() const override;
    QSize minimumSize() const override;
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override;
    void setGeometry(const QRect& place) override;

private:
    std::vector<QRect> placesIn(int width) const; // of the visible ones

    BesideOrBelowOptions options_;
    std::vector<std::unique_ptr<QLayoutItem>> items_;
};
