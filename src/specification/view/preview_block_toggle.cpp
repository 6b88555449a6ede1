#include "specification/view/preview_block_toggle.h"

#include "ui/element_key.h"
#include "ui/overlays/hint.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

PreviewBlockToggle::PreviewBlockToggle(PreviewBlockKind kind, Paint paint, QWidget* parent)
    : Pressable(parent), block_(previewBlock(kind)), paint_(std::move(paint)),
      shown_(setElementKey(new QWidget(this), u"constructor-view-preview-"_s + block_.id))
{
    setElementKey(this, u"constructor-view-preview-toggle-"_s + block_.id);
    setCheckable(true);
    shown_->setAttribute(Qt::WA_TransparentForMouseEvents);
}

void PreviewBlockToggle::set(const ConstructorViewSettings& settings)
{
    isAvailable_ = isBlockAvailable(settings, block_.kind);
    const bool isVisible = settings.*block_.flag;
    isShown_ = isVisible && isAvailable_;
    setChecked(isShown_);
    setEnabled(isAvailable_);
    shown_->setVisible(isShown_);
    const QString state = isShown_ ? u"Показывается"_s : isAvailable_ ? u"Скрыто"_s : u"Недоступно"_s;
    setAccessibleName(block_.title + u". "_s + state + u'.');
    setHint(this,
        isAvailable_ ? (isVisible ? u"Скрыть: "_s : u"Показать: "_s) + block_.title
                     : u"Сначала включите статус позиции"_s);
    setCursor(isAvailable_ ? Qt::PointingHandCursor : Qt::ForbiddenCursor);
    update();
}

void PreviewBlockToggle::resizeEvent(QResizeEvent* /*event*/)
{
    shown_->setGeometry(rect());
}

void PreviewBlockToggle::drawBadge(QPainter& painter, bool isShown) const
{
    const UiColors& colors = colorsOf(this);
    const QRectF badge(width() - 21, 3, 18, 18);
    drawBox(painter, badge, 9, isShown ? colors.accent : colors.surface, isShown ? QColor() : colors.outline);
    drawIcon(painter, badge.adjusted(3, 3, -3, -3), isShown ? u"visibility"_s : u"visibility_off"_s,
        isShown ? colors.onAccent : colors.secondaryText);
}

void PreviewBlockToggle::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setOpacity(isShown_ ? 1 : 0.28);
    paint_(painter);
    painter.setOpacity(1);
    const QColor edge = isShown_ ? faded(colors.accent, 0.58) : faded(colors.outline, 0.52);
    const bool isSmall = height() < 60;
    drawBox(painter, rect(), isSmall ? 4 : 6, isShown_ ? stateLayer(colors.text) : faded(colors.surface, 0.38), edge,
        isShown_ ? 1.2 : 1);
    if (!isShown_) {
        const QString state = isAvailable_ ? u"Скрыто"_s : u"Недоступно"_s;
        painter.setFont(textFont(10, Weight::bold));
        const double wide = painter.fontMetrics().horizontalAdvance(state) + 16;
        const QRectF pill((width() - wide) / 2, height() / 2.0 - 8, wide, 16);
        drawBox(painter, pill, 8, colors.surface, colors.outline);
        painter.setPen(colors.text);
        drawLine(painter, pill, state, Qt::AlignHCenter);
    }
    if (!isSmall)
        drawBadge(painter, isShown_);
    if (showsFocus())
        drawFocusRing(painter, rect(), isSmall ? 4 : 6, colors);
}
