#include "specification/hardware/hardware_operations.h"

#include "demo/catalogs/catalogs.h"
#include "demo/catalogs/offered_production.h"
#include "samples/sample_parts.h"
#include "specification/hardware/hardware_section_model.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace hardware_operations_test {

using namespace Qt::StringLiterals;

class HardwareOperationsTest : public testing::Test {
protected:
    void open(const Construction& construction)
    {
        position.production().setCatalogs(demoMainProduction, demoProductionData().catalogs);
        position.open(singlePositionDraft(construction));
        position.setHost({.productionId = demoMainProduction, .isExisting = true});
        isRenewed();
    }
    bool isRenewed() // the facts follow a change in the next turn
    {
        return waitFor([this] { return position.facts().construction() == construction(); });
    }
    const Construction& construction() const { return position.store().construction(); }

    DemoService service;
    SignedInClient api{service};
    EditedPosition position{api};
    HardwareOperations actions{position};
};

TEST_F(HardwareOperationsTest, areOneStepBackEach)
{
    Construction start = window(900, 1400, sash(u"A"_s, OpeningType::turnTilt));
    start.hardwareSelection = HardwareSelection{.hingeCoverFinish = u"white"_s};
    open(start);
    actions.chooseSystem(u"accado-v1"_s); // as it is
    EXPECT_FALSE(position.store().canUndo());
    actions.chooseSystem(u"maco-multi-matic-v1"_s);
    ASSERT_TRUE(isRenewed());
    EXPECT_EQ(construction().hardwareSelection->systemCode, u"maco-multi-matic-v1"_s);
    actions.chooseSystem(withoutHardwareCode);
    ASSERT_TRUE(isRenewed());
    EXPECT_FALSE(construction().hardwareSelection);
    EXPECT_EQ(hardwareSectionModel(position.facts()).shownSystem, withoutHardwareCode);
    actions.chooseSystem(u"accado-v1"_s); // back to the automatic choice
    ASSERT_TRUE(isRenewed());
    EXPECT_TRUE(construction().hardwareSelection);

    for (int step = 0; step < 3; ++step)
        position.store().undoEdit();
    EXPECT_FALSE(position.store().canUndo());
    EXPECT_EQ(construction().hardwareSelection, start.hardwareSelection);
    EXPECT_TRUE(position.facts().progress.isHardwareConfirmed);
}

TEST_F(HardwareOperationsTest, tellWhichOtherOptionsGoWithAPress)
{
    const auto row = [](HardwareOption option, const QString& title) {
        return HardwareOptionRow{.option = option, .title = title};
    };
    const struct {
        HardwareSelection stored;
        HardwareOptionRow row;
        bool isOn;
        QStringList told;
    } cases[] = {
        {{.tiltFirst = true}, row(HardwareOption::microvent, u"Микровентиляция"_s), true, {u"Tilt First"_s}},
        {{.microvent = true}, row(HardwareOption::microvent, u"Микровентиляция"_s), false, {}},
        {{.systemCode = u"futuruss-v1"_s, .antiBurglary = true, .tiltFirst = true, .hiddenHinges = true},
            row(HardwareOption::antiBurglary, u"Антивзлом"_s), false, {u"Скрытые петли"_s}},
    };
    QStringList told;
    QObject::connect(&position, &EditedPosition::hardwareSwitchedOff, &position,
        [&told](const QStringList& options) { told += options; });
    for (const auto& one : cases) {
        Construction start = window(900, 1400, sash(u"A"_s, OpeningType::turnTilt));
        start.hardwareSelection = one.stored;
        open(start);
        actions.setOption(one.row, one.isOn);
        ASSERT_TRUE(isRenewed());
        EXPECT_EQ(std::exchange(told, {}), one.told) << qPrintable(one.row.title);
    }
}

TEST_F(HardwareOperationsTest, pickThePartsOfADoor)
{
    open(officeDoor(1000, 2100, doorLeaf(u"A"_s)));
    const qsizetype before = construction().doorHardwareComponents.size();
    const QJsonObject custom{{u"id"_s, u"eye"_s}, {u"component_group"_s, u"custom"_s}, {u"name"_s, u"Глазок"_s}};
    actions.pickDoorComponent(custom);
    EXPECT_EQ(construction().doorHardwareComponents.size(), before + 1);
    actions.removeDoorComponents({u"eye"_s});
    EXPECT_EQ(construction().doorHardwareComponents.size(), before);
}

} // namespace hardware_operations_test
