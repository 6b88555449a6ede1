#include "catalogs/hardware/office_door_threshold_section.h"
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
    page->content()->addWidget(new OfficeDoorThresholdSection(member, demoMainProduction, profileSystemId));
    return page;
}

const Exhibit ready(u"thresholds-ready"_s, [] { return thresholdsOf(u"system-70"_s); });
const Exhibit blocked(u"thresholds-blocked"_s, [] { return thresholdsOf(u"system-76"_s); });
const Exhibit withoutVariants(u"thresholds-without-variants"_s, [] { return thresholdsOf(u"system-72"_s); });

} // namespace
