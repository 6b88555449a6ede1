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
QSize leastWindowSize(const QRect& primary);
std::optional<QRect> savedWindowBounds(const QSettings& preferences);

// Sets size, place and title of the main window and keeps both for the next start: 250 ms after the last change, and at
// once when it closes. While maximised only that fact is kept, so that leaving it later gives the old window back.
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
    void save();

    QWidget& window_;
    QSettings& preferences_;
    QTimer pause_;
    QMargins frame_; // the title bar and borders, where the system tells them before the window shows
};
