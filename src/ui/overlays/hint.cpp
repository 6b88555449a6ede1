/*
 * Shows explanations in a small box that floats in the OverlayHost, which owns the box once it is
 * put there. HintBox lays its text out on construction, so its size is known before it is placed.
 * With showHint the box itself watches the widget and goes on the first event that ends the hint.
 * HoverHint watches its control instead, starts a timer when the pointer moves there, and deletes
 * its box when the pointer leaves.
 */
#include "ui/overlays/hint.h"

#include "ui/overlays/overlay_host.h"
#include "ui/theme/animate.h"
#include "ui/theme/fonts.h"
#include "ui/theme/painting.h"
#include "ui/theme/shadow.h"

#include <QCursor>
#include <QMouseEvent>
#include <QPainter>
#include <QTextLayout>

#include <cmath>

static constexpr int mostLines = 8, margin = 12; // the margin holds the shadow

// A dark note on light themes and a light one on the dark theme. It never takes a click.
class HintBox : public QWidget {
public:
    enum class Width { asText, whole };

    HintBox(const QString& text, int mostWidth, Width width)
    {
        setAttribute(Qt::WA_TransparentForMouseEvents);
        setFont(textFont(12));
        setAccessibleName(text);
        text_ = text;
        // Has to come before the resize, which needs the measured width_ and height_. The 20 are
        // 10 pixels of padding on either side, as in paintEvent.
        layOut(mostWidth - 20);
        const int boxWidth = width == Width::whole ? mostWidth : int(std::ceil(width_)) + 20;
        resize(boxWidth + 2 * margin, int(std::ceil(height_)) + 12 + 2 * margin);
    }

    QSize boxSize() const { return size() - QSize(2 * margin, 2 * margin); }
    void moveBox(QPoint place) { move(place - QPoint(margin, margin)); }
    void fadeIn()
    {
        animate(this, 160, [this](qreal share) {
            shown_ = share;
            update();
        });
    }
    // Goes as soon as the pointer or the person does something else.
    void stayWhileAt(QWidget* widget, const QRect& place)
    {
        place_ = place;
        widget->installEventFilter(this);
        if (QWidget* editor = widget->focusProxy()) // a field's clicks and keys go there
            editor->installEventFilter(this);
        // The box is a child of the host, not of the widget, so it would otherwise outlive it.
        connect(widget, &QObject::destroyed, this, &QObject::deleteLater);
    }

protected:
    bool eventFilter(QObject* /*watched*/, QEvent* event) override
    {
        const auto type = event->type();
        const bool isElsewhere =
            type == QEvent::MouseMove && !place_.contains(static_cast<QMouseEvent*>(event)->position().toPoint());
        if (isElsewhere || type == QEvent::Leave || type == QEvent::MouseButtonPress || type == QEvent::KeyPress
            || type == QEvent::Wheel || type == QEvent::Hide) {
            // Out of sight at once, but freed from the event loop only, because the box is still
            // inside its own event filter here.
            hide();
            deleteLater();
        }
        // The widget still gets the event: the click or key that ends the hint also does its work.
        return false;
    }

    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        const QRectF box = rect().adjusted(margin, margin, -margin, -margin);
        QPainter painter(this);
        painter.setOpacity(shown_);
        drawShadow(painter, box, 6, 12, 3);
        drawBox(painter, box, 6, mixed(colors.text, colors.surface, 0.08));
        painter.setPen(colors.surface);
        lines_.draw(&painter, box.topLeft() + QPointF(10, 6));
    }

private:
    void layOut(int width)
    {
        lines_.setFont(font());
        QString text = text_;
        // QTextLayout breaks a line at this separator, not at a newline. One character replaces
        // one, so positions in the text stay the same.
        text.replace(QLatin1Char('\n'), QChar::LineSeparator);
        for (;;) {
            lines_.setText(text);
            const int end = breakLines(width);
            if (end >= text.size())
                return;
            // Two characters go and the ellipsis comes, so the text gets shorter with each pass.
            // If eight lines end at 300 of 400 characters, 298 and the ellipsis are laid out next,
            // which may take another pass.
            text = text.left(end - 2).trimmed() + QChar(0x2026);
        }
    }

    int breakLines(int width) // the end of what fits
    {
        height_ = width_ = 0;
        int end = 0;
        lines_.beginLayout();
        for (int i = 0; i < mostLines; ++i) {
            QTextLine line = lines_.createLine();
            if (!line.isValid())
                break;
            line.setLineWidth(width);
            line.setPosition({0, height_});
            height_ += 16;
            width_ = std::max(width_, line.naturalTextWidth());
            end = line.textStart() + line.textLength();
        }
        lines_.endLayout();
        return end;
    }

    QString text_;
    QRect place_;
    QTextLayout lines_;
    qreal height_ = 0, width_ = 0;
    qreal shown_ = 1;
};

