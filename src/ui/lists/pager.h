#pragma once

#include <QWidget>

class ElidedLabel;
class IconButton;

// The bar under a list that comes page by page: "51–100 из 128", "2 / 3" and two arrows.
class Pager : public QWidget {
    Q_OBJECT

public:
    // The parts' fixed names begin with the key: "orders-pagination" gives "orders-pagination-next".
    explicit Pager(const QString& key, int pageSize = 50, QWidget* parent = nullptr);

    void set(int skip, int shown, int total); // of the list: left out before, on this page, altogether
    void setRoomAtEnd(int width); // for a floating button

    static int clampedSkip(qint64 skip, int total, int pageSize); // a page past the end becomes the last one

signals:
    void wanted(int skip); // clamped, and never the present one

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    void go(int pages);

    ElidedLabel *range_, *page_;
    IconButton *previous_, *next_;
    int pageSize_;
    int skip_ = 0, total_ = 0;
};
