#pragma once

#include "specification/status/step_bar_model.h"

#include <QWidget>

class Button;
class IconButton;
class BusyRing;
class ElidedLabel;
class IconView;
class QHBoxLayout;
class QVBoxLayout;

// Back, next, and on the last step the ways to save.
class StepNavigationBar : public QWidget {
    Q_OBJECT

public:
    explicit StepNavigationBar(QWidget* parent = nullptr);

    void show(const SpecStepBarModel& offer);
    using QWidget::show;

signals:
    void backPressed();
    void nextPressed();
    void savePressed();
    void saveDraftPressed();
    void completePressed();
    void panelPressed(); // opens and closes the specification in a narrow window

protected:
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void refresh();
    void arrange();
    QWidget* buttonWithFocus() const;
    void keepFocus(QWidget* pressed);

    SpecStepBarModel offer_;
    QVBoxLayout* column_;
    QHBoxLayout *steps_, *actions_;
    Button *back_, *next_, *main_, *draft_;
    IconButton* panel_;
    IconView* blocker_;
    ElidedLabel* reason_;
    BusyRing* ring_;
    bool leadsOn_ = false; // the focus that the bar holds
};
