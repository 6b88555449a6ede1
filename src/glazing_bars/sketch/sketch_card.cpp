/*
 * Shows one target of the order as a card: a head strip with tick, title and badge, and below it
 * the drawing standing on two guide lines. refresh() copies what the state says into members,
 * drops the cached head and lets placeMarks() position the child widgets. Painting, tooltips and
 * findPart() then take their rectangles from head() and targetBox(), so what is drawn and what is
 * found agree. The target is looked up by key on each use, so the callers of these helpers first
 * check that it still exists. The card changes nothing in the state: presses leave it as signals.
 */
#include "glazing_bars/sketch/sketch_card.h"

#include "drawing/glazing_bars/glazing_bar_marks.h"
#include "glazing_bars/layout_colors.h"
#include "glazing_bars/sketch/guide_distance_mark.h"
#include "ui/display/text_lines.h"
#include "ui/element_key.h"
#include "ui/overlays/hint.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/marks.h"
#include "ui/theme/painting.h"

#include <QContextMenuEvent>
#include <QHelpEvent>
#include <QPainter>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr int headHeight = 42, cardRadius = 8, markIcon = 18;

// The switch has no default, so a compiler can warn when a tone is added. `quiet` leaves it and
// takes the colour below.
QColor colorOf(CardBadgeTone tone, const UiColors& colors)
{
    switch (tone) {
    case CardBadgeTone::none:
        return legible(0x9E9E9E, colors);
    case CardBadgeTone::all:
        return legible(0x4CAF50, colors);
    case CardBadgeTone::some:
        return layoutWarningColour(colors);
    case CardBadgeTone::quiet:
        break;
    }
    return colors.secondaryText;
}

} // namespace

// A press does not flip the tick here. The box only reports the click, and shows another state
// once refresh() hands one in.
class SketchCard::TickBox : public Pressable {
public:
    explicit TickBox(QWidget* card) : Pressable(card)
    {
        // With 42 px of head and a size of 32 this is 5 px from the top and ends at x = 36, just
        // before the 38 px where placeHead() lets the other parts begin.
        setGeometry(4, (headHeight - size) / 2, size, size);
        setFocusPolicy(Qt::NoFocus); // the card's space bar does the same
    }

    void setState(Qt::CheckState state)
    {
        // std::exchange stores the new state and returns the old one, so an unchanged tick costs
        // no repaint.
        if (std::exchange(state_, state) != state)
            update();
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        QPainter painter(this);
        drawBox(painter, rect(), size / 2, stateLayer(colors.text, 2));
        const qreal inset = (size - tickSize) / 2;
        drawTick(painter, QRectF(inset, inset, tickSize, tickSize), state_, colors, isEnabled());
    }

private:
    static constexpr int size = 32;
    Qt::CheckState state_ = Qt::Unchecked;
};

// Why a pane gets no bars, over everything else: along the lower edge, or along the upper one where it hides less.
class SketchCard::ReasonChip : public QWidget {
public:
    // Mouse events fall through to the card: a press on the chip counts as one on the card, and
    // the card's event() answers for its tooltip.
    explicit ReasonChip(QWidget* card) : QWidget(card) { setAttribute(Qt::WA_TransparentForMouseEvents); }

    // All rectangles are in the card's coordinates. An empty reason hides the chip, which is kept
    // for the next one.
    void show(const QString& reason, const QRect& area, const QList<QRect>& drawn)
    {
        constexpr int leastForTwoLines = 150; // the drawing lies below it
        const int width = area.width() - 2 * edge;
        lines_.layOut(
            reason, textFont(11), width - 2 * edge, area.height() < leastForTwoLines ? 1 : 2, Qt::AlignHCenter);
        const int height = lines_.height() + edge;
        // QRect::bottom() is the last row inside, hence the + 1. For an area over rows 42 to 241
        // and a chip 20 px high the top is 216, which leaves 6 free rows below it.
        const QRect below(area.left() + edge, area.bottom() + 1 - edge - height, width, height);
        const QRect above(area.left() + edge, area.top() + edge, width, height);
        const auto hiddenBy = [&drawn](const QRect& place) {
            int hidden = 0;
            for (const QRect& one : drawn)
                if (const QRect both = one & place; !both.isEmpty())
                    hidden += both.width() * both.height();
            return hidden;
        };
        // Only a strictly smaller hidden area moves the chip up; on a tie, such as nothing hidden
        // at either place, it stays at the lower edge.
        setGeometry(hiddenBy(above) < hiddenBy(below) ? above : below);
        setVisible(!reason.isEmpty());
        // placeMarks() may have made a distance mark after the chip, and a younger sibling stands
        // on top.
        raise();
        update();
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        const QColor color = layoutWarningColour(colors);
        QPainter painter(this);
        drawBox(painter, rect(), edge, mixed(colors.surface, 0xFF9800, 0.12), color);
        painter.setPen(color);
        lines_.draw(painter, QPointF(edge, edge / 2.0));
    }

private:
    static constexpr int edge = 6;
    TextLines lines_;
};

