#include "assistant/draft_view/workspace_transition_overlay.h"

#include "ui/element_key.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

WorkspaceTransitionOverlay::WorkspaceTransitionOverlay(QWidget* stage) : QWidget(stage), opacity_(this, stageChangeMs)
{
    setElementKey(this, u"ai-workspace-transition-overlay"_s);
    setAttribute(Qt::WA_TransparentForMouseEvents);
    hide();
}

void WorkspaceTransitionOverlay::setActive(bool isActive, const QString& label, bool hasWorkBelow)
{
    isActive_ = isActive;
    if (isActive) {
        label_ = label;
        hasWorkBelow_ = hasWorkBelow;
        setAccessibleName(label);
        if (isHidden()) {
            show();
            motion_.start(this);
        }
    }
    opacity_.glideTo(isActive ? 1 : 0);
    if (!isActive && opacity_ == 0.0)
        hide();
}

QRect WorkspaceTransitionOverlay::iconPlace() const
{
    constexpr int size = 38, textBelow = 32;
    return {(width() - size) / 2, (height() - size - textBelow) / 2, size, size};
}

void WorkspaceTransitionOverlay::timerEvent(QTimerEvent* /*event*/)
{
    if (!isActive_ && opacity_ == 0.0) { // it has faded out
        motion_.stop();
        hide();
    } else {
        update(iconPlace().adjusted(-8, -8, 8, 8));
    }
}

void WorkspaceTransitionOverlay::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.setOpacity(opacity_);
    painter.fillRect(rect(), faded(colors.surface, hasWorkBelow_ ? 0.82 : 1));
    const QRect icon = iconPlace();
    painter.setFont(textFont(14, Weight::medium));
    painter.setPen(colors.text);
    drawLine(painter, QRect(0, icon.bottom() + 13, width(), 20), label_, Qt::AlignHCenter);
    painter.translate(QRectF(icon).center());
    painter.rotate(360 * motion_.phase());
    drawIcon(painter, QRectF(QPointF(-icon.width() / 2.0, -icon.height() / 2.0), icon.size()), u"auto_awesome"_s,
        colors.main);
}
