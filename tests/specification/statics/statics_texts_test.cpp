#include "specification/statics/statics_settings_form.h"
#include "specification/statics/statics_texts.h"

#include <gtest/gtest.h>

namespace statics_texts_test {

using namespace Qt::StringLiterals;

TEST(StaticsTexts, tellTheStatusOfAPosition)
{
    const QJsonObject on{{u"enabled"_s, true}};
    const QJsonObject passes{{u"status"_s, u"advisory_pass"_s}, {u"message"_s, u"Импосты использованы на 40 %"_s}};
    const struct {
        QJsonObject analysis, settings;
        QString label, detail;
        QColor color;
    } cases[] = {
        {{}, on, u"Статика не рассчитана"_s, u"Ожидаем актуальный результат проверки позиции."_s,
            StaticsColors::unknown},
        {{}, {}, u"Модуль статики отключён"_s, {}, StaticsColors::unknown},
        {{}, {{u"_load_error"_s, true}}, u"Статика не рассчитана"_s, u"Не удалось загрузить настройки статики."_s,
            StaticsColors::unknown},
        {passes, on, u"Предварительно проходит"_s, u"Импосты использованы на 40 %"_s, StaticsColors::passes},
        {passes, {{u"recalculation_required"_s, true}}, u"Расчёт статики устарел"_s,
            u"Выполните повторный расчёт с текущими исходными данными."_s, StaticsColors::nearLimit},
        {{{u"status"_s, u"advisory_fail"_s}, {u"is_stale"_s, true}, {u"stale_reason"_s, u" geometry_changed "_s}}, on,
            u"Расчёт статики устарел"_s, u"Геометрия позиции изменилась. Выполните повторный расчёт."_s,
            StaticsColors::nearLimit},
        {{{u"status"_s, u"input_required"_s}}, {{u"wind_region_selection"_s, u"unresolved"_s}},
            u"Нужно уточнить местоположение"_s, {}, StaticsColors::unknown},
        {{{u"status"_s, u"input_required"_s}}, {}, u"Статика не рассчитана"_s, {}, StaticsColors::unknown},
    };
    for (const auto& [analysis, settings, label, detail, color] : cases)
        EXPECT_EQ(staticsStatusOf(analysis, settings), (StaticsStatusView{label, detail, color}))
            << label.toStdString() << detail.toStdString();
}

TEST(StaticsTexts, writeNumbersAsPeopleDo)
{
    EXPECT_EQ(formatStaticsQuantity(4.1, u"мм"_s, 3), u"4,1 мм"_s);
    EXPECT_EQ(formatStaticsQuantity(210000.4, u"МПа"_s, 0), u"210000 МПа"_s);
    EXPECT_EQ(formatStaticsQuantity(0.3, u"кПа"_s, 2), u"0,3 кПа"_s);
    EXPECT_EQ(formatStaticsNumber(u"2.50"_s, 2), u"2,5"_s);
    EXPECT_EQ(formatStaticsNumber(3.0, 2), u"3"_s);
    EXPECT_EQ(formatStaticsNumber(100, 0), u"100"_s);
    for (const QJsonValue& none : {QJsonValue(u"12,5"_s), QJsonValue(), QJsonValue(true), QJsonValue(u""_s)})
        EXPECT_EQ(formatStaticsQuantity(none, u"мм"_s, 2), QString());
    EXPECT_EQ(staticsTerrainText(u"unknown"_s, u"A"_s), u"Не знаю → A — открытая местность / побережье"_s);
    EXPECT_EQ(staticsTerrainText(u"B"_s, {}), u"B — обычная городская застройка"_s);
}

TEST(StaticsTexts, leaveOutRowsWithoutAValue)
{
    const QJsonObject member{{u"span_mm"_s, 1400}, {u"wind_pressure_pa"_s, u"12,5"_s}};
    EXPECT_EQ(staticsMemberRows(member), (StaticsDetailsRows{{u"Пролёт"_s, u"1400 мм"_s}}));
    EXPECT_TRUE(staticsWindRows({{u"calculation_snapshot"_s, u"?"_s}}).isEmpty());
    const QJsonObject located{{u"calculation_snapshot"_s,
        QJsonObject{{u"location_snapshot"_s, QJsonObject{{u"region"_s, u"Тверь"_s}, {u"locality"_s, u" "_s}}}}}};
    EXPECT_EQ(staticsWindRows(located), (StaticsDetailsRows{{u"Место"_s, u"Тверь"_s}}));
}

TEST(StaticsSettingsForm, sendsWhatItShows)
{
    const QJsonObject settings{{u"enabled"_s, true}, {u"wind_region_selection"_s, u"auto"_s},
        {u"wind_region"_s, u"II"_s}, {u"w0_kpa"_s, 0.3}, {u"installation_height_m"_s, u"2.5"_s},
        {u"wind_region_options"_s, QJsonObject{{u"I"_s, u"0.23"_s}, {u"III"_s, u"?"_s}, {u"IX"_s, 1}}}};
    StaticsSettingsForm form = initStaticsSettingsForm(settings);
    EXPECT_EQ(form.heightText, u"2,5"_s);
    EXPECT_EQ(windResolutionOf(form, settings).summary, u"Район II · w0 = 0,30 кПа"_s);
    EXPECT_EQ(windRegionOptions(settings), (QMap<QString, double>{{u"I"_s, 0.23}, {u"II"_s, 0.3}}));
    const QJsonObject body{{u"enabled"_s, true}, {u"wind_region"_s, QJsonValue()}, {u"wind_region_override"_s, false},
        {u"installation_height_m"_s, 2.5}, {u"terrain_category"_s, QJsonValue()}, {u"control_policy"_s, u"warning"_s}};
    EXPECT_EQ(form.body(), body);

    form.isManual = true;
    form.windRegion = u"III"_s;
    EXPECT_EQ(windResolutionOf(form, settings).summary, u"Район III · w0 = — кПа"_s);
    EXPECT_EQ(form.body().value("wind_region"_L1), u"III"_s);
    form.heightText = u" "_s;
    EXPECT_TRUE(form.body().value("installation_height_m"_L1).isNull());
    EXPECT_EQ(formatInstallationHeight(100), u"100"_s);
    EXPECT_EQ(installationHeightError(u"0"_s), u"Укажите число больше нуля."_s);
}

} // namespace statics_texts_test
