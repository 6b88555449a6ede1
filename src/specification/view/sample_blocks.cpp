#include "specification/view/sample_blocks.h"

#include "drawing/construction_painter.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

constexpr QSizeF wholeSize(720, 430);
constexpr double panelWidth = 190;
const QColor wrongColor(0xC62828), noteColor(0x1976D2), rightColor(0x2E7D32); // they mean the same in every theme

// Writes and draws one block from top to bottom.
class SampleText {
public:
    SampleText(QPainter& painter, const QRectF& place, const ConstructorPalette& palette)
        : painter_(painter), place_(place), palette_(palette)
    {
    }

    void line(
        const QString& text, int size, Weight weight, const QColor& color, double height, const QString& icon = {})
    {
        QRectF row(place_.left(), place_.top(), place_.width(), height);
        place_.setTop(place_.top() + height);
        if (!icon.isEmpty()) {
            drawIcon(painter_, QRectF(row.left(), row.center().y() - 6, 12, 12), icon, color);
            row.setLeft(row.left() + 16);
        }
        painter_.setFont(textFont(size, weight));
        painter_.setPen(color);
        drawLine(painter_, row, text);
    }
    void muted(const QString& text, double height = 14)
    {
        line(text, 9, Weight::normal, palette_.textSecondary, height);
    }
    void space(double height) { place_.setTop(place_.top() + height); }
    void rule()
    {
        painter_.fillRect(QRectF(place_.left(), place_.top() + 3, place_.width(), 1), palette_.divider);
        space(7);
    }
    void field(const QString& caption, const QString& value)
    {
        muted(caption, 12);
        const QRectF box(place_.left(), place_.top(), place_.width(), 20);
        drawBox(painter_, box, 4, palette_.surface, palette_.divider);
        painter_.setFont(textFont(10));
        painter_.setPen(palette_.text);
        drawLine(painter_, box.adjusted(6, 0, -6, 0), value);
        space(26);
    }

private:
    QPainter& painter_;
    QRectF place_;
    const ConstructorPalette& palette_;
};

void paintBar(QPainter& painter, const QRectF& place, const QString& title, const ConstructorPalette& palette)
{
    painter.fillRect(place, palette.surface);
    drawIcon(painter, QRectF(place.left() + 10, place.center().y() - 8, 16, 16), u"close"_s, palette.text);
    painter.setFont(textFont(12, Weight::bold));
    painter.setPen(palette.text);
    drawLine(painter, place.adjusted(34, 0, -40, 0), title);
}

void paintTools(QPainter& painter, const QRectF& place, const ConstructorPalette& palette)
{
    double left = place.left() + 8;
    for (const QString& icon : {u"undo"_s, u"redo"_s, u"category"_s}) {
        drawIcon(painter, QRectF(left, place.center().y() - 7, 14, 14), icon, palette.textSecondary);
        left += 22;
    }
    painter.setFont(textFont(10, Weight::medium));
    painter.setPen(palette.text);
    drawLine(painter, QRectF(left, place.top(), place.right() - left, place.height()), u"Нестандартное изделие"_s);
}

void paintPanel(QPainter& painter, const QRectF& place, const ConstructorPalette& palette)
{
    painter.fillRect(place, palette.panel);
    const QStringList tabs{u"Каркас"_s, u"Заполнение"_s, u"Фурнитура"_s};
    const double width = place.width() / 3;
    for (int i = 0; i < 3; ++i) {
        const QRectF tab(place.left() + i * width, place.top(), width, 36);
        painter.setFont(textFont(10, i == 0 ? Weight::bold : Weight::normal));
        painter.setPen(i == 0 ? palette.accent : palette.textSecondary);
        drawLine(painter, tab, tabs[i], Qt::AlignHCenter);
        if (i == 0)
            painter.fillRect(QRectF(tab.left(), tab.bottom() - 2, width, 2), palette.accent);
    }
    SampleText text(painter, place.adjusted(10, 44, -10, 0), palette);
    text.line(u"Параметры каркаса"_s, 11, Weight::bold, palette.text, 18);
    text.field(u"Профильная система"_s, u"VEKA Softline 70"_s);
    text.field(u"Цвет профиля"_s, u"Белый"_s);
    text.line(u"Автоподбор штапика"_s, 10, Weight::normal, palette.text, 16, u"check_box"_s);
}

