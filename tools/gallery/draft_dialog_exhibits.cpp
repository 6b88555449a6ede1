/*
 * Opens the hardware composition dialog over an empty page, filled with a hand-written bill of two
 * lines. The sample is deliberately incomplete, with one blocker and one unpriced line, so the
 * dialog has more to show than a finished list.
 */
#include "assistant/draft_view/hardware_composition_dialog.h"
#include "tools/gallery/exhibit.h"

using namespace Qt::StringLiterals;

namespace {

AiWorkspaceHardwareBom sampleHardware()
{
    return {.status = u"selected_partial"_s,
        .system = {.status = u"selected"_s, .label = u"ACCADO"_s},
        .lines = {{.lineKey = u"1"_s,
                      .article = u"A-1205"_s,
                      .name = u"Основной запор поворотно-откидной 1200–1600"_s,
                      .manufacturer = u"ACCADO"_s,
                      .componentRole = u"Запор"_s,
                      .quantity = 1,
                      .unit = u"шт"_s},
            {.lineKey = u"2"_s,
                .name = u"Уголок"_s,
                .componentRole = u"Угловая передача"_s,
                .quantity = 2,
                .unit = u"шт"_s}},
        .blockers = {{u"handle"_s, u"Ручка для этой створки не выбрана."_s}},
        .purchase = {.isHidden = false,
            .status = u"partial"_s,
            .lines = {{.lineKey = u"1"_s,
                          .status = u"priced"_s,
                          .unitPurchasePrice = 1240.5,
                          .linePurchaseTotal = 1240.5,
                          .provenanceCode = u"production_hardware_override"_s},
                {.lineKey = u"2"_s, .status = u"missing"_s}}}};
}

const Exhibit hardwareComposition(
    u"assistant-hardware"_s, [] { return new QWidget; },
    [](QWidget& page) { openDialog(page, new AiHardwareCompositionDialog(sampleHardware())); });

} // namespace
