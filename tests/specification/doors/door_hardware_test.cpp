#include "specification/doors/door_hardware_block.h"

#include "construction/edits/door_hardware_edits.h"
#include "demo/catalogs/catalogs.h"
#include "samples/sample_parts.h"
#include "specification/doors/door_component_picker.h"
#include "specification/doors/door_component_row.h"
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace door_hardware_test {

using namespace Qt::StringLiterals;

class DoorHardware : public testing::Test {
protected:
    DoorHardware()
    {
        door.doorHardwareComponents.clear();
        QObject::connect(block, &DoorHardwareBlock::picked, [this](const QJsonObject& entry) {
            door = pickDoorComponent(door, entry);
            show();
        });
        QObject::connect(block, &DoorHardwareBlock::removed, [this](const QStringList& keys) {
            for (const QString& key : keys)
                door = removeDoorComponent(door, key);
            show();
        });
        QObject::connect(block, &DoorHardwareBlock::hingeQuantityChosen, [this](const QString& key, double quantity) {
            door = setDoorComponentQuantity(door, key, quantity);
            show();
        });
        show();
    }
    void show() { block->show(doorHardwareModel(door, catalog)); }

    Construction door = officeDoor(1000, 2100, doorLeaf(u"A"_s));
    Loaded<QList<QJsonObject>> catalog{demoDoorParts(), u"1"_s};
    DoorHardwareBlock* block = new DoorHardwareBlock;
    TestWindow window{block, {1000, 900}};
};

TEST_F(DoorHardware, isPickedPartByPart)
{
    EXPECT_TRUE(shows(window, u"Нужно выбрать: ручка, замок, петли, вставка замка"_s));
    click(window, u"door-hardware-category-handle"_s);
    click(window, u"Ручка-труба"_s);
    click(window, u"Ручка-труба, 800 мм"_s);
    EXPECT_TRUE(shows(window, u"Нужно выбрать: замок, петли, вставка замка"_s));
    EXPECT_TRUE(shows(window, u"Ручка-труба, 800 мм"_s));

    click(window, u"door-hardware-category-hinge"_s);
    click(window, u"Петля дверная, 100 кг, белая"_s);
    click(window, u"door-hinge-quantity-4"_s);
    EXPECT_TRUE(hides(window, u"Расположение"_s));
    EXPECT_EQ(door.doorHardwareComponents.last().quantityPerDoor, 4);
    click(window, u"Очистить петли"_s);
    EXPECT_EQ(door.doorHardwareComponents.size(), 1);
}

TEST_F(DoorHardware, saysWhatDoesNotCloseARequiredChoice)
{
    door.doorHardwareComponents = {doorComponent(u"lock"_s, u"other_cylinder"_s, u"Полуцилиндр"_s)};
    catalog.get()->clear();
    show();
    EXPECT_TRUE(shows(window, u"Не закрывает обязательный выбор: нужна вставка ключ-ключ или ключ-барашек."_s));
    EXPECT_TRUE(hides(window, u"door-hardware-category-closer"_s));
    door.doorHardwareComponents.clear();
    show();
    EXPECT_TRUE(shows(window, u"В справочнике нет активной дверной фурнитуры"_s));
}

TEST_F(DoorHardware, isFilteredBySupplier)
{
    click(window, u"door-hardware-category-hinge"_s);
    click(window, u"Фильтр по поставщику"_s);
    click(window, u"ТБМ"_s);
    EXPECT_TRUE(shows(window, u"Сбросить поставщика"_s));
    const QString other = u"Петля дверная, 80 кг, белая"_s;
    EXPECT_TRUE(hides(window, other));
    click(window, u"Сбросить поставщика"_s);
    EXPECT_TRUE(shows(window, other));
}

TEST(DoorComponentPicker, opensWithAKindThatThereIs)
{
    const QJsonObject tube{{u"component_kind"_s, u"stainless_tube_handle"_s}};
    EXPECT_EQ(initialDoorHardwareKind(DoorSlot::handle, {tube}), DoorHardwareKind::handleTube);
    EXPECT_EQ(initialDoorHardwareKind(DoorSlot::handle, {}), DoorHardwareKind::handleLever);
    EXPECT_EQ(initialDoorHardwareKind(DoorSlot::hinge, {tube}), std::nullopt);
    const std::pair<QString, QString> suppliers[] = {
        {u"дверной двор на углу"_s, u"ДДН"_s}, {u"Фурнитура"_s, u"ФУРН"_s}, {u"  "_s, u"SUP"_s}};
    for (const auto& [name, initials] : suppliers)
        EXPECT_EQ(supplierInitials(name), initials);
}

} // namespace door_hardware_test
