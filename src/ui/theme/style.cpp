/*
 * Draws and measures Qt's standard widgets on top of Fusion. Qt calls the overridden methods with
 * an element and an option; what is handled here goes mostly to static helpers that read the state
 * flags and paint with drawBox and the marks, and the rest goes on to QProxyStyle. Drawing and
 * measuring depend on each other: the scroll bar handle is painted where subControlRect puts it,
 * and the paddings in subElementRect and sizeFromContents have to agree. The class keeps no state
 * of its own.
 */
#include "ui/theme/style.h"

#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/marks.h"
#include "ui/theme/painting.h"

#include <QAbstractButton>
#include <QPainter>
#include <QScrollArea>
#include <QScrollBar>
#include <QStyleOptionButton>

using namespace Qt::StringLiterals;

static constexpr int radius = 8, scrollBarWidth = 12, leastScrollHandle = 32;

static bool has(const QStyleOption& option, QStyle::StateFlag flag)
{
    return option.state & flag;
}

// The second flag is set once focus has been moved by keyboard, so a mouse click alone brings no
// ring.
static bool showsFocus(const QStyleOption& option)
{
    return has(option, QStyle::State_HasFocus) && has(option, QStyle::State_KeyboardFocusChange);
}

// Over a control that is hovered or pressed.
static QColor stateLayer(const QStyleOption& option, const QColor& over)
{
    // drawBox paints nothing for a fully transparent colour. The share of 0 below, for a control
    // at rest, has the same effect.
    if (!has(option, QStyle::State_Enabled))
        return Qt::transparent;
    const bool isDown = has(option, QStyle::State_Sunken);
    // Pressed is asked before hovered, as a pressed control usually has the pointer over it too.
    return faded(over, isDown ? pressShare : has(option, QStyle::State_MouseOver) ? hoverShare : 0);
}

static void drawField(QPainter& painter, const QStyleOption& option, const UiColors& colors)
{
    // Unlike showsFocus this asks for plain focus, so a field clicked with the mouse gets its
    // thicker edge as well.
    const bool isFocused = has(option, QStyle::State_HasFocus), isEnabled = has(option, QStyle::State_Enabled);
    drawBox(painter, option.rect, radius, isEnabled ? colors.field : mixed(colors.surface, colors.text, hoverShare),
        isFocused       ? colors.main
            : isEnabled ? colors.fieldOutline
                        : colors.outline,
        isFocused ? 2 : 1);
}

static Qt::CheckState tickOf(const QStyleOption& option)
{
    // NoChange is asked first, so the third state wins even when On is set with it.
    return has(option, QStyle::State_NoChange) ? Qt::PartiallyChecked
        : has(option, QStyle::State_On)        ? Qt::Checked
                                               : Qt::Unchecked;
}

// Pages and dialogs have margins that are wide enough for the scroll bar; their content does not move when it comes.
static bool floatsOverContent(const QWidget* scrollBar)
{
    // A scroll area puts its bar into a container widget, so the area itself is two parents up.
    // Lists and tables are no QScrollArea and give false, as do a null widget and a bar that
    // stands alone.
    const QWidget* holder = scrollBar ? scrollBar->parentWidget() : nullptr;
    return holder && qobject_cast<const QScrollArea*>(holder->parentWidget());
}

AppStyle::AppStyle() : QProxyStyle(u"Fusion"_s) { }

void AppStyle::polish(QWidget* widget)
{
    QProxyStyle::polish(widget);
    // WA_Hover makes Qt repaint these widgets when the pointer enters or leaves; the hover shades
    // depend on it.
    if (qobject_cast<QAbstractButton*>(widget) || qobject_cast<QScrollBar*>(widget))
        widget->setAttribute(Qt::WA_Hover);
}

void AppStyle::drawPrimitive(
    PrimitiveElement element, const QStyleOption* option, QPainter* painter, const QWidget* widget) const
{
    const UiColors& colors = colorsOf(widget);
    switch (element) {
    case PE_PanelLineEdit:
        // A line edit without a frame has a line width of 0 and gets no panel.
        if (static_cast<const QStyleOptionFrame*>(option)->lineWidth > 0)
            drawField(*painter, *option, colors);
        return;
    case PE_FrameLineEdit:
        return; // with its panel
    case PE_IndicatorCheckBox:
    case PE_IndicatorItemViewItemCheck:
        return drawTick(*painter, option->rect, tickOf(*option), colors, has(*option, State_Enabled));
    case PE_IndicatorRadioButton:
        return drawRadio(*painter, option->rect, has(*option, State_On), colors, has(*option, State_Enabled));
    case PE_FrameFocusRect:
        // The case returns with or without a ring, so Fusion does not add a focus frame of its
        // own.
        if (showsFocus(*option))
            drawBox(*painter, option->rect, 6, {}, colors.accent, 2);
        return;
    case PE_Frame:
        return drawBox(*painter, option->rect, 2, {}, colors.outline); // what it frames has square corners
    default:
        QProxyStyle::drawPrimitive(element, option, painter, widget);
    }
}