struct SketchCard::Head {
    QFont titleFont, badgeFont;
    QRect pin, title, warning, badge; // without a size: there is none
    QString titleText;
    bool hasBadgeIcon = false;
};

// The state is kept by reference and must outlive the card. Scale, extent and badge hold only
// defaults until the first refresh().
SketchCard::SketchCard(const GlazingBarLayoutState& state, const QString& targetKey, QWidget* parent)
    : Pressable(parent), state_(state), targetKey_(targetKey),
      tick_(setElementKey(new TickBox(this), u"spross-entry-selection-"_s + targetKey))
{
    setElementKey(this, u"spross-position-"_s + targetKey);
    connect(tick_, &Pressable::clicked, this, &SketchCard::tickPressed);
}

// Needed after each change of the state, the scale or the extent. If the target is gone the card
// stays as it was. The members have to be set before the last three calls, since placeMarks()
// reads scale, extent and reason, and the next head is built from the badge and the marked bars.
void SketchCard::refresh(double scale, const SketchExtent& extent)
{
    const GlazingBarLayoutTarget* target = this->target();
    if (!target)
        return;
    scale_ = scale;
    extent_ = extent;
    const Qt::CheckState tick = tickOfTarget(state_.plan(), state_.shown(), *target);
    tick_->setState(tick);
    tick_->setEnabled(!state_.isBusy());
    tick_->setAccessibleName(u"Отметить: "_s + target->label);
    // While an answer is near, the last badge and reason stay on show; the tick and the marked
    // bars are still brought up to date.
    if (!state_.isAnswerNear()) {
        badge_ = cardBadgeOf(state_.plan(), state_.shown(), state_.isPreviewPending(), *target);
        reason_ = firstNotApplicableReason(state_.shown(), *target);
    }
    const HorizontalMismatch* mismatch = state_.mismatchOf(targetKey_);
    marked_ = mismatch ? mismatch->bars : QHash<QString, BarSelection>();
    setAccessibleName(target->label);
    // A partly ticked target is read out as ticked too; the badge's hint, if there is one,
    // follows.
    setAccessibleDescription((tick == Qt::Unchecked ? u"Не отмечено"_s : u"Отмечено"_s)
        + (badge_.hint.isEmpty() ? QString() : u". "_s + badge_.hint)
        + (reason_.isEmpty() ? QString() : u". "_s + reason_));
    head_.reset();
    placeMarks();
    update();
}

// Both policies accept a click, but only StrongFocus stops the Tab key. Marks made later take the
// policy over in placeMarks().
void SketchCard::setTabStop(bool isStop)
{
    setFocusPolicy(isStop ? Qt::StrongFocus : Qt::ClickFocus);
    for (GuideDistanceMark* mark : {top_, bottom_})
        if (mark)
            mark->setFocusPolicy(focusPolicy());
}

// In the card's coordinates, leaving 1 px for the outline at the sides and below. A card of 300 ×
// 250 gives 298 × 207, starting at (1, 42).
QRect SketchCard::drawingArea() const
{
    return rect().adjusted(1, headHeight, -1, -1);
}

