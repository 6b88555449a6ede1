/*
 * Shows the hardware section of the constructor in rows of prepared cases, and the door component
 * picker for two kinds of parts. Each case starts as a sample construction, is wrapped into
 * position facts with demo catalogs and a calculated answer, and is then altered to bring out one
 * state. The section only sees the model made from those facts, so no service is asked.
 */
#include "demo/checks/checks.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "specification/constructor_colors.h"
#include "specification/doors/door_component_picker.h"
#include "specification/hardware/hardware_section.h"
#include "tools/gallery/exhibit.h"
#include "ui/controls/expandable_box.h"
#include "ui/layouts.h"
#include "ui/pages/scroll_page.h"

using namespace Qt::StringLiterals;

namespace {

// Describes a position with a single module. The answer is calculated from the construction as
// passed in and marked current; callers that edit the facts afterwards change the draft but not
// this answer, so whatever should affect it has to be set beforehand.
PositionFacts factsFor(const Construction& construction)
{
    PositionFacts facts{.draft = {.modules = {{.construction = construction}}}};
    facts.production.hardwareSystems = {demoHardwareSystems(), u"1"_s};
    facts.production.doorParts = {demoDoorParts(), u"1"_s};
    facts.answers.hardware = {.value = hardwarePreview(construction), .isCurrent = true};
    return facts;
}

// Replaces the whole selection of the sample, so options not named by the caller fall back to
// their defaults and not to the sample's values.
Construction withSystem(const QString& sample, const HardwareSelection& selection)
{
    Construction construction = sampleConstruction(sample);
    construction.hardwareSelection = selection;
    return construction;
}

// Sections beside each other, each as wide as the panel.
QWidget* sections(const QList<PositionFacts>& all)
{
    auto* page = new ConstructorSurface;
    auto* row = rowIn(page, 24, {12, 12, 12, 12});
    for (const PositionFacts& facts : all) {
        auto* section = new HardwareSection;
        section->setFixedWidth(316);
        section->show(hardwareSectionModel(facts));
        // Looked up after show() has filled the section. A section without such a box gives null
        // and is left as it is; otherwise the first one found is opened, so its contents are in
        // the picture.
        if (auto* kit = section->findChild<ExpandableBox*>())
            kit->setOpen(true);
        row->addWidget(section);
    }
    row->addStretch();
    return page;
}

const Exhibit options(u"hardware-options"_s, [] {
    PositionFacts accado = factsFor(withSystem(u"transom"_s, {.systemCode = u"accado-v1"_s}));
    accado.draft.modules[0].construction.lamination = LaminationColor::goldenOak;
    return sections({accado, factsFor(withSystem(u"transom"_s, {.systemCode = u"maco-multi-matic-v1"_s})),
        factsFor(withSystem(u"shtulp-left"_s, {.systemCode = u"accado-v1"_s})),
        factsFor(
            withSystem(u"tilt-turn"_s, {.systemCode = u"futuruss-v1"_s, .antiBurglary = true, .tiltFirst = true}))});
});

// Goes through a construction with its sample hardware, one where hardware does not apply, one
// that failed and one still loading. The failed case has an error in both the answer and the
// catalog, and the failed and loading answers keep the value that factsFor() calculated.
const Exhibit states(u"hardware-states"_s, [] {
    PositionFacts without = factsFor(sampleConstruction(u"tilt-turn"));
    without.draft.modules[0].construction.hardwareApplicability = ConfigApplicability::notApplicable;
    PositionFacts failed = factsFor(withSystem(u"tilt-turn"_s, {.systemCode = u"roto-nx-pvc-v1"_s}));
    failed.answers.hardware.error = u"сервер не ответил вовремя"_s;
    failed.production.hardwareSystems.fail(u"Не удалось загрузить системы фурнитуры: нет соединения с сервером"_s);
    PositionFacts loading = factsFor(withSystem(u"patio-slider"_s, {.systemCode = u"accado-v1"_s}));
    loading.answers.hardware.isLoading = true;
    return sections({factsFor(sampleConstruction(u"fixed")), without, failed, loading});
});

const Exhibit doors(u"hardware-doors"_s, [] {
    // The sample door comes with components, so they are cleared first. `wrong` is copied after
    // that and holds only the three listed parts, and the last case shows the same door while its
    // parts catalog is empty.
    Construction empty = officeDoor(1000, 2100, doorLeaf(u"A"_s));
    empty.doorHardwareComponents.clear();
    Construction wrong = empty;
    wrong.doorHardwareComponents = {doorComponent(u"lock"_s, u"other_cylinder"_s, u"Полуцилиндр 35/10"_s),
        doorComponent(u"hinge"_s, u"surface_hinge"_s, u"Петля дверная накладная усиленная, 140 кг, чёрная"_s, 3),
        doorComponent(u"handle"_s, u"lever_handle_set"_s, u"Нажимной гарнитур, белый"_s)};
    PositionFacts withoutCatalog = factsFor(wrong);
    withoutCatalog.production.doorParts.get()->clear();
    return sections({factsFor(empty), factsFor(wrong), withoutCatalog});
});

void openPicker(QWidget& page, DoorHardwarePresentationSlot slot)
{
    // A copy of the catalog, cut down to the parts whose group and kind map to the wanted slot. At
    // least one must remain, as the id of the first is handed to the picker.
    QList<QJsonObject> parts = demoDoorParts();
    parts.removeIf([&](const QJsonObject& part) {
        return doorHardwareSlot(textOf(part, u"component_group"), textOf(part, u"component_kind")) != slot;
    });
    showDoorComponentPicker(page, slot, parts, {textOf(parts.first(), u"id")});
}

const Exhibit handles(
    u"door-picker-handles"_s, [] { return new QWidget; },
    [](QWidget& page) { openPicker(page, DoorHardwarePresentationSlot::handle); });
const Exhibit hinges(
    u"door-picker-hinges"_s, [] { return new QWidget; },
    [](QWidget& page) { openPicker(page, DoorHardwarePresentationSlot::hinge); });

} // namespace