static void drawButton(QPainter& painter, const QStyleOptionButton& option, const UiColors& colors)
{
    const bool isMain = option.features & QStyleOptionButton::DefaultButton;
    const bool isFlat = option.features & QStyleOptionButton::Flat;
    const bool isEnabled = option.state & QStyle::State_Enabled;
    const QColor filling = isEnabled ? colors.main : faded(colors.text, pressShare);
    // A default button is filled and has no edge, a flat one has neither, and the others have just
    // the outline. An invalid colour tells drawBox to leave that part out. Default wins over flat
    // in the filling.
    drawBox(painter, option.rect, radius, isMain ? filling : QColor(), isMain || isFlat ? QColor() : colors.outline);
    // The tint is a second box of the same shape on top, so it follows the rounded corners.
    drawBox(painter, option.rect, radius, stateLayer(option, isMain ? colors.onMain : colors.main));
    if (showsFocus(option))
        drawFocusRing(painter, option.rect, radius, colors);
}

static void drawButtonText(QPainter& painter, const QStyleOptionButton& option, const UiColors& colors)
{
    const bool isMain = option.features & QStyleOptionButton::DefaultButton;
    const bool isEnabled = option.state & QStyle::State_Enabled;
    painter.setFont(textFont(14, Weight::medium));
    painter.setPen(!isEnabled ? faded(colors.text, disabledShare) : isMain ? colors.onMain : colors.main);
    // TextHideMnemonic takes the & out of the text without underlining the letter after it.
    painter.drawText(option.rect, Qt::AlignCenter | Qt::TextHideMnemonic, option.text);
}

void AppStyle::drawControl(
    ControlElement element, const QStyleOption* option, QPainter* painter, const QWidget* widget) const
{
    const UiColors& colors = colorsOf(widget);
    // The cast gives null for an option of another type; the button branches are then skipped and
    // the element goes on to Fusion.
    const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
    if (element == CE_PushButtonBevel && button)
        drawButton(*painter, *button, colors);
    else if (element == CE_PushButtonLabel && button)
        drawButtonText(*painter, *button, colors);
    else if (element == CE_HeaderSection) {
        painter->fillRect(option->rect, colors.surface);
        // QRect::bottom() is the last row inside the rectangle, so the line stays within the
        // section.
        painter->fillRect(option->rect.left(), option->rect.bottom(), option->rect.width(), 1, colors.outline);
    } else
        QProxyStyle::drawControl(element, option, painter, widget);
}

// Only a handle: thin while it rests, a little wider under the pointer.
static void drawScrollBar(
    QPainter& painter, const QStyleOptionSlider& bar, const QRectF& handle, const UiColors& colors)
{
    if (bar.minimum == bar.maximum)
        return;
    const bool isHeld = has(bar, QStyle::State_Sunken), isHovered = has(bar, QStyle::State_MouseOver);
    // In a bar 12 wide this leaves a handle of 6 at rest and 8 when hovered or held.
    const qreal inset = isHeld || isHovered ? 2 : 3;
    const QRectF thin =
        bar.orientation == Qt::Vertical ? handle.adjusted(inset, 2, -inset, -2) : handle.adjusted(2, inset, -2, -inset);
    const QColor color = faded(colors.text, isHeld ? 0.5 : isHovered ? 0.38 : 0.22);
    drawBox(painter, thin, std::min(thin.width(), thin.height()) / 2, color);
}

static void drawSlider(
    QPainter& painter, const QStyleOptionSlider& slider, const QRectF& handle, const UiColors& colors)
{
    const QRectF groove(slider.rect.left(), handle.center().y() - 2, slider.rect.width(), 4);
    painter.save();
    painter.setOpacity(has(slider, QStyle::State_Enabled) ? 1 : disabledShare);
    drawBox(painter, groove, 2, colors.outline);
    // The filled part ends under the middle of the handle, which is painted after it and hides the
    // rounded end.
    drawBox(painter, QRectF(groove.topLeft(), QPointF(handle.center().x(), groove.bottom())), 2, colors.main);
    // pixelMetric gives 18 for the handle's length and thickness; 1 off each side leaves 16, which
    // a radius of 8 turns into a circle.
    drawBox(painter, handle.adjusted(1, 1, -1, -1), 8, colors.main);
    drawBox(painter, handle.adjusted(1, 1, -1, -1), 8, stateLayer(slider, colors.onMain));
    painter.restore();
    if (showsFocus(slider))
        drawFocusRing(painter, handle, 9, colors);
}

void AppStyle::drawComplexControl(
    ComplexControl control, const QStyleOptionComplex* option, QPainter* painter, const QWidget* widget) const
{
    const auto* bar = qstyleoption_cast<const QStyleOptionSlider*>(option);
    // The handle comes from the override below, so the painted handle is also the part that can be
    // grabbed.
    if (control == CC_ScrollBar && bar)
        drawScrollBar(*painter, *bar, subControlRect(control, option, SC_ScrollBarSlider, widget), colorsOf(widget));
    else if (control == CC_Slider && bar && bar->orientation == Qt::Horizontal)
        drawSlider(*painter, *bar, subControlRect(control, option, SC_SliderHandle, widget), colorsOf(widget));
    else
        QProxyStyle::drawComplexControl(control, option, painter, widget);
}

