#include "ui/dialogs/notice.h"

#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/spoken_label.h"
#include "ui/navigation.h"
#include "ui/overlays/overlay_layer.h"
#include "ui/platform/announce.h"
#include "ui/theme/painting.h"
#include "ui/theme/shadow.h"
#include "ui/theme/theme.h"

#include <QApplication>
#include <QHBoxLayout>
#include <QPainter>
#include <QTimer>

#include <algorithm>

using namespace Qt::StringLiterals;

static constexpr int shadowRoom = 16;

// A moment to notice it, then some twelve letters a second: people read it beside their work.
static std::chrono::milliseconds readingTimeOf(const QString& message)
{
    using namespace std::chrono_literals;
    return std::max<std::chrono::milliseconds>(2s, 1s + message.size() * 80ms);
}

// Lies over its notice, not in it: clicks beside it go on to the page.
class NoticeCross : public IconButton, public ColorSource {
public:
    explicit NoticeCross(const UiColors& colors)
        : IconButton({.icon = u"close"_s, .hint = u"Закрыть уведомление"_s, .size = size, .iconSize = 18}),
          colors_(colors)
    {
        setFocusPolicy(Qt::TabFocus); // a click leaves the focus where the work is
    }
    const UiColors& colors() const override { return colors_; }

    static constexpr int size = 28;

private:
    UiColors colors_;
};

Notice::Notice(const QString& message, const NoticeOptions& options)
    : message_(message), options_(options), content_(new QHBoxLayout(this)),
      read_(options.duration.count() ? options.duration : readingTimeOf(message))
{
    colors_.surface = options.background;
    colors_.text = colors_.main = colors_.secondaryText = options.text;
    setPalette(paletteOf(colors_));
    setAttribute(Qt::WA_TransparentForMouseEvents);
    content_->setContentsMargins(shadowRoom + 16, shadowRoom + 10, shadowRoom + 16, shadowRoom + 10);
    content_->setSpacing(12);
    if (options.isFailure)
        cross_ = new NoticeCross(colors_);
    else
        letGo();
}

Notice::~Notice()
{
    if (cross_)
        cross_->deleteLater();
}

void Notice::addIcon(const QString& name)
{
    content_->addWidget(new IconView(name, 20, &UiColors::text));
}

void Notice::addMessage(Weight weight, int lines)
{
    content_->addWidget(new ElidedLabel(message_, {.weight = weight, .lines = lines}), 1);
    setSpokenLabel(this, message_, QAccessible::AlertMessage);
}

void Notice::addAction(const QString& label, std::function<void()> run)
{
    auto* button = new Button({.text = label, .kind = ButtonKind::text, .height = 32});
    button->setFocusPolicy(Qt::TabFocus); // a click leaves the focus where the work is
    setAttribute(Qt::WA_TransparentForMouseEvents, false);
    content_->addWidget(button);
    content_->setContentsMargins(shadowRoom + 16, shadowRoom + 6, shadowRoom + 8, shadowRoom + 6);
    connect(button, &Button::clicked, this, [this, run = std::move(run)] {
        end();
        if (run)
            run();
    });
}

void Notice::stand(OverlayHost& host, const QWidget& context)
{
    teller_ = &context;
    below_ = host.topLayer();
    host.put(options_.place, this);
    connect(&host, &OverlayHost::resized, this, &Notice::place);
    if (cross_) {
        content_->addSpacing(NoticeCross::size - 8);
        host.put(options_.place, cross_);
        connect(cross_, &IconButton::clicked, this, &Notice::end);
        connect(&host, &OverlayHost::topChanged, this, &Notice::place);
        connect(qApp, &QApplication::focusChanged, this, &Notice::place, Qt::QueuedConnection); // another page is there
        leaveWithFrontOf(context);
        QTimer::singleShot(0, this, &Notice::place); // with the buttons that come back when the work ends
    }
    place();
    announce(message_);
}

bool Notice::isInFront() const
{
    const OverlayLayer* top = OverlayHost::of(this)->topLayer();
    return !top || top == below_;
}

// Of a page that was left before it says nothing about the one in front, and stays.
void Notice::leaveWithFrontOf(const QWidget& context)
{
    const QWidget* front = below_ && !below_->isList() ? below_.data() : &context;
    while (front && !qobject_cast<const Page*>(front) && !qobject_cast<const OverlayLayer*>(front))
        front = front->parentWidget();
    if (!front || !front->isVisible())
        return;
    const_cast<QWidget*>(front)->installEventFilter(this);
    connect(front, &QObject::destroyed, this, &Notice::letGo);
}

bool Notice::eventFilter(QObject* /*front*/, QEvent* event)
{
    if (event->type() == QEvent::Hide && !event->spontaneous())
        letGo();
    return false;
}

