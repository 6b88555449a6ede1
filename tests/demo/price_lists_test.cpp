#include "demo/catalogs/price_lists.h"
#include "demo/checks/checks.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(DemoPriceLists, areReadAsOfficeProgramsWriteThem)
{
    const auto lines = readPriceList("A-1;\"Ручка \"\"Люкс\"\"; белая\";5\r\n;15\" уголок\n");
    EXPECT_EQ(lines,
        (QList<QStringList>{
            {u"A-1"_s, u"Ручка \"Люкс\"; белая"_s, u"5"_s}, {QString(), u"15\" уголок"_s}, {QString()}}));
    EXPECT_FALSE(readPriceList("PK\x03\x04"));
}

TEST(DemoPriceLists, leaveKitsWhatIsDelivered)
{
    const HardwareSelection roto{.systemCode = u"roto-nx-pvc-v1"_s};
    const DemoSash sash{.opening = u"turn_tilt"_s, .klgMm = 700, .klyMm = 1300, .weightKg = 40};
    QSet<QString> delivered;
    for (const QJsonObject& article : demoHardwareArticles(roto.systemCode))
        delivered.insert(textOf(article, u"article"));
    const auto previewOf = [&](const QSet<QString>& articles) {
        QJsonObject preview{{u"sashes"_s, QJsonArray{hardwareKit(sash, roto)}}, {u"status"_s, u"ready"_s}};
        leaveDeliveredArticles(preview, articles);
        return preview;
    };
    EXPECT_EQ(previewOf(delivered)["sashes"_L1][0], QJsonValue(hardwareKit(sash, roto)));

    const QJsonObject drive = listOf(hardwareKit(sash, roto), u"bindings")[0].toObject();
    const QString usual = textOf(drive, u"resolved_default_article_code");
    const QJsonValue narrowed = previewOf(delivered - QSet{usual})["sashes"_L1][0]["bindings"_L1][0];
    EXPECT_NE(narrowed["resolved_default_article_code"_L1], QJsonValue(usual));
    EXPECT_EQ(narrowed["candidates"_L1].toArray().size(), listOf(drive, u"candidates").size() - 1);
    EXPECT_EQ(textOf(previewOf({}), u"status"), u"blocked"_s);
}
