#pragma once

#include "ui/theme/colors.h"

#include <QWidget>

class ElidedLabel;
class QHBoxLayout;

// The bar on top of a page: a menu, back or close button, the title, a search field beside it, buttons at the end.
// What stands in it takes the bar's own colours.
class PageBar : public QWidget, public ColorSource {
    Q_OBJECT

public:
    explicit PageBar(const QString& title, QWidget* parent = nullptr);

    void setTitle(const QString& title);
    void setLeading(QWidget* control); // replaces the one before
    void addBeside(QWidget* control, int mostWidth = 400); // next to the title
    void addAction(QWidget* control); // at the end
    using QWidget::addAction;

    const UiColors& colors() const override;

protected:
    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void showEvent(QShowEvent* event) override;

private:
    void adoptColors();
    void placeTitle();
    void namePage();

    QWidget* leading_ = nullptr;
    ElidedLabel* title_;
    QHBoxLayout *row_, *beside_, *actions_;
    mutable UiColors colors_;
};
