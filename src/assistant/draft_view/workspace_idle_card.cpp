/*
 * Shows the invitation of an empty workspace and paints the moving star and the breathing badge
 * behind its texts. Showing the card in an active window, or activating its window, starts the
 * motion; hiding, deactivation or the end of the allowed time stops it. While it runs, each timer
 * event asks for a new painting of the moving part, and paintEvent() derives everything from the
 * phase of the motion. A stop keeps the phase, so the next start causes no jump.
 */
#include "assistant/draft_view/workspace_idle_card.h"

#include "drawing/pictograms/workspace_decoration.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/centred_layout.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>
#include <QRadialGradient>

#include <numbers>

using namespace Qt::StringLiterals;

namespace {

constexpr int badgeSize = 72, glow = 20;

} // namespace

WorkspaceIdleCard::WorkspaceIdleCard(QWidget* parent) : QWidget(parent)
{
    setElementKey(this, u"ai-workspace-idle"_s);
    auto* card = new QWidget;
    (new CentredLayout(this, 460))->addWidget(card);
    auto* column = columnIn(card, 12, {24, 24, 24, 24});
    column->addStretch();
    // An empty widget that only holds the place in the column; paintEvent() draws the badge there.
    // It is 112 pixels wide, 72 for the disc and 20 on each side for the halo.
    badge_ = new QWidget;
    badge_->setFixedSize(badgeSize + 2 * glow, badgeSize + 2 * glow);
    column->addWidget(badge_, 0, Qt::AlignHCenter);
    column->addWidget(new ElidedLabel(
        u"Готов к новой задаче"_s, {.size = 20, .weight = Weight::bold, .alignment = Qt::AlignHCenter}));
    column->addWidget(new ElidedLabel(u"Обсуждайте задачу свободно. Когда вы попросите нарисовать или посчитать окно, "
                                      u"здесь появится рабочий черновик."_s,
        {.color = &UiColors::secondaryText, .lines = 0, .alignment = Qt::AlignHCenter}));
    column->addStretch();
}

// Behind the windows of other programs nobody sees it.
bool WorkspaceIdleCard::event(QEvent* event)
{
    if (event->type() == QEvent::WindowActivate)
        motion_.start(this);
    else if (event->type() == QEvent::WindowDeactivate)
        motion_.stop();
    // Passed on in every case, as the show, hide, timer and paint handlers are reached through it.
    return QWidget::event(event);
}

void WorkspaceIdleCard::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    // In a window that is not active the card stays still until WindowActivate comes.
    if (isActiveWindow())
        motion_.start(this);
}

void WorkspaceIdleCard::hideEvent(QHideEvent* event)
{
    QWidget::hideEvent(event);
    motion_.stop();
}

void WorkspaceIdleCard::timerEvent(QTimerEvent* /*event*/)
{
    // The age counts from the last start, so a card that is shown again moves for the full time
    // again. The update below still follows, and paints the phase at which the motion has stopped.
    if (motion_.age() > invitationMotion)
        motion_.stop();
    update(movingPart());
}

QRect WorkspaceIdleCard::movingPart() const
{
    const QRect badge(badge_->mapTo(this, QPoint()), badge_->size());
    return WorkspaceStageAnimationPainter::placeIn(size()).toAlignedRect() | badge;
}

void WorkspaceIdleCard::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    WorkspaceStageAnimationPainter{
        .phase = motion_.phase(), .startColor = colors.main, .endColor = colors.accent, .lineColor = colors.outline}
        .paint(painter, size());

    const QPointF centre = QRectF(badge_->rect()).center() + badge_->mapTo(this, QPoint());
    // Between 0.92 and 1, so the radius of the disc goes from 33.12 to 36 and never outgrows the
    // place kept for it.
    const qreal breath = isMotionReduced() ? 1 : 0.96 + 0.04 * std::sin(2 * std::numbers::pi * motion_.phase());
    const qreal radius = badgeSize / 2.0 * breath;
    QRadialGradient halo(centre, radius + glow);
    // The halo begins at the edge of the disc. At the full radius of 36 that is 36 / 56, about
    // 0.64 of the gradient, and from there it fades to nothing.
    halo.setColorAt(radius / (radius + glow), faded(colors.main, 0.16));
    halo.setColorAt(1, faded(colors.main, 0));
    painter.setPen(Qt::NoPen);
    painter.setBrush(halo);
    painter.drawEllipse(centre, radius + glow, radius + glow);
    painter.setPen(QPen(faded(colors.main, 0.3), 1));
    painter.setBrush(mixed(colors.surface, colors.main, choiceShare));
    painter.drawEllipse(centre, radius, radius);
    constexpr int iconSize = 32;
    drawIcon(painter, QRectF(centre - QPointF(iconSize, iconSize) / 2, QSizeF(iconSize, iconSize)), u"auto_awesome"_s,
        colors.main);
}
