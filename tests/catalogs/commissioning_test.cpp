/*
 * Checks how a maker's onboarding values are read, changed and sent, and then how the
 * commissioning dialog handles them. The first tests call the makers directly: decided() applies a
 * choice, sections() gives rows to show and body() gives the object to save. The fixture's tests
 * drive the real dialog against the demo service, whose answers can be queued, held back or broken
 * off. Much of it is about not losing decisions: the member's own, a colleague's, and those in a
 * save whose answer never came.
 */
#include "catalogs/commissioning/commissioning_dialog.h"
#include "catalogs/commissioning/onboarding_values.h"
#include "construction/hardware/hardware_settings.h"
#include "demo/catalogs/catalogs.h"
#include "price_lists/price_list_panel.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "tests/support/system_dialogs.h"
#include "ui/fields/text_field.h"

#include <gtest/gtest.h>
#include <QApplication>

#include <QTemporaryDir>
#include <QTest>

using namespace Qt::StringLiterals;

namespace commissioning_test {

const QString winkhaus = u"winkhaus-activpilot-concept-v1"_s;
const QString securityKey = u"winkhaus_turn_tilt_security_package_family"_s;
const QString wk2 = u"winkhaus_turn_tilt_central_handle_security_wk2_rc2_d15"_s;

// Leaves the other parts of Commissioning at their defaults, so the body depends on the onboarding
// values alone.
QJsonObject bodyOf(const QString& systemCode, const QJsonObject& onboarding)
{
    return makerOf(systemCode).body({.onboarding = onboarding});
}

// What a maker's rows read as, by their keys.
QHash<QString, OnboardingRow> rowsOfMaker(const QString& systemCode, const Commissioning& commissioning)
{
    QHash<QString, OnboardingRow> rows;
    for (const OnboardingSection& section : makerOf(systemCode).sections(commissioning))
        for (const OnboardingRow& row : section.rows)
            rows.insert(row.key, row);
    return rows;
}

// Each choice is applied to the result of the one before, so their order matters. The parameter is
// a copy, and the caller's value stays as it was for the next check.
Commissioning decided(
    const QString& systemCode, Commissioning commissioning, std::initializer_list<std::pair<QString, QString>> choices)
{
    for (const auto& [key, value] : choices)
        commissioning = makerOf(systemCode).decided(commissioning, key, value);
    return commissioning;
}

TEST(WinkhausMaker, aValueOfAnotherMakerReadsAsTheUsualOne)
{
    const QString passiveKey = u"winkhaus_shtulp_passive_package_family"_s;
    const Commissioning commissioning{
        .onboarding = {{securityKey, wk2}, {passiveKey, u"shtulp_passive_two_espagnolette_kyo"_s}}};
    // The security value is one Winkhaus knows and is kept, while the passive one is replaced by
    // the usual value. One wrong value does not reset the others.
    const auto rows = rowsOfMaker(winkhaus, commissioning);
    EXPECT_EQ(rows[securityKey].value, wk2);
    EXPECT_EQ(rows[passiveKey].value, u"shtulp_passive_drive_kyo"_s);
    EXPECT_EQ(makerOf(winkhaus).body(commissioning).size(), 4); // everything goes out, chosen or not
}

TEST(AccadoMaker, readsWhatIsMissingOrWrongAsItsUsualValues)
{
    const QJsonObject usual = bodyOf(u"accado-v1"_s, {});
    // Modes are trimmed and put in capitals, so "kys", " KYO " and 7 read as KYS and KYO. A number
    // may come as text: " 9 " gives 9, but "9 мм" falls back to 13. A negative -5 falls back to
    // 700, while "0" is a value and stays.
    const struct {
        QString key;
        QJsonValue sent, read;
    } cases[] = {
        {u"handle_modes_enabled"_s, QJsonArray{u"kys"_s, u" KYO "_s, 7}, QJsonArray{u"KYS"_s, u"KYO"_s}},
        {u"handle_modes_enabled"_s, QJsonArray{u"left"_s}, QJsonArray{u"KYO"_s}},
        {u"default_handle_mode"_s, u"KYS"_s, u"KYO"_s}, // it is not enabled
        {u"upper_sash_hinge_axis_mm"_s, 9, 9},
        {u"upper_sash_hinge_axis_mm"_s, u" 9 "_s, 9},
        {u"upper_sash_hinge_axis_mm"_s, u"9 мм"_s, 13},
        {u"turn_corner_extension_min_klg_mm"_s, -5, 700},
        {u"turn_corner_extension_min_klg_mm"_s, u"0"_s, 0},
        {u"shtulp_passive_package_family"_s, u"shtulp_passive_two_espagnolette_kys"_s,
            u"shtulp_passive_two_espagnolette_kys"_s},
        {u"hinge_cover_finishes"_s,
            QJsonObject{{u"golden_oak"_s, QJsonArray{u"gold"_s, u"pink"_s}}, {u"oak"_s, QJsonArray{u"bronze"_s}}},
            QJsonObject{{u"none"_s, QJsonArray{u"white"_s}}, {u"white"_s, QJsonArray{u"white"_s}},
                {u"anthracite"_s, QJsonArray{u"champagne"_s}}, {u"golden_oak"_s, QJsonArray{u"gold"_s, u"pink"_s}},
                {u"mahogany"_s, QJsonArray{u"dark_brown"_s}}, {u"oak"_s, QJsonArray{u"bronze"_s}}}},
    };
    // The whole body is compared, so a bad value may change its own key only. Finishes are merged
    // key by key: golden_oak and oak keep what was sent, and the keys not sent get their usual
    // finish.
    for (const auto& [key, sent, read] : cases) {
        QJsonObject expected = usual;
        expected.insert(key, read);
        EXPECT_EQ(bodyOf(u"accado-v1"_s, {{key, sent}}), expected) << key.toStdString();
    }
}

TEST(AccadoMaker, thereIsAlwaysAHandleMode)
{
    const QString modes = u"handle_modes_enabled"_s, byDefault = u"default_handle_mode"_s;
    const Commissioning both{.onboarding = {{modes, QJsonArray{u"KYO"_s, u"KYS"_s}}}};
    // An empty value switches a mode off. With KYO gone the default cannot stay KYO, so it moves
    // to KYS.
    const Commissioning one = decided(u"accado-v1"_s, both, {{u"KYO"_s, {}}});
    EXPECT_EQ(accadoMaker.body(one)[modes], QJsonArray{u"KYS"_s});
    EXPECT_EQ(accadoMaker.body(one)[byDefault], u"KYS"_s);
    // KYS is the last mode left, so switching it off has no effect.
    EXPECT_EQ(accadoMaker.body(decided(u"accado-v1"_s, one, {{u"KYS"_s, {}}}))[modes], QJsonArray{u"KYS"_s});
    const Commissioning again = decided(u"accado-v1"_s, one, {{u"KYO"_s, u"true"_s}});
    // A mode switched on again goes to the end of the list. The extra parentheses keep the macro
    // from splitting the braces at the comma.
    EXPECT_EQ(accadoMaker.body(again)[modes], (QJsonArray{u"KYS"_s, u"KYO"_s}));
}

TEST(AccadoMaker, aFinishIsMainOrSecondButNotBoth)
{
    QJsonArray stored{u"gold"_s, u"bronze"_s};
    // Takes the stored list by reference, so the changes to it further down are the starting point
    // of the later calls. Each call starts from that list again, not from the result of the call
    // before.
    const auto finishes = [&stored](std::initializer_list<std::pair<QString, QString>> choices) {
        const Commissioning start{.onboarding = {{u"hinge_cover_finishes"_s, QJsonObject{{u"white"_s, stored}}}}};
        return accadoMaker.body(decided(u"accado-v1"_s, start, choices))["hinge_cover_finishes"_L1]["white"_L1];
    };
    EXPECT_EQ(finishes({{u"main_finish:white"_s, u"silver"_s}}), (QJsonArray{u"silver"_s, u"bronze"_s}));
    // Bronze was the second finish; as the main one it leaves the second place, and nothing takes
    // that over.
    EXPECT_EQ(finishes({{u"main_finish:white"_s, u"bronze"_s}}), QJsonArray{u"bronze"_s});
    EXPECT_EQ(finishes({{u"second_finish:white"_s, {}}}), QJsonArray{u"gold"_s});
    stored.append(u"silver"_s); // no field shows a third one
    EXPECT_EQ(finishes({{u"main_finish:white"_s, u"white"_s}}), (QJsonArray{u"white"_s, u"bronze"_s, u"silver"_s}));
    // Silver moves from the hidden third place to the first and is not repeated there; bronze
    // stays second.
    EXPECT_EQ(finishes({{u"main_finish:white"_s, u"silver"_s}}), (QJsonArray{u"silver"_s, u"bronze"_s}));
    // From gold, bronze, silver the new main finish takes bronze out of second place. Silver would
    // then slide up into the visible field, so it is dropped.
    EXPECT_EQ(finishes({{u"main_finish:white"_s, u"bronze"_s}}), QJsonArray{u"bronze"_s})
        << "nobody chose a second one";
    EXPECT_EQ(finishes({{u"second_finish:white"_s, {}}}), QJsonArray{u"gold"_s}) << "there is to be one only";
    // A finish this client does not know must survive a change to the main one, or saving here
    // would erase it.
    stored = {u"gold"_s, u"known to a newer client"_s};
    EXPECT_EQ(finishes({{u"main_finish:white"_s, u"silver"_s}}), (QJsonArray{u"silver"_s, stored[1]}));
}

TEST(OnboardingValues, numbersComeAsTextsWithAPoint)
{
    EXPECT_EQ(numFromNumberOrText(u" 9.5 "_s), 9.5);
    EXPECT_EQ(numFromNumberOrText(u"9,5"_s), std::nullopt);
    EXPECT_EQ(numFromNumberOrText({}), std::nullopt);
}

// The order of the members matters: they are destroyed from the last to the first, so the pending
// answer and the window go before the services they work with.
class CommissioningDialogTest : public testing::Test {
protected:
    // As the list of the production's systems does.
    void open(const QString& systemCode)
    {
        // The code must be that of a system in the demo data, since the iterator is dereferenced
        // as it is.
        const QList<QJsonObject>& entries = service.data<DemoCatalogs>().hardwareSystems;
        const auto entry = std::ranges::find_if(entries, [&](const QJsonObject& one) {
            return textOf(objectOf(one, u"hardware_system"), u"system_code") == systemCode;
        });
        // Replaces the task of an earlier dialog, so a test that opens a second one checks
        // finished() first.
        answer = showCommissioningDialog(*page, member, demoMainProduction, *entry);
    }
    // Queued answers and recorded requests are matched by this path, for example one ending in
    // hardware-accado-v1/onboarding for accado-v1.
    QString path(const QString& systemCode)
    {
        return u"/api/productions/%1/hardware-systems/hardware-%2/onboarding"_s.arg(demoMainProduction, systemCode);
    }
    // The field is found by its key and the option by the text the member reads.
    void choose(const QString& field, const QString& option)
    {
        click(window, field);
        click(window, option);
    }

