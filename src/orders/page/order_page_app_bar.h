#pragma once

#include "ui/pages/page_bar.h"

class IconButton;
class OrderPageActionButton;
class OrderPageState;

// The upper bar of an order's page: its number, and what can be done with it as a whole.
class OrderPageAppBar : public PageBar {
    Q_OBJECT

public:
    explicit OrderPageAppBar(QWidget* parent = nullptr);

    // What cannot be done while something else is under way leaves the bar, but not for the blink of a short load.
    void refresh(const OrderPageState& state, bool mayManagePricing);

signals:
    void backPressed();
    void historyPressed();
    void reassignPressed();
    void calculatePressed();
    void pricingPressed();
    void offerPressed();
    void restorePressed();

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void showActions(bool areFree);
    IconButton* addIconButton(const QString& icon, const QString& hint, void (OrderPageAppBar::*pressed)());
    OrderPageActionButton* addActionButton(
        const QString& icon, const QString& text, void (OrderPageAppBar::*pressed)());

    IconButton *history_, *reassign_, *restore_;
    OrderPageActionButton *calculate_, *pricing_, *offer_;
    QList<QWidget*> allowed_; // of those that change the order
};
