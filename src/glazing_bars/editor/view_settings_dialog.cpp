#include "glazing_bars/editor/view_settings_dialog.h"

#include "ui/controls/check_row.h"
#include "ui/display/elided_label.h"
#include "ui/display/hairline.h"
#include "ui/element_key.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

BarViewDialog::BarViewDialog(const BarView& view) : DialogOf({.title = u"Настройка вида"_s, .width = 468, .gap = 8})
{
    const auto addRow = [this](const QString& text, const QString& hint, const QString& key, bool isOn) {
        auto* row = new CheckRow({.text = text, .hint = hint});
        row->setChecked(isOn);
        body()->addWidget(setElementKey(row, key));
        return row;
    };
    const auto addHeading = [this](const QString& text) {
        body()->addWidget(new Hairline);
        body()->addWidget(new ElidedLabel(text, {.weight = Weight::bold, .lines = 0}));
    };
    const GlazingBarSnapSettings& snap = view.measuring.snap;
    const auto* chains = addRow(u"Выносные размеры шпросов"_s, u"Размерные цепочки сверху и слева от конструкции."_s,
        u"spross-view-setting-external-dimensions"_s, view.showDimensionChains);
    const auto* cells =
        addRow(u"Размеры ячеек внутри стеклопакета"_s, u"Чистые размеры видимых зон между штапиком и шпросами."_s,
            u"spross-view-setting-cell-dimensions"_s, view.showCellDimensions);
    addHeading(u"Пользовательские размеры"_s);
    const auto* pinned = addRow(u"Закреплённые размеры"_s, {}, u"spross-view-setting-user-measurements"_s,
        view.measuring.view.showPinnedMeasurements);
    const auto* temporary = addRow(u"Временные размеры"_s, {}, u"spross-view-setting-temporary-measurements"_s,
        view.measuring.view.showTemporaryMeasurements);
    addHeading(u"Привязки инструмента «Измерить»"_s);
    const auto* frame = addRow(u"Наружные края и углы рамы"_s, {}, {}, snap.snapOuterFrame);
    const auto* glass = addRow(u"Края светового проёма / стеклопакета"_s, {}, {}, snap.snapLightOpeningEdges);
    const auto* edges = addRow(u"Края шпросов"_s, u"Выключено по умолчанию."_s, u"spross-snap-setting-bar-edges"_s,
        snap.snapDecorativeBarEdges);
    const auto* axes = addRow(
        u"Оси шпросов"_s, u"Включено по умолчанию."_s, u"spross-snap-setting-bar-axes"_s, snap.snapDecorativeBarAxes);
    const auto* guides = addRow(u"Зелёная и жёлтая линии выравнивания"_s, {}, {}, snap.snapAlignmentGuides);

    Button* cancel = addCancelButton();
    setElementKey(cancel, u"spross-view-settings-cancel"_s);
    Button* apply = addButton({.text = u"Применить"_s, .kind = ButtonKind::filled});
    setElementKey(apply, u"spross-view-settings-apply"_s);
    connect(apply, &Button::clicked, this, [=, this] {
        closeWith({.showDimensionChains = chains->isChecked(),
            .showCellDimensions = cells->isChecked(),
            .measuring = {{pinned->isChecked(), temporary->isChecked()},
                {.snapOuterFrame = frame->isChecked(),
                    .snapLightOpeningEdges = glass->isChecked(),
                    .snapPaneEdges = glass->isChecked(),
                    .snapDecorativeBarEdges = edges->isChecked(),
                    .snapDecorativeBarAxes = axes->isChecked(),
                    .snapAlignmentGuides = guides->isChecked()}}});
    });
}
