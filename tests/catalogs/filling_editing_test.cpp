/*
 * Drives the dialogs for adding and changing a filling as a user would, by typing and clicking in
 * a window, against a demo service whose data the tests read and change directly. The fixture
 * starts the dialogs as a task and keeps it in saving; a test works the window, then takes the
 * task's result, which is true when the list behind should be read again. Failures, held answers
 * and broken connections are arranged before the click that sends the request. What was saved is
 * checked in the last request body or in the demo's own catalog. The later tests call the form,
 * thickness and ordering functions directly, with no window.
 */
#include "catalogs/fillings/filling_editing.h"
#include "catalogs/fillings/filling_form.h"
#include "catalogs/fillings/filling_type_dialog.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

static const QString fillingsPath = u"/api/glass-types/"_s;
static const QString typesPath = u"/api/glass-types/filling-types"_s;

class FillingEditing : public testing::Test {
protected:
    // Starts the dialogs without waiting for them. An id that no filling has, such as the empty
    // default, becomes an empty record, which means a new filling; a known id opens that filling's
    // editor at once, with no choice of type before it.
    Task<bool> edit(const QString& fillingId = {})
    {
        const QJsonObject* filling = withId(catalogs().fillings, fillingId);
        // The conditional yields a copy of the record, so a test may change the demo's filling
        // afterwards without touching what the editor was opened with.
        return saveFillingFromDialog(*page, member.api,
            {demoMainProduction, catalogs().fillings, demoFillingTypes(), demoFillingColors()},
            filling ? *filling : QJsonObject());
    }
    // Goes past the choice of type and returns once the editor stands there. It overwrites saving,
    // so an earlier task has to be finished first.
    void openNew(const QString& type)
    {
        saving = edit();
        click(window, type);
        ASSERT_TRUE(shows(window, u"Новое заполнение"_s));
    }
    // The blanks around the formula are meant: they have to be harmless to the save.
    void typeGlassUnit()
    {
        openNew(u"Стеклопакет"_s);
        type(window, u"Формула"_s, u" 4-16Ar-4И "_s);
        type(window, u"Толщина, мм"_s, u"24"_s);
    }
    DemoCatalogs& catalogs() { return service.data<DemoCatalogs>(); }
    // Gives the body of the latest request of that kind, so refused or repeated attempts before it
    // don't count. At least one must have been sent, because constLast needs a list that isn't
    // empty.
    QJsonObject sent(const QByteArray& method, const QString& path)
    {
        return service.requests(method, path).constLast().json();
    }

    // The order of the fields matters: member is built on service and window on page. The task
    // comes last and is therefore destroyed first, while the window and the services it works with
    // still exist.
    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    QWidget* page = new QWidget;
    TestWindow window{page};
    std::optional<Task<bool>> saving;
};

TEST_F(FillingEditing, makesAGlassUnitWhoseFormulaIsRead)
{
    openNew(u"Стеклопакет"_s);
    click(window, u"Заполнить автоматически"_s);
    ASSERT_TRUE(shows(window, u"Введите формулу, чтобы заполнить характеристики автоматически."_s));
    type(window, u"Формула"_s, u"4-16Ar-4И"_s);
    // The prepared answer serves one request. The first click meets the 502, and the next one gets
    // through to the demo's own suggestion.
    service.answer("POST", fillingsPath + u"suggest-features"_s, 502, QJsonObject());
    click(window, u"Заполнить автоматически"_s);
    ASSERT_TRUE(shows(window, u"Не удалось заполнить характеристики автоматически: ошибка сервера (502)"_s));
    click(window, u"Заполнить автоматически"_s);
    ASSERT_TRUE(shows(window, u"Характеристики и толщина заполнены по формуле."_s));
    type(window, u"Добавить характеристику"_s, u"  Тёплая   рамка "_s);
    press(window, Qt::Key_Return); // adds it and does not save
    // Three letters are typed and the offered characteristic is clicked: the click completes the
    // text instead of adding "обы" as well. The second click takes the characteristic off again,
    // so neither is in the expected tags.
    type(window, u"Добавить характеристику"_s, u"обы"_s);
    click(window, u"Обычный"_s); // that was meant
    click(window, u"Обычный"_s);
    type(window, u"Добавить характеристику"_s, u"для бассейна"_s);
    click(window, u"Триплекс"_s); // is another one
    click(window, u"Сохранить"_s); // takes both along
    ASSERT_TRUE(finished(*saving));
    EXPECT_TRUE(shows(window, u"Заполнение добавлено"_s));
    // The whole body is compared, so a field too many fails as well. The thickness comes from the
    // formula, 4 + 16 + 4 = 24, and the energy flag follows the suggested tag. "Тёплая рамка" has
    // lost its extra blanks, and "для бассейна" stands last because it was still in the input when
    // saving began.
    const QJsonObject expected{{u"production_id"_s, demoMainProduction}, {u"filling_type_id"_s, u"glass-unit"_s},
        {u"formula"_s, u"4-16Ar-4И"_s}, {u"thickness_mm"_s, 24}, {u"filling_color_mode"_s, u"none"_s},
        {u"filling_color_id"_s, QJsonValue()},
        {u"feature_tags"_s,
            QJsonArray{u"Энергосберегающий"_s, u"Аргон"_s, u"Тёплая рамка"_s, u"Триплекс"_s, u"для бассейна"_s}},
        {u"is_energy_saving"_s, true}, {u"is_multifunctional"_s, false}, {u"is_tinted"_s, false},
        {u"notes"_s, QJsonValue()}};
    EXPECT_EQ(sent("POST", fillingsPath), expected);
}