// Its bottom stands as far above the green line as the guides say.
QRectF SketchCard::targetBox() const
{
    const QSizeF area = drawingArea().size();
    // The whole extent is centred in the area, and green lies `aboveMm` below its top. With 200 px
    // of height, 1500 mm above, 100 mm below and a scale of 0.1, the extent takes 160 px, 20 px
    // stay free above and green is at 170. An extent that is too tall starts at 0 and runs out at
    // the bottom. Cards of equal height given the same scale and extent thus have green on one
    // level.
    const double green = std::max(0.0, (area.height() - extent_.totalMm() * scale_) / 2) + extent_.aboveMm * scale_;
    const QSizeF size = QSizeF(target()->widthMm(), layoutTargetHeight(*target())) * scale_;
    const double lift = guideOffsetFor(state_.order(), state_.plan(), *target()) * scale_;
    return {QPointF(std::max(0.0, (area.width() - size.width()) / 2), green - lift - size.height()), size};
}

// Undoes the lift of targetBox(): the same offset added to the box's bottom leads back to green.
// Yellow is the smaller number, as y grows downwards.
SketchCard::GuideHeights SketchCard::guideLines(const QRectF& targetBox) const
{
    const double green = targetBox.bottom() + guideOffsetFor(state_.order(), state_.plan(), *target()) * scale_;
    return {green, green - guideHeight(state_.order(), state_.plan()) * scale_};
}

// Needs an existing target and an up-to-date `reason_`. Marks and chip are made on first need and
// afterwards only moved, shown or hidden.
void SketchCard::placeMarks()
{
    constexpr double leastMm = 0.01;
    constexpr int gap = 8, toEdge = 4;
    const QRectF box = targetBox();
    const QRect area = drawingArea();
    const double right = box.left() + state_.order().coveredMm(*target()).right() * scale_;
    // The marks stand 8 px right of everything the target covers, but are pulled back so that they
    // end 4 px before the area's right edge. In a very narrow area the left margin of 4 px wins.
    const int left = std::min(
        std::max(toEdge, int(right) + gap), std::max(toEdge, area.width() - GuideDistanceMark::width - toEdge));
    const auto [green, yellow] = guideLines(box);
    // `mark` is a reference to the member pointer, so a mark made in here is stored in `top_` or
    // `bottom_`. A distance of 0.01 mm or less hides an existing mark and makes no new one.
    const auto place = [&](GuideDistanceMark*& mark, GuideSide side, double from, double to, const QString& key) {
        const double distance = guideDistance(state_.order(), state_.plan(), *target(), side);
        if (distance <= leastMm) {
            if (mark)
                mark->hide();
            return;
        }
        if (!mark) {
            mark = setElementKey(new GuideDistanceMark(side, this), key + targetKey_);
            mark->setFocusPolicy(focusPolicy());
            connect(mark, &Pressable::clicked, this, [this, side] { emit distancePressed(side); });
        }
        mark->setEnabled(!state_.isBusy());
        mark->show(distance, from, to, area, left);
    };
    place(top_, GuideSide::top, yellow, box.top(), u"spross-guide-top-dimension-"_s);
    place(bottom_, GuideSide::bottom, box.bottom(), green, u"spross-guide-bottom-dimension-"_s);
    if (!reason_.isEmpty() && !chip_)
        chip_ = new ReasonChip(this);
    if (!chip_)
        return;
    // The box is relative to the drawing area and has to be moved into the card's coordinates,
    // which the marks' geometry() already uses.
    QList<QRect> drawn{box.toAlignedRect().translated(area.topLeft())};
    for (const GuideDistanceMark* mark : {top_, bottom_})
        if (mark && !mark->isHidden())
            drawn << mark->geometry();
    chip_->show(reason_, area, drawn);
}

// Built on the first request after refresh() or a resize has dropped it. The reference is good
// until the next such reset.
const SketchCard::Head& SketchCard::head() const
{
    if (!head_)
        head_ = std::make_shared<const Head>(placeHead());
    return *head_;
}

