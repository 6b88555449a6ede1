#include "demo/checks/checks.h"
#include "samples/sample_constructions.h"
#include "specification/constructor_colors.h"
#include "specification/statics/statics_card.h"
#include "specification/statics/statics_settings_dialog.h"
#include "tools/gallery/exhibit.h"
#include "ui/layouts.h"

#include <QAbstractButton>

using namespace Qt::StringLiterals;

namespace {

const QJsonObject settings{{u"enabled"_s, true}, {u"wind_region"_s, u"II"_s}, {u"w0_kpa"_s, 0.3},
    {u"wind_region_selection"_s, u"auto"_s}, {u"installation_height_m"_s, 12.5}, {u"terrain_category"_s, u"unknown"_s},
    {u"wind_source_document"_s, u"СП 20.13330.2016"_s}, {u"wind_source_edition"_s, u"изм. 4"_s},
    {u"wind_dataset_version"_s, u"2026-1"_s}};

QWidget* staticsCards()
{
    auto* panel = new ConstructorSurface;
    auto* column = columnIn(panel, 8, {12, 12, 12, 12});
    const QJsonObject failing = staticsAnalysis(sampleConstruction(u"transom"),
        {{u"enabled"_s, true}, {u"wind_region"_s, u"VII"_s}, {u"w0_kpa"_s, 2.4}, {u"installation_height_m"_s, 60},
            {u"terrain_category"_s, u"A"_s}});
    for (const StaticsCardModel& model : {StaticsCardModel{failing, settings, true}, StaticsCardModel{{}, settings},
             StaticsCardModel{staticsAnalysis(sampleConstruction(u"transom"), settings), settings}}) {
        auto* card = new StaticsCardView;
        column->addWidget(card);
        card->show(model);
    }
    column->addStretch();
    return panel;
}

void openSettings(QWidget& page, const QJsonObject& given)
{
    static ApiClient api(u"http://localhost"_s);
    openStaticsSettingsDialog(
        page, api, u"1"_s, given, u"236000, г. Калининград, ул. Профессора Баранова, д. 34, корп. 2, кв. 118"_s);
}

const Exhibit cards(u"statics-cards"_s, staticsCards);
const Exhibit details(u"statics-details"_s, staticsCards,
    [](QWidget& page) { page.findChild<QAbstractButton*>(u"statics-details-button"_s)->click(); });
const Exhibit automatic(
    u"statics-settings"_s, [] { return new QWidget; }, [](QWidget& page) { openSettings(page, settings); });
const Exhibit manual(
    u"statics-settings-manual"_s, [] { return new QWidget; },
    [](QWidget& page) {
        QJsonObject given = settings;
        given.insert(u"wind_region_override"_s, true);
        given.insert(u"location_stale"_s, true);
        openSettings(page, given);
    });

} // namespace
