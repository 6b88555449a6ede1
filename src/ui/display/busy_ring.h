#pragma once

#include "ui/display/spinner.h"

#include <QWidget>

// A ring on its own, turning as long as it is visible; it appears after a moment only.
class BusyRing : public QWidget {
    Q_OBJECT

public:
    explicit BusyRing(int size = 40, QWidget* parent = nullptr); // 16 to 22 inside rows

    void setText(const QString& text); // below the ring, and as late as it
    QSize sizeHint() const override { return minimumSize(); }

protected:
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    int size_;
    QString text_;
    Spinner spinner_;
};
