#pragma once

#include "ui/focus/focus_keeper.h"
#include "ui/theme/colors.h"

#include <QPointer>
#include <QWidget>

class OverlayHost;

// One dialog, sheet or menu with the area around it: it covers the window, keeps the keyboard inside, closes on
// Escape and on a click outside, and gives the focus back. It goes with the widget that opened it, and is out of
// sight while that widget's page is: one that opens late, when the member has gone on to another page, waits there. It
// frees itself once closed.
class OverlayLayer : public QWidget, public ColorSource {
    Q_OBJECT

public:
    enum class Kind { modal, list };

    OverlayLayer(QWidget& opener, QWidget* panel, Kind kind);

    void open(); // does nothing but free itself when the opener stands in no window of ours
    void close();
    bool isOpen() const { return isOpen_; }
    bool isList() const { return kind_ == Kind::list; }
    virtual void dismiss() { close(); } // Escape, and every other way one step back
    void takeFocus();
    // Somebody below wanted the focus: it goes there when this layer closes.
    void setFocusAfterwards(QWidget* widget) { focusAfterwards_ = FocusPlace::of(widget); }
    QWidget* opener() const { return opener_; }
    const UiColors& colors() const override; // those around the opener

    static OverlayLayer* of(const QWidget* widget); // the layer that a widget stands in

protected:
    OverlayHost* host() const;
    QWidget* panel() const { return panel_; }
    virtual void place() = 0; // gives the panel its geometry
    virtual void paintBehind(QPainter& /*painter*/) { }
    virtual QWidget* firstFocus() const; // what had the focus last, or else the first that can
    virtual void pressedOutside() { dismiss(); }

    bool event(QEvent* event) override;
    bool focusNextPrevChild(bool isNext) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    bool isPageInSight() const;
    void appear();
    void followPage();
    bool isBeside(QPoint point) const; // the panel

    QPointer<QWidget> opener_;
    QPointer<QWidget> page_; // the page of the opener
    QPointer<QWidget> panel_;
    QPointer<QWidget> wantedFocus_; // asked for before the panel stood here: Qt forgets it then
    FocusPlace focusAfterwards_;
    Kind kind_;
    bool isOpen_ = false;
    bool hasAppeared_ = false;
};
