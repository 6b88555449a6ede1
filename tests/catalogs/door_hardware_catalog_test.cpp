/*
 * Drives the door hardware screen against the demo service: adding, correcting, switching off,
 * deleting and filtering parts, and then its form and number format on their own. The fixture
 * signs in as a technologist, who may edit, and opens the screen with its list loaded. Tests
 * change the service's records directly to play a colleague, and break off, hold or replace
 * answers to play a bad connection. The recurring rule is that neither a lost answer nor an
 * outdated list may undo or repeat what was done.
 */
#include "catalog_data/hardware_systems.h"
#include "catalogs/hardware/door_catalog_row.h"
#include "catalogs/hardware/door_catalog_screen.h"
#include "catalogs/hardware/door_component_form.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "ui/display/thin_progress.h"
#include "ui/pressable.h"

#include <gtest/gtest.h>

namespace door_hardware_catalog_test {

using namespace Qt::StringLiterals;

// The list and new parts use this path itself; a single part adds a slash and its id.
static const QString partsPath = u"/api/hardware-catalog/door-components"_s;

class DoorHardwareCatalog : public testing::Test {
protected:
    // Waits for the list, so each test starts from a loaded screen. When this assertion fails, the
    // test body does not run.
    void SetUp() override { ASSERT_TRUE(shows(window, u"Нажимной гарнитур, белый"_s)); }

    // Typed untidily on purpose: the spaces around the name must go, and "1,5" must be sent as
    // 1.5.
    void typeNewPart()
    {
        click(window, u"Добавить комплектующую"_s);
        type(window, u"Название"_s, u" Ручка-скоба, бронза "_s);
        type(window, u"Артикул"_s, u"BR-1"_s);
        type(window, u"Кол-во на дверь"_s, u"1,5"_s);
        type(window, u"Сортировка"_s, u"5"_s);
    }
    QList<QJsonObject>& parts() { return service.data<DemoCatalogs>().doorParts; }
    // Refers to the service's own record, so a change made through it is what the next request
    // sees. The id must exist.
    QJsonObject& part(const QString& id) { return *withId(parts(), id); }

    DemoService service;
    PageServices member{service, u"technologist@rivton.test"_s};
    TestWindow window{new DoorHardwareCatalogScreen(member)};
};

TEST_F(DoorHardwareCatalog, makesANewPart)
{
    typeNewPart();
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Комплектующая добавлена в справочник"_s));
    EXPECT_TRUE(shows(window, u"Ручка-скоба, бронза"_s));
    EXPECT_TRUE(shows(window, u"1.5 шт / дверь"_s));
    // The whole body is compared: fields left empty go out as null, and group, kind and unit carry
    // the form's presets.
    const QJsonObject expected{{u"system_id"_s, u"door-hardware-office"_s}, {u"component_group"_s, u"handle"_s},
        {u"component_kind"_s, u"lever_handle_set"_s}, {u"name"_s, u"Ручка-скоба, бронза"_s}, {u"article"_s, u"BR-1"_s},
        {u"manufacturer"_s, QJsonValue()}, {u"supplier_name"_s, QJsonValue()}, {u"quantity_per_door"_s, 1.5},
        {u"unit"_s, u"шт"_s}, {u"backset_mm"_s, QJsonValue()}, {u"notes"_s, QJsonValue()}, {u"is_active"_s, true},
        {u"sort_order"_s, 5}};
    EXPECT_EQ(service.requests("POST", partsPath).constLast().json(), expected);
}

TEST_F(DoorHardwareCatalog, aRefusedPartStaysTyped)
{
    typeNewPart();
    // A blank counts as empty and is stopped by the form, while the taken DP-1007 is refused after
    // sending. Neither clears the other fields, so the last try needs just a new article.
    type(window, u"Артикул"_s, u" "_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Заполните поле"_s));
    type(window, u"Артикул"_s, u"DP-1007"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Артикул DP-1007 уже есть в справочнике"_s));
    type(window, u"Артикул"_s, u"BR-1"_s);
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"Ручка-скоба, бронза"_s));
}

TEST_F(DoorHardwareCatalog, aLostAnswerMakesNoSecondPart)
{
    const qsizetype before = parts().size();
    typeNewPart();
    // The part is made and only the answer is lost. With the list failing too, the client cannot
    // find out at first, and the form stays open.
    service.breakOff("POST", partsPath);
    service.answer("GET", partsPath, 503, QJsonObject{{u"detail"_s, u"Идут работы"_s}}); // nor can the client look
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"нет соединения с сервером"_s));
    // The second press must find the part that is already there and not make another; the count
    // below grows by exactly one.
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(hides(window, u"Новая дверная комплектующая"_s));
    EXPECT_TRUE(shows(window, u"Ручка-скоба, бронза"_s));
    EXPECT_EQ(parts().size(), before + 1);
}

