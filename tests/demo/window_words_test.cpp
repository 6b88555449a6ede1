#include "construction/position_record.h"
#include "demo/assistant/assistant.h"

#include <gtest/gtest.h>

namespace window_words_test {

using namespace Qt::StringLiterals;

const DemoCatalogs& catalogs()
{
    static const DemoCatalogs catalogs;
    return catalogs;
}

QJsonObject questionWith(const QString& text, const QJsonObject& intent)
{
    return {{u"text"_s, text}, {u"current_intent"_s, intent}, {u"production_id"_s, demoMainProduction},
        {u"request_id"_s, u"request"_s}};
}

// "1300x1400 fixed|turn_tilt:left Антрацит": the window that is drawn, with the sides of its handles, and what is named
// of the catalogs.
QString described(const QJsonObject& intent)
{
    const QJsonObject draft = demoDraft(catalogs(), {.productionId = demoMainProduction}, intent);
    const Construction window = Construction::fromJson(objectOf(objectOf(draft, u"preview"), u"window_config"));
    const SectionNode& root = window.rootSection;
    QStringList sections;
    for (const SectionNode& section : isLeaf(root) ? std::vector{root} : root.children)
        sections << openingTypeCode(section.openingType)
                + (section.openingType == OpeningType::fixed ? QString() : u':' + section.handleSide);
    QStringList parts{u"%1x%2"_s.arg(window.width).arg(window.height),
        sections.join(root.splitDirection == SplitDirection::horizontal ? u'/' : u'|')};
    for (const auto key : {"profile_query"_L1, "hardware_query"_L1, "glass_query"_L1, "finish_query"_L1})
        parts << textOf(intent.value(key));
    parts.removeAll(QString());
    return parts.join(u' ');
}

TEST(WindowWords, describeAWindowAsSalesmenDo)
{
    const struct {
        const char *text, *window;
    } cases[] = {
        {"окно 1300х1400 двухстворчатое, правая створка поворотно-откидная, профиль 70, антрацит",
            "1300x1400 fixed|turn_tilt:left Профиль 70 мм Антрацит"},
        {"трёхстворчатое 2100 на 1400, крайние глухие, средняя поворотная", "2100x1400 fixed|turn:left|fixed"},
        {"2100*1400 трехстворчатое, средняя откидная, остальные глухие", "2100x1400 fixed|tilt:left|fixed"},
        {"1300 на 1400, две створки", "1300x1400 fixed|turn_tilt:left"},
        {"1300 1400 две створки", "1300x1400 fixed|turn_tilt:left"},
        {"2-х створчатое 130х140 левая п/о правая глухая", "1300x1400 turn_tilt:right|fixed"},
        {"1500 на 1400, глухая и поворотная, онега 72", "1500x1400 fixed|turn:left Онега 72"},
        {"глухое 900х1200 белое", "900x1200 fixed Белый"},
        {"глухое, 90 см на 120 см, телефон 8 927 123-45-67", "900x1200 fixed"},
        {"Телефон: 8 927 123-45-67\nОкно: глухое 90 на 120", "900x1200 fixed"},
        {"Поворотно-откидное 700 x 1400, левое открывание, MACO", "700x1400 turn_tilt:right MACO"},
        {"окно 900 на 1600, верхняя откидная, нижняя глухая", "900x1600 tilt:right/fixed"},
        {"ширина 1500 мм, высота 1300 мм, без импоста", "1500x1300 turn_tilt:right"},
        {"1300 на 1400, сверху фрамуга", "1300x1400 tilt:right/fixed"},
        {"глухое 900 на 1200, закалённое", "900x1200 fixed Закалённое"},
    };
    for (const auto& [text, window] : cases)
        EXPECT_EQ(described(readWindowWords(catalogs(), questionWith(QString::fromUtf8(text), {})).intent),
            QString::fromUtf8(window))
            << text;
}

TEST(WindowWords, changeTheWindowThatIsDrawn)
{
    const QJsonObject drawn =
        readWindowWords(catalogs(), questionWith(u"1300 на 1400, глухая и поворотная"_s, {})).intent;
    const struct {
        const char *text, *window;
    } cases[] = {
        {"сделай шире на 100", "1400x1400 fixed|turn:left"},
        {"уменьши высоту на 50 и на 10 см уже", "1200x1350 fixed|turn:left"},
        {"ширина 1500", "1500x1400 fixed|turn:left"},
        {"измени ширину с 1300 на 1500", "1500x1400 fixed|turn:left"},
        {"поменяй открывание на левое", "1300x1400 fixed|turn:right"},
        {"ручка слева", "1300x1400 fixed|turn:left"},
        {"левую тоже поворотной", "1300x1400 turn:right|turn:left"},
        {"белое", "1300x1400 fixed|turn:left Белый"},
        {"без импоста", "1300x1400 turn_tilt:right"},
        {"двухкамерный стеклопакет", "1300x1400 fixed|turn:left стеклопакет"},
        {"замени стеклопакет 24 на 32", "1300x1400 fixed|turn:left стеклопакет"},
        {"телефон 8 927 123-45-67", "1300x1400 fixed|turn:left"},
        {"ещё одну створку", "1300x1400 fixed|turn:left"},
        {"сделай красиво", "1300x1400 fixed|turn:left"},
    };
    for (const auto& [text, window] : cases)
        EXPECT_EQ(described(readWindowWords(catalogs(), questionWith(QString::fromUtf8(text), drawn)).intent),
            QString::fromUtf8(window))
            << text;
}

TEST(WindowWords, whatADraftHasNoPlaceForIsSaid)
{
    const std::pair<const char*, const char*> cases[] = {
        {"1300 на 1400, две створки, сетка слева", "сетку"},
        {"глухое 900 на 1200, антрацит снаружи", "с обеих сторон"},
        {"1500 на 1800, две створки, сверху фрамуга 400", "Фрамугу"},
        {"2 окна 1300 на 1400, две створки", "по одному"},
        {"глухое 90х120\nи ещё поворотное 70х90", "по одному"},
        {"глухое 900 на 1200, без сетки", ""},
    };
    for (const auto& [text, said] : cases) {
        const QString missed = readWindowWords(catalogs(), questionWith(QString::fromUtf8(text), {})).missed.join(u' ');
        EXPECT_TRUE(*said ? missed.contains(QString::fromUtf8(said)) : missed.isEmpty())
            << text << ": " << missed.toStdString();
    }
}

TEST(WindowWords, aTransomHasItsOwnHeight)
{
    const QJsonObject intent =
        readWindowWords(catalogs(), questionWith(u"1300 на 1600, сверху фрамуга 400"_s, {})).intent;
    EXPECT_EQ(listOf(intent, u"split_ratios"), QJsonArray{0.25});
}

} // namespace window_words_test