// Parts are placed from the outside inwards, each moving `left` or `right`: the pin after the
// tick, the badge at the right edge, the warning beside it. The title gets what remains, so it
// must come last.
SketchCard::Head SketchCard::placeHead() const
{
    constexpr int toEdge = 8, gap = 4, afterTick = 38, leastFree = 54, leastForWords = 240;
    Head head{.titleFont = textFont(13, Weight::bold),
        .badgeFont = textFont(badge_.tone == CardBadgeTone::quiet ? 11 : 12, Weight::bold)};
    const auto icon = [](int left) { return QRect(left, (headHeight - markIcon) / 2, markIcon, markIcon); };
    int left = afterTick, right = width() - toEdge;
    if (targetKey_ == state_.plan().guideBaseTargetKey) {
        head.pin = icon(left);
        left += markIcon + gap;
    }
    if (!badge_.text.isEmpty()) {
        const int textWidth = QFontMetrics(head.badgeFont).horizontalAdvance(badge_.text) + 1;
        // Below 240 px the badge shrinks to its icon. Badges without an icon, such as the "3/4"
        // counts, stay text at any width.
        head.hasBadgeIcon = !badge_.icon.isEmpty() && width() < leastForWords;
        head.badge = head.hasBadgeIcon ? icon(right - markIcon) : QRect(right - textWidth, 0, textWidth, headHeight);
        right = head.badge.left() - gap;
    }
    if (!marked_.isEmpty()) {
        head.warning = icon(right - markIcon);
        right -= markIcon + gap;
    }
    // In the middle of the card where that is possible: it then stays there when the marks beside it change.
    const int free = std::max({leastFree, left, width() - right});
    // `whole` is all the room left, `centred` the widest part of it that is symmetric about the
    // card's middle. For a width of 300, left 60 and right 257, `free` is 60: `whole` is 197 px
    // wide, `centred` 180.
    const QRect whole(left, 0, std::max(0, right - left), headHeight);
    const QRect centred(free, 0, width() - 2 * free, headHeight);
    const QFontMetrics metrics(head.titleFont);
    const auto fitsIn = [&](const QRect& place) {
        // `place` is captured by value because the returned function outlives the parameter.
        return [&metrics, place](const QString& text) { return metrics.horizontalAdvance(text) < place.width(); };
    };
    // The text is shortened against the wider `whole`, so centring never costs a word. A `centred`
    // of negative width fits nothing and falls back to `whole`.
    head.titleText = fittingTitle(*target(), fitsIn(whole));
    head.title = fitsIn(centred)(head.titleText) ? centred : whole;
    return head;
}

// Looks a part up by its visible text or its element key. An unknown name and a part without a
// size both give a null widget. Marked bars have no place of their own and answer with the whole
// drawing.
PaintedPart SketchCard::findPart(const QString& textOrKey)
{
    if (!target())
        return {};
    const Head& head = this->head();
    const QRect drawing = targetBox().toAlignedRect().translated(drawingArea().topLeft());
    QHash<QString, QRect> parts{{target()->label, head.title}, {u"spross-position-title-"_s + targetKey_, head.title},
        {badge_.key, head.badge}, {u"spross-card-horizontal-mismatch-"_s + targetKey_, head.warning}};
    parts.insert(
        (target()->isAssembly() ? u"spross-assembly-drawing-"_s : u"spross-position-drawing-"_s) + targetKey_, drawing);
    for (const QString& itemId : marked_.keys())
        parts.insert(u"spross-horizontal-mismatch-"_s + itemId, drawing);
    const QRect place = parts.value(textOrKey);
    return {place.isEmpty() ? nullptr : this, place, takesPresses()};
}

// Only tooltips are handled here. Missing parts have an empty rectangle that contains no point,
// and returning true ends the event even where no hint applies.
bool SketchCard::event(QEvent* event)
{
    if (event->type() != QEvent::ToolTip || !target())
        return Pressable::event(event);
    const QPoint at = static_cast<QHelpEvent*>(event)->pos();
    const Head& head = this->head();
    const QList<std::pair<QRect, QString>> hints{
        {head.pin, u"От этого окна проходят зелёная и жёлтая линии"_s},
        {head.badge, badge_.hint.isEmpty() ? badge_.text : badge_.hint},
        {head.warning, u"Горизонтальные шпросы находятся на разной высоте. Подправьте вручную."_s},
        {head.title, target()->label},
        {chip_ && chip_->isVisible() ? chip_->geometry() : QRect(), reason_},
    };
    for (const auto& [place, text] : hints)
        if (place.contains(at) && !text.isEmpty())
            showHint(this, place, text);
    return true;
}