    // A failed assertion leaves only this helper and the test runs on, so its callers check for
    // the notice of the upload next.
    void uploadPriceList()
    {
        QFile file(folder.filePath(u"Прайс.csv"_s));
        ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write("Артикул;Цена\nR-CT;30\n"));
        // Closing writes the buffered text to the disk before the dialog reads the file.
        file.close();
        click(window, u"Выбрать прайс"_s);
        answerFileDialog(file.fileName());
    }

    const QTemporaryDir folder;
    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    QWidget* page = new QWidget;
    TestWindow window{page};
    std::optional<Task<bool>> answer;
};

TEST_F(CommissioningDialogTest, goesFromTheFirstDecisionToAReadyStatus)
{
    open(winkhaus);
    ASSERT_TRUE(shows(window, u"Прайс поставщика и рабочий ассортимент Winkhaus activPilot."_s));
    click(window, u"Далее"_s);
    ASSERT_TRUE(shows(window, u"Базовый штульп · нужна настройка"_s));
    click(window, u"Далее"_s);
    choose(securityKey, u"WK2/RC2 — вариационная высота ручки"_s);
    click(window, u"Сохранить Winkhaus"_s);
    ASSERT_TRUE(shows(window, u"Ввод Winkhaus activPilot сохранён"_s));
    EXPECT_TRUE(finished(*answer));
    // The second dialog starts from what the service has stored, so the status "готово" proves the
    // save and not just the state of the first dialog.
    open(winkhaus);
    ASSERT_TRUE(shows(window, u"2. Готовность"_s));
    click(window, u"2. Готовность"_s);
    EXPECT_TRUE(shows(window, u"Базовый штульп · готово"_s));
}

