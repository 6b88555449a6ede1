#pragma once

#include "orders/prices/position_price.h"

#include <QWidget>

class ElidedLabel;
class IconButton;
class IconView;

// What a position costs, whether that still holds, and the ways to learn more.
class PositionPriceDisplay : public QWidget {
    Q_OBJECT

public:
    explicit PositionPriceDisplay(Qt::Alignment side = Qt::AlignRight, QWidget* parent = nullptr);

    void show(const PositionPrice& price);
    // In its place: why an assembled position has none. Without a colour it is the theme's for errors.
    void showNote(const QString& text, const QColor& color = {});
    using QWidget::show;
    QString text() const; // as it is read aloud
    void setCompositionHint(const QString& hint); // of the button that tells what the price is made of

signals:
    void compositionWanted();
    void issueWanted(); // why there is no price, or only a part of one

private:
    ElidedLabel *text_, *detail_;
    IconButton *composition_, *issue_;
    IconView* stale_;
    Qt::Alignment side_;
};
