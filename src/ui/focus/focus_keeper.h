#pragma once

#include <QElapsedTimer>
#include <QPointer>
#include <QRect>
#include <QTimer>
#include <QWidget>

#include <chrono>

// Where something has the focus, told so that its neighbours are found when it has gone.
struct FocusPlace {
    QPointer<QWidget> control;
    QList<QPointer<QWidget>> around; // what it stands in, from the inside to its page or dialog
    QRect rect; // in the window

    static FocusPlace of(QWidget* control);
    QWidget* scope() const { return around.isEmpty() ? nullptr : around.last().data(); } // the page or dialog
};

// Looks after the focus of a window, for all screens. A control that is disabled, hidden or removed while it has the
// focus hands it to its neighbour, and gets it back when it returns before a key was pressed. An area that is only busy
// keeps it for a while. Meanwhile the focus rests on the page, where Enter and the space bar press nothing; for those
// who use the mouse it rests there until they press Tab, which goes on from the same place.
class FocusKeeper : public QObject {
    Q_OBJECT

public:
    static inline std::chrono::milliseconds patience{1000}; // with an area that is busy; tests shorten it

    explicit FocusKeeper(QWidget& window);

    void follow(); // the focus has moved
    bool rest(); // false: what has the focus can keep it
    void giveTo(const FocusPlace& place); // or near it
    bool takeKey(int key); // true: it was not meant for what has the focus now

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    bool isWaiting() const { return !lost_.around.isEmpty(); }
    void restNear(const FocusPlace& place);
    void settle();
    bool handOver();
    QWidget* neighbour() const;
    void give(QWidget& control);
    void forget();

    QWidget& window_;
    FocusPlace held_; // by what has the focus
    FocusPlace lost_; // by what had it before it went
    QTimer settling_, waiting_;
    QElapsedTimer handedOver_;
    bool isGiving_ = false;
};
