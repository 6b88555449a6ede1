/*
 * Paints a small model of the constructor in which blocks can be pressed to show or hide them. The
 * picture lies in a scroll area and has one toggle for each preview block; frame and drawing are
 * painted by the picture itself, under the toggles. place() computes layout, scale and origin, and
 * all painting and toggle positions depend on these. The settings aren't changed here: a press
 * goes out as toggled(), and the owner calls show() with the result.
 */
#include "specification/view/constructor_live_sample.h"

#include "specification/constructor_colors.h"
#include "specification/view/preview_block_toggle.h"
#include "specification/view/sample_blocks.h"
#include "ui/controls/card.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QPainter>
#include <QScrollArea>

using namespace Qt::StringLiterals;

// Frame, drawing and toggles, all to one scale.
class ConstructorLiveSample::Picture : public QWidget {
public:
    explicit Picture(ConstructorLiveSample& sample)
    {
        for (const PreviewBlock& block : previewBlocks()) {
            const PreviewBlockKind kind = block.kind;
            // The toggle is given a way to paint its block, since only the picture knows layout
            // and scale.
            auto* toggle = new PreviewBlockToggle(
                kind, [this, kind](QPainter& painter) { paintBlock(painter, kind); }, this);
            connect(toggle, &QAbstractButton::clicked, &sample, [&sample, kind] { emit sample.toggled(kind); });
            toggles_[kind] = toggle;
        }
    }

    void show(const ConstructorViewSettings& settings)
    {
        for (PreviewBlockToggle* toggle : toggles_)
            toggle->set(settings);
    }

    void setCompact(bool isCompact)
    {
        isCompact_ = isCompact;
        // In compact form the picture isn't scaled down, so it asks for its full height and the
        // scroll area scrolls. Otherwise the minimum is 0, and the picture shrinks into the space
        // there is.
        setMinimumHeight(isCompact ? int(sampleLayout(true, 400).size.height()) : 0);
        place();
    }

protected:
    void resizeEvent(QResizeEvent* /*event*/) override { place(); }

    void changeEvent(QEvent* event) override
    {
        // The cached drawing has the colours of the old palette in it, so it has to be made anew.
        if (event->type() == QEvent::PaletteChange)
            drawing_ = {};
        QWidget::changeEvent(event);
    }

    void paintEvent(QPaintEvent* /*event*/) override
    {
        const ConstructorPalette palette = constructorPaletteOf(this);
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.translate(origin_);
        painter.scale(scale_, scale_);
        paintSampleFrame(painter, layout_, isCompact_, palette);
        // The pixmap was already rendered at scale_; without the reset it would be scaled a second
        // time. Its position is therefore worked out in widget coordinates.
        painter.resetTransform();
        painter.drawPixmap(origin_ + layout_.drawing.topLeft() * scale_, drawing(palette));
    }

private:
    // Switching blocks on and off leaves it as it is.
    const QPixmap& drawing(const ConstructorPalette& palette)
    {
        // Rendered once and kept until place() or a palette change drops it.
        if (!drawing_.isNull())
            return drawing_;
        const QSizeF size = layout_.drawing.size() * scale_;
        // Sized in device pixels to stay sharp: 300 × 200 at a ratio of 2 gives a pixmap of 600 ×
        // 400. The ratio set next lets the painter go on in widget units.
        drawing_ = QPixmap((size * devicePixelRatioF()).toSize());
        drawing_.setDevicePixelRatio(devicePixelRatioF());
        drawing_.fill(palette.canvasBase);
        QPainter painter(&drawing_);
        painter.scale(scale_, scale_);
        paintSampleDrawing(painter, {QPointF(), layout_.drawing.size()}, palette);
        return drawing_;
    }

    // Has to run after each change of size or form, as painting only reads what is computed here.
    // The drawing is dropped first because its scale may no longer fit.
    void place()
    {
        drawing_ = {};
        layout_ = sampleLayout(isCompact_, width());
        // The smaller ratio wins, so the whole layout fits. A layout of 1000 × 600 in 500 × 450
        // gets min(0.5, 0.75) = 0.5 and an origin of (0, 75). The floor of 0.1 keeps the scale
        // above zero in a widget that has no size yet.
        scale_ =
            isCompact_ ? 1 : std::max(0.1, std::min(width() / layout_.size.width(), height() / layout_.size.height()));
        origin_ = QPointF(width() - layout_.size.width() * scale_, height() - layout_.size.height() * scale_) / 2;
        // The compact form starts at the top left and isn't centred.
        if (isCompact_)
            origin_ = {};
        // Widgets sit on whole pixels, so the rectangle is rounded outwards; paintBlock makes up
        // for the difference.
        for (auto toggle = toggles_.begin(); toggle != toggles_.end(); ++toggle)
            toggle.value()->setGeometry(placeOf(toggle.key()).toAlignedRect());
        update();
    }

