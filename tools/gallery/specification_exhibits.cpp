#include "construction/filling/filling_rules.h"
#include "construction/settled_construction.h"
#include "demo/catalogs/offered_production.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "specification/constructor_colors.h"
#include "specification/filling/all_glass_units_dialog.h"
#include "specification/filling/area_filling_dialog.h"
#include "specification/filling/filling_section.h"
#include "specification/frame/frame_section.h"
#include "specification/profiles/profile_gallery.h"
#include "specification/profiles/selected_profiles_strip.h"
#include "specification/step_bar.h"
#include "tools/gallery/exhibit.h"
#include "ui/display/hairline.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

const ProductionData& sampleProduction()
{
    static const ProductionData production = demoProductionData();
    return production;
}

PositionFacts factsOf(const Construction& construction)
{
    PositionFacts facts{.production = sampleProduction()};
    facts.draft = singlePositionDraft(settledConstruction(construction, {.production = facts.production}));
    return facts;
}

// The column beside the canvas as it stands in the editor, at the width that the editor gives it.
QWidget* columnWith(QWidget* section, SpecStep step, int width = 340)
{
    auto* surface = new ConstructorSurface;
    surface->setFixedWidth(width);
    auto* column = columnIn(surface, 0);
    auto* steps = new SpecificationStepBar;
    steps->show(step, {});
    column->addWidget(steps);
    column->addWidget(new Hairline);
    auto* body = columnIn(new QWidget, 0, {12, 16, 12, 24});
    body->addWidget(section);
    column->addWidget(body->parentWidget(), 1);
    return surface;
}

QWidget* pageOf(const QList<QWidget*>& columns)
{
    auto* page = new QWidget;
    auto* row = rowIn(page, 16, {16, 16, 16, 16});
    for (QWidget* column : columns)
        row->addWidget(column);
    row->addStretch();
    return page;
}

QWidget* frameOf(const PositionFacts& facts, int width = 340)
{
    auto* section = new FrameSection;
    section->show(frameSectionModel(facts));
    return columnWith(section, SpecStep::frame, width);
}

QWidget* fillingOf(const PositionFacts& facts, int width = 340)
{
    auto* section = new FillingSection(nullptr);
    section->show(fillingSectionModel(facts, FillingOffer().update(facts)));
    return columnWith(section, SpecStep::filling, width);
}

Construction doorOnThreshold()
{
    Construction door = officeDoor(900, 2100, doorLeaf(u"A"_s));
    door.doorThreshold = DoorThreshold::aluminum();
    return door;
}

const Exhibit frameSections(u"specification-frame"_s, [] {
    PositionFacts arch = factsOf(sampleConstruction(u"arch-with-legs"));
    Construction circle = factsOf(window(1200, 1200, fixedPane(u"A"_s))).construction();
    circle = changeOuterShape(circle, circleOuterShape(1200));
    return pageOf({frameOf(factsOf(window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt)))), frameOf(arch),
        frameOf(factsOf(circle)), frameOf(factsOf(doorOnThreshold()), 300)});
});

const Exhibit fillingSections(u"specification-filling"_s, [] {
    const Construction plain = window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt));
    Construction none = plain;
    none.glassApplicability = ConfigApplicability::notApplicable;
    PositionFacts unfit = factsOf(plain);
    unfit.draft.modules[0].construction.glassSnapshot->thicknessMm = 52;
    return pageOf({fillingOf(factsOf(plain)), fillingOf(factsOf(none)), fillingOf(unfit), fillingOf(unfit, 300)});
});