void SketchCard::contextMenuEvent(QContextMenuEvent* event)
{
    // The Menu key has no meaningful pointer position, so the menu is asked for at the middle of
    // the drawing.
    const bool isByKey = event->reason() == QContextMenuEvent::Keyboard;
    if (!state_.isBusy())
        emit guideMenuWanted(isByKey ? drawingArea().center() : event->pos());
}

void SketchCard::keyPressEvent(QKeyEvent* event)
{
    switch (event->key()) {
    case Qt::Key_Space:
        // Auto-repeat is left out, or a held space bar would keep switching the tick. The key ends
        // here even then and does not reach Pressable, where it could count as a press.
        if (!event->isAutoRepeat() && takesPresses())
            emit tickPressed();
        break;
    case Qt::Key_Left:
    case Qt::Key_Right:
    case Qt::Key_Up:
    case Qt::Key_Down:
    case Qt::Key_Home:
    case Qt::Key_End:
        event->ignore(); // the sketch goes to the next card
        break;
    default:
        Pressable::keyPressEvent(event);
    }
}

void SketchCard::resizeEvent(QResizeEvent* event)
{
    Pressable::resizeEvent(event);
    // The title's room and the badge's form depend on the width, so the head has to be laid out
    // anew.
    head_.reset();
    if (target())
        placeMarks();
}

void SketchCard::paintEvent(QPaintEvent* /*event*/)
{
    if (!target())
        return;
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    const bool isTicked = state_.plan().targetKeys.contains(targetKey_);
    drawBox(painter, rect(), cardRadius, colors.surface, colors.outline);
    // save() and restore() keep the clip, the opacity and the shift made by drawSketch() away from
    // the head. The clip stops a tall drawing from running into it.
    painter.save();
    painter.setClipRect(drawingArea());
    if (!isTicked)
        painter.setOpacity(0.6);
    drawSketch(painter);
    painter.restore();
    drawHead(painter);
    // The state layer comes after drawing and head so that it tints both; the focus ring goes on
    // top.
    drawBox(painter, rect(), cardRadius, stateLayer(colors.text));
    if (showsFocus())
        drawFocusRing(painter, rect(), cardRadius, colors);
}

void SketchCard::drawHead(QPainter& painter) const
{
    const UiColors& colors = colorsOf(this);
    const Head& head = this->head();
    if (!head.pin.isEmpty())
        drawIcon(painter, head.pin, u"push_pin"_s, colors.main);
    if (!head.warning.isEmpty())
        drawIcon(painter, head.warning, u"warning_amber"_s, layoutWarningColour(colors));
    painter.setFont(head.titleFont);
    painter.setPen(colors.text);
    drawLine(painter, head.title, head.titleText, Qt::AlignHCenter);
    // The icon takes the place of the text, so the badge is finished here.
    if (head.hasBadgeIcon)
        return drawIcon(painter, head.badge, badge_.icon, colorOf(badge_.tone, colors));
    painter.setFont(head.badgeFont);
    painter.setPen(colorOf(badge_.tone, colors));
    drawLine(painter, head.badge, badge_.text);
}

// Moves the painter's origin to the drawing area and leaves it there, so the caller has to restore
// it. The guide lines are painted first and the target covers them.
void SketchCard::drawSketch(QPainter& painter)
{
    const UiColors& colors = colorsOf(this);
    const QRect area = drawingArea();
    const QRectF box = targetBox();
    const auto [green, yellow] = guideLines(box);
    painter.translate(area.topLeft());
    GuideLinesPainter{.bottomGuideY = green,
        .topGuideY = yellow,
        .bottomGuideColor = bottomGuideColor(colors),
        .topGuideColor = topGuideColor(colors)}
        .paint(painter, area.size());
    const QPixmap& picture =
        picture_.of(state_.order(), *target(), state_.drawnLayouts(), marked_, scale_, devicePixelRatioF());
    // corner() leads from the target's corner to the picture's. With bars reaching 50 mm to the
    // left, a scale of 0.1 and a margin of 3 it is (-8, -3), so a box at (20, 40) puts the picture
    // at (12, 37).
    painter.drawPixmap((box.topLeft() + picture_.corner()).toPoint(), picture);
}
