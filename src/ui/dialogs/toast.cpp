#include "ui/dialogs/toast.h"

#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/spoken_label.h"
#include "ui/focus/tab_order.h"
#include "ui/navigation.h"
#include "ui/overlays/overlay_host.h"
#include "ui/overlays/overlay_layer.h"
#include "ui/platform/announce.h"
#include "ui/theme/painting.h"
#include "ui/theme/shadow.h"
#include "ui/theme/theme.h"

#include <QApplication>
#include <QDeadlineTimer>
#include <QHBoxLayout>
#include <QPainter>
#include <QPointer>
#include <QTimer>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int shadowRoom = 16;
constexpr int toastLines = 6; // a failure with its reason and what to do next: cut after two lines it helps nobody

// A moment to notice it, then some twelve letters a second: people read it beside their work.
std::chrono::milliseconds readingTimeOf(const QString& message)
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

// The box of a toast or a snack bar. Its timer and its place on the screen end together with it.
class Notice : public QWidget, public ColorSource {
public:
    Notice(const QColor& background, const QColor& text, std::chrono::milliseconds duration, bool isFailure)
        : read_(duration)
    {
        colors_.surface = background;
        colors_.text = colors_.main = colors_.secondaryText = text;
        setPalette(paletteOf(colors_));
        content_ = new QHBoxLayout(this);
        content_->setContentsMargins(shadowRoom + 16, shadowRoom + 10, shadowRoom + 16, shadowRoom + 10);
        content_->setSpacing(12);
        if (isFailure)
            cross_ = new NoticeCross(colors_);
        else
            endWhenRead();
    }
    ~Notice() override
    {
        if (cross_)
            cross_->deleteLater();
    }

    bool isLasting() const { return cross_ && !isEnding_; }
    bool isInFront() const
    {
        const OverlayLayer* top = OverlayHost::of(this)->topLayer();
        return !top || top == below_;
    }
    void endWhenRead()
    {
        isEnding_ = true;
        QTimer::singleShot(std::chrono::milliseconds(read_.remainingTime()), this, [this] { delete this; });
    }
    // It speaks of that page: whoever goes on to another one has seen it there.
    void endWithPageOf(const QWidget& context)
    {
        const QWidget* page = &context;
        while (page && !qobject_cast<const Page*>(page))
            page = page->parentWidget();
        if (!page || !page->isVisible())
            return;
        const_cast<QWidget*>(page)->installEventFilter(this);
        connect(page, &QObject::destroyed, this, &Notice::endWhenRead);
    }
    void end() // its own button may have asked for this
    {
        setObjectName({});
        hide();
        if (cross_)
            cross_->hide();
        deleteLater();
    }

    const UiColors& colors() const override { return colors_; }

    void addIcon(const QString& name) { content_->addWidget(new IconView(name, 20, &UiColors::text)); }
    void addMessage(const QString& message, Weight weight, int lines)
    {
        content_->addWidget(new ElidedLabel(message, {.weight = weight, .lines = lines}), 1);
        setSpokenLabel(this, message, QAccessible::AlertMessage);
    }
    void addAction(const TopToastAction& action)
    {
        auto* button = new Button({.text = action.label, .kind = ButtonKind::text, .height = 32});
        button->setFocusPolicy(Qt::TabFocus); // a click leaves the focus where the work is
        content_->addWidget(button);
        content_->setContentsMargins(shadowRoom + 16, shadowRoom + 6, shadowRoom + 8, shadowRoom + 6);
        connect(button, &Button::clicked, this, [this, run = action.onPressed] {
            dismissTopToast(*this);
            if (run)
                run();
        });
    }

    // Keeps the box centred at that distance from the upper or lower edge. A failure moves aside where it would lie on
    // what can be pressed.
    void stand(OverlayHost& host, OverlayHost::Place layer, int mostWidth, std::optional<int> top)
    {
        below_ = host.topLayer();
        if (cross_)
            content_->addSpacing(NoticeCross::size - 8);
        const auto place = [this, &host, mostWidth, top] {
            const int width = std::min(sizeHint().width(), mostWidth + 2 * shadowRoom);
            const int height = hasHeightForWidth() ? heightForWidth(width) : sizeHint().height();
            const int upper = top.value_or(20) - shadowRoom, lower = host.height() - 24 - height + shadowRoom;
            const int centre = (host.width() - width) / 2, right = host.width() - width;
            QList<QPoint> spots;
            for (const int y : {top ? upper : lower, top ? lower : upper})
                for (const int x : {centre, right, 0})
                    spots << QPoint(x, y);
            if (cross_) {
                const auto hidden = [&](int spot) {
                    return pressablesUnder(host, {spots[spot], QSize(width, height)});
                };
                int least = hidden(spot_);
                for (int spot = 0; spot < spots.size() && least > 0; ++spot)
                    if (const int count = hidden(spot); count < least) {
                        least = count;
                        spot_ = spot;
                    }
            }
            setGeometry({spots[spot_], QSize(width, height)});
            if (cross_)
                cross_->setGeometry(x() + width - shadowRoom - NoticeCross::size - 6, y() + shadowRoom + 6,
                    NoticeCross::size, NoticeCross::size);
        };
        connect(&host, &OverlayHost::resized, this, place);
        host.put(layer, this);
        if (cross_) {
            host.put(layer, cross_);
            connect(cross_, &IconButton::clicked, this, &Notice::end);
            connect(&host, &OverlayHost::topChanged, this, place);
            connect(qApp, &QApplication::focusChanged, this, place, Qt::QueuedConnection); // another page is in sight
        }
        place();
        announce(accessibleName());
    }

protected:
    bool eventFilter(QObject* /*page*/, QEvent* event) override
    {
        if (event->type() == QEvent::Hide && !event->spontaneous() && !isEnding_)
            endWhenRead();
        return false;
    }
    void paintEvent(QPaintEvent* /*event*/) override
    {
        QPainter painter(this);
        const QRectF box = rect().adjusted(shadowRoom, shadowRoom, -shadowRoom, -shadowRoom);
        drawShadow(painter, box, 8, shadowRoom, 4, 0.28);
        drawBox(painter, box, 8, colors_.surface);
    }

private:
    // Only what is small enough to be missed: a drawing or a list shows beside the notice.
    int pressablesUnder(OverlayHost& host, QRect box) const
    {
        box.adjust(shadowRoom, shadowRoom, -shadowRoom, -shadowRoom);
        const QWidget* front = host.topLayer();
        return int(std::ranges::count_if(tabStopsIn(front ? *front : host), [&](const QWidget* stop) {
            const QRect seen = stop->visibleRegion().boundingRect().translated(stop->mapTo(&host, QPoint()));
            const QRect covered = seen & box;
            return stop != cross_ && covered.width() * covered.height() * 5 > seen.width() * seen.height();
        }));
    }

