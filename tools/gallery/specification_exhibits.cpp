#include "construction/settled_construction.h"
#include "demo/catalogs/offered_production.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "specification/constructor_colors.h"
#include "specification/filling/all_glass_units_dialog.h"
#include "specification/filling/filling_section.h"
#include "specification/frame/frame_section.h"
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

QWidget* rowOf(const QList<QWidget*>& columns)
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
    return rowOf({frameOf(factsOf(window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt)))), frameOf(arch),
        frameOf(factsOf(circle)), frameOf(factsOf(doorOnThreshold()), 300)});
});

const Exhibit fillingSections(u"specification-filling"_s, [] {
    const Construction plain = window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt));
    Construction none = plain;
    none.glassApplicability = ConfigApplicability::notApplicable;
    PositionFacts unfit = factsOf(plain);
    unfit.draft.modules[0].construction.glassSnapshot->thicknessMm = 52;
    return rowOf({fillingOf(factsOf(plain)), fillingOf(factsOf(none)), fillingOf(unfit), fillingOf(unfit, 300)});
});

const Exhibit fillingMenu(
    u"specification-filling-menu"_s,
    [] { return rowOf({fillingOf(factsOf(window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt))))}); },
    [](QWidget& page) { page.findChild<FillingPicker*>()->findChild<Pressable*>()->click(); });

const Exhibit glassUnits(
    u"specification-glass-units"_s, [] { return new QWidget; },
    [](QWidget& page) {
        const PositionFacts facts = factsOf(window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt)));
        openDialog(page, new AllGlassUnitsDialog(FillingOffer().update(facts), u"glass-32"_s, {}));
    });

} // namespace