TEST_F(CommissioningDialogTest, theConstructorOffersWhatWasDecided)
{
    open(u"accado-v1"_s);
    ASSERT_TRUE(shows(window, u"2. Схемы створок"_s));
    click(window, u"2. Схемы створок"_s);
    // Both modes are on at this point, so the press switches KYO off and leaves KYS.
    click(window, u"KYO: ручка по центру"_s);
    click(window, u"4. Отделка"_s);
    click(window, u"Сохранить ACCADO"_s);
    ASSERT_TRUE(finished(*answer));
    // Reads the settings as the constructor does, not the onboarding object, so the test covers
    // the way from one to the other.
    const HandleModeSettings offered = parseHandleModeSettings(service.data<DemoCatalogs>().settings);
    EXPECT_EQ(offered.allowedModes, QList{HardwareHandleMode::kys});
}

TEST_F(CommissioningDialogTest, aNewPriceListKeepsWhatWasChosen)
{
    open(winkhaus);
    ASSERT_TRUE(shows(window, u"3. Схемы створок"_s));
    click(window, u"3. Схемы створок"_s);
    choose(securityKey, u"WK2/RC2 — вариационная высота ручки"_s);
    auto* priceList = window.findChild<PriceListPanel*>();
    // This answer has fewer sections, which is why the third one becomes the second below. Its
    // "unknown" must not replace the choice that is not saved yet.
    service.answer("GET", path(winkhaus), 200, QJsonObject{{securityKey, u"unknown"_s}}); // without branches
    // Stands in for a real upload: the signal alone makes the dialog read the onboarding again.
    emit priceList->changed();
    ASSERT_TRUE(shows(window, u"2. Схемы створок"_s));
    EXPECT_TRUE(shows(window, u"WK2/RC2 — вариационная высота ручки"_s));

    // A refresh that fails must leave the choice in place and the save button usable; the PUT
    // below still carries wk2.
    service.answer("GET", path(winkhaus), 503, QJsonObject{{u"detail"_s, u"Каталог обновляется"_s}});
    emit priceList->changed();
    ASSERT_TRUE(shows(window, u"Не удалось обновить настройки Winkhaus activPilot: Каталог обновляется"_s));
    click(window, u"Сохранить Winkhaus"_s);
    ASSERT_TRUE(finished(*answer));
    EXPECT_EQ(service.requests("PUT", path(winkhaus)).constLast().json()[securityKey], wk2);
}