    UiColors colors_;
    QHBoxLayout* content_;
    QDeadlineTimer read_;
    bool isEnding_ = false;
    QPointer<NoticeCross> cross_; // of a failure
    QPointer<OverlayLayer> below_; // that was open when it came
    int spot_ = 0; // where it stands: it goes back to the middle for nobody
};

struct TopToastStyle {
    QColor background;
    QString icon;
};

TopToastStyle styleOf(TopToastType type)
{
    switch (type) {
    case TopToastType::success:
        return {0xff43a047, u"check"_s};
    case TopToastType::warning:
        return {0xfff57c00, u"warning"_s};
    case TopToastType::error:
        return {0xffc62828, u"error_outline"_s};
    case TopToastType::info:
        break;
    }
    return {0xff2f3b46, u"info_outline"_s};
}

const QString toastKey = u"top-toast"_s, snackBarKey = u"snack-bar"_s;

Notice* shownNotice(const QWidget& context, const QString& key)
{
    const OverlayHost* host = OverlayHost::of(&context);
    return host ? static_cast<Notice*>(host->findChild<QWidget*>(key, Qt::FindDirectChildrenOnly)) : nullptr;
}

Notice* shownFailure(const QWidget& context, const QString& key)
{
    Notice* notice = shownNotice(context, key);
    return notice && notice->isLasting() ? notice : nullptr;
}

Notice* failureInFront(const QWidget& context)
{
    for (const QString& key : {toastKey, snackBarKey})
        if (Notice* failure = shownFailure(context, key); failure && failure->isInFront())
            return failure;
    return nullptr;
}

void dismiss(const QWidget& context, const QString& key)
{
    if (Notice* notice = shownNotice(context, key))
        notice->end();
}

} // namespace

void dismissTopToast(const QWidget& context)
{
    dismiss(context, toastKey);
}

void dismissNotices(const QWidget& context)
{
    dismiss(context, toastKey);
    dismiss(context, snackBarKey);
}

void letFailuresGo(const QWidget& context)
{
    for (const QString& key : {toastKey, snackBarKey})
        if (Notice* failure = shownFailure(context, key))
            failure->endWhenRead();
}

bool isFailureInFront(const QWidget& context)
{
    return failureInFront(context);
}

void closeFailure(const QWidget& context)
{
    if (Notice* failure = failureInFront(context))
        failure->end();
}

void showTopToast(const QWidget& context, const QString& message, const TopToastOptions& options)
{
    OverlayHost* host = OverlayHost::of(&context);
    if (!host)
        return;
    dismissTopToast(context);
    const TopToastStyle style = styleOf(options.type);
    const auto duration = options.duration.count() ? options.duration : readingTimeOf(message);
    auto* toast = new Notice(style.background, Qt::white, duration, options.type == TopToastType::error);
    toast->setObjectName(toastKey);
    toast->addIcon(style.icon);
    toast->addMessage(message, Weight::bold, toastLines);
    if (options.action.label.isEmpty())
        toast->setAttribute(Qt::WA_TransparentForMouseEvents);
    else
        toast->addAction(options.action);
    toast->stand(*host, OverlayHost::Place::toast, std::clamp(host->width() - 32, 220, 360), 20);
    if (toast->isLasting())
        toast->endWithPageOf(context);
}

void showSnackBar(const QWidget& context, const QString& message, bool isError)
{
    OverlayHost* host = OverlayHost::of(&context);
    if (!host)
        return;
    dismiss(context, snackBarKey);
    const UiColors& colors = host->colors();
    auto* bar = new Notice(isError ? colors.error : mixed(colors.text, colors.surface, 0.08),
        isError ? colors.onError : colors.surface, readingTimeOf(message), isError);
    bar->setObjectName(snackBarKey);
    bar->setAttribute(Qt::WA_TransparentForMouseEvents);
    bar->addMessage(message, Weight::normal, 4);
    bar->stand(*host, OverlayHost::Place::snackBar, std::min(640, host->width() - 48), std::nullopt);
    if (bar->isLasting())
        bar->endWithPageOf(context);
}
