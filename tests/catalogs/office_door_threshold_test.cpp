/*
 * Checks how the aluminium threshold settings of an office door are parsed, validated, explained
 * and saved. The first tests call the rule and text functions directly with small JSON objects;
 * the later ones open the hardware card in a window over a demo server and follow a change from
 * the typed field to the PUT and on to what the constructor reads. Both halves share one
 * conversion: the user types the threshold length for a door 1000 mm wide, while the server stores
 * what is deducted from that width. Server answers must be prepared before the window or click
 * that triggers the request.
 */
#include "catalog_data/constructor_requests.h"
#include "catalog_data/threshold_requests.h"
#include "catalogs/hardware/production_catalog_section_card.h"
#include "catalogs/thresholds/threshold_rule_facts.h"
#include "catalogs/thresholds/threshold_texts.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "ui/pages/scroll_page.h"

#include <gtest/gtest.h>

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace office_door_threshold_test {

// Both widget names end in the id of the profile system, so they only match a card opened for
// system-70.
const QString enabled = u"aluminum-threshold-enabled-system-70"_s;
const QString save = u"save-aluminum-threshold-system-70"_s;

// Builds a catalogue variant for one frame. It is active unless the caller passes its own fields:
// these replace the default object as a whole, so an empty object, or one without is_active, gives
// an inactive variant.
QJsonObject variant(const QString& id, const QString& frame, QJsonObject more = {{u"is_active"_s, true}})
{
    more.insert("id"_L1, id);
    more.insert("frame_element_id"_L1, frame);
    return more;
}

// Frame F has one active and one inactive variant, frame G a single active one. The cases below
// refer to these ids, so a change here alters what they test.
const QList<QJsonObject> catalog{variant(u"a"_s, u"F"_s), variant(u"old"_s, u"F"_s, {}), variant(u"b"_s, u"G"_s)};

TEST(ThresholdSettings, goBackAsTheyCame)
{
    // The server's deduction of 120 becomes a typed length of 1000 − 120 = 880 and has to turn
    // back into 120 on the way out. The second rule has no lengths, which must return as null and
    // not as 0. The trailing string is no object and is dropped, so two rules remain of three
    // entries.
    const QJsonObject entry{{u"is_enabled"_s, true},
        {u"rules"_s,
            QJsonArray{QJsonObject{{u"frame_element_id"_s, u"F"_s}, {u"selected_variant_id"_s, u"a"_s},
                           {u"configured_side_frame_reduction_mm"_s, 45},
                           {u"configured_threshold_length_deduction_mm"_s, u"120,0"_s}},
                QJsonObject{{u"frame_element_id"_s, u"G"_s}, {u"selected_variant_id"_s, u"b"_s}}, u"no rule"_s}}};
    const ThresholdSettings settings = parseThresholdSettings(entry);
    ASSERT_EQ(settings.rules.size(), 2);
    EXPECT_EQ(settings.rules[0].thresholdLengthInput, u"880"_s);
    EXPECT_EQ(settings.rules[1].thresholdLengthInput, QString());
    const QJsonValue none;
    const QJsonObject expected{{u"is_enabled"_s, true}, {u"notes"_s, none},
        {u"rules"_s,
            QJsonArray{
                QJsonObject{{u"frame_element_id"_s, u"F"_s}, {u"threshold_variant_id"_s, u"a"_s},
                    {u"side_frame_reduction_mm"_s, 45}, {u"threshold_length_deduction_mm"_s, 120}, {u"notes"_s, none}},
                QJsonObject{{u"frame_element_id"_s, u"G"_s}, {u"threshold_variant_id"_s, u"b"_s},
                    {u"side_frame_reduction_mm"_s, none}, {u"threshold_length_deduction_mm"_s, none},
                    {u"notes"_s, none}}}}};
    EXPECT_EQ(thresholdSettingsBody(settings), expected);
}

TEST(ThresholdSettings, takeWholeMillimetresUpToAMetre)
{
    // An empty field is allowed and means that no own value is set. The limits are 1 and 1000
    // inclusive, and 880,0 passes because its value is whole while 45,5 does not. The text nan is
    // listed because Qt can read it as a floating-point number, so it must not slip through the
    // range check.
    for (const QString& good : {u""_s, u" "_s, u"1"_s, u"1000"_s, u"880,0"_s})
        EXPECT_FALSE(isThresholdInputFlagged(good)) << qPrintable(good);
    for (const QString& bad : {u"0"_s, u"-5"_s, u"1001"_s, u"45,5"_s, u"много"_s, u"nan"_s})
        EXPECT_TRUE(isThresholdInputFlagged(bad)) << qPrintable(bad);
    // Each length has its own message, so the rule check names the field at fault. The fields left
    // out of the initializer stay empty and raise no problem.
    EXPECT_EQ(validateThresholdRule({.sideReductionInput = u"45,5"_s}),
        u"Уменьшение стойки должно быть целым числом больше 0 и не больше 1000 мм."_s);
    EXPECT_EQ(validateThresholdRule({.thresholdLengthInput = u"0"_s}),
        u"Длина порога должна быть целым числом больше 0 и не больше 1000 мм."_s);
}

TEST(ThresholdSettings, mayBeSavedAndSwitchedOn)
{
    const ThresholdRule good{u"F"_s, u"a"_s}, inactive{u"F"_s, u"old"_s}, other{u"G"_s, u"b"_s};
    const ThresholdRule foreign{u"G"_s, u"a"_s}, unchosen{u"F"_s, {}}, wrong{u"F"_s, u"a"_s, u"45,5"_s};
    // A node that is off may be saved unfinished, but not contradictory. No rules or an inactive
    // variant only stop it from being on, while a frame listed twice, a variant of another frame,
    // a missing variant or a wrong length stops the save in either state.
    const struct {
        const char* about;
        QList<ThresholdRule> rules;
        bool savesOff, savesOn, switchesOn;
    } cases[] = {
        {"no rules", {}, true, false, false},
        {"one frame", {good}, true, true, true},
        {"two frames", {good, other}, true, true, true},
        {"a frame twice", {good, good}, false, false, false},
        {"an inactive variant", {inactive}, true, false, false},
        {"the variant of another frame", {foreign}, false, false, false},
        {"no variant", {unchosen}, false, false, false},
        {"a wrong length", {wrong}, false, false, false},
    };
    for (const auto& one : cases) {
        // The settings start switched off. The first two checks depend on that, so the flag may be
        // set only after them.
        ThresholdSettings settings{.rules = one.rules};
        EXPECT_EQ(maySaveThreshold(settings, catalog), one.savesOff) << one.about;
        EXPECT_EQ(maySwitchThresholdOn(settings, catalog), one.switchesOn) << one.about;
        settings.isEnabled = true;
        EXPECT_EQ(maySaveThreshold(settings, catalog), one.savesOn) << one.about;
    }
}

TEST(ThresholdSettings, aNewRuleTakesTheUsualVariant)
{
    // Passed as the extra fields of a variant, these replace the default ones, so the active flag
    // has to be repeated next to the default flag.
    const QJsonObject usual{{u"is_active"_s, true}, {u"is_default"_s, true}};
    const struct {
        QList<QJsonObject> variants;
        // The choice falls in steps: the active default variant first, then the first active one,
        // then simply the first. In the second case variant 1 is marked as default but is not
        // active, so 2 is taken. In the third nothing is active, and 1 is still chosen so that the
        // rule is not left without a variant.
        QString chosen;
    } cases[] = {
        {{variant(u"1"_s, u"F"_s), variant(u"2"_s, u"F"_s, usual)}, u"2"_s},
        {{variant(u"1"_s, u"F"_s, {{u"is_default"_s, true}}), variant(u"2"_s, u"F"_s), variant(u"3"_s, u"F"_s)},
            u"2"_s},
        {{variant(u"1"_s, u"F"_s, {}), variant(u"2"_s, u"F"_s, {})}, u"1"_s},
    };
    for (const auto& one : cases) {
        ThresholdSettings settings;
        addThresholdRuleForFrame(settings, one.variants, u"F"_s);
        // Adding a frame that already has a rule must change nothing. A second rule for it would
        // make the settings impossible to save.
        addThresholdRuleForFrame(settings, one.variants, u"F"_s); // it has one now
        ASSERT_EQ(settings.rules.size(), 1);
        EXPECT_EQ(settings.rules[0].selectedVariantId, one.chosen);
        EXPECT_TRUE(availableThresholdFrames(settings, one.variants).isEmpty());
    }
}

TEST(ThresholdRuleFacts, explainWhatTheLengthsDo)
{
    const QJsonObject sources{{u"is_active"_s, true}, {u"source_side_frame_reduction_mm"_s, 30},
        {u"source_threshold_length_deduction_mm"_s, 90}};
    // Wraps the saved values in a settings entry whose rule uses variant a. That variant brings
    // catalogue values of 30 and 90 mm, variant b brings none, so a case can tell where a number
    // came from.
    const auto entryWith = [&sources](const QJsonObject& saved) {
        QJsonObject rule = saved;
        rule.insert("frame_element_id"_L1, u"F"_s);
        rule.insert("selected_variant_id"_L1, u"a"_s);
        return QJsonObject{{u"rules"_s, QJsonArray{rule}},
            {u"variants"_s, QJsonArray{variant(u"a"_s, u"F"_s, sources), variant(u"b"_s, u"F"_s)}}};
    };
    const QJsonObject effective{
        {u"effective_side_frame_reduction_mm"_s, 45}, {u"effective_threshold_length_deduction_mm"_s, 120}};
    // Here the values in force are the user's own saved ones. That differs from having effective
    // values alone, which the facts treat as coming from the catalogue or node.
    QJsonObject own = effective;
    own.insert("configured_side_frame_reduction_mm"_L1, 45);
    own.insert("configured_threshold_length_deduction_mm"_L1, 120);
    // The saved rule and the rule being edited are separate, and the texts follow the edited one.
    // Effective values of 45 and 120 give 2000 − 45 = 1955 and 1000 − 120 = 880. If own values
    // were saved and the fields are now empty, the variant's 30 and 90 count instead, giving 1970
    // and 910. Once variant b is chosen, the values saved for a no longer apply and the text asks
    // for input.
    const struct {
        const char* about;
        QJsonObject saved;
        ThresholdRule rule;
        QString side, sideHint, length, lengthHint;
    } cases[] = {
        {"the values in force", effective, {u"F"_s, u"a"_s}, u"2000 − 45 = 1955 мм"_s, u"Из каталога/узла: 45 мм"_s,
            u"Для двери 1000 мм порог = 880 мм; Rivton сохранит вычет 120 мм"_s, u"Сохранённая длина: 880 мм"_s},
        {"an emptied own value gives way to the catalog's", own, {u"F"_s, u"a"_s}, u"2000 − 30 = 1970 мм"_s,
            u"Из каталога/узла: 30 мм"_s, u"Для двери 1000 мм порог = 910 мм; Rivton сохранит вычет 90 мм"_s,
            u"Сохранённая длина: 910 мм"_s},
        {"another variant without values", effective, {u"F"_s, u"b"_s}, u"2000 − X = длина стойки"_s, {},
            u"Укажите готовую длину порога"_s, {}},
        {"typed", effective, {u"F"_s, u"b"_s, u"45,5"_s, u"880"_s}, u"Введите целое число больше 0 и не больше 1000"_s,
            {}, u"Для двери 1000 мм порог = 880 мм; Rivton сохранит вычет 120 мм"_s, {}},
    };
    for (const auto& one : cases) {
        const ThresholdRuleFacts facts = thresholdRuleFacts(entryWith(one.saved), one.rule);
        const ThresholdLengthTexts side = sideReductionTexts(facts, one.rule);
        const ThresholdLengthTexts length = thresholdLengthTexts(facts, one.rule);
        EXPECT_EQ(side.explanation, one.side) << one.about;
        EXPECT_EQ(side.hint, one.sideHint) << one.about;
        EXPECT_EQ(length.explanation, one.length) << one.about;
        EXPECT_EQ(length.hint, one.lengthHint) << one.about;
        // Holds only because the one side reduction typed in the table, 45,5, is wrong. A new case
        // with a valid one would need a column of its own.
        EXPECT_EQ(side.problem.isEmpty(), one.rule.sideReductionInput.isEmpty()) << one.about;
        EXPECT_EQ(length.problem, QString()) << one.about;
    }
}

TEST(ThresholdTexts, tellHowFarAVariantIs)
{
    // A component counts as ready here with all three fields set; switching off the production
    // flag alone is enough to send a verified variant back for checking.
    const QJsonObject part{
        {u"is_active"_s, true}, {u"production_is_enabled"_s, true}, {u"review_status"_s, u"verified"_s}};
    QJsonObject switchedOff = part;
    switchedOff.insert("production_is_enabled"_L1, false);
    const auto status = [](bool isActive, const QString& review, const QJsonArray& components) {
        return thresholdVariantStatusLabel(
            {{u"is_active"_s, isActive}, {u"review_status"_s, review}, {u"components"_s, components}});
    };
    // Inactivity outranks the review status. A verified variant still needs components, each of
    // them ready, before it is called confirmed: one switched-off part among two spoils it, and an
    // empty list gets a text of its own. A missing status reads as needing review.
    EXPECT_EQ(status(false, u"verified"_s, {part}), u"Неактивен"_s);
    EXPECT_EQ(status(true, u"verified"_s, {part}), u"Подтверждён"_s);
    EXPECT_EQ(status(true, u"verified"_s, {part, switchedOff}), u"BOM требует проверки"_s);
    EXPECT_EQ(status(true, u"verified"_s, {}), u"Нет подтверждённого BOM"_s);
    EXPECT_EQ(status(true, u"conflict"_s, {part}), u"Есть конфликт источников"_s);
    EXPECT_EQ(status(true, u"draft"_s, {part}), u"Черновик"_s);
    EXPECT_EQ(status(true, {}, {part}), u"Требует проверки"_s);
    // An empty component still gets a complete label, with a fallback for each part.
    EXPECT_EQ(thresholdComponentLabel({}), u"без артикула · соединитель · ? шт · неактивен"_s);
}

TEST(ThresholdTexts, nameEachReasonOnce)
{
    const QJsonObject one{{u"code"_s, u"x"_s}, {u"message"_s, u"Нет цены"_s}};
    const QJsonObject ofFrame{{u"code"_s, u"y"_s}, {u"frame_element_id"_s, u"F"_s}};
    // Four entries come to two lines. The message found under both keys is shown once, and the
    // general sentence is shown once although neither of the other two entries has a message.
    const QJsonObject entry{
        {u"blockers"_s, QJsonArray{one, ofFrame}}, {u"price_blockers"_s, QJsonArray{one, QJsonObject()}}};
    EXPECT_EQ(thresholdIssueTexts(thresholdNodeIssues(entry)), QStringList({u"Нет цены"_s, u"Узел не готов."_s}));
}

// Opens no window by itself, so a test can prepare the server's answers before the card starts to
// load. The window is a local of the test body and is therefore gone before the services it uses.
class OfficeDoorThreshold : public testing::Test {
protected:
    // Builds the page and remembers its card. The card becomes a child of the page's content, so
    // the pointer is good only while the window lives and must not be deleted here.
    QWidget* open(const QString& system)
    {
        auto* page = new ScrollPage;
        card = new ProductionCatalogSectionCard(member,
            {.mode = HardwareProductionMode::door,
                .title = u"Двери офисные"_s,
                .productionId = demoMainProduction,
                .profileSystemId = system});
        page->content()->addWidget(card);
        return page;
    }
    // Asks the server afresh, past the card, so it shows what was stored and not what is on
    // screen. A system or frame that is not found counts as not ready.
    bool isReadyInConstructor(const QString& frame)
    {
        for (const QJsonObject& system : finished(fetchConstructorProfileSystems(member.api, demoMainProduction)))
            if (textOf(system, u"id") == "system-70"_L1)
                return isTrue(
                    objectOf(
                        objectOf(objectOf(system, u"aluminum_threshold_node"), u"rules_by_frame_element_id"), frame),
                    u"ready");
        return false;
    }

    // The two paths below are built from this one. Members are initialized in order of
    // declaration, so it has to stay above them.
    const QString production = u"/api/productions/"_s + demoMainProduction;
    const QString settingsPath = production + u"/aluminum-threshold-settings"_s;
    const QString savePath = production + u"/profile-systems/system-70/aluminum-threshold-settings"_s;
    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    ProductionCatalogSectionCard* card = nullptr;
};

TEST_F(OfficeDoorThreshold, savesWhatTheConstructorThenReads)
{
    TestWindow window(open(u"system-70"_s), {1280, 2400});
    ASSERT_TRUE(shows(window, u"Тестовая цена порога 999 ₽/м"_s));
    EXPECT_TRUE(isReadyInConstructor(u"element-F-70"_s));
    EXPECT_FALSE(card->hasUnsavedChanges());

    // Removing a rule only changes the card at first. The server learns of it with the save below,
    // which also carries the note and the length of the other frame.
    click(window, u"remove-aluminum-threshold-rule-system-70-element-F-70"_s);
    ASSERT_TRUE(shows(window, u"Изменения не сохранены"_s));
    EXPECT_TRUE(card->hasUnsavedChanges());
    type(window, u"Примечание к узлу"_s, u"Проверено в цеху "_s);
    type(window, u"aluminum-threshold-length-deduction-system-70-element-F-70R"_s, u"860"_s);
    // Return saves just as the button does. The note's trailing space must be gone in the request,
    // and the typed length of 860 is sent as a deduction of 1000 − 860 = 140.
    press(window, Qt::Key_Return);
    ASSERT_TRUE(shows(window, u"Узел алюминиевого порога сохранён"_s));
    ASSERT_TRUE(shows(window, u"Производственный состав готов"_s));
    EXPECT_FALSE(card->hasUnsavedChanges());
    const QJsonObject sent = service.requests("PUT", savePath).constLast().json();
    EXPECT_EQ(textOf(sent, u"notes"), u"Проверено в цеху"_s);
    EXPECT_EQ(listOf(sent, u"rules").size(), 1);
    EXPECT_EQ(sent["rules"_L1][0]["threshold_length_deduction_mm"_L1], 140);
    EXPECT_FALSE(isReadyInConstructor(u"element-F-70"_s));

    click(window, u"Добавить правило рамы"_s);
    click(window, u"F-70 · Рама 70 мм"_s);
    ASSERT_TRUE(shows(window, u"Для рамы F-70"_s));
    click(window, save);
    // Each poll fetches the constructor's data again, so the wait ends only when the server holds
    // the restored rule and calls it ready.
    ASSERT_TRUE(waitFor([&] { return isReadyInConstructor(u"element-F-70"_s); }));
}

TEST_F(OfficeDoorThreshold, aRefusedSaveKeepsWhatWasTyped)
{
    TestWindow window(open(u"system-70"_s), {1280, 2400});
    const QString length = u"aluminum-threshold-length-deduction-system-70-element-F-70"_s;
    ASSERT_TRUE(shows(window, length));
    // An invalid length has to lock the save button as well as show the message; a valid one must
    // unlock it without reloading the page.
    type(window, length, u"45,5"_s);
    ASSERT_TRUE(shows(window, u"Введите целое число больше 0 и не больше 1000."_s));
    EXPECT_FALSE(findShown(window, save)->isEnabled());
    type(window, length, u"870"_s);
    ASSERT_TRUE(waitFor([&] { return findShown(window, save)->isEnabled(); }));

    const QString failed = u"Не удалось сохранить узел порога: "_s;
    // Three ways to fail: a refusal with a reason, which is shown to the user; a gateway page that
    // is not JSON, where only the status can be told; and an answer that reports success but is
    // not the settings expected back, so it must not pass as saved.
    const std::pair<DemoReply, QString> refusals[]{
        {{.status = 409, .json = QJsonObject{{u"detail"_s, u"Каталог обновляется"_s}}}, u"Каталог обновляется"_s},
        {{.status = 502, .raw = "<html>Bad Gateway</html>"}, failed + u"ошибка сервера (502)"_s},
        {{.json = QJsonObject{{u"success"_s, true}}}, failed + u"сервер прислал повреждённый ответ, повторите позже"_s},
    };
    for (const auto& [reply, told] : refusals) {
        // Each prepared answer serves a single save. The wait at the end of the loop lets the
        // button recover, otherwise the next click would be lost.
        service.answer("PUT", savePath, reply);
        click(window, save);
        ASSERT_TRUE(shows(window, told)) << qPrintable(told);
        EXPECT_TRUE(card->hasUnsavedChanges());
        ASSERT_TRUE(waitFor([&] { return findShown(window, save)->isEnabled(); }));
    }
    click(window, save);
    ASSERT_TRUE(shows(window, u"Узел алюминиевого порога сохранён"_s));
    // After three refusals the 870 typed at the start is still there and goes out as 1000 − 870 =
    // 130.
    EXPECT_EQ(
        service.requests("PUT", savePath).constLast().json()["rules"_L1][0]["threshold_length_deduction_mm"_L1], 130);
}

TEST_F(OfficeDoorThreshold, aColleaguesSettingsAreNotWrittenOverUnseen)
{
    TestWindow window(open(u"system-70"_s), {1280, 2400});
    const QString length = u"aluminum-threshold-length-deduction-system-70-element-F-70"_s;
    ASSERT_TRUE(shows(window, length));
    const QString renovation = u"element-F-70R"_s;
    // The callers use the result without comparing it with end(), so the frame must have a rule in
    // the settings passed in.
    const auto ruleOf = [](ThresholdSettings& settings, const QString& frame) {
        return std::ranges::find(settings.rules, frame, &ThresholdRule::frameElementId);
    };
    // Plays a colleague: loads the current settings, changes the note of the node and of the other
    // frame's rule, and writes everything back. The open card is not told, so it goes on working
    // from the settings it loaded earlier.
    const auto colleagueNotes = [&](const QString& notes) {
        for (const QJsonObject& entry : finished(fetchAluminumThresholdSettings(member.api, demoMainProduction)))
            if (textOf(entry, u"profile_system_id") == "system-70"_L1) {
                ThresholdSettings settings = parseThresholdSettings(entry);
                settings.notes = notes;
                ruleOf(settings, renovation)->notes = notes;
                finished(putAluminumThresholdSettings(
                    member.api, demoMainProduction, u"system-70"_s, thresholdSettingsBody(settings)));
            }
    };
    // Reads the most recent PUT, so it speaks for the card only once the card's own save has
    // finished.
    const auto sentNotes = [&] { return textOf(service.requests("PUT", savePath).constLast().json(), u"notes"); };
    colleagueNotes(u"Ждём новую партию"_s);
    // The member changes only the length of one frame and the colleague only notes, so nothing
    // collides. The save goes through at once and must carry the colleague's notes instead of the
    // older ones the card had loaded.
    type(window, length, u"870"_s);
    click(window, save);
    ASSERT_TRUE(shows(window, u"Узел алюминиевого порога сохранён"_s));
    EXPECT_EQ(sentNotes(), u"Ждём новую партию"_s);
    for (const QJsonObject& rule : objectsOf(listOf(service.requests("PUT", savePath).constLast().json(), u"rules")))
        if (textOf(rule, u"frame_element_id") == renovation)
            EXPECT_EQ(textOf(rule, u"notes"), u"Ждём новую партию"_s) << "the member has changed another frame's";

    colleagueNotes(u"Партия пришла"_s);
    // Now both have changed the same note. The first save is held back and names both values;
    // saving again after that warning keeps the member's own.
    type(window, u"Примечание к узлу"_s, u"Проверено"_s);
    click(window, save);
    ASSERT_TRUE(shows(window,
        u"Не удалось сохранить узел порога: в другом окне или другим сотрудником уже сохранено другое: Примечание: "
        u"Партия пришла, у вас Проверено. "
        "Чтобы оставить своё, сохраните ещё раз."_s));
    ASSERT_TRUE(waitFor([&] { return findShown(window, save)->isEnabled(); }));
    click(window, save);
    ASSERT_TRUE(shows(window, u"Узел алюминиевого порога сохранён"_s));
    EXPECT_EQ(sentNotes(), u"Проверено"_s);

    for (const QJsonObject& entry : finished(fetchAluminumThresholdSettings(member.api, demoMainProduction)))
        if (textOf(entry, u"profile_system_id") == "system-70"_L1) {
            ThresholdSettings settings = parseThresholdSettings(entry);
            // This time the colleague changes the very length that the member edits next. The
            // conflict text has to give both as lengths on a one-metre door, 950 and 860, not as
            // the stored deductions of 50 and 140.
            ruleOf(settings, u"element-F-70"_s)->thresholdLengthInput = u"950"_s;
            finished(putAluminumThresholdSettings(
                member.api, demoMainProduction, u"system-70"_s, thresholdSettingsBody(settings)));
        }
    type(window, length, u"860"_s);
    click(window, save);
    ASSERT_TRUE(shows(window, u"Длина порога на двери шириной 1 метр, мм: 950, у вас 860"_s));
}

TEST_F(OfficeDoorThreshold, aNodeWithoutRulesCanOnlyBeSwitchedOff)
{
    TestWindow window(open(u"system-70"_s), {1280, 2400});
    for (const QString& frame : {u"element-F-70"_s, u"element-F-70R"_s}) {
        const QString remove = u"remove-aluminum-threshold-rule-system-70-"_s + frame;
        ASSERT_TRUE(shows(window, remove));
        click(window, remove);
        ASSERT_TRUE(hides(window, remove));
    }
    ASSERT_TRUE(shows(window, u"Добавьте хотя бы одно правило рамы."_s));
    EXPECT_FALSE(findShown(window, save)->isEnabled());
    // With no rules left the node cannot be saved while it is on, so switching it off is the one
    // way to store the removal. The switch then locks, because a node without rules may not be
    // turned on again.
    click(window, enabled);
    ASSERT_TRUE(shows(window, u"Правила рам ещё не настроены."_s));
    EXPECT_FALSE(findShown(window, enabled)->isEnabled());
    click(window, save);
    ASSERT_TRUE(shows(window, u"Не включён"_s));
    // The request itself must say that the node is off; the text on screen alone would not prove
    // it.
    EXPECT_FALSE(service.requests("PUT", savePath).constLast().json()["is_enabled"_L1].toBool());
}

TEST_F(OfficeDoorThreshold, anotherVariantEmptiesTheLengths)
{
    TestWindow window(open(u"system-70"_s), {1280, 2400});
    const QString side = u"aluminum-threshold-side-reduction-system-70-element-F-70"_s;
    ASSERT_TRUE(shows(window, side));
    // The typed 50 gives 2000 − 50 = 1950. It belongs to the variant chosen at that moment, so
    // picking another must drop it and use that variant's 20, which gives 1980.
    type(window, side, u"50"_s);
    ASSERT_TRUE(shows(window, u"2000 − 50 = 1950 мм · нижний рез 90°"_s));
    // The first click opens the list at the current variant, the second picks the new one. Both
    // captions contain the review status, so a changed status in the demo data would break these
    // lookups.
    click(window, u"Порог 20 мм · С фрезерованием рамы · Подтверждён"_s);
    click(window, u"Порог 20 мм, накладной · Без фрезерования рамы · Есть конфликт источников"_s);
    EXPECT_TRUE(shows(window, u"2000 − 20 = 1980 мм · нижний рез 90°"_s));
    EXPECT_TRUE(shows(window, u"будет пересчитана после сохранения"_s));
}

TEST_F(OfficeDoorThreshold, onlyWebAddressesAreOpened)
{
    const QJsonObject rule{{u"frame_element_id"_s, u"F"_s}, {u"selected_variant_id"_s, u"a"_s}};
    // The source address has a file scheme. The link is still offered, but a click must end in the
    // message and not hand a local path to the system.
    const QJsonObject entry{{u"profile_system_id"_s, u"system-70"_s}, {u"rules"_s, QJsonArray{rule}},
        {u"variants"_s, QJsonArray{variant(u"a"_s, u"F"_s, {{u"source_url"_s, u"file:///etc/hosts"_s}})}}};
    service.answer("GET", settingsPath, 200, QJsonArray{entry});
    TestWindow window(open(u"system-70"_s), {1280, 2400});
    ASSERT_TRUE(shows(window, u"Открыть источник"_s));
    click(window, u"Открыть источник"_s);
    EXPECT_TRUE(shows(window, u"В каталоге указан некорректный адрес источника."_s));
}

TEST_F(OfficeDoorThreshold, aFailedLoadCanBeRepeated)
{
    service.answer("GET", settingsPath, 200, QJsonObject{{u"status"_s, u"maintenance"_s}}); // no list is no empty one
    TestWindow window(open(u"system-72"_s));
    ASSERT_TRUE(shows(window, u"Не удалось загрузить фурнитуру производства: "_s));
    click(window, u"Повторить"_s);
    // The repeated load succeeds, and this system really has no variants. That has to look
    // different from the failure before it: a disabled entry that says so, with no error.
    ASSERT_TRUE(shows(window, u"В каталоге нет вариантов порога"_s));
    EXPECT_FALSE(findShown(window, u"В каталоге нет вариантов порога"_s)->isEnabled());
}

TEST_F(OfficeDoorThreshold, aSystemThatIsSwitchedOffHasNone)
{
    // Unlike a system without variants, one that is not enabled for the production gets a message
    // of its own.
    TestWindow window(open(u"system-58"_s));
    EXPECT_TRUE(shows(window, u"Нет включённой профильной системы"_s));
}

} // namespace office_door_threshold_test
