#include "demo/catalogs/catalogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace demo_catalogs_test {

using namespace Qt::StringLiterals;

TEST(DemoCatalogs, aCompanyPaysForTheFillingsOfItsOwnCatalog)
{
    const DemoService service;
    SignedInClient owner(service, u"start@rivton.test"_s);
    const QUrlQuery query{{u"production_id"_s, demoNewProduction}, {u"limit"_s, u"1000"_s}};
    const qsizetype listed = finished(owner.getList(u"/api/glass-types/"_s, query)).size();
    EXPECT_GT(listed, 0);
    const QJsonObject prices = finished(owner.get(u"/api/finance/glass-price-coverage"_s, query));
    EXPECT_EQ(integerOf(prices, u"total"), listed);
    EXPECT_EQ(integerOf(prices, u"missing"), listed) << "nobody has entered any yet";
}

TEST(DemoCatalogs, theGapBesideTheGlassIsTheCompanysOwn)
{
    const DemoService service;
    const auto gapFor = [&](const QString& email) {
        SignedInClient member(service, email);
        const QUrlQuery query{{u"system_type"_s, u"window"_s}, {u"production_id"_s, demoMainProduction}};
        for (const QJsonValue& system : finished(member.getList(u"/api/constructor/profile-systems"_s, query)))
            if (system["id"_L1] == "system-70"_L1)
                return system["glazing_gap_mm"_L1].toInt();
        return -1;
    };
    SignedInClient owner(service, u"owner@rivton.test"_s);
    const QJsonArray changed{QJsonObject{{u"setting_key"_s, u"glazing_gap_mm"_s}, {u"value"_s, u"7"_s}}};
    finished(owner.put(u"/api/settings/profile-overrides/system-70"_s, changed));
    EXPECT_EQ(gapFor(u"manager@rivton.test"_s), 7);
    EXPECT_EQ(gapFor(u"start@rivton.test"_s), 5); // of another company
}

} // namespace demo_catalogs_test