void paintFooter(QPainter& painter, const QRectF& place, const ConstructorPalette& palette)
{
    painter.fillRect(place, palette.surface);
    const QRectF next(place.right() - 92, place.top() + 6, 82, place.height() - 12);
    drawBox(painter, next, next.height() / 2, palette.accent);
    painter.setFont(textFont(11, Weight::medium));
    painter.setPen(palette.accent.lightnessF() < 0.5 ? Qt::white : Qt::black);
    drawLine(painter, next, u"Далее"_s, Qt::AlignHCenter);
    painter.setPen(palette.textSecondary);
    drawLine(painter, next.translated(-81, 0), u"Назад"_s, Qt::AlignHCenter);
}

void paintProfiles(QPainter& painter, const QRectF& place, const ConstructorPalette& palette)
{
    SampleText text(painter, place, palette);
    text.line(u"Выбранные профили"_s, 10, Weight::bold, palette.text, 18);
    const QStringList profiles{u"Рама · 101.290"_s, u"Створка · 103.290"_s, u"Импост · 102.290"_s};
    const double width = (place.width() - 12) / 3;
    for (int i = 0; i < 3; ++i) {
        const QRectF chip(place.left() + i * (width + 6), place.top() + 24, width, place.height() - 24);
        drawBox(painter, chip, 5, palette.surface, palette.divider);
        painter.setFont(textFont(9));
        painter.setPen(palette.text);
        drawLine(painter, chip.adjusted(4, 0, -4, 0), profiles[i], Qt::AlignHCenter);
    }
}

} // namespace

SampleLayout sampleLayout(bool isCompact, double width)
{
    using enum PreviewBlockKind;
    if (!isCompact) {
        const QRectF status(6, 200, panelWidth - 12, 112);
        return {.size = wholeSize,
            .drawing = {197, 172, 355, 183},
            .blocks = {{selectedProfiles, {197, 84, 355, 82}}, {interactionHints, {197, 361, 355, 26}},
                {positionPreview, {558, 166, 156, 221}}, {positionStatus, status},
                {informationMessages, {status.left() + 8, 255, status.width() - 16, 24}},
                {diagnosticCodes, {status.left() + 8, 284, status.width() - 16, 19}},
                {statics, {6, 317, panelWidth - 12, 70}}}};
    }
    const double inside = width - 12;
    return {.size = {width, 634},
        .drawing = {6, 160, inside - 118, 190},
        .blocks = {{selectedProfiles, {6, 78, inside, 76}}, {positionPreview, {width - 118, 160, 112, 190}},
            {interactionHints, {6, 356, inside, 36}}, {positionStatus, {6, 398, inside, 150}},
            {informationMessages, {14, 458, inside - 16, 36}}, {diagnosticCodes, {14, 500, inside - 16, 32}},
            {statics, {6, 554, inside, 74}}}};
}

void paintSampleFrame(QPainter& painter, const SampleLayout& layout, bool isCompact, const ConstructorPalette& palette)
{
    const QString title = u"Позиция 7 — редактирование"_s;
    const double width = layout.size.width();
    painter.fillRect(QRectF(QPointF(), layout.size), palette.canvasBase);
    if (isCompact) {
        paintBar(painter, {6, 6, width - 12, 32}, title, palette);
        paintTools(painter, {6, 43, width - 12, 30}, palette);
        return;
    }
    paintBar(painter, {0, 0, width, 44}, title, palette);
    const QRectF note(width - 160, 10, 150, 25);
    drawBox(painter, note, 4, palette.surface, palette.divider);
    painter.setFont(textFont(10));
    painter.setPen(palette.textSecondary);
    drawLine(painter, note.adjusted(6, 0, -6, 0), u"Примечание (гостиная...)"_s);
    drawIcon(painter, {width - 184, 14, 16, 16}, u"dashboard_customize"_s, palette.textSecondary);
    paintPanel(painter, {0, 45, panelWidth, 348}, palette);
    paintTools(painter, {panelWidth + 1, 45, width - panelWidth - 1, 34}, palette);
    paintFooter(painter, {0, 394, width, 36}, palette);
    for (const QRectF& line : {QRectF(0, 44, width, 1), QRectF(0, 393, width, 1), QRectF(panelWidth, 45, 1, 348),
             QRectF(panelWidth, 79, width - panelWidth, 1)})
        painter.fillRect(line, palette.divider);
}