void Notice::letGo()
{
    if (read_.hasExpired())
        end();
    else if (!std::exchange(isLeaving_, true))
        QTimer::singleShot(std::chrono::milliseconds(read_.remainingTime()), this, &Notice::end);
}

void Notice::end() // its own button may have asked for this
{
    setObjectName({});
    hide();
    if (cross_)
        cross_->hide();
    deleteLater();
}

QList<Notice*> Notice::shownIn(const QWidget& context)
{
    const OverlayHost* host = OverlayHost::of(&context);
    QList<Notice*> notices;
    for (QObject* child : host ? host->children() : QObjectList())
        if (auto* notice = dynamic_cast<Notice*>(child); notice && !notice->isHidden())
            notices << notice;
    return notices;
}

static QRect withoutShadow(QRect notice)
{
    return notice.adjusted(shadowRoom, shadowRoom, -shadowRoom, -shadowRoom);
}

// Only what is small enough to be missed: a drawing, a list or the edge of a row shows beside the notice.
int Notice::countUnder(QRect place, const QList<Pressable>& pressables)
{
    return int(std::ranges::count_if(pressables, [box = withoutShadow(place)](const Pressable& one) {
        const QRect covered = one.seen & box;
        return covered.width() * covered.height() * 8 > one.area;
    }));
}

void Notice::place()
{
    const int width = std::min(sizeHint().width(), options_.mostWidth + 2 * shadowRoom);
    setGeometry(freePlace({width, hasHeightForWidth() ? heightForWidth(width) : sizeHint().height()}));
    if (cross_)
        cross_->setGeometry(x() + width - shadowRoom - NoticeCross::size - 6, y() + shadowRoom + 6, NoticeCross::size,
            NoticeCross::size);
}

// Centred at its edge of the window. A failure moves aside where it would lie on what can be pressed: to a corner, to
// the other edge, or inwards past a bar of buttons.
QRect Notice::freePlace(QSize size)
{
    const QWidget& host = *parentWidget();
    const int upper = 20 - shadowRoom, lower = host.height() - 24 - size.height() + shadowRoom;
    const int centre = (host.width() - size.width()) / 2, right = host.width() - size.width();
    const bool isToast = options_.place == OverlayHost::Place::toast;
    const int own = isToast ? upper : lower, other = isToast ? lower : upper, bar = isToast ? 72 : -72;
    QList<QRect> places;
    for (const int y : {own, other, own + bar, other - bar})
        for (const int x : {centre, right, 0})
            places << besideOthers({{x, y}, size});
    const QList<Pressable> pressables = cross_ ? this->pressables() : QList<Pressable>();
    int least = countUnder(places[spot_], pressables);
    for (int spot = 0; spot < places.size() && least > 0; ++spot)
        if (const int count = countUnder(places[spot], pressables); count < least) {
            least = count;
            spot_ = spot;
        }
    return places[spot_];
}

// What was told before and may still be unread keeps its place: this one goes past it, away from the window's edge.
QRect Notice::besideOthers(QRect box) const
{
    constexpr int gap = 8;
    const bool isUpper = box.center().y() < parentWidget()->height() / 2;
    QList<Notice*> others = shownIn(*this);
    others.removeOne(this);
    std::ranges::sort(others, [isUpper](const Notice* one, const Notice* other) {
        return isUpper ? one->y() < other->y() : one->geometry().bottom() > other->geometry().bottom();
    });
    for (const Notice* other : std::as_const(others)) {
        const QRect taken = withoutShadow(other->geometry());
        if (!taken.intersects(withoutShadow(box)))
            continue;
        if (isUpper)
            box.moveTop(taken.bottom() + 1 + gap - shadowRoom);
        else
            box.moveBottom(taken.top() - 1 - gap + shadowRoom);
    }
    return box;
}

// What is disabled counts, too: mostly it waits for the very work that has failed.
QList<Notice::Pressable> Notice::pressables() const
{
    const OverlayHost& host = *OverlayHost::of(this);
    const QWidget* front = host.topLayer() ? static_cast<const QWidget*>(host.topLayer()) : &host;
    QList<Pressable> pressables;
    for (const QWidget* control : front->findChildren<QWidget*>())
        if (control->focusPolicy() & Qt::TabFocus && control->isVisible() && control != cross_
            && !isAncestorOf(control))
            pressables.append({control->visibleRegion().boundingRect().translated(control->mapTo(&host, QPoint())),
                control->width() * control->height()});
    return pressables;
}

void Notice::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    const QRectF box = rect().adjusted(shadowRoom, shadowRoom, -shadowRoom, -shadowRoom);
    drawShadow(painter, box, 8, shadowRoom, 4, 0.28);
    drawBox(painter, box, 8, colors_.surface);
}
