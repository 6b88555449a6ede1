#pragma once

#include <QLayout>

#include <memory>

// Keeps one widget in the middle, no wider than a given width; as tall as the place only when it wants to grow.
class CentredLayout : public QLayout {
public:
    CentredLayout(QWidget* parent, int mostWidth) : QLayout(parent), mostWidth_(mostWidth) { }

    void addItem(QLayoutItem* item) override { item_.reset(item); }
    int count() const override { return item_ ? 1 : 0; }
    QLayoutItem* itemAt(int index) const override { return index == 0 ? item_.get() : nullptr; }
    QLayoutItem* takeAt(int index) override { return index == 0 ? item_.release() : nullptr; }
    Qt::Orientations expandingDirections() const override { return Qt::Horizontal; }

    QSize sizeHint() const override;
    QSize minimumSize() const override;
    bool hasHeightForWidth() const override { return item_ && item_->hasHeightForWidth(); }
    int heightForWidth(int width) const override;
    void setGeometry(const QRect& place) override;

private:
    QSize withMargins(QSize size) const;

    std::unique_ptr<QLayoutItem> item_;
    int mostWidth_;
};