TEST_F(CommissioningDialogTest, aRefusedAndALostSaveKeepEverything)
{
    open(winkhaus);
    ASSERT_TRUE(shows(window, u"3. Схемы створок"_s));
    click(window, u"3. Схемы створок"_s);
    choose(securityKey, u"WK2/RC2 — вариационная высота ручки"_s);
    // A refusal shows the server's own words, while the broken connection below gets a text of the
    // client. The choice has to survive both.
    service.answer("PUT", path(winkhaus), 409, QJsonObject{{u"detail"_s, u"Прайс сейчас проверяется"_s}});
    click(window, u"Сохранить Winkhaus"_s);
    ASSERT_TRUE(shows(window, u"Прайс сейчас проверяется"_s));
    service.breakOff("PUT", path(winkhaus));
    click(window, u"Сохранить Winkhaus"_s);
    ASSERT_TRUE(shows(window, u"Не удалось сохранить Winkhaus activPilot: нет соединения с сервером"_s));
    // The fields are locked during a save, so wait until they can be used again before going on.
    ASSERT_TRUE(waitFor([&] { return findShown(window, securityKey)->isEnabled(); }));
    EXPECT_TRUE(shows(window, u"WK2/RC2 — вариационная высота ручки"_s));
    press(window, Qt::Key_Escape); // the notice of the failure
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
    // Escape answers the question with staying: the question goes and the dialog remains.
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(hides(window, u"Закрыть без сохранения?"_s));
    click(window, u"Закрыть"_s); // asks, too
    ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
    // Tab leaves the button that has the focus at first, and Return presses the next one, which
    // closes the dialog.
    press(window, Qt::Key_Tab);
    press(window, Qt::Key_Return);
    EXPECT_TRUE(finished(*answer)); // the server may have saved it
}

TEST_F(CommissioningDialogTest, aDoubleClickSavesNothingUnseen)
{
    open(winkhaus);
    ASSERT_TRUE(shows(window, u"2. Готовность"_s));
    click(window, u"2. Готовность"_s);
    // Only one section follows this one, so a single press already brings up the save button.
    const QWidget* next = findShown(window, u"Далее"_s);
    // Sent to the window and not to the button, so the second press lands on whatever is at that
    // point by then, as with a real mouse.
    QTest::mouseDClick(window.windowHandle(), Qt::LeftButton, {}, next->mapTo(next->window(), next->rect().center()));
    ASSERT_TRUE(shows(window, u"Сохранить Winkhaus"_s));
    // That nothing is sent cannot be waited for, so an unwanted save gets a short time to show
    // itself.
    QTest::qWait(50);
    EXPECT_TRUE(service.requests("PUT", path(winkhaus)).isEmpty());
}

