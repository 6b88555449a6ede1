/*
 * Opens the main window at its saved bounds, brings it back onto a screen when the screens change,
 * and stores where it was left. show() has to run first: it creates the native window, measures
 * the frame and installs the event filter on which the rest depends. Bounds are placed and stored
 * with the frame, whereas Qt sizes a window without it, so margins are taken off before sizing and
 * added before storing. Moves and resizes reach save() through a timer, and screen changes reach
 * fitNormalWindow() after a delay.
 */
#include "app/window_geometry.h"

#include <QEvent>
#include <QGuiApplication>
#include <QScreen>
#include <QSettings>
#include <QWidget>
#include <QWindow>

#include <algorithm>

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

// How long the system may move or resize the window itself before it is measured and corrected
// here.
static constexpr auto systemsTurn = 500ms;

QSize leastWindowSize(const QRect& screen)
{
    // Each side is limited on its own: a screen of 1366 by 680 gives 1024 by 680.
    return QSize(1024, 700).boundedTo(screen.size());
}

QRect initialWindowBounds(
    const std::optional<QRect>& saved, const QList<QRect>& areas, QSize least, const QRect& primary)
{
    // The first area that the saved bounds touch wins, even if another holds more of them. The
    // primary one remains when none does.
    QRect area = primary;
    if (saved) {
        const auto overlapped = std::ranges::find_if(areas, [&](const QRect& one) { return one.intersects(*saved); });
        if (overlapped != areas.end())
            area = *overlapped;
    }
    const QSize wanted = saved ? saved->size() : QSize(1280, 800);
    // The area is applied last and so wins over the least size. A saved 600 by 500 with a least of
    // 1024 by 700 opens at 1024 by 700 if the area has room.
    const QSize size = wanted.expandedTo(least).boundedTo(area.size());
    QRect bounds(QPoint(), size);
    // Without saved bounds, 1280 by 800 on an area of 1920 by 1040 at the origin starts at (320,
    // 120).
    bounds.moveTopLeft(saved ? saved->topLeft()
                             : area.topLeft() + QPoint(area.width() - size.width(), area.height() - size.height()) / 2);
    // The size already fits the area, so the upper limit is not below the lower one, as std::clamp
    // requires. A saved left of 1500 with a width of 1280 on a 1920 wide area becomes 640.
    bounds.moveLeft(std::clamp(bounds.left(), area.left(), area.left() + area.width() - size.width()));
    bounds.moveTop(std::clamp(bounds.top(), area.top(), area.top() + area.height() - size.height()));
    return bounds;
}

std::optional<QRect> savedWindowBounds(const QSettings& preferences)
{
    // All four values or none: one that is missing or not a number discards the rest.
    double edges[4];
    int i = 0;
    for (const auto* name : {"left", "top", "width", "height"}) {
        bool isNumber = false;
        edges[i++] = preferences.value("rivton.window."_L1 + QLatin1StringView(name)).toDouble(&isNumber);
        if (!isNumber)
            return std::nullopt;
    }
    const QRectF bounds(edges[0], edges[1], edges[2], edges[3]);
    // A damaged file must not throw the window off every screen.
    const bool isUsable = QRectF(-1e5, -1e5, 2e5, 2e5).contains(bounds) && bounds.width() > 0 && bounds.height() > 0;
    return isUsable ? std::optional(bounds.toRect()) : std::nullopt;
}

WindowGeometryKeeper::WindowGeometryKeeper(QWidget& window, QSettings& preferences)
    : window_(window), preferences_(preferences)
{
    // Each start() begins the wait anew, so a drag with many events ends in one save.
    pause_.setSingleShot(true);
    pause_.setInterval(250ms);
    connect(&pause_, &QTimer::timeout, this, &WindowGeometryKeeper::save);
    connect(qGuiApp, &QGuiApplication::screenRemoved, this, &WindowGeometryKeeper::screensChanged);
}