// The longest texts that a catalog may hold, in the narrowest panel.
const Exhibit longTexts(u"specification-long"_s, [] {
    const QString name = u"Энергосберегающая система с усиленным армированием 82 мм «Байкал Премиум Плюс»"_s;
    const PositionFacts facts = factsOf(doorOnThreshold());
    FrameSectionModel frame = frameSectionModel(facts);
    frame.system->name = frame.systems[0].name = name;
    frame.thresholdHeightMm.reset();
    frame.thresholdBlocker = u"Для выбранного профиля рамы не настроен узел алюминиевого порога."_s;
    for (ProfileFinishOption& finish : frame.finishes)
        finish.label += u" с тиснением под натуральную древесину"_s;
    FillingSectionModel filling = fillingSectionModel(facts, FillingOffer().update(facts));
    ConstructorCatalogItem glass = filling.offered[0].item;
    glass.name = u"4М1-10ArТР-4М1-10ArТР-4МФ Зак (32 мм) · 2 ст. золотой дуб"_s;
    glass.disabledInProduction = true;
    filling.offered[0] = OfferedFilling(glass);
    filling.chosenId = glass.id;
    QList<QWidget*> columns;
    for (const int width : {300, 340}) {
        auto* first = new FrameSection;
        first->show(frame);
        auto* second = new FillingSection(nullptr);
        second->show(filling);
        columns << columnWith(first, SpecStep::frame, width) << columnWith(second, SpecStep::filling, width);
    }
    return pageOf(columns);
});

const Exhibit fillingMenu(
    u"specification-filling-menu"_s,
    [] { return pageOf({fillingOf(factsOf(window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt))))}); },
    [](QWidget& page) { page.findChild<FillingPicker*>()->findChild<Pressable*>()->click(); });

const Exhibit glassUnits(
    u"specification-glass-units"_s, [] { return new QWidget; },
    [](QWidget& page) {
        const PositionFacts facts = factsOf(window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt)));
        openDialog(page, new AllGlassUnitsDialog(FillingOffer().update(facts), u"glass-32"_s, {}));
    });

QList<ProfileChoiceRow> rowsOf(const PositionFacts& facts)
{
    return buildProfileChoiceRows(facts.draft, facts.production);
}

const Exhibit profileStrip(u"specification-profiles"_s, [] {
    auto* page = new QWidget;
    auto* column = columnIn(page, 16);
    const Construction pair = window(1300, 1400, columns({0.5}, {shtulpPair(u"A"_s, u"right"_s), fixedPane(u"B"_s)}));
    PositionFacts loading = factsOf(pair);
    loading.production.drawings.clear();
    for (const PositionFacts& facts : {factsOf(pair), loading}) {
        auto* strip = new SelectedProfilesStrip;
        strip->show(rowsOf(facts), false);
        column->addWidget(strip);
    }
    auto* waiting = new SelectedProfilesStrip;
    waiting->show({}, true);
    column->addWidget(waiting);
    column->addStretch();
    return page;
});

void openGallery(QWidget& page, int row, bool hasCandidate)
{
    const PositionFacts facts = factsOf(window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt)));
    ProfileChoiceRow chosen = rowsOf(facts)[row];
    if (!hasCandidate)
        chosen.element.reset();
    auto* gallery = new ProfileGallery(chosen,
        profileElementChoicesForRole(facts.construction(), facts.production, chosen.role, chosen.fillingThicknessMm),
        true);
    gallery->showDrawings(facts.production);
    openDialog(page, gallery);
}
const Exhibit profileGallery(
    u"specification-gallery"_s, [] { return new QWidget; }, [](QWidget& page) { openGallery(page, 0, true); });
const Exhibit beadGallery(
    u"specification-gallery-beads"_s, [] { return new QWidget; }, [](QWidget& page) { openGallery(page, 2, false); });

const Exhibit areaFilling(
    u"specification-area"_s, [] { return new QWidget; },
    [](QWidget& page) {
        const PositionFacts facts = factsOf(window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt)));
        const OfferedFillings offered = FillingOffer().update(facts);
        openDialog(page,
            new AreaFillingDialog({.area = u"Створка 1, верхняя часть"_s,
                .common = offered[0].label,
                .own = glassSnapshotOf(offered[2].item),
                .offered = offered}));
    });

} // namespace
