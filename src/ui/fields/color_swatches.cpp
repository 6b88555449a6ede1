#include "ui/fields/color_swatches.h"

#include "ui/flow_layout.h"
#include "ui/pressable.h"
#include "ui/theme/colors.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

class ColorSwatches::Swatch : public Pressable {
public:
    explicit Swatch(const QString& name) : color(name)
    {
        constexpr int size = 36;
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

ColorSwatches::ColorSwatches(const QStringList& colors, int gap, QWidget* parent) : QWidget(parent)
{
    auto* flow = new FlowLayout(this, {.gap = gap, .lineGap = gap});
    for (const QString& color : colors) {
        auto* swatch = new Swatch(color);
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