    QRectF placeOf(PreviewBlockKind kind) const
    {
        const QRectF block = layout_.blocks.value(kind);
        return {origin_ + block.topLeft() * scale_, block.size() * scale_};
    }

    void paintBlock(QPainter& painter, PreviewBlockKind kind) const
    {
        painter.save();
        // The painter starts at the toggle's corner, while the block may begin a fraction later:
        // with the block at 10.4 and the toggle at 10, it moves by 0.4. Without this, blocks would
        // be slightly off the frame.
        painter.translate(placeOf(kind).topLeft() - toggles_[kind]->pos());
        painter.scale(scale_, scale_);
        paintSampleBlock(painter, kind, {QPointF(), layout_.blocks.value(kind).size()}, constructorPaletteOf(this));
        painter.restore();
    }

    QHash<PreviewBlockKind, PreviewBlockToggle*> toggles_;
    SampleLayout layout_;
    QPixmap drawing_;
    QPointF origin_;
    double scale_ = 1;
    bool isCompact_ = false;
};

ConstructorLiveSample::ConstructorLiveSample(QWidget* parent)
    : QWidget(parent), area_(new QScrollArea), picture_(new Picture(*this))
{
    auto* column = columnIn(this, 3, {16, 16, 16, 16});
    column->addWidget(new ElidedLabel(u"Предварительный вид"_s, {.weight = Weight::bold}));
    column->addWidget(new ElidedLabel(u"Пример реального интерфейса. Нажмите на блок, чтобы скрыть или показать его."_s,
        {.size = 12, .color = &UiColors::secondaryText, .lines = 2}));
    column->addSpacing(9);
    auto* frame = new Card({.padding = 12, .radius = 14});
    columnIn(frame, 0)->addWidget(setElementKey(area_, u"constructor-view-preview-compact-scroll"_s));
    column->addWidget(frame, 1);
    // Lets the picture fill the viewport; only its minimum height can then make the area scroll.
    area_->setWidgetResizable(true);
    area_->setFrameShape(QFrame::NoFrame);
    area_->setWidget(picture_);
    area_->viewport()->setAutoFillBackground(false);
    // Has to follow setWidget(), which switches the filling of the background on for the widget it
    // takes.
    picture_->setAutoFillBackground(false);
}

// The accessible name is renewed with each change, since it lists what is switched on.
void ConstructorLiveSample::show(const ConstructorViewSettings& settings)
{
    picture_->show(settings);
    picture_->setAccessibleName(liveSampleDescription(settings));
}

void ConstructorLiveSample::setCompact(bool isCompact)
{
    picture_->setCompact(isCompact);
}

// Puts into words what the picture shows. The first two parts are always named, as no setting
// hides them; messages and codes are named only while the status they belong to is shown as well.
QString liveSampleDescription(const ConstructorViewSettings& settings)
{
    QStringList shown{u"параметры конструкции"_s, u"чертёж"_s};
    const std::pair<bool, QString> blocks[] = {
        {settings.showSelectedProfiles, u"карточки выбранных профилей"_s},
        {settings.showPositionPreview, u"предпросмотр позиции"_s},
        {settings.showPositionStatus, u"статус позиции"_s},
        {settings.showPositionStatus && settings.showInformationMessages, u"информационные сообщения"_s},
        {settings.showPositionStatus && settings.showDiagnosticCodes, u"коды диагностики"_s},
        {settings.showStatics, u"карточка статики"_s},
        {settings.showInteractionHints, u"подсказки под чертежом"_s},
    };
    for (const auto& [isShown, name] : blocks)
        if (isShown)
            shown << name;
    return u"Интерактивный пример конструктора. Включены: "_s + shown.join(u", "_s)
        + u". Нажмите на настраиваемый блок, чтобы изменить его видимость."_s;
}