// Splits the bar's length into the page before the handle, the handle and the page after it. With
// a length of 400, a range of 0 to 1000 and a page step of 200 the handle is 400 * 200 / 1200 = 66
// long. At position 500 it starts at 167, and the page after it runs from 233 to the end.
QRect AppStyle::subControlRect(
    ComplexControl control, const QStyleOptionComplex* option, SubControl part, const QWidget* widget) const
{
    const auto* bar = qstyleoption_cast<const QStyleOptionSlider*>(option);
    if (control != CC_ScrollBar || !bar)
        return QProxyStyle::subControlRect(control, option, part, widget);
    const bool isUpright = bar->orientation == Qt::Vertical;
    const int length = isUpright ? bar->rect.height() : bar->rect.width();
    const int range = bar->maximum - bar->minimum;
    const int whole = range + bar->pageStep;
    // The product is taken in 64 bits because long content would overflow an int. The lower bound
    // is capped by the length, as std::clamp needs its bounds in order: a bar 20 long gets a
    // handle of 20, not 32.
    const int handle = range > 0 ? std::clamp(int(qint64(length) * bar->pageStep / std::max(1, whole)),
                           std::min(leastScrollHandle, length), length)
                                 : length;
    // The handle travels over the length it leaves free, so at one end of the range it touches the
    // end of the bar. upsideDown swaps the ends.
    const int start =
        sliderPositionFromValue(bar->minimum, bar->maximum, bar->sliderPosition, length - handle, bar->upsideDown);
    const auto along = [&](int from, int size) {
        return isUpright ? QRect(0, from, bar->rect.width(), size) : QRect(from, 0, size, bar->rect.height());
    };
    switch (part) {
    case SC_ScrollBarGroove:
        return bar->rect;
    case SC_ScrollBarSlider:
        return along(start, handle);
    case SC_ScrollBarSubPage:
        return along(0, start);
    case SC_ScrollBarAddPage:
        return along(start + handle, length - start - handle);
    default:
        return {}; // no arrows
    }
}

QRect AppStyle::subElementRect(SubElement element, const QStyleOption* option, const QWidget* widget) const
{
    const auto* frame = qstyleoption_cast<const QStyleOptionFrame*>(option);
    // The same test as for the panel in drawPrimitive, so text is indented just where a field is
    // painted. The 10 on each side make up the 20 that sizeFromContents adds.
    if (element == SE_LineEditContents && frame && frame->lineWidth > 0)
        return option->rect.adjusted(10, 0, -10, 0);
    return QProxyStyle::subElementRect(element, option, widget);
}

QSize AppStyle::sizeFromContents(
    ContentsType type, const QStyleOption* option, const QSize& size, const QWidget* widget) const
{
    // 16 on each side of the content, and a fixed height whatever the content's own height is.
    if (type == CT_PushButton)
        return {size.width() + 32, 36};
    if (type == CT_LineEdit)
        return {size.width() + 20, 36};
    return QProxyStyle::sizeFromContents(type, option, size, widget);
}

int AppStyle::pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const
{
    switch (metric) {
    case PM_ScrollBarExtent:
        return scrollBarWidth;
    case PM_ScrollBarSliderMin:
        return leastScrollHandle;
    case PM_ScrollView_ScrollBarSpacing:
        return 0;
    case PM_ScrollView_ScrollBarOverlap:
        // An overlap as wide as the bar means that it takes no room from the page; elsewhere the
        // bar stands beside the content.
        return floatsOverContent(widget) ? scrollBarWidth : 0;
    case PM_SliderLength:
    case PM_SliderThickness:
    case PM_SliderControlThickness:
        return 18;
    // The same size as tickSize in marks.h; the two have to change together.
    case PM_IndicatorWidth:
    case PM_IndicatorHeight:
    case PM_ExclusiveIndicatorWidth:
    case PM_ExclusiveIndicatorHeight:
        return 20;
    case PM_CheckBoxLabelSpacing:
    case PM_RadioButtonLabelSpacing:
        return 8;
    // The text of a pressed button does not move; the tint from stateLayer shows the press.
    case PM_ButtonShiftHorizontal:
    case PM_ButtonShiftVertical:
        return 0;
    default:
        return QProxyStyle::pixelMetric(metric, option, widget);
    }
}

int AppStyle::styleHint(
    StyleHint hint, const QStyleOption* option, const QWidget* widget, QStyleHintReturn* result) const
{
    switch (hint) {
    case SH_ToolTip_WakeUpDelay:
        return 500; // ms
    // With 0 for SH_ScrollBar_Transient the scroll bars stay in view instead of fading out after
    // use.
    case SH_EtchDisabledText:
    case SH_UnderlineShortcut:
    case SH_ScrollBar_Transient:
    case SH_ScrollBar_ContextMenu: // it would wait in an event loop of its own
        return 0;
    default:
        return QProxyStyle::styleHint(hint, option, widget, result);
    }
}
