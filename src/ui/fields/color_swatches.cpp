#include "ui/fields/color_swatches.h"

#include "ui/flow_layout.h"
#include "ui/overlays/hint.h"
#include "ui/pressable.h"
#include "ui/theme/colors.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

class ColorSwatches::Swatch : public Pressable {
public:
    Swatch(const QString& name, int size) : color(name)
    {
        setCheckable(true);
        setAutoExclusive(true);
        setFixedSize(size, size);
        setAccessibleName(u"Цвет "_s + name);
    }

    const QString color;

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        const QColor fill(color);
        QPainter painter(this);
        const int inset = isChecked() ? 5 : 3;
        const QRectF disc = QRectF(rect()).adjusted(inset, inset, -inset, -inset);
        drawBox(painter, disc, disc.width() / 2, fill, mixed(fill, colors.text, 0.15));
        if (isChecked()) {
            drawBox(painter, QRectF(rect()).adjusted(1, 1, -1, -1), width() / 2.0 - 1, {}, colors.main, 2);
            const QColor ink = contrastOf(fill, Qt::white) > 2.5 ? Qt::white : Qt::black;
            drawIcon(painter, disc.adjusted(5, 5, -5, -5), u"check"_s, ink);
        }
        drawBox(painter, disc, disc.width() / 2, stateLayer(Qt::white, 3));
        if (showsFocus())
            drawFocusRing(painter, rect(), width() / 2.0, colors);
    }
};

ColorSwatches::ColorSwatches(const QStringList& colors, const ColorSwatchesOptions& options, QWidget* parent)
    : QWidget(parent)
{
    auto* flow = new FlowLayout(this, {.gap = options.gap, .lineGap = options.gap});
    for (const QString& color : colors) {
        auto* swatch = new Swatch(color, options.size);
        if (!options.elementKey.isEmpty())
            swatch->setObjectName(options.elementKey + color);
        if (options.hasHints)
            setHint(swatch, color);
        flow->addWidget(swatch);
        swatches_ << swatch;
        connect(swatch, &Swatch::clicked, this, [this, color] {
            if (std::exchange(current_, color) != color)
                emit chosen(color);
        });
    }
}

void ColorSwatches::setCurrent(const QString& color)
{
    current_ = color;
    for (Swatch* swatch : swatches_) {
        swatch->setAutoExclusive(false); // Qt refuses to leave a set without any
        swatch->setChecked(swatch->color.compare(color, Qt::CaseInsensitive) == 0);
    }
    for (Swatch* swatch : swatches_)
        swatch->setAutoExclusive(true);
}