void WindowGeometryKeeper::show()
{
    const QRect primary = QGuiApplication::primaryScreen()->availableGeometry();
    QList<QRect> areas;
    for (const QScreen* screen : QGuiApplication::screens())
        areas.append(screen->availableGeometry());
    const QSize least = leastWindowSize(primary);
    const QRect bounds = initialWindowBounds(savedWindowBounds(preferences_), areas, least, primary);

    window_.setWindowTitle(u"Rivton"_s);
    window_.winId(); // from now on Windows tells how wide its frame is
    // The handle exists only because winId() has just created the native window.
    frame_ = window_.windowHandle()->frameMargins();
    window_.setMinimumSize(least.shrunkBy(frame_));
    window_.resize(bounds.size().shrunkBy(frame_));
    window_.move(bounds.topLeft());
    // The normal bounds were set above in either case, so leaving the maximised state has a size
    // to return to.
    if (preferences_.value("rivton.window.maximized").toBool())
        window_.showMaximized();
    else
        window_.show();
    window_.activateWindow();
    // Installed only after showing, so that events delivered during the opening are not stored as
    // changes.
    window_.installEventFilter(this);
    connect(window_.windowHandle(), &QWindow::screenChanged, this, &WindowGeometryKeeper::followScreen);
    followScreen();
}

void WindowGeometryKeeper::followScreen()
{
    // Without this the former screen would go on triggering corrections after the window has left
    // it.
    disconnect(areaChange_);
    areaChange_ = connect(window_.screen(), &QScreen::availableGeometryChanged, this, [this] {
        followScreen();
        screensChanged();
    });
    updateLeastSize();
}

// Never above the size that the window has: that would end its being maximised when a larger screen comes.
void WindowGeometryKeeper::updateLeastSize()
{
    const QSize least = leastWindowSize(window_.screen()->availableGeometry());
    // With a least height of 700 and 30 of frame the limit is 670, but a window only 640 high gets
    // 640.
    window_.setMinimumSize(least.shrunkBy(window_.windowHandle()->frameMargins()).boundedTo(window_.size()));
}

// The system moves the window first, but keeps a size that is too large, and gives a maximised one the least size that
// held on the former screen.
void WindowGeometryKeeper::screensChanged()
{
    // Stays set while the window is maximised or minimised, so the correction is made up for when
    // it becomes normal again.
    isToFit_ = true;
    QTimer::singleShot(systemsTurn, this, [this] {
        const QSize screen = window_.screen()->availableSize();
        // True when the maximised window exceeds the screen in either direction. Leaving and
        // entering the state again makes the system measure it anew.
        if (window_.isMaximized() && window_.size().boundedTo(screen) != window_.size()) {
            window_.showNormal();
            window_.showMaximized();
        }
        fitNormalWindow();
    });
}

void WindowGeometryKeeper::fitNormalWindow()
{
    if (!isToFit_ || window_.isMinimized() || window_.isMaximized())
        return;
    isToFit_ = false;
    const QRect area = window_.screen()->availableGeometry();
    // A window that already lies within the area keeps its place.
    if (area.contains(window_.geometry()))
        return;
    updateLeastSize(); // a maximised window has another frame
    const QMargins frame = window_.windowHandle()->frameMargins();
    // Treats the present bounds like saved ones, with this screen as the only choice, so the
    // opening rules for size and place apply here too.
    const QRect bounds = window_.geometry().marginsAdded(frame);
    window_.setGeometry(initialWindowBounds(bounds, {area}, leastWindowSize(area), area).marginsRemoved(frame));
}

bool WindowGeometryKeeper::eventFilter(QObject*, QEvent* event)
{
    switch (event->type()) {
    case QEvent::WindowStateChange:
        // Does nothing unless a screen change is still waiting for a normal window.
        QTimer::singleShot(systemsTurn, this, &WindowGeometryKeeper::fitNormalWindow);
        pause_.start();
        break;
    case QEvent::Resize:
        updateLeastSize();
        pause_.start();
        break;
    case QEvent::Move:
        pause_.start();
        break;
    case QEvent::Close:
        // Writes at once instead of leaving it to the timer, and before closed(), so that
        // listeners find the bounds stored.
        pause_.stop();
        save();
        emit closed();
        break;
    default:
        break;
    }
    return false;
}

void WindowGeometryKeeper::save()
{
    // A minimised window leaves the last stored state untouched.
    if (window_.isMinimized())
        return;
    preferences_.setValue("rivton.window.maximized", window_.isMaximized());
    if (window_.isMaximized())
        return;
    // With the frame that was known when it opened: on X11 that is none, and by the real one the window would climb at
    // every start.
    const QRect bounds = window_.geometry().marginsAdded(frame_);
    // Inner bounds of 1000 by 700 at (100, 130) with a frame of 8, 30, 8, 8 are stored as 1016 by
    // 738 at (92, 100).
    preferences_.setValue("rivton.window.left", double(bounds.left()));
    preferences_.setValue("rivton.window.top", double(bounds.top()));
    preferences_.setValue("rivton.window.width", double(bounds.width()));
    preferences_.setValue("rivton.window.height", double(bounds.height()));
}