static constexpr const char* hintProperty = "hint";

void setHint(QWidget* widget, const QString& text)
{
    widget->setProperty(hintProperty, text);
    widget->setAccessibleDescription(text);
}

QString hintOf(const QWidget* widget)
{
    return widget->property(hintProperty).toString();
}

void showHint(QWidget* widget, const QRect& place, const QString& text)
{
    OverlayHost* host = OverlayHost::of(widget);
    if (!host || text.isEmpty())
        return;
    const QString name = QStringLiteral("hint-box");
    // Only one box of this kind stands at a time. Those of HoverHint carry no name and are not
    // found here.
    delete host->findChild<QWidget*>(name, Qt::FindDirectChildrenOnly);
    auto* box = new HintBox(text, std::min(320, host->width() - 16), HintBox::Width::asText);
    box->setObjectName(name);
    box->stayWhileAt(widget, place);
    const QRect anchor(widget->mapTo(host, place.topLeft()), place.size());
    const QSize size = box->boxSize();
    const int left =
        std::clamp(anchor.center().x() - size.width() / 2, 8, std::max(8, host->width() - size.width() - 8));
    // QRect::bottom() is the last row inside, so 7 leaves a gap of 6: an anchor from 100 to 119
    // puts the box at 126. Without room below it goes above with the same gap, but no higher than
    // 8.
    const bool isBelow = anchor.bottom() + 7 + size.height() <= host->height() - 8;
    box->moveBox({left, isBelow ? anchor.bottom() + 7 : std::max(8, anchor.top() - 6 - size.height())});
    host->put(OverlayHost::Place::hints, box);
    box->fadeIn();
}

HoverHint::HoverHint(QWidget* control, const QString& message, int anchorWidth)
    : QObject(control), control_(control), message_(message), anchorWidth_(anchorWidth)
{
    timer_.setSingleShot(true);
    connect(&timer_, &QTimer::timeout, this, &HoverHint::show);
    control->installEventFilter(this);
}

HoverHint::~HoverHint()
{
    // The box belongs to the host and would stay behind without this.
    hide();
}

bool HoverHint::eventFilter(QObject* watched, QEvent* event)
{
    const QEvent::Type type = event->type();
    if (type == QEvent::Show) // the row came to the pointer: nobody has asked for an explanation yet
        shownUnder_ = QCursor::pos();
    // An Enter at the very position noted on Show means that the control moved, not the pointer. A
    // later HoverMove counts in any case.
    const bool isMoved = type == QEvent::Enter
        ? static_cast<QEnterEvent*>(event)->globalPosition().toPoint() != shownUnder_
        : type == QEvent::HoverMove;
    // A running timer is not started again, so the delay counts from the first movement and not
    // from the last.
    if (isMoved && !box_ && !timer_.isActive())
        timer_.start(delay);
    else if (event->type() == QEvent::Leave || event->type() == QEvent::Hide)
        hide();
    return QObject::eventFilter(watched, event);
}

HoverHintPlace hoverHintPlace(QPoint control, int anchorWidth, QSize window)
{
    constexpr int gap = 8, edge = 12;
    const int beside = control.x() + anchorWidth + gap;
    const int room = window.width() - beside - edge;
    // With a control at 20 and content 300 wide, the hint would start at 328. A window of 800
    // leaves 460, so it goes there, 320 wide. A window of 400 leaves only 60, so it goes to the
    // right edge instead: left 68, width 320, over the row.
    const bool isBeside = room >= 160;
    const int width = isBeside ? std::clamp(room, 160, 320) : std::clamp(window.width() - 2 * edge, 80, 320);
    const int rightmost = window.width() - width - edge;
    // The inner std::max keeps the upper bound from falling below the lower one in a tiny window,
    // which std::clamp does not allow.
    return {.left = std::clamp(isBeside ? beside : rightmost, edge, std::max(rightmost, edge)),
        .top = std::clamp(control.y(), edge, std::max(window.height() - edge, edge)),
        .width = width};
}

void HoverHint::show()
{
    OverlayHost* host = OverlayHost::of(control_);
    // The control may have been hidden or taken out of the host while the timer ran.
    if (!host || box_ || !control_->isVisible())
        return;
    const HoverHintPlace place = hoverHintPlace(control_->mapTo(host, QPoint()), anchorWidth_, host->size());
    auto* box = new HintBox(message_, place.width, HintBox::Width::whole);
    box->moveBox({place.left, place.top});
    host->put(OverlayHost::Place::hints, box);
    box->fadeIn();
    box_ = box;
}

void HoverHint::hide()
{
    timer_.stop();
    // The QPointer is null afterwards, also when the host has deleted the box first, so calling
    // this again does no harm.
    delete box_;
}
