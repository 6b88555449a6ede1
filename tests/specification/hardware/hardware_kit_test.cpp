#include "specification/hardware/hardware_kit.h"
#include "specification/hardware/hardware_kit_card.h"
#include "ui/display/elided_label.h"

#include <gtest/gtest.h>
#include <QJsonArray>

namespace hardware_kit_test {

using namespace Qt::StringLiterals;

QJsonObject binding(
    const QString& type, const QString& family, QJsonObject candidate = {}, const QString& article = u"7"_s)
{
    candidate.insert("article_code"_L1, u"7"_s);
    return {{u"component_type_code"_s, type}, {u"component_family_code"_s, family},
        {u"resolved_default_article_code"_s, article}, {u"candidates"_s, QJsonArray{candidate}}};
}

TEST(HardwareKit, namesArticles)
{
    const std::pair<QJsonObject, QString> cases[] = {
        {binding(u"drive"_s, u"?"_s, {{u"article_name"_s, u"Привод 1000"_s}}), u"Привод 1000"_s},
        {binding(u"scissors"_s, u"new"_s, {{u"klg_max_mm"_s, 1300}}), u"Ножницы створки (до 1300 мм)"_s},
        {binding(u"scissors"_s, u"scissors_tilt_standard"_s), u"Откидные фрамужные ножницы"_s},
        {binding(u"middle_lock"_s, u"x"_s,
             {{u"boy_mm"_s, 700}, {u"selection_basis"_s, u"KLG"_s}, {u"klg_min_mm"_s, 600}, {u"klg_max_mm"_s, 900},
                 {u"kly_min_mm"_s, 1}}),
            u"Средний запор 700 мм (600-900 мм)"_s},
        {binding(u"corner_transfer"_s, u"corner_narrow"_s, {{u"kp_count"_s, 2}}), u"Узкая угловая передача, 2 цапфы"_s},
        {binding(u"hinge_cover"_s, u""_s), u"Декоративные накладки петель (золото)"_s},
        {binding(u"gadget"_s, u"drive_kys-long"_s), u"Drive Kys Long"_s},
        {binding(u""_s, u""_s), u"Артикул"_s},
    };
    for (const auto& [given, name] : cases)
        EXPECT_EQ(kitArticleName(given, u"Золото"_s), name);
    const std::pair<int, QString> pins[] = {{21, u"21 цапфа"_s}, {102, u"102 цапфы"_s}, {112, u"112 цапф"_s}};
    for (const auto& [count, text] : pins)
        EXPECT_EQ(pinCountText(count), text);
}

TEST(HardwareKit, groupsArticlesBySash)
{
    QJsonObject hinge = binding(u"hinge"_s, u"hinge_upper_frame_130kg"_s);
    hinge.insert("quantity_default"_L1, 5000);
    QJsonObject drive = binding(u"drive"_s, u"?"_s);
    drive.insert("quantity"_L1, 0);
    const QJsonObject preview{{u"sashes"_s,
        QJsonArray{QJsonObject{{u"sash_index"_s, 0}, {u"bindings"_s, QJsonArray{binding(u"drive"_s, {}, {}, {})}}},
            QJsonObject{{u"sash_index"_s, 1}, {u"bindings"_s, QJsonArray{hinge, u"?"_s, drive}}}}}};
    const QList<KitSashGroup> groups = kitSashGroups(preview, {.sashLabels = {u"1"_s, u"2.1"_s}});
    ASSERT_EQ(groups.size(), 1);
    EXPECT_EQ(groups[0].sashCaption, u"Створка 2.1"_s);
    EXPECT_EQ(groups[0].rows[0].quantity, 1);
    EXPECT_EQ(groups[0].rows[1].quantity, 999);
    EXPECT_EQ(groups[0].rows[1].name, u"Верхняя петля на раме, 130 кг"_s);
}

TEST(HardwareKit, describesSashes)
{
    const std::pair<QJsonObject, QString> cases[] = {
        {{{u"sash_label"_s, u"Створка левая"_s}, {u"sash_weight_kg"_s, 12.34}, {u"klg_mm"_s, 600}, {u"kly_mm"_s, 1300},
             {u"handle_bottom_offset_mm"_s, 615}, {u"handle_axis_offset_mm"_s, 15}, {u"handle_height_mm"_s, 600}},
            u"Створка левая: вес 12.3 кг, фальц 600 × 1300 мм, ручка 615 мм от низа (KY 600 + ось 15)"_s},
        {{{u"sash_index"_s, 0}, {u"sash_weight_kg"_s, u"12"_s}, {u"opening_type"_s, u"tilt"_s},
             {u"handle_bottom_offset_mm"_s, u"500"_s}, {u"handle_axis_offset_mm"_s, 0}},
            u"Створка 1: вес 12 кг, ось ручки 500 мм от левого края"_s},
        {{{u"klg_mm"_s, 600}}, u"Створка: вес не рассчитан"_s},
    };
    for (const auto& [sash, line] : cases)
        EXPECT_EQ(sashSizeLine(sash, {}), line);
}

TEST(HardwareKitCard, onlyAReadyKitWithoutWarningsIsGood)
{
    const auto ready = [](const QJsonObject& warning) {
        return QJsonObject{{u"status"_s, u"ready"_s}, {u"warnings"_s, QJsonArray{warning}}};
    };
    const std::pair<QJsonObject, QString> cases[] = {
        {ready({{u"severity"_s, u"INFO"_s}, {u"message"_s, u"?"_s}}), u"MACO подобрана"_s},
        {ready({{u"code"_s, u"hardware_preview_fanlight_support_unconfirmed"_s}}), u"MACO подобрана"_s},
        {ready({{u"code"_s, u"unnamed"_s}}), u"MACO требует проверки"_s}, // also one without words
        {{{u"sashes"_s, QJsonArray()}}, u"MACO требует проверки"_s},
    };
    for (const auto& [preview, heading] : cases) {
        HardwareKitCard card;
        card.show({.systemTitle = u"MACO"_s, .preview = preview});
        QStringList texts;
        for (const ElidedLabel* label : card.findChildren<ElidedLabel*>())
            texts.append(label->text());
        EXPECT_TRUE(texts.contains(heading)) << texts.join(u'|').toStdString();
    }
}

} // namespace hardware_kit_test
