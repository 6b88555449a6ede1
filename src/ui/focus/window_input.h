#pragma once

#include <QObject>
#include <QPoint>
#include <QPointer>

class OverlayHost;
class QKeyEvent;
class QMouseEvent;
class QWheelEvent;
class QWidget;

// What holds for the mouse and the keyboard everywhere in a window, before any control hears of them:
// - a double click belongs to what its first click met: the second one never falls through to what came in its place;
// - Alt+Left and the mouse's back button go back;
// - Escape closes the notice of a failure before anything below it, but first what was begun since;
// - Shift turns the wheel sideways;
// - the focus shows from the first key until the next click.
class WindowInput : public QObject {
    Q_OBJECT

public:
    explicit WindowInput(OverlayHost& host) : host_(host) { }

protected:
    bool eventFilter(QObject* window, QEvent* event) override;

private:
    bool takePress(const QMouseEvent& press);
    bool takeKey(const QKeyEvent& key);
    bool closesFailure(const QKeyEvent& key) const;
    bool turnSideways(const QWheelEvent& turn);
    void showFocus(bool isShown);

    OverlayHost& host_;
    QPointer<QWidget> pressed_; // by the first click
    QPoint pressedAt_;
    quint64 pressedWhen_ = 0; // ms, of the last click
    bool isStray_ = false; // the click under way belongs to something that has gone
};
