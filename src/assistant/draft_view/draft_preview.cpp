#include "assistant/draft_view/draft_preview.h"

#include "construction/catalog_item.h"
#include "core/json.h"
#include "drawing/construction_painter.h"
#include "specification/constructor_colors.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/theme/painting.h"

#include <QEvent>
#include <QPainter>

using namespace Qt::StringLiterals;

DraftPreview::DraftPreview(const AiProductDraft& draft, QWidget* parent)
    : QWidget(parent), hasGlass_(draft.glassType), isMissing_(!draft.preview)
{
    if (isMissing_)
        showWords(u"ai-product-preview-unavailable"_s, u"Чертёж появится после размеров и схемы открывания."_s,
            &UiColors::secondaryText);
    else
        read(draft);
}

void DraftPreview::read(const AiProductDraft& draft)
{
    try {
        Construction construction = Construction::fromJson(draft.preview->windowConfig);
        metrics_ = parseProfileSystemDrawingGeometry(draft.preview->profileDrawing);
        construction_ = std::move(construction);
        setElementKey(this, u"ai-product-preview-painter"_s);
        setAccessibleName(u"Чертёж изделия"_s);
    } catch (const FormatError&) {
        showWords(u"ai-product-preview-invalid"_s, u"Предпросмотр не прошёл локальную проверку."_s, &UiColors::error);
    }
}

void DraftPreview::showWords(const QString& key, const QString& text, QColor UiColors::*color)
{
    setElementKey(this, key);
    words_ = new ElidedLabel(text, {.color = color, .lines = 0, .alignment = Qt::AlignCenter});
    words_->setParent(this);
}

int DraftPreview::heightForWidth(int width) const
{
    const bool isBeside = width <= besideWidth;
    if (isMissing_)
        return isBeside ? 190 : 300;
    return !construction_ ? 176 : isBeside ? 230 : 380;
}

void DraftPreview::resizeEvent(QResizeEvent* event)
{
    constexpr int margin = 16;
    QWidget::resizeEvent(event);
    if (words_)
        words_->setGeometry(rect().adjusted(margin, margin, -margin, -margin));
}

bool DraftPreview::event(QEvent* event)
{
    if (event->type() == QEvent::PaletteChange || event->type() == QEvent::Resize)
        picture_ = {};
    return QWidget::event(event);
}

QPixmap DraftPreview::drawnPicture() const
{
    const ConstructorPalette palette = constructorPaletteOf(this);
    QPixmap picture(size() * devicePixelRatio());
    picture.setDevicePixelRatio(devicePixelRatio());
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    ConstructionPainter({.construction = *construction_,
                            .glassShown = hasGlass_,
                            .drawingMetrics = metrics_,
                            .showHardware = false,
                            .colors = palette.drawingColors()})
        .paint(painter, size());
    return picture;
}

void DraftPreview::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const UiColors& colors = colorsOf(this);
    drawBox(painter, rect(), 8, construction_ ? constructorPaletteOf(this).canvasBase : QColor(), colors.outline);
    if (!construction_)
        return;
    if (picture_.isNull() || picture_.devicePixelRatio() != devicePixelRatio())
        picture_ = drawnPicture();
    painter.drawPixmap(0, 0, picture_);
}