TEST_F(FillingEditing, theFormulaIsReadThatStandsThereWhenTheAnswerComes)
{
    openNew(u"Стеклопакет"_s);
    type(window, u"Формула"_s, u"4-16Ar-4И"_s);
    // Keeps the suggestion under way, so that the formula can change between the question and its
    // answer.
    const auto answer = service.hold("POST", fillingsPath + u"suggest-features"_s);
    click(window, u"Заполнить автоматически"_s);
    ASSERT_TRUE(waitFor([&] { return answer->hasArrived(); }));
    // The question was asked with a formula of 4 + 16 + 4 = 24 mm, but by the time of the answer
    // the field holds 4 + 10 + 4 + 10 + 4 = 32 mm. The 32 in the saved body shows that the later
    // formula was the one applied.
    type(window, u"Формула"_s, u"4-10-4-10-4"_s);
    answer->letGo();
    ASSERT_TRUE(shows(window, u"Характеристики и толщина заполнены по формуле."_s));
    // Any further change of the formula makes the notice untrue, so it has to go; the thickness
    // already filled in stays.
    type(window, u"Формула"_s, u"4-10-4-10-4М1"_s);
    EXPECT_TRUE(hides(window, u"Характеристики и толщина заполнены по формуле."_s));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(finished(*saving));
    EXPECT_EQ(sent("POST", fillingsPath)["thickness_mm"_L1], 32);
}

TEST_F(FillingEditing, theKeyboardIsEnough)
{
    saving = edit();
    ASSERT_TRUE(shows(window, u"Стеклопакет"_s));
    // One step down from the first type, the glass unit, leads to single glass, which the saved
    // type id confirms.
    press(window, Qt::Key_Down);
    press(window, Qt::Key_Return);
    ASSERT_TRUE(shows(window, u"Новое заполнение"_s));
    // typeKeys names no field, so the text lands where the focus is. The test therefore also
    // proves that the editor opens with the focus in its first field.
    typeKeys(window, u"6М1"_s);
    press(window, Qt::Key_Return);
    ASSERT_TRUE(shows(window, u"Укажите толщину больше 0"_s));
    typeKeys(window, u"6"_s); // the focus has gone there
    press(window, Qt::Key_Return);
    ASSERT_TRUE(finished(*saving));
    EXPECT_EQ(sent("POST", fillingsPath)["filling_type_id"_L1], u"single-glass"_s);
}

