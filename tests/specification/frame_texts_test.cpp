#include "specification/frame/frame_texts.h"

#include <gtest/gtest.h>

namespace frame_texts_test {

using namespace Qt::StringLiterals;

TEST(FrameTexts, anArchSaysWhetherItCanBeBuilt)
{
    const OuterShape exact{
        .schemaVersion = 2, .kind = OuterShapeKind::arch, .arch = {{u"subtype"_s, u"semicircular_with_legs"_s}}};
    const ArchShapeSummary legs = archShapeSummary(exact, 1200, 1500, true);
    EXPECT_TRUE(legs.isBuildable);
    EXPECT_EQ(legs.text, u"Точная полуокружность. Радиус и подъём: 600 мм. Высота прямых ног: 900 мм."_s);
    EXPECT_FALSE(archShapeSummary(exact, 1200, 600, true).isBuildable); // no legs are left
    EXPECT_FALSE(archShapeSummary(exact, 1200, 1500, false).isBuildable);
    EXPECT_EQ(archShapeSummary({.kind = OuterShapeKind::arch}, 1200, 1500, true).key, u"legacy-arch-summary"_s);
}

TEST(FrameTexts, aThresholdSaysWhereItsHeightComesFrom)
{
    EXPECT_EQ(productionNodeHeightNote(19.567, true, {}), u"Высота 19.57 мм — из производственного узла"_s);
    EXPECT_EQ(productionNodeHeightNote(20, false, {}), u"Высота 20 мм из каталога · узел требует проверки"_s);
    EXPECT_EQ(productionNodeHeightNote({}, false, {}), u"Размер не подтверждён в производственном узле"_s);
    EXPECT_EQ(productionNodeHeightNote({}, false, u"Нет рамы"_s), u"Нет рамы"_s);
}

} // namespace frame_texts_test
