#include "catalogs/hardware/production_catalog_section_card.h"
#include "demo/catalogs/catalogs.h"
#include "tools/gallery/exhibit.h"
#include "tools/gallery/sample_member.h"
#include "ui/pages/scroll_page.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {

QWidget* thresholdsOf(const QString& profileSystemId)
{
    static SampleMember member;
    auto* page = new ScrollPage;
    page->content()->addWidget(new ProductionCatalogSectionCard(member,
        {.mode = HardwareProductionMode::door,
            .title = u"Двери офисные"_s,
            .productionId = demoMainProduction,
            .profileSystemId = profileSystemId}));
    return page;
}

const Exhibit ready(u"thresholds-ready"_s, [] { return thresholdsOf(u"system-70"_s); });
const Exhibit blocked(u"thresholds-blocked"_s, [] { return thresholdsOf(u"system-76"_s); });
const Exhibit withoutVariants(u"thresholds-without-variants"_s, [] { return thresholdsOf(u"system-72"_s); });

} // namespace
