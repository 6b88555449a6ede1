#pragma once

#include <QWidget>

class Button;
class BusyRing;
class ElidedLabel;
class IconView;
class OrderPageState;

// One line over the whole page: a pictogram or a ring, what is going on, and what can be done about it.
class PageBanner : public QWidget {
    Q_OBJECT

public:
    explicit PageBanner(const QString& icon, QWidget* parent = nullptr);

    void setText(const QString& text);
    void setWaiting(bool isWaiting); // a ring in place of the pictogram and the button
    void setRetry(bool canRetry); // "Повторить"

signals:
    void retried();

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    IconView* icon_;
    BusyRing* ring_;
    ElidedLabel* text_;
    Button* retry_;
};

// What the member has to know about the open order before anything else.
class OrderPageBanners : public QWidget {
    Q_OBJECT

public:
    explicit OrderPageBanners(OrderPageState& state, QWidget* parent = nullptr);

    void refresh();

private:
    OrderPageState& state_;
    PageBanner *saved_, *failed_, *readOnly_;
};