TEST_F(FillingEditing, aPanelNeedsItsColour)
{
    openNew(u"Сэндвич-панель"_s);
    type(window, u"Название"_s, u"Панель под дерево"_s);
    // A decimal comma is understood as a fraction and refused with its own message, not taken for
    // a missing number.
    type(window, u"Толщина, мм"_s, u"4,5"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Укажите толщину целым числом"_s));
    type(window, u"Толщина, мм"_s, u"24"_s);
    // Opens the choice of colour mode by its present value. Once a mode with a colour is chosen,
    // saving is refused until the colour itself is picked.
    click(window, u"Без цвета"_s);
    click(window, u"Односторонний"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Выберите цвет заполнения"_s));
    click(window, u"Выберите цвет"_s);
    click(window, u"Антрацит"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(finished(*saving));
    const QJsonObject panel = sent("POST", fillingsPath);
    EXPECT_EQ(panel["filling_color_mode"_L1], u"one_sided"_s);
    EXPECT_EQ(panel["filling_color_id"_L1], u"color-anthracite"_s);
    EXPECT_EQ(panel["feature_tags"_L1], QJsonArray());
}

TEST_F(FillingEditing, aRefusalStandsInTheEditorWithAllThatWasTyped)
{
    // Refuses the first save only. The second click sends the same typed formula without retyping,
    // which works because the editor stayed open with its contents.
    service.answer("PUT", fillingsPath + u"glass-32"_s, 422, QJsonObject{{u"detail"_s, u"Такая формула уже есть"_s}});
    saving = edit(u"glass-32"_s);
    type(window, u"Формула"_s, u"4-24-4"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Не удалось сохранить заполнение: Такая формула уже есть"_s));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(finished(*saving));
    EXPECT_EQ(textOf(*withId(catalogs().fillings, u"glass-32"_s), u"formula"), u"4-24-4"_s);
}

TEST_F(FillingEditing, aColleaguesCharacteristicsStayWithTheirFlags)
{
    saving = edit(u"glass-32"_s);
    type(window, u"Формула"_s, u"4-24-4"_s);
    // Plays a colleague who saves after this editor was opened. Since the user touched the formula
    // alone, the save must carry the tags the server has now and set is_tinted to match them, or
    // the colleague's work would be overwritten.
    withId(catalogs().fillings, u"glass-32"_s)->insert("feature_tags"_L1, QJsonArray{u"Тонированный"_s});
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(finished(*saving));
    const QJsonObject stored = sent("PUT", fillingsPath + u"glass-32"_s);
    EXPECT_EQ(stored["formula"_L1], u"4-24-4"_s);
    EXPECT_EQ(stored["feature_tags"_L1], QJsonArray{u"Тонированный"_s});
    EXPECT_TRUE(isTrue(stored, u"is_tinted"));
}

TEST_F(FillingEditing, aLostAnswerMakesNoSecondFilling)
{
    const qsizetype before = catalogs().fillings.size();
    typeGlassUnit();
    // With a broken connection the server still does its work and only the answer is lost, so a
    // filling exists that the client hasn't heard of.
    service.breakOff("POST", fillingsPath);
    service.breakOff("GET", fillingsPath); // nor can the client look
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Не удалось сохранить заполнение: нет соединения с сервером"_s));
    type(window, u"Формула"_s, u"4-16Ar-4МФ"_s); // what was made unheard becomes this
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(finished(*saving));
    // One more, not two: the second save changed the filling that the first had made, which is why
    // the last record has the new formula.
    EXPECT_EQ(catalogs().fillings.size(), before + 1);
    EXPECT_EQ(textOf(catalogs().fillings.constLast(), u"formula"), u"4-16Ar-4МФ"_s);
}

TEST_F(FillingEditing, theListWaitsForASlowServerAlthoughTheEditorWasClosed)
{
    typeGlassUnit();
    // Shortens the time after which the dialog lets itself be closed during a save, so the test
    // needn't wait for the usual one.
    window.findChild<Dialog*>()->patience = std::chrono::milliseconds(50);
    const auto answer = service.hold("POST", fillingsPath);
    click(window, u"Сохранить"_s);
    // Both conditions are needed: the request must be on the server before the editor closes, and
    // the dialog must have run out of patience.
    ASSERT_TRUE(waitFor([&] { return answer->hasArrived() && window.findChild<Dialog*>()->mayClose(); }));
    click(window, u"Закрыть"_s);
    ASSERT_TRUE(hides(window, u"Новое заполнение"_s));
    // Closing the editor doesn't end the task. It ends with true once the answer comes, so the
    // list is still read again for the filling that was made.
    EXPECT_FALSE(saving->isReady());
    answer->letGo();
    EXPECT_TRUE(finished(*saving));
}

TEST_F(FillingEditing, makesATypeOnceAndTellsThatItIsThere)
{
    const qsizetype before = catalogs().fillingTypes.size();
    saving = edit();
    service.answer("POST", typesPath, 200, QJsonObject()); // no type, whatever the status says
    type(window, u"Свой тип заполнения"_s, u" МДФ "_s);
    press(window, Qt::Key_Return);
    ASSERT_TRUE(shows(window, u"Не удалось создать тип заполнения"_s));
    // This time the type is made and the answer lost. The editor must open all the same, with one
    // type more in the catalog and not two.
    service.breakOff("POST", typesPath);
    click(window, u"Добавить тип"_s);
    ASSERT_TRUE(shows(window, u"Название"_s)); // the editor of a filling with a type of its own
    EXPECT_EQ(catalogs().fillingTypes.size(), before + 1);
    // The code is built from the trimmed name in Latin letters: " МДФ " gives custom_mdf.
    EXPECT_EQ(textOf(catalogs().fillingTypes.constLast(), u"system_code"), u"custom_mdf"_s);
    click(window, u"Отмена"_s);
    EXPECT_TRUE(finished(*saving)); // the list of types wants to be read again
}

TEST_F(FillingEditing, cancellingChangesNothing)
{
    // Clears what was recorded so far, so that the zero at the end counts the two cancelled
    // dialogs alone: one left at the choice of type, one in the editor.
    service.forgetRequests();
    saving = edit();
    click(window, u"Отмена"_s);
    EXPECT_FALSE(finished(*saving));
    openNew(u"Стеклопакет"_s);
    click(window, u"Отмена"_s);
    EXPECT_FALSE(finished(*saving));
    EXPECT_EQ(service.requests().size(), 0);
}

// A tag list that is empty gives way to the old flags, so is_tinted alone yields a tag. A missing
// or empty system code counts as a glass unit, while a custom code doesn't.
TEST(FillingForm, readsARecordAndItsType)
{
    const QJsonObject tinted{{u"feature_tags"_s, QJsonArray()}, {u"is_tinted"_s, true}};
    EXPECT_EQ(initFillingEditorFields(tinted, {}).tags, QStringList{u"Тонированный"_s});
    EXPECT_TRUE(initFillingEditorFields({}, {{u"id"_s, u"a"_s}}).isGlassUnit());
    EXPECT_FALSE(initFillingEditorFields({}, {{u"system_code"_s, u"custom_mdf"_s}}).isGlassUnit());
    EXPECT_TRUE(initFillingEditorFields({{u"filling_type_system_code"_s, u""_s}}, {}).isGlassUnit()); // as in the list
}

// What fits is decided when the record is made, from the type code at that moment. As a panel the
// form keeps the unknown colour "old" but sends no tint; switched to a glass unit, the same form
// sends a null colour and the mode none.
TEST(FillingForm, keepsAColourThatIsNoLongerOfferedAndDropsWhatDoesNotFit)
{
    const QJsonObject panel{{u"filling_type_system_code"_s, u"sandwich_panel"_s}, {u"filling_color_id"_s, u"old"_s},
        {u"filling_color_mode"_s, u"two_sided"_s}, {u"feature_tags"_s, QJsonArray{u"Тонированный"_s}}};
    FillingForm form = initFillingEditorFields(panel, {});
    EXPECT_EQ(form.record()["filling_color_id"_L1], u"old"_s);
    EXPECT_FALSE(form.record()["is_tinted"_L1].toBool());
    form.typeCode = u"glass_unit"_s;
    EXPECT_EQ(form.record()["filling_color_id"_L1], QJsonValue());
    EXPECT_EQ(form.record()["filling_color_mode"_L1], u"none"_s);
}

// A fraction passes only if it is the stored one: with 24.5 stored, "24.5" is accepted and "4.5"
// is not. Otherwise an old filling couldn't be saved without changing its thickness. Empty text
// and "0" share the message about a missing thickness.
TEST(FillingForm, takesWholeMillimetresAndKeepsAStoredFraction)
{
    const QString none = u"Укажите толщину больше 0"_s, fraction = u"Укажите толщину целым числом"_s;
    const FillingForm stored = initFillingEditorFields({{u"thickness_mm"_s, 24.5}}, {});
    for (const auto& [thickness, problem] : {std::pair{u" 24 "_s, QString()}, {u"1"_s, {}}, {u"0"_s, none},
             {u"4.5"_s, fraction}, {u"4,5"_s, fraction}, {QString(), none}, {u"24.5"_s, {}}})
        EXPECT_EQ(FillingForm{.thickness = thickness}.thicknessProblem(stored), problem) << thickness.toStdString();
    EXPECT_EQ(stored.record()["thickness_mm"_L1], 24.5);
}

// Numbers lose their fraction without rounding, 24.6 giving 24, but text must be a whole number,
// so "24.5" gives nothing. value_or(0) makes no difference between no value and 0.
TEST(FillingForm, readsSuggestedThickness)
{
    for (const auto& [value, expected] :
        {std::pair{QJsonValue(24), 24}, {QJsonValue(24.6), 24}, {QJsonValue(u"32"_s), 32}, {QJsonValue(0), 0},
            {QJsonValue(-4), 0}, {QJsonValue(u"0"_s), 0}, {QJsonValue(u"24.5"_s), 0}, {QJsonValue(), 0}})
        EXPECT_EQ(parseSuggestedThickness(value).value_or(0), expected) << textOf(value).toStdString();
}

// The glass unit comes first, then single glass, then custom types by name whatever their code.
// Letter case must not count: by plain character codes the small "мдф" would fall behind
// "Решётка".
TEST(FillingTypes, standInOrder)
{
    QList<QJsonObject> types;
    for (const auto& [code, name] : {std::pair{u"custom_2"_s, u"Решётка"_s}, {u"custom_1"_s, u"мдф"_s},
             {u"single_glass"_s, u"Стекло"_s}, {u"glass_unit"_s, u"Стеклопакет"_s}})
        types.append({{u"system_code"_s, code}, {u"name"_s, name}});
    std::ranges::sort(types, compareFillingTypes);
    QStringList names;
    for (const QJsonObject& type : std::as_const(types))
        names.append(textOf(type, u"name"));
    EXPECT_EQ(names, (QStringList{u"Стеклопакет"_s, u"Стекло"_s, u"мдф"_s, u"Решётка"_s}));
}
