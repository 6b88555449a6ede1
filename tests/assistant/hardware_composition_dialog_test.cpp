#include "assistant/draft_view/hardware_composition_dialog.h"

#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace hardware_composition_dialog_test {

using namespace Qt::StringLiterals;

AiWorkspaceHardwareBom chosenHardware()
{
    return {.status = u"selected_complete"_s,
        .system = {.label = u"ACCADO"_s},
        .lines = {{.lineKey = u"lock"_s,
                      .name = u"Запор"_s,
                      .componentRole = u"lock"_s,
                      .quantity = 1,
                      .unit = u"шт"_s},
            {.lineKey = u"tape"_s, .name = u"Лента"_s, .componentRole = u"tape"_s, .quantity = 0.25, .unit = u"м"_s}},
        .blockers = {{u"handle"_s, u"Нет ручки"_s}},
        .purchase = {.isHidden = false,
            .status = u"complete"_s,
            .lines = {{u"lock"_s, u"priced"_s, 1234.5, 1234.5, u"resolved_hardware_line"_s}},
            .totalPurchasePrice = 1234.5}};
}

struct HardwareCompositionTest : testing::Test {
    TestWindow window{new QWidget, {900, 1000}};

    void open(const AiWorkspaceHardwareBom& hardware) { showDialog(window, new AiHardwareCompositionDialog(hardware)); }
    bool hasText(const QString& text) { return shows(window, text); }
};

TEST_F(HardwareCompositionTest, showsEachPartWithItsPrice)
{
    open(chosenHardware());
    for (const QString& text : {u"ACCADO"_s, u"Состав подтверждён"_s, u"Количество: 1 шт"_s, u"Количество: 0.25 м"_s,
             u"Закупочная цена: 1234.50 RUB / шт"_s, u"Источник цены: подтверждённая строка Core"_s, u"• Нет ручки"_s,
             u"Итого закупка по Core: 1234.50 RUB"_s})
        EXPECT_TRUE(hasText(text)) << text.toStdString();
    EXPECT_FALSE(findShown(window, u"ai-hardware-bom-missing-price"_s)); // nothing is known of the tape's
}

TEST_F(HardwareCompositionTest, hidesPricesFromWhomTheyAreNotMeantFor)
{
    AiWorkspaceHardwareBom hardware = chosenHardware();
    hardware.purchase.isHidden = true;
    open(hardware);
    EXPECT_TRUE(hasText(u"Закупочные цены недоступны для вашей роли."_s));
    EXPECT_FALSE(findShown(window, u"Закупочная цена: 1234.50 RUB / шт"_s));
}

TEST_F(HardwareCompositionTest, saysThatNoneIsChosen)
{
    open({.status = u"not_selected"_s, .purchase = {.isHidden = false, .status = u"not_applicable"_s}});
    for (const QString& text : {u"Фурнитурная система не выбрана"_s, u"Фурнитура не выбрана"_s,
             u"Core не вернул подтверждённых строк состава."_s,
             u"Фурнитура не выбрана; закупочные цены не рассчитывались."_s})
        EXPECT_TRUE(hasText(text)) << text.toStdString();
}

} // namespace hardware_composition_dialog_test
