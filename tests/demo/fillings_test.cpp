#include "demo/catalogs/catalogs.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(DemoFillings, formulasTellWhatTheyWereMadeOf)
{
    for (const QJsonObject& filling : demoFillings(300)) {
        if (textOf(filling, u"filling_type_system_code") != "glass_unit"_L1)
            continue;
        const QString formula = textOf(filling, u"formula");
        const QJsonObject features = demoGlassFeatures(formula);
        EXPECT_EQ(features["feature_tags"_L1], filling["feature_tags"_L1]) << formula.toStdString();
        EXPECT_EQ(features["thickness_mm"_L1], filling["thickness_mm"_L1]) << formula.toStdString();
    }
    for (const QString& unreadable : {u"стекло"_s, u"4-16"_s, u"4--4"_s, QString()})
        EXPECT_TRUE(demoGlassFeatures(unreadable)["thickness_mm"_L1].isNull()) << unreadable.toStdString();
}

TEST(DemoFillings, comeFromAPriceListInBothCharacterSets)
{
    DemoCatalogs catalogs;
    const QString known = textOf(catalogs.fillings.constFirst(), u"formula");
    const QByteArray utf8 =
        QString(u"Формула;Толщина;Поставщик\r\n\"4М1-18-4И\";26;Стеклодом\r\n"_s + known + u";32\r\n"_s).toUtf8();
    const QJsonObject first{{u"created_count"_s, 1}, {u"existing_count"_s, 1}};
    EXPECT_EQ(importFillings(catalogs, utf8, demoMainProduction).json, first);
    const QByteArray windows1251 = "4\xcc\x31-18-4\xc8;26\n4\xcc\x31-20-4\xc8\n"; // "4М1-18-4И", "4М1-20-4И"
    EXPECT_EQ(importFillings(catalogs, windows1251, demoMainProduction).json, first);
    EXPECT_EQ(textOf(catalogs.fillings.constLast(), u"formula"), u"4М1-20-4И"_s);
    EXPECT_EQ(integerOf(catalogs.fillings.constLast(), u"thickness_mm"), 28);
    EXPECT_EQ(importFillings(catalogs, "PK\x03\x04", demoMainProduction).status, 422);
}
