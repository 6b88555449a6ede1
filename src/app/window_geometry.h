#pragma once

#include <QObject>
#include <QRect>
#include <QTimer>

#include <optional>

class QSettings;
class QWidget;

// Where the window opens: as it was left, on the screen where that still fits, else in the middle of the first one.
// `areas` are the parts of the screens that no task bar covers. All bounds are those of the frame with its title bar.
QRect initialWindowBounds(
    const std::optional<QRect>& saved, const QList<QRect>& areas, QSize least, const QRect& primary);
QSize leastWindowSize(const QRect& screen);
std::optional<QRect> savedWindowBounds(const QSettings& preferences);

// Sets size, place and title of the main window and keeps both for the next start: 250 ms after the last change, and at
// once when it closes. While maximised only that fact is kept, so that leaving it later gives the old window back. A
// laptop leaves its dock with the program open: the window then fits the screen that is left.
class WindowGeometryKeeper : public QObject {
    Q_OBJECT

public:
    WindowGeometryKeeper(QWidget& window, QSettings& preferences);
    void show();

signals:
    void closed(); // by the member; the program may still have something to write

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void followScreen();
    void updateLeastSize();
    void screensChanged();
    void fitNormalWindow();
    void save();

    QWidget& window_;
    QSettings& preferences_;
    QTimer pause_;
    bool isToFit_ = false; // screens have changed since the window was last neither maximised nor minimised
    QMetaObject::Connection areaChange_; // of the screen that the window is on
    QMargins frame_; // the title bar and borders, where the system tells them before the window shows
};
