#include "catalogs/hardware/production_catalog_section_card.h"
#include "demo/catalogs/catalogs.h"
#include "tools/gallery/exhibit.h"
#include "tools/gallery/sample_member.h"
#include "ui/pages/scroll_page.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {

SampleMember& thresholdMember()
{
    static SampleMember member;
    return member;
}

QWidget* thresholdsOf(const QString& profileSystemId)
{
    auto* page = new ScrollPage;
    page->content()->addWidget(new ProductionCatalogSectionCard(thresholdMember(),
        {.mode = HardwareProductionMode::door,
            .title = u"Двери офисные"_s,
            .productionId = demoMainProduction,
            .profileSystemId = profileSystemId}));
    return page;
}

const Exhibit readyThresholds(u"thresholds-ready"_s, [] { return thresholdsOf(u"system-70"_s); });
const Exhibit blockedThresholds(u"thresholds-blocked"_s, [] { return thresholdsOf(u"system-76"_s); });
const Exhibit thresholdsWithoutVariants(u"thresholds-without-variants"_s, [] { return thresholdsOf(u"system-72"_s); });
const Exhibit failedThresholds(u"thresholds-failed"_s, [] {
    thresholdMember().service.answer("GET",
        u"/api/productions/%1/aluminum-threshold-settings"_s.arg(demoMainProduction), 503,
        QJsonObject{{u"detail"_s, u"Каталог порогов обновляется, попробуйте через минуту"_s}});
    return thresholdsOf(u"system-70"_s);
});

} // namespace