TEST_F(CommissioningDialogTest, aColleaguesDecisionsAreNotWrittenOverUnseen)
{
    const QString tiltFirstKey = u"winkhaus_turn_tilt_tilt_first_package_family"_s;
    const QString central = u"winkhaus_turn_tilt_central_handle_tilt_first_d15"_s;
    const QString fixedWk2 = u"winkhaus_turn_tilt_fixed_handle_security_wk2_rc2_d15"_s;
    open(winkhaus);
    ASSERT_TRUE(shows(window, u"3. Схемы створок"_s));
    click(window, u"3. Схемы створок"_s);
    choose(securityKey, u"WK2/RC2 — вариационная высота ручки"_s);
    // Changed behind the open dialog: the security scheme now differs from the member's choice,
    // while the tilt-first one was not touched here.
    service.data<DemoCatalogs>().decidedHardware[demoMainProduction + u"|hardware-"_s + winkhaus] = {
        {tiltFirstKey, central}, {securityKey, fixedWk2}};
    click(window, u"Сохранить Winkhaus"_s);
    ASSERT_TRUE(shows(window,
        u"Не удалось сохранить Winkhaus activPilot: в другом окне или другим сотрудником уже сохранено другое: "
        u"Противовзломная "
        "поворотно-откидная схема: WK2/RC2 — фиксированная высота ручки, у вас WK2/RC2 — вариационная высота ручки. Чтобы оставить своё, сохраните ещё раз."_s));
    // The first press only tells of the conflict and sends nothing. The second one counts as
    // consent.
    EXPECT_TRUE(service.requests("PUT", path(winkhaus)).isEmpty());
    click(window, u"Сохранить Winkhaus"_s);
    ASSERT_TRUE(finished(*answer));
    const QJsonObject saved = service.requests("PUT", path(winkhaus)).constLast().json();
    // The member's choice wins where both decided; where only the colleague did, the colleague's
    // value goes out again and is not reset.
    EXPECT_EQ(saved[securityKey], wk2);
    EXPECT_EQ(saved[tiltFirstKey], central);
}

TEST_F(CommissioningDialogTest, aFailedLoadCanBeRepeatedAndClosed)
{
    // Answers are used in the order they were queued: the first for opening, the second for
    // "Повторить".
    service.answer("GET", path(u"accado-v1"_s), 503, QJsonObject{{u"detail"_s, u"Каталог обновляется"_s}});
    service.answer("GET", path(u"accado-v1"_s), 503, QJsonObject{{u"detail"_s, u"Ещё минуту"_s}});
    open(u"accado-v1"_s);
    ASSERT_TRUE(shows(window, u"Onboarding ACCADO пока недоступен: Каталог обновляется"_s));
    click(window, u"Повторить"_s);
    ASSERT_TRUE(shows(window, u"Onboarding ACCADO пока недоступен: Ещё минуту"_s));
    press(window, Qt::Key_Escape);
    // finished() gives the result of the task, so false means that the dialog has closed and
    // nothing was saved.
    EXPECT_FALSE(finished(*answer));
}

TEST_F(CommissioningDialogTest, anEmptiedNumberShowsWhatStillCounts)
{
    const QString field = u"turn_corner_extension_min_klg_mm"_s;
    open(u"accado-v1"_s);
    ASSERT_TRUE(shows(window, u"3. Петли и узлы"_s));
    click(window, u"3. Петли и узлы"_s);
    type(window, field, u"650"_s);
    type(window, field, {});
    // The pointer is kept over the next steps, so it also matters that typing does not replace the
    // field by a new one.
    const auto* number = static_cast<const TextField*>(findShown(window, field));
    // An emptied field is not filled again while it has the focus, or nobody could clear it to
    // type another number.
    EXPECT_EQ(number->text(), QString());
    press(window, Qt::Key_Tab);
    // Leaving the field brings back 650, the last number typed, and not the usual 700.
    EXPECT_EQ(number->text(), u"650"_s);
}

