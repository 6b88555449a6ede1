#pragma once

#include <QPointer>
#include <QWidget>

class Button;
class ElidedLabel;
class UpdateController;

// Covers everything while the server no longer speaks with this version. What lies below stays as it is.
class CriticalUpdateGate : public QWidget {
public:
    CriticalUpdateGate(UpdateController& updates, QWidget* content, QWidget* parent = nullptr);

protected:
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void refresh();

    UpdateController& updates_;
    QWidget* content_;
    QWidget* gate_;
    QPointer<QWidget> focusBelow_;
    ElidedLabel* description_;
    ElidedLabel* version_;
    ElidedLabel* problem_; // of the last check or download
    Button* check_;
};
