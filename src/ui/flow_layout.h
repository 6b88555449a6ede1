#pragma once

#include <QLayout>

#include <memory>
#include <vector>

struct FlowLayoutOptions {
    int gap = 8;
    int lineGap = 8;
    Qt::Alignment alignment = Qt::AlignLeft; // or AlignHCenter, AlignRight; with AlignTop nothing is centred in a line
};

// A row that goes on in the next line when it is full. In a line everything stands at middle height by default.
class FlowLayout : public QLayout {
public:
    explicit FlowLayout(QWidget* parent = nullptr, FlowLayoutOptions options = {});

    void setLineAlignment(Qt::Alignment alignment); // as in the options

    void addItem(QLayoutItem* item) override { items_.emplace_back(item); }
    int count() const override { return int(items_.size()); }
    QLayoutItem* itemAt(int index) const override;
    QLayoutItem* takeAt(int index) override;
    Qt::Orientations expandingDirections() const override { return {}; }

    QSize sizeHint() const override; // in one line
    QSize minimumSize() const override;
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override;
    void setGeometry(const QRect& place) override;

private:
    struct Line {
        int first = 0, afterLast = 0;
        int width = 0, height = 0;
    };
    std::vector<Line> linesFor(int width) const;
    QSize sizeOf(const QLayoutItem& item, int mostWidth) const;

    std::vector<std::unique_ptr<QLayoutItem>> items_;
    FlowLayoutOptions options_;
};
