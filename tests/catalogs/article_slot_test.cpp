#include "catalogs/commissioning/article_texts.h"

#include <gtest/gtest.h>

#include <QJsonArray>

using namespace Qt::StringLiterals;

namespace article_slot_test {

QJsonObject candidate(const QString& code)
{
    return {{u"article_code"_s, code}};
}

// A slot as the server sends it. `fields` come over its usual ones.
QJsonObject slotJson(const QString& key, const QStringList& articles, const QJsonObject& fields = {})
{
    QJsonArray candidates;
    for (const QString& article : articles)
        candidates.append(candidate(article));
    QJsonObject json{{u"key"_s, key}, {u"candidates"_s, candidates}};
    for (auto field = fields.begin(); field != fields.end(); ++field)
        json.insert(field.key(), field.value());
    return json;
}

ArticleSlot slotOf(const QJsonObject& json)
{
    return articleSlotsOf({{u"list"_s, QJsonArray{json}}}, u"list").value(0);
}

Commissioning sent(const QString& key, const QJsonArray& records)
{
    return {.onboarding = {{key, records}}};
}

// "key=article" for each slot in a body.
QStringList savedIn(const QJsonObject& body, const QString& key)
{
    QStringList saved;
    for (const QJsonValue& slot : body[key].toArray())
        saved.append(slot["key"_L1].toString() + u'=' + slot["preferred_article_code"_L1].toString());
    return saved;
}

// "section:value of each row", with "!" when the section is marked.
QStringList shownBy(const HardwareMaker& maker, const Commissioning& commissioning)
{
    QStringList sections;
    for (const OnboardingSection& section : maker.sections(commissioning)) {
        QStringList values;
        for (const OnboardingRow& row : section.rows)
            values.append(row.value.isEmpty() ? u"-"_s : row.value);
        sections.append(section.key + (section.needsAttention ? u"!"_s : QString()) + u':' + values.join(u','));
    }
    return sections;
}

TEST(ArticleSlot, isTitledForPeople)
{
    const struct {
        QJsonObject fields;
        QString title;
    } cases[] = {
        {{{u"component_type_code"_s, u"Drive"_s}, {u"opening_mode"_s, u"turn_tilt"_s}, {u"placement"_s, u"top"_s}},
            u"Поворотно-откидная створка — Привод — верхний узел"_s},
        // "верхняя" does not say "верхний"; codes of modes are exact, those of types are not
        {{{u"component_type_code"_s, u"hinge"_s}, {u"component_family_code"_s, u"maco_Upper_frame_hinge_12"_s},
             {u"placement"_s, u"upper"_s}, {u"opening_mode"_s, u"Turn"_s}},
            u"Верхняя петля рамы — верхний узел"_s},
        {{{u"component_family_code"_s, u"upper_frame_hinge_pin"_s}}, u"Штифт верхней петли рамы"_s},
        {{{u"label"_s, u"Нижний прижим"_s}, {u"placement"_s, u"lower"_s}}, u"Нижний прижим"_s},
        {{{u"label"_s, u"KLY 13 · Ответная планка FS"_s}}, u"Ответная планка FS"_s},
        {{{u"label"_s, u"Ширина KLG · замок_2 · Drive 5"_s}}, u"Вариант комплектующей"_s},
        {{{u"component_type_code"_s, u"drive"_s}, {u"profile_strike_role"_s, u"riegel"_s}, {u"placement"_s, u"top"_s}},
            u"Ответная планка среднего запора"_s},
    };
    for (const auto& [fields, title] : cases)
        EXPECT_EQ(hardwareSlotTitle(slotOf(fields)), title);
}

TEST(ArticleSlot, tellsForWhichSashesItIs)
{
    EXPECT_EQ(hardwareSlotHint(slotOf({{u"match_kly_min_mm"_s, u" 700 "_s}, {u"match_kly_max_mm"_s, 900.9},
                  {u"match_klg_max_mm"_s, 800}, {u"default_article_code"_s, u" M-1 "_s}})),
        u"Высота фальца створки 700–900 мм · Ширина фальца створки до 800 мм · Базовый вариант: артикул M-1"_s);
    EXPECT_EQ(hardwareSlotHint(slotOf({{u"match_kly_min_mm"_s, u"700.0"_s}})),
        u"Выберите вариант, который производство будет использовать по умолчанию."_s);
}

TEST(ArticleSlot, tellsHowItsArticlesDiffer)
{
    const struct {
        QJsonObject fields;
        QString text;
    } cases[] = {
        {{{u"name"_s, u"Планка"_s}, {u"axis_mm"_s, u"13"_s}, {u"variant_code"_s, u"SEAL_4_0"_s},
             {u"is_default_candidate"_s, true}},
            u"A-1 · Планка · ось 13 мм, уплотнение 4 мм, базовый вариант каталога"_s},
        {{{u"kly_min_mm"_s, 400}, {u"axis_mm"_s, 9.5}, {u"variant_code"_s, u"High_Lock"_s}, {u"handing"_s, u"Both"_s},
             {u"is_default_candidate"_s, u"true"_s}},
            u"A-1 · высота фальца от 400 мм, ось 9.5 мм, High Lock, универсальное исполнение"_s},
        {{{u"axis_mm"_s, u"9,5"_s}}, u"A-1"_s},
    };
    for (const auto& [fields, text] : cases) {
        QJsonObject article = fields;
        article.insert("article_code"_L1, u"A-1"_s);
        EXPECT_EQ(candidateText(slotOf({{u"candidates"_s, QJsonArray{7, article}}}).candidates.value(0)), text);
    }
}

// The three makers differ in what counts as chosen.

TEST(MacoMaker, savesWhatIsChosenEvenWhenNothingCanShowIt)
{
    const QString key = u"maco_preferred_articles"_s, strikes = u"maco_profile_strike_defaults"_s;
    Commissioning commissioning = sent(key,
        {slotJson(u"a"_s, {u"A1"_s, u"A2"_s},
             {{u"component_type_code"_s, u"DRIVE"_s}, {u"default_article_code"_s, u"A2"_s}}),
            slotJson(
                u"b"_s, {u"B1"_s}, {{u"component_type_code"_s, u"hinge"_s}, {u"default_article_code"_s, u"gone"_s}}),
            slotJson(u"c"_s, {}, {{u"component_type_code"_s, u"middle_press"_s}})});
    // A drive that has to fit the profile is a strike plate, and a key that comes twice has one article.
    commissioning.onboarding.insert(strikes,
        QJsonArray{slotJson(u"a"_s, {u"A1"_s, u"S1"_s},
            {{u"component_type_code"_s, u"drive"_s}, {u"profile_strike_geometry_code"_s, u"13"_s},
                {u"preferred_article_code"_s, u"A1"_s}})});
    EXPECT_EQ(shownBy(macoMaker, commissioning),
        (QStringList{u"drives:A1"_s, u"hinges:-"_s, u"strikes:A1"_s, u"accessories!:-"_s}));
    EXPECT_EQ(savedIn(macoMaker.body(commissioning), key), (QStringList{u"a=A1"_s, u"b=gone"_s}));

    const QString row = macoMaker.sections(commissioning).first().rows.first().key;
    const Commissioning chosen = macoMaker.decided(commissioning, row, u"S1"_s);
    EXPECT_EQ(shownBy(macoMaker, chosen).first(), u"drives:-"_s);
    EXPECT_EQ(savedIn(macoMaker.body(chosen), strikes), QStringList{u"a=S1"_s});
    EXPECT_EQ(macoMaker.body({}), (QJsonObject{{key, QJsonArray()}, {strikes, QJsonArray()}}));
}

TEST(FuturussMaker, savesOnlyPlatesThatFit)
{
    const QString key = u"futuruss_profile_strike_defaults"_s, pad = u"futuruss_hidden_hinge_pad_family"_s;
    const QString scheme = u"futuruss_turn_tilt_standard_package_family"_s;
    Commissioning commissioning = sent(key,
        {slotJson(u"a"_s, {u"A1"_s, u"A2"_s}, {{u"default_article_code"_s, u"A2"_s}}),
            slotJson(
                u"b"_s, {u"B1"_s}, {{u"preferred_article_code"_s, u"gone"_s}, {u"default_article_code"_s, u"B1"_s}}),
            slotJson(u"c"_s, {})});
    commissioning.onboarding.insert(pad, u"futuruss_hidden_hinge_pad_z"_s);
    commissioning.onboarding.insert(scheme, u"7.2"_s);
    EXPECT_EQ(shownBy(futurussMaker, commissioning),
        (QStringList{u"schemes:turn_tilt_standard_vertical_tilt_strike_d15,shtulp_passive_drive_kyo"_s, u"hinges!:-"_s,
            u"strikes!:A2,-,-"_s}));
    const QJsonObject body = futurussMaker.body(commissioning);
    EXPECT_EQ(savedIn(body, key), QStringList{u"a=A2"_s});
    EXPECT_EQ(body[scheme], u"turn_tilt_standard_vertical_tilt_strike_d15"_s);
    EXPECT_TRUE(body[pad].isNull());
    EXPECT_EQ(futurussMaker.sections({}).size(), 2);
}

TEST(FuturussMaker, aPlateIsDescribedByItsProfile)
{
    const OnboardingSection strikes =
        futurussMaker
            .sections(sent(u"futuruss_profile_strike_defaults"_s,
                {slotJson(u"a"_s, {u"A1"_s},
                     {{u"hardware_groove_axis_mm"_s, 13.7}, {u"placement"_s, u"top"_s}, {u"match_kly_min_mm"_s, 700},
                         {u"profile_system_label"_s, u"Система 70"_s}}),
                    slotJson(u"b"_s, {}, {{u"hardware_groove_axis_mm"_s, u"13.5"_s}})}))
            .last();
    const OnboardingRow &first = strikes.rows[0], &second = strikes.rows[1];
    const QString advice = u"Выберите вариант, который производство будет использовать по умолчанию."_s;
    EXPECT_EQ(first.heading, u"Система 70"_s);
    EXPECT_EQ(first.label, u"Ответная планка Futuruss"_s);
    EXPECT_EQ(first.help, u"Ось фурнитурного паза 13 мм · "_s + advice);
    EXPECT_EQ(second.heading, u"Ответная планка Futuruss"_s);
    EXPECT_EQ(second.help, advice);
}

TEST(RotoMaker, asksOnlyWhereThereIsAChoice)
{
    const QString key = u"roto_preferred_articles"_s;
    const struct {
        QJsonValue mode;
        QStringList articles;
        QString defaultArticle;
        RowKind kind;
        bool isMarked;
        QStringList saved;
    } cases[] = {
        {{}, {}, {}, RowKind::blocked, true, {}},
        {{}, {u"A"_s}, u"A"_s, RowKind::automatic, false, {}},
        {{}, {u"A"_s, u"B"_s}, u"B"_s, RowKind::choice, false, {u"x=B"_s}},
        {u"Blocked"_s, {u"A"_s, u"B"_s}, u"gone"_s, RowKind::choice, true, {}},
        {u"choice"_s, {u"A"_s}, u"A"_s, RowKind::choice, false, {u"x=A"_s}},
        {u"blocked"_s, {u"A"_s, u"B"_s}, u"A"_s, RowKind::blocked, true, {}},
        {u"automatic"_s, {u"A"_s, u"B"_s}, u"B"_s, RowKind::automatic, false, {}},
        // Nobody knows which it will be, but the server does not ask for a decision either.
        {u"automatic"_s, {u"A"_s, u"B"_s}, {}, RowKind::blocked, false, {}},
        {u"automatic"_s, {}, u"A"_s, RowKind::blocked, false, {}},
    };
    for (const auto& [mode, articles, defaultArticle, kind, isMarked, saved] : cases) {
        const Commissioning commissioning = sent(key,
            {slotJson(u"x"_s, articles, {{u"selection_mode"_s, mode}, {u"default_article_code"_s, defaultArticle}})});
        SCOPED_TRACE(mode.toString().toStdString() + " of " + articles.join(u',').toStdString());
        const OnboardingSection section = rotoMaker.sections(commissioning).last();
        EXPECT_EQ(section.rows.first().kind, kind);
        EXPECT_EQ(section.needsAttention, isMarked);
        EXPECT_EQ(savedIn(rotoMaker.body(commissioning), key), saved);
    }
}

TEST(RotoMaker, cardsTellWhatWillBeInstalledAndWhyNothingCan)
{
    const auto card = [](const QStringList& articles, const QJsonObject& fields) {
        return rotoMaker.sections(sent(u"roto_preferred_articles"_s, {slotJson(u"x"_s, articles, fields)}))
            .last()
            .rows.first();
    };
    EXPECT_EQ(card({u"A"_s}, {}).note, u"A"_s);
    const OnboardingRow inCatalog = card({u"A"_s, u"B"_s}, {{u"selection_mode"_s, u"blocked"_s}});
    EXPECT_EQ(inCatalog.statement, u"В каталоге доступны приводы: A, B"_s);
    EXPECT_EQ(inCatalog.note, u"Для этого диапазона нет рабочего варианта."_s);
    const OnboardingRow inPriceList = card({u"A"_s},
        {{u"selection_mode"_s, u"blocked"_s}, {u"supplier_assortment_applied"_s, true},
            {u"blocker_message"_s, u"Привод короче створки"_s}});
    EXPECT_EQ(inPriceList.statement, u"В прайсе доступны приводы: A"_s);
    EXPECT_EQ(inPriceList.note, u"Привод короче створки"_s);
    EXPECT_EQ(card({}, {}).statement, QString());
}

TEST(RotoMaker, theDornmassSwapsTheDrives)
{
    const QString key = u"roto_preferred_articles"_s, dornmass = u"roto_turn_tilt_ksr_dornmass_mm"_s;
    const auto drive = [](const QString& name, const QString& package) {
        return slotJson(name, {name + u'1', name + u'2'},
            {{u"component_type_code"_s, u"drive"_s}, {u"package_family_code"_s, package},
                {u"component_family_code"_s, u"roto_turn_tilt_drive_ksr_fixed_"_s + name},
                {u"default_article_code"_s, name + u'1'}});
    };
    const QString ksr = u"roto_p_turn_tilt_ksr_fixed_standard"_s;
    Commissioning commissioning = sent(key, {drive(u"d15"_s, ksr), drive(u"d8"_s, ksr), drive(u"d25"_s, u"other"_s)});
    const QStringList usual{u"d15=d151"_s, u"d25=d251"_s}, alternative{u"d8=d81"_s, u"d25=d251"_s};
    for (const auto& [value, isEight] : std::initializer_list<std::pair<QJsonValue, bool>>{
             {QJsonValue::Undefined, false}, {12, false}, {u"15"_s, false}, {8, true}, {u" 8 "_s, true}}) {
        commissioning.onboarding.insert(dornmass, value);
        EXPECT_EQ(savedIn(rotoMaker.body(commissioning), key), isEight ? alternative : usual);
    }
    const Commissioning decided = rotoMaker.decided(commissioning, dornmass, u"15"_s);
    EXPECT_EQ(shownBy(rotoMaker, decided), (QStringList{u"dornmass:15"_s, u"drives:d151,d251"_s}));
    EXPECT_EQ(rotoMaker.body(decided)[dornmass], 15);
}

TEST(RotoMaker, readsOnlyWhatItsCatalogKnows)
{
    QJsonObject article = candidate(u"A"_s);
    article.insert("handing"_L1, u"left"_s);
    const QList<OnboardingSection> sections = rotoMaker.sections(sent(u"roto_preferred_articles"_s,
        {slotJson(u"x"_s, {},
            {{u"candidates"_s, QJsonArray{article}}, {u"component_type_code"_s, u"drive"_s},
                {u"handle_mode"_s, u"KYS"_s}, {u"profile_strike_geometry_code"_s, u"13"_s},
                {u"profile_strike_role"_s, u"riegel"_s}})}));
    EXPECT_EQ(sections.last().key, u"drives"_s);
    EXPECT_EQ(sections.last().rows.first().label, u"Фиксированная высота ручки · Привод"_s);
    EXPECT_EQ(sections.last().rows.first().note, u"A"_s);
}

} // namespace article_slot_test
