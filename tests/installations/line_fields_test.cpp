#include "installations/card/line_fields.h"

#include "core/text.h"

#include <gtest/gtest.h>

namespace line_fields_test {

using namespace Qt::StringLiterals;

TEST(LineFields, ofAWorkCarryWhatWasTyped)
{
    LineFields fields{.name = u" Замер "_s, .quantity = u"2,5"_s, .salePrice = u"1000"_s, .costPrice = u"600"_s};
    EXPECT_EQ(fields.preview(),
        u"Предпросмотр: "_s + formatMoney(2500) + u" · затраты "_s + formatMoney(1500)); // a no-break space inside
    const InstallationLine expected{.id = u"7"_s,
        .name = u"Замер"_s,
        .quantity = 2.5,
        .unitSalePrice = 1000,
        .unitCostPrice = 600,
        .saleAmount = 2500,
        .costAmount = 1500,
        .sortOrder = 3};
    EXPECT_EQ(fields.onto({.id = u"7"_s, .catalogItemId = u"gone"_s, .sortOrder = 3}), expected);
    EXPECT_EQ(LineFields::of(expected).quantity, u"2.5");
    fields.costPrice.clear();
    EXPECT_EQ(fields.preview(), u"Укажите обе цены, чтобы увидеть сумму");
    fields.setKind(InstallationLineKind::material);
    EXPECT_EQ(fields.preview(), u"Цена будет взята из Финансов при сохранении");
}

TEST(InstallationLine, itsQuantityNeedsNoAgreement)
{
    const struct {
        double quantity;
        QString unit, text;
    } cases[] = {
        {5, u"шт."_s, u"5 шт."_s}, {2.5, u"м²"_s, u"2,5 м²"_s}, {5, u"баллон"_s, u"баллон: 5"_s}, {3, {}, u"3"_s}};
    for (const auto& [quantity, unit, text] : cases)
        EXPECT_EQ(quantityText({.unit = unit, .quantity = quantity}), text);
}

TEST(LineFields, ofAMaterialLeaveItsPricesToTheServer)
{
    LineFields fields{.quantity = u"4"_s, .notes = u"Белая"_s};
    fields.take({.id = u"foam"_s,
        .kind = InstallationLineKind::material,
        .name = u"Пена"_s,
        .unit = u"баллон"_s,
        .defaultSalePrice = 450});
    const InstallationLine expected{.catalogItemId = u"foam"_s,
        .kind = InstallationLineKind::material,
        .name = u"Пена"_s,
        .unit = u"баллон"_s,
        .quantity = 4,
        .notes = u"Белая"_s};
    EXPECT_EQ(fields.onto({}), expected);
    fields.setKind(InstallationLineKind::material); // chosen anew: it must be linked again
    EXPECT_TRUE(fields.lacksMaterial());
}

// Who opens a line, looks and presses "Применить" has changed nothing; its sums follow what he changes.
TEST(LineFields, changeOnlyWhatWasTyped)
{
    const InstallationLine foam{.id = u"7"_s,
        .catalogItemId = u"foam"_s,
        .kind = InstallationLineKind::material,
        .name = u"Пена "_s,
        .quantity = 5,
        .unitSalePrice = 450,
        .saleAmount = 2249.99};
    LineFields fields = LineFields::of(foam);
    EXPECT_EQ(fields.onto(foam), foam);
    fields.notes = u"Белая"_s;
    EXPECT_EQ(fields.onto(foam).saleAmount, 2249.99);
    fields.quantity = u"6"_s;
    EXPECT_EQ(fields.onto(foam).saleAmount, 2700);
}

TEST(LineFields, refuseNumbersThatNoLineCanHave)
{
    const struct {
        QString typed;
        bool isQuantity, isPrice;
    } cases[] = {{u"0"_s, false, true}, {u"-1"_s, false, false}, {u""_s, false, false}, {u"0,5"_s, true, true},
        {u"два"_s, false, false}};
    for (const auto& [typed, isQuantity, isPrice] : cases) {
        EXPECT_EQ(problemOfQuantity(typed).isEmpty(), isQuantity) << typed.toStdString();
        EXPECT_EQ(problemOfUnitPrice(typed).isEmpty(), isPrice) << typed.toStdString();
    }
}

} // namespace line_fields_test