void paintSampleBlock(QPainter& painter, PreviewBlockKind kind, const QRectF& place, const ConstructorPalette& palette)
{
    drawBox(painter, place, 6, palette.surfaceRaised);
    const QRectF inside = place.adjusted(8, 6, -8, -6);
    SampleText text(painter, inside, palette);
    switch (kind) {
    case PreviewBlockKind::selectedProfiles:
        paintProfiles(painter, inside, palette);
        break;
    case PreviewBlockKind::positionPreview:
        text.line(u"Предпросмотр позиции"_s, 9, Weight::bold, palette.text, 18, u"fact_check"_s);
        text.line(u"Конструкция выбрана"_s, 9, Weight::medium, rightColor, 18, u"check_circle"_s);
        text.rule();
        for (const auto& [caption, value] : {std::pair(u"Система"_s, u"VEKA Softline 70"_s),
                 std::pair(u"Размер"_s, u"1300 × 1400 мм"_s), std::pair(u"Стеклопакет"_s, u"32 мм"_s)}) {
            text.muted(caption, 13);
            text.line(value, 10, Weight::medium, palette.text, 20);
        }
        break;
    case PreviewBlockKind::interactionHints:
        painter.setFont(textFont(9));
        painter.setPen(palette.textSecondary);
        drawLine(painter, place.adjusted(8, 0, -8, 0), u"Правый клик — изменить · Клик на размер — редактировать"_s,
            Qt::AlignHCenter);
        break;
    case PreviewBlockKind::positionStatus:
        text.muted(u"Статус позиции"_s);
        text.line(u"Нужна проверка"_s, 11, Weight::bold, wrongColor, 17);
        text.line(u"• Выберите подходящий штапик"_s, 9, Weight::normal, wrongColor, 14);
        break;
    case PreviewBlockKind::informationMessages:
        painter.setFont(textFont(9));
        painter.setPen(noteColor);
        drawIcon(painter, {place.left() + 4, place.center().y() - 6, 12, 12}, u"info"_s, noteColor);
        drawLine(painter, place.adjusted(20, 0, -20, 0), u"Толщина заполнения: 32 мм"_s);
        break;
    case PreviewBlockKind::diagnosticCodes:
        painter.setFont(textFont(8, Weight::bold));
        painter.setPen(palette.textSecondary);
        drawLine(painter, place.adjusted(4, 0, -20, 0), u"GLAZING_BEAD_PENDING"_s);
        break;
    case PreviewBlockKind::statics:
        text.line(u"Статика · Рекомендательно"_s, 10, Weight::bold, palette.text, 18);
        text.muted(u"Статика не рассчитана"_s, 16);
        text.line(u"Подробнее"_s, 10, Weight::medium, palette.accent, 20);
        break;
    }
}

Construction viewSettingsSampleConstruction()
{
    static const Construction sample{.rootSection = initSectionNode({.splitDirection = SplitDirection::vertical,
                                         .splitRatios = {0.5},
                                         .children = {initSectionNode({.openingType = OpeningType::turnTilt}), {}}})};
    return sample;
}

void paintSampleDrawing(QPainter& painter, const QRectF& place, const ConstructorPalette& palette)
{
    painter.save();
    painter.setClipRect(place, Qt::IntersectClip);
    painter.translate(place.topLeft());
    constexpr double scale = 0.45; // as the whole picture is made smaller, so are the sizes around the window
    painter.scale(scale, scale);
    ConstructionPainter({.construction = viewSettingsSampleConstruction(),
                            .glassShown = true,
                            .colors = palette.drawingColors(),
                            .repaintKey = u"constructor-view-settings-sample"_s})
        .paint(painter, place.size() / scale);
    painter.restore();
}