TEST_F(CommissioningDialogTest, aPressOnAnArticleChoosesItForItsSlot)
{
    const QString roto = u"roto-nx-pvc-v1"_s;
    open(roto);
    ASSERT_TRUE(shows(window, u"4. Приводы"_s));
    click(window, u"4. Приводы"_s);
    ASSERT_TRUE(shows(window, u"R-DTTK-900 · выбран"_s));
    // A slot holds one article: pressing another moves the mark "выбран" to it.
    click(window, u"R-DTTK-1200"_s);
    ASSERT_TRUE(shows(window, u"R-DTTK-1200 · выбран"_s));
    // Five presses lead from section 4 to section 9, the last one, where the save button is.
    for (int section = 5; section <= 9; ++section)
        click(window, u"Далее"_s);
    click(window, u"Сохранить Roto"_s);
    ASSERT_TRUE(finished(*answer));
    open(roto);
    ASSERT_TRUE(shows(window, u"2. Готовность"_s));
    click(window, u"2. Готовность"_s);
    EXPECT_TRUE(shows(window, u"Базовая поворотно-откидная створка · готово"_s));
    click(window, u"4. Приводы"_s);
    EXPECT_TRUE(shows(window, u"R-DTTK-1200 · выбран"_s));
}

TEST_F(CommissioningDialogTest, aPriceListNobodyHasConfirmedIsNotLostUnnoticed)
{
    open(u"roto-nx-pvc-v1"_s);
    uploadPriceList();
    ASSERT_TRUE(shows(window, u"Прайс загружен и ожидает проверки"_s));
    // No field was changed, so the unconfirmed price list alone is enough for the question.
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
    click(window, u"Вернуться"_s);
    // Goes on until the save button appears, so the number of sections does not matter; the limit
    // of ten keeps a missing button from hanging the test.
    for (int i = 0; i < 10 && !findShown(window, u"Сохранить Roto"_s); ++i)
        click(window, u"Далее"_s);
    click(window, u"Сохранить Roto"_s);
    // Saving asks as well, and only the explicit "Сохранить без прайса" finishes with the list
    // left out.
    ASSERT_TRUE(shows(window, u"Прайс не подтверждён"_s));
    click(window, u"Сохранить без прайса"_s);
    EXPECT_TRUE(finished(*answer));
}

// What a colleague has decided is read first, and the dialog does that.
TEST_F(CommissioningDialogTest, leavingALongSaveAsksUntilTheChoicesAreOnTheirWay)
{
    open(winkhaus);
    ASSERT_TRUE(shows(window, u"3. Схемы створок"_s));
    click(window, u"3. Схемы створок"_s);
    choose(securityKey, u"WK2/RC2 — вариационная высота ручки"_s);
    auto* dialog = window.findChild<Dialog*>();
    // The dialog may be closed during a request only after this time; a short one keeps the test
    // quick.
    dialog->patience = std::chrono::milliseconds(50);
    // Both requests are held, so the test can stop the save first in its reading and then in its
    // writing.
    const auto reading = service.hold("GET", path(winkhaus)), writing = service.hold("PUT", path(winkhaus));
    click(window, u"Сохранить Winkhaus"_s);
    ASSERT_TRUE(waitFor([&] { return reading->hasArrived() && dialog->mayClose(); }));
    // The PUT has not gone out yet, so leaving now would lose the choices and the dialog has to
    // ask.
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(hides(window, u"Закрыть без сохранения?"_s));
    reading->letGo();
    ASSERT_TRUE(waitFor([&] { return writing->hasArrived(); }));
    // Now the choices are on their way: Escape closes without a question, and the result is true
    // as after a save.
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(finished(*answer));
}

TEST_F(CommissioningDialogTest, leavingALongUploadAsksBeforeTheChoicesAreLost)
{
    open(u"roto-nx-pvc-v1"_s);
    click(window, u"4. Приводы"_s);
    click(window, u"R-DTTK-1200"_s);
    ASSERT_TRUE(shows(window, u"R-DTTK-1200 · выбран"_s));
    click(window, u"1. Прайс"_s);
    auto* dialog = window.findChild<Dialog*>();
    dialog->patience = std::chrono::milliseconds(50);
    // Must be set before the upload starts, or the request would be answered at once.
    const auto upload = service.hold("POST", u"/api/finance/hardware-price-imports/upload"_s);
    uploadPriceList();
    ASSERT_TRUE(waitFor([&] { return upload->hasArrived() && dialog->mayClose(); }));
    // The file dialog had the focus, and a key press needs a widget that has it.
    window.activateWindow();
    ASSERT_TRUE(waitFor([] { return QApplication::focusWidget(); }));
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
}

} // namespace commissioning_test
