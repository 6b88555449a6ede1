#pragma once

#include "construction/construction.h"

#include <QPixmap>
#include <QWidget>

// The window of a draft with its dimensions, as large as there is room.
class DraftDrawing : public QWidget {
    Q_OBJECT

public:
    explicit DraftDrawing(QWidget* parent = nullptr);

    void show(const Construction& construction);
    using QWidget::show;

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    std::optional<Construction> construction_;
    QPixmap picture_; // kept until the window, the size or the theme changes
};