TEST_F(DoorHardwareCatalog, correctsAPartAndLeavesTheRestOfIt)
{
    // The screen still holds the old name. The member changes only the note, so saving must not
    // send that old name over the new one.
    part(u"door-part-1"_s).insert("name"_L1, u"Чужое имя"_s); // a colleague was here meanwhile
    click(window, u"door-component-edit-door-part-1"_s);
    type(window, u"Примечание"_s, u"С пружиной"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Комплектующая обновлена"_s));
    EXPECT_TRUE(shows(window, u"С пружиной"_s));
    EXPECT_TRUE(shows(window, u"Чужое имя"_s));
    // The form has no field for this key, so it shows that the rest of the record is passed
    // through.
    EXPECT_TRUE(part(u"door-part-1"_s).contains(u"legacy_component_ids"_s));
}

TEST_F(DoorHardwareCatalog, whatIsSwitchedOffIsNoLongerOfferedForDoors)
{
    // Asks for what the doors of the main production are offered, which is a different request
    // from the catalog's list.
    const auto isOffered = [&] {
        const QList<QJsonObject> offered = finished(fetchDoorHardwareComponents(member.api, demoMainProduction));
        return withId(offered, u"door-part-1"_s) != nullptr;
    };
    ASSERT_TRUE(isOffered());
    service.breakOff("PUT", partsPath + u"/door-part-1"_s); // the list tells that it was done all the same
    click(window, u"door-component-active-door-part-1"_s);
    ASSERT_TRUE(shows(window, u"Комплектующая выключена"_s));
    EXPECT_FALSE(isOffered());
    EXPECT_TRUE(shows(window, u"Выключена"_s));

    // This time the change is refused and not just unanswered, so the part stays off.
    service.answer("PUT", partsPath + u"/door-part-1"_s, 409, QJsonObject{{u"detail"_s, u"Сейчас нельзя"_s}});
    click(window, u"door-component-active-door-part-1"_s);
    ASSERT_TRUE(shows(window, u"Сейчас нельзя"_s));
    EXPECT_TRUE(shows(window, u"Выключена"_s));
}

TEST_F(DoorHardwareCatalog, anOlderListTakesNoNewerWriteBack)
{
    const QString first = u"door-component-active-door-part-1"_s, second = u"door-component-active-door-part-2"_s;
    const auto isOn = [&](const QString& key) { return qobject_cast<Pressable*>(findShown(window, key))->isChecked(); };
    service.breakOff("PUT", partsPath + u"/door-part-1"_s);
    // Held so that the list asked for after the lost answer arrives late, when the second part has
    // been switched off as well.
    const auto list = service.hold("GET", partsPath);
    click(window, first);
    ASSERT_TRUE(waitFor([&] { return list->hasArrived(); }));
    click(window, second);
    ASSERT_TRUE(shows(window, u"Комплектующая выключена"_s));
    list->letGo();
    // The first part turning off shows that the late list was taken in. Only then does the check
    // of the second part mean anything.
    ASSERT_TRUE(waitFor([&] { return !isOn(first); }));
    EXPECT_FALSE(isOn(second));
}

TEST_F(DoorHardwareCatalog, theListOfAGlanceTakesNoLostWriteBack)
{
    auto* page = window.findChild<DoorHardwareCatalogScreen*>();
    // Hiding and showing the page starts a refresh, and this list is on its way before the part is
    // switched off.
    const auto list = service.hold("GET", partsPath);
    page->hide();
    page->show();
    ASSERT_TRUE(waitFor([&] { return list->hasArrived(); }));
    service.breakOff("PUT", partsPath + u"/door-part-1"_s);
    click(window, u"door-component-active-door-part-1"_s);
    ASSERT_TRUE(shows(window, u"Комплектующая выключена"_s));
    list->letGo();
    // Once no progress bar is visible, the late list has been dealt with, and a single look is
    // enough to see that the part is still off.
    ASSERT_TRUE(waitFor([&] {
        const auto bars = window.findChildren<ThinProgress*>();
        return std::ranges::none_of(bars, &QWidget::isVisible);
    }));
    EXPECT_TRUE(findShown(window, u"Выключена"_s));
}

TEST_F(DoorHardwareCatalog, aColleaguesChoicesAreToldInTheWordsOfTheForm)
{
    click(window, u"door-component-edit-door-part-1"_s);
    // Zero is stopped by the form before anything is sent; a door needs more than none.
    type(window, u"Кол-во на дверь"_s, u"0"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Укажите число больше 0"_s));
    type(window, u"Кол-во на дверь"_s, u"2"_s);
    click(window, u"Активна"_s);
    click(window, u"Ручки"_s);
    click(window, u"Замки"_s);
    // These three fields are changed on both sides or only by the colleague, after the form was
    // opened. The kind is one the form has no word for, so it is told as "новый вариант" and not
    // by its raw key.
    parts().first().insert("component_group"_L1, u"closer"_s);
    parts().first().insert("component_kind"_L1, u"radio_closer"_s); // a newer program's
    parts().first().insert("quantity_per_door"_L1, 3);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Группа: Доводчики, у вас Замки"_s));
    EXPECT_TRUE(shows(window, u"Тип: новый вариант"_s));
    EXPECT_TRUE(shows(window, u"Кол-во на дверь: 3, у вас 2"_s));
}

TEST_F(DoorHardwareCatalog, aPartThatAColleagueDeletedLeavesTheList)
{
    // Removed only from the service, so the row is still there to be opened. The failed save tells
    // the screen, and the row goes once the form is closed.
    parts().removeFirst();
    click(window, u"door-component-edit-door-part-1"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Комплектующая не найдена"_s));
    click(window, u"Отмена"_s);
    EXPECT_TRUE(hides(window, u"Нажимной гарнитур, белый"_s));
}

TEST_F(DoorHardwareCatalog, deletesAfterAQuestion)
{
    click(window, u"door-component-delete-door-part-1"_s);
    ASSERT_TRUE(shows(window, u"Удалить артикул навсегда?"_s));
    click(window, u"Отмена"_s);
    ASSERT_TRUE(hides(window, u"Удалить артикул навсегда?"_s));
    // The record is gone before the request, and the answer that it does not exist is treated as
    // success.
    parts().removeFirst(); // a colleague was faster: what was wanted is done
    click(window, u"door-component-delete-door-part-1"_s);
    ASSERT_TRUE(shows(window, u"Удалить артикул навсегда?"_s));
    click(window, u"door-component-delete-confirmation"_s);
    EXPECT_TRUE(shows(window, u"Артикул удалён из справочника"_s));
    EXPECT_TRUE(hides(window, u"Нажимной гарнитур, белый"_s));
}

TEST_F(DoorHardwareCatalog, showsOneGroupAndOneSupplier)
{
    click(window, u"Доводчики"_s);
    ASSERT_TRUE(shows(window, u"Доводчик, 60–80 кг"_s));
    EXPECT_TRUE(hides(window, u"Нажимной гарнитур, белый"_s));
    click(window, u"door-hardware-supplier-filter"_s);
    click(window, u"Замкнём"_s);
    ASSERT_TRUE(shows(window, u"Поставщик: Замкнём"_s));
    // The supplier filter works on top of the group: of the two closers, only the one from the
    // chosen supplier remains.
    EXPECT_TRUE(hides(window, u"Доводчик, 40–60 кг"_s));
    EXPECT_TRUE(shows(window, u"Доводчик, 60–80 кг"_s));
}

TEST_F(DoorHardwareCatalog, whatIsNoListIsNoEmptyCatalog)
{
    // A status of 200 with an object in place of a list must lead to an error that can be
    // repeated. The fixture's window has loaded already, so the new one gets this answer.
    service.answer("GET", partsPath, 200, QJsonObject());
    TestWindow other(new DoorHardwareCatalogScreen(member));
    ASSERT_TRUE(shows(other, u"Не удалось загрузить дверную фурнитуру"_s));
    click(other, u"Повторить"_s);
    EXPECT_TRUE(shows(other, u"Нажимной гарнитур, белый"_s));
}

TEST(DoorHardwareCatalogScreen, mostMembersOnlyRead)
{
    DemoService service;
    PageServices member(service, u"manager@rivton.test"_s);
    TestWindow window(new DoorHardwareCatalogScreen(member));
    // Wait for the list first: on a page that is still loading, missing buttons would prove
    // nothing.
    ASSERT_TRUE(shows(window, u"Нажимной гарнитур, белый"_s));
    for (const QString& control : {u"Добавить комплектующую"_s, u"Редактировать"_s, u"Удалить навсегда"_s})
        EXPECT_FALSE(findShown(window, control)) << qPrintable(control);
}

TEST(DoorComponentForm, writesWhatWasTypedOrTheUsualValue)
{
    // Fills a single field of an otherwise untouched form through a pointer to member, so each
    // check sees the effect of that field alone.
    const auto sent = [](QString DoorComponentForm::*field, const QString& typed, QLatin1StringView key) {
        DoorComponentForm form;
        form.*field = typed;
        return doorComponentFormToJson(form, {}).value(key);
    };
    const auto quantity = "quantity_per_door"_L1, backset = "backset_mm"_L1, order = "sort_order"_L1;
    EXPECT_EQ(sent(&DoorComponentForm::quantity, u"1,5"_s, quantity), 1.5);
    EXPECT_EQ(sent(&DoorComponentForm::quantity, u"0"_s, quantity), 0) << "as it was stored";
    // Text that is no number gives the usual quantity of 1, unlike a typed 0, which is kept.
    for (const QString& typed : {QString(), u"1.2.3"_s})
        EXPECT_EQ(sent(&DoorComponentForm::quantity, typed, quantity), 1) << qPrintable(typed);
    EXPECT_EQ(sent(&DoorComponentForm::backset, u"45,0"_s, backset), 45);
    EXPECT_TRUE(sent(&DoorComponentForm::backset, {}, backset).isNull());
    // The order takes whole numbers only, so "12.5" gives the usual 100, while " 7 " is trimmed
    // and read.
    EXPECT_EQ(sent(&DoorComponentForm::sortOrder, u"12.5"_s, order), 100);
    EXPECT_EQ(sent(&DoorComponentForm::sortOrder, u" 7 "_s, order), 7);
    // Without a system the key is left out altogether and not sent as null.
    EXPECT_FALSE(doorComponentFormToJson({}, {}).contains(u"system_id"_s));
}

TEST(DoorComponentForm, leavesAsItWasWhatItCannotShow)
{
    // Values the form cannot show faithfully: a system missing from the list it is given, a group
    // shown as "custom", and a backset with three decimals.
    const QJsonObject stored{{u"id"_s, u"1"_s}, {u"system_id"_s, u"gone"_s}, {u"component_group"_s, u"other"_s},
        {u"component_kind"_s, u"viewer"_s}, {u"quantity_per_door"_s, 2}, {u"backset_mm"_s, 37.126}};
    DoorComponentForm form = initDoorComponentEditor(stored, {{{u"id"_s, u"first"_s}}});
    EXPECT_EQ(form.group, u"custom"_s);
    EXPECT_EQ(form.quantity, u"2"_s);
    const QJsonObject record = doorComponentFormToJson(form, stored);
    // Nothing was edited, so each of these must go back exactly as stored and not as the form
    // displays it.
    for (const auto key :
        {"system_id"_L1, "component_group"_L1, "component_kind"_L1, "quantity_per_door"_L1, "backset_mm"_L1})
        EXPECT_EQ(record.value(key), stored.value(key)) << key.data();
    // Once the member picks another group, the form's value replaces the stored one.
    form.group = u"lock"_s;
    form.kind = u"roller_lock"_s;
    EXPECT_EQ(textOf(doorComponentFormToJson(form, stored), u"component_group"), u"lock"_s);
}

TEST(DoorHardwareCatalogRow, readsNumbersInEveryForm)
{
    // Numbers may come as text and lose needless zeros, so "2.0" reads "2"; 0.3333 is cut to two
    // decimals. A missing or unreadable value reads "1", the same usual quantity as in the form.
    const std::pair<QJsonValue, QString> cases[]{
        {u"2.0"_s, u"2"_s}, {1.5, u"1.5"_s}, {0.3333, u"0.33"_s}, {QJsonValue::Undefined, u"1"_s}, {u"?"_s, u"1"_s}};
    for (const auto& [value, text] : cases)
        EXPECT_EQ(formatDoorComponentNumber(value), text);
}

} // namespace door_hardware_catalog_test
