#include "catalog_data/productions.h"
#include "catalog_data/profile_elements.h"
#include "catalogs/profiles/element_description.h"
#include "catalogs/profiles/element_notes.h"
#include "catalogs/profiles/system_elements_screen.h"
#include "construction/profiles/element_lists.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

#include <QAbstractButton>

namespace system_elements_test {

using namespace Qt::StringLiterals;
using enum ProfileSystemElementRole;

namespace {

const QJsonObject system70{{u"id"_s, u"system-70"_s}, {u"brand"_s, u"Профиль"_s}, {u"series"_s, u"70 мм"_s}};
const QString elementsPath = u"/api/profile-systems/system-70/elements"_s;
const QString active70 = u"profile-element-active-element-F-70"_s;
const QString production70 = u"profile-element-production-element-F-70"_s;

QString pathOf(const QString& elementId)
{
    return u"/api/profile-systems/elements/"_s + elementId;
}

struct Opened {
    explicit Opened(PageServices& member, bool mayManage = true)
        : window(new SystemElementsScreen(member, system70, mayManage))
    {
    }
    bool isOn(const QString& key)
    {
        return waitFor([&] {
            const auto* button = qobject_cast<QAbstractButton*>(findShown(window, key));
            return button && button->isEnabled() && button->isChecked();
        });
    }

    TestWindow window;
};

class SystemElementsTest : public testing::Test {
protected:
    QJsonObject lastChange(const QString& elementId) const
    {
        return service.requests("PUT", pathOf(elementId)).constLast().json();
    }
    bool isOfferedInConstructor(const QString& elementId)
    {
        const auto elements =
            finished(fetchProfileSystemElements(member.api, u"system-70"_s, false, demoMainProduction));
        return std::ranges::find(elements, elementId, &ProfileCatalogElement::id) != elements.end();
    }

    DemoService service;
    PageServices member{service, u"technologist@rivton.test"_s};
};

QStringList chipTexts(const ProfileCatalogElement& element)
{
    QStringList texts;
    for (const ElementChip& chip : describeElement(element, {}).chips)
        texts.append(chip.text);
    return texts;
}

QStringList factTexts(const ProfileCatalogElement& element)
{
    QStringList texts;
    for (const ElementFact& fact : describeElement(element, {}).facts)
        texts.append(fact.label + u": "_s + fact.value);
    return texts;
}

} // namespace

TEST_F(SystemElementsTest, aDisabledElementVanishesFromTheConstructor)
{
    Opened screen(member);
    ASSERT_TRUE(shows(screen.window, u"Рама (3)"_s));
    EXPECT_TRUE(isOfferedInConstructor(u"element-F-70"_s));
    click(screen.window, active70);
    ASSERT_TRUE(shows(screen.window, u"Элемент «Рама 70 мм» останется в системе, но станет неактивным."_s));
    click(screen.window, u"Отмена"_s);
    EXPECT_TRUE(service.requests("PUT", pathOf(u"element-F-70"_s)).isEmpty());

    click(screen.window, active70);
    click(screen.window, u"Отключить элемент?"_s); // the dialog is there
    press(screen.window, Qt::Key_Tab);
    press(screen.window, Qt::Key_Return);
    ASSERT_TRUE(shows(screen.window, u"Отключён"_s));
    EXPECT_EQ(
        lastChange(u"element-F-70"_s), (QJsonObject{{u"is_active"_s, false}, {u"is_enabled_for_production"_s, false}}));
    EXPECT_FALSE(isOfferedInConstructor(u"element-F-70"_s));
    EXPECT_FALSE(findShown(screen.window, production70));

    click(screen.window, active70);
    ASSERT_TRUE(shows(screen.window, u"Не в производстве"_s));
    EXPECT_EQ(lastChange(u"element-F-70"_s), (QJsonObject{{u"is_active"_s, true}}));
    click(screen.window, production70);
    ASSERT_TRUE(screen.isOn(production70));
    EXPECT_EQ(lastChange(u"element-F-70"_s), (QJsonObject{{u"is_enabled_for_production"_s, true}}));
    EXPECT_TRUE(isOfferedInConstructor(u"element-F-70"_s));
}

TEST_F(SystemElementsTest, whatGoesWithOneProfileDoesNotHangOnAnother)
{
    service.answer("GET", pathOf(u"element-F-70U"_s) + u"/links"_s, 502, QJsonObject());
    Opened screen(member);
    ASSERT_TRUE(
        shows(screen.window, u"Не удалось загрузить, что подходит к некоторым профилям: ошибка сервера (502)"_s));
    click(screen.window, u"Импост (4)"_s);
    EXPECT_TRUE(shows(screen.window, u"Связанное армирование"_s));
}

TEST_F(SystemElementsTest, leavingWhileReadsFailReportsNoErrors)
{
    int reports = 0;
    const auto first = service.hold("GET", pathOf(u"element-F-70"_s) + u"/links"_s);
    service.answer("GET", pathOf(u"element-F-70U"_s) + u"/links"_s, 502, QJsonObject());
    {
        const Opened screen(member);
        ASSERT_TRUE(waitFor([&] { return first->hasArrived(); }));
        finished(fetchActiveProductions(member.api)); // the failure has come by now
        onUnhandledError = [&reports](const std::exception_ptr&) { ++reports; };
    }
    first->letGo();
    finished(fetchActiveProductions(member.api));
    onUnhandledError = {};
    EXPECT_EQ(reports, 0);
}

TEST_F(SystemElementsTest, anElementThatIsDeliveredAgainLosesItsMark)
{
    Opened screen(member);
    click(screen.window, u"Импост (4)"_s);
    ASSERT_TRUE(shows(screen.window, u"Временно недоступно"_s));
    EXPECT_FALSE(findShown(screen.window, u"profile-element-active-element-M-120"_s)->isEnabled());
    click(screen.window, u"profile-element-production-element-M-120"_s);
    ASSERT_TRUE(hides(screen.window, u"Временно недоступно"_s));
    EXPECT_EQ(lastChange(u"element-M-120"_s),
        (QJsonObject{{u"is_enabled_for_production"_s, true}, {u"notes"_s, u"Поставки возобновятся осенью"_s}}));
}

TEST_F(SystemElementsTest, aFailedSwitchStaysAsItWas)
{
    Opened screen(member);
    ASSERT_TRUE(screen.isOn(production70));
    service.answer("PUT", pathOf(u"element-F-70"_s), 409, QJsonObject{{u"detail"_s, u"Профиль занят"_s}});
    click(screen.window, production70);
    ASSERT_TRUE(shows(screen.window, u"Профиль занят"_s));
    EXPECT_TRUE(screen.isOn(production70));
    service.breakOff("PUT", pathOf(u"element-F-70"_s)); // after the work is done: the list tells
    click(screen.window, production70);
    ASSERT_TRUE(shows(screen.window, u"Не в производстве"_s));
    EXPECT_FALSE(findShown(screen.window, u"Не удалось изменить участие в производстве"_s));
}

TEST_F(SystemElementsTest, anElementHasOneWriteAtATime)
{
    Opened screen(member);
    ASSERT_TRUE(screen.isOn(production70));
    const auto held = service.hold("PUT", pathOf(u"element-F-70"_s));
    click(screen.window, production70);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    EXPECT_TRUE(waitFor([&] { return !findShown(screen.window, active70)->isEnabled(); }));
    EXPECT_TRUE(findShown(screen.window, u"profile-element-active-element-F-70U"_s)->isEnabled());
    held->letGo();
    EXPECT_TRUE(waitFor([&] { return findShown(screen.window, active70)->isEnabled(); }));
}

// What the server answers before it knows of a change must not undo it on the screen.
TEST_F(SystemElementsTest, aSlowReloadDoesNotHideAChange)
{
    Opened screen(member);
    ASSERT_TRUE(screen.isOn(production70));
    const auto held = service.hold("GET", elementsPath);
    click(screen.window, u"Обновить"_s);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    click(screen.window, production70);
    ASSERT_TRUE(shows(screen.window, u"Не в производстве"_s));
    const qsizetype before = service.requests("GET", elementsPath).size();
    held->letGo();
    EXPECT_TRUE(waitFor([&] { return service.requests("GET", elementsPath).size() >= before; }));
    EXPECT_TRUE(shows(screen.window, u"Не в производстве"_s));
}

TEST_F(SystemElementsTest, aSystemThatWasOpenedBeforeShowsAtOnce)
{
    {
        Opened first(member);
        click(first.window, u"Створка (4)"_s);
        ASSERT_TRUE(shows(first.window, u"R-S15 — 1.5 мм, R-S20 — 2 мм"_s));
    }
    service.answer("GET", elementsPath, 503, QJsonObject{{u"detail"_s, u"Сервер занят"_s}});
    Opened again(member);
    EXPECT_TRUE(findShown(again.window, u"Рама (3)"_s));
    EXPECT_TRUE(findShown(again.window, u"Рама 70 мм"_s));
    click(again.window, u"Створка (4)"_s);
    EXPECT_TRUE(shows(again.window, u"R-S15 — 1.5 мм, R-S20 — 2 мм"_s));
    EXPECT_FALSE(findShown(again.window, u"Сервер занят"_s));
}

TEST_F(SystemElementsTest, aFailedLoadCanBeRepeated)
{
    service.answer("GET", elementsPath, 503, QJsonObject{{u"detail"_s, u"Сервер занят"_s}});
    Opened screen(member, false);
    ASSERT_TRUE(shows(screen.window, u"Сервер занят"_s));
    click(screen.window, u"Повторить"_s);
    ASSERT_TRUE(shows(screen.window, u"Рама 70 мм"_s));
    EXPECT_FALSE(findShown(screen.window, active70)) << "who only looks gets no switches";
    EXPECT_FALSE(findShown(screen.window, production70));
}

TEST_F(SystemElementsTest, onlyADrawingThatCanBeReadOpens)
{
    Opened screen(member);
    screen.window.resize(900, 1000); // one below the other, with a word about each
    ASSERT_TRUE(shows(screen.window, u"Нажмите, чтобы увеличить"_s));
    click(screen.window, u"profile-element-drawing-element-F-70"_s);
    ASSERT_TRUE(shows(screen.window, u"F-70.svg"_s));
    press(screen.window, Qt::Key_Escape);
    ASSERT_TRUE(hides(screen.window, u"F-70.svg"_s));
    service.data<DemoCatalogs>().elements.removeIf([](const QJsonObject& it) {
        const QString role = textOf(it, u"role");
        return role == "stulp"_L1 || (role == "sash"_L1 && it["id"_L1] != "element-S-77"_L1);
    });
    click(screen.window, u"Обновить"_s);
    click(screen.window, u"Створка (1)"_s); // its file is broken
    ASSERT_TRUE(shows(screen.window, u"Добавление и замена чертежей выполняются через Rivton Каталог"_s));
    click(screen.window, u"Штульп (0)"_s);
    EXPECT_TRUE(shows(screen.window, u"Для роли «Штульпы» пока нет элементов"_s));
}

TEST(ElementDescription, tellsWhatMattersForTheRole)
{
    const ProfileCatalogElement steel{.role = reinforcement, .name = u"Армирование"_s, .article = u"113.0471"_s};
    EXPECT_EQ(describeElement(steel, {}).title, QString());
    EXPECT_EQ(elementCardTitle(steel), u"113.0471"_s);
    EXPECT_EQ(chipTexts(steel), (QStringList{u"Арт.: 113.0471"_s, u"Толщина: 1.5 мм"_s}));
    EXPECT_EQ(factTexts(steel), QStringList{u"Толщина металла: 1.5 мм"_s});
    EXPECT_EQ(chipTexts({.role = reinforcement, .article = u"113.0471.2"_s}).last(), u"Толщина: 2 мм"_s);
    EXPECT_EQ(chipTexts({.role = reinforcement, .article = u"114.0471"_s}), QStringList{u"Арт.: 114.0471"_s});
    EXPECT_EQ(factTexts({.role = sash, .profileVisibleMm = 70, .pricePerMeter = 1234.5}),
        (QStringList{u"Видимая часть: 70 мм"_s, u"Штапик: — мм"_s, u"Нахлёст: — мм"_s,
            u"Цена, белый: 1234.50 ₽/м"_s, u"Цена, цвет: — ₽/м"_s}));
    EXPECT_EQ(
        chipTexts(
            {.role = stulp, .widthMm = 64, .isEnabledForProduction = false, .notes = u"[TEMPORARILY_UNAVAILABLE]"_s}),
        (QStringList{u"Временно недоступно"_s, u"Ширина изнутри: 64 мм"_s, u"Не в производстве"_s}));
}

TEST(ElementDescription, groupsThicknessesOfGlass)
{
    const struct {
        QList<int> thicknesses;
        QString label;
    } cases[]{{{}, u"—"_s}, {{24}, u"24"_s}, {{24, 32}, u"24, 32"_s}, {{24, 25, 26}, u"24–26"_s},
        {{24, 25, 28}, u"24, 25, 28"_s}};
    for (const auto& [thicknesses, label] : cases)
        EXPECT_EQ(glassThicknessLabel({.role = glazingBead, .glassUnitThicknessesMm = thicknesses}), label);
}

TEST(ElementDescription, namesWhatGoesWithIt)
{
    const ProfileCatalogElement profile{.id = u"s"_s, .role = sash, .article = u"S-1"_s};
    const ProfileCatalogElement post{.id = u"m"_s, .role = mullion, .name = u"Импост"_s};
    const ProfileCatalogElement thick{.id = u"2"_s, .role = reinforcement, .article = u"113.10"_s};
    const ProfileCatalogElement thin{
        .id = u"1"_s, .role = reinforcement, .article = u"113.9"_s, .metalThicknessMm = 2.5};
    const auto link = [](const ProfileCatalogElement& source, const ProfileCatalogElement& target) {
        return ProfileElementLink{source.id, target.id, ProfileElementLinkType::reinforcement, source, target};
    };
    const QList<ProfileElementLink> links{link(profile, thick), link(profile, thin), link(post, thin),
        {profile.id, u"unknown"_s, ProfileElementLinkType::reinforcement}};
    const QList<ElementSection> ofSash{{u"Связанное армирование"_s, u"113.9 — 2.5 мм, 113.10 — 1.5 мм"_s}};
    EXPECT_EQ(describeElement(profile, links).sections, ofSash);
    const QList<ElementSection> ofSteel{{u"Связанные профили"_s, u"Створки: S-1\nИмпосты: Импост"_s}};
    EXPECT_EQ(describeElement(thin, links).sections, ofSteel);

    ProfileCatalogElement bare{.role = additional, .notes = u"[NO_REINFORCEMENT_REQUIRED]\n Клипсы "_s};
    const ElementDescription described = describeElement(bare, {});
    EXPECT_EQ(described.sections, (QList<ElementSection>{{u"Армирование не требуется"_s, {}}}));
    EXPECT_EQ(described.notes, u"Клипсы"_s);
    bare.role = glazingBead;
    EXPECT_EQ(describeElement(bare, {}).notes, bare.notes.trimmed()) << "as it stands";
}

TEST(ElementNotes, loseOnlyTheMarkOfAMissingElement)
{
    const struct {
        QString notes;
        QJsonValue rest;
    } cases[]{{u"[TEMPORARILY_UNAVAILABLE]"_s, {}},
        {u"[NO_REINFORCEMENT_REQUIRED]\n Осенью \n[TEMPORARILY_UNAVAILABLE]"_s,
            u"[NO_REINFORCEMENT_REQUIRED]\nОсенью"_s},
        {u"[NO_REINFORCEMENT_REQUIRED]\r\n[TEMPORARILY_UNAVAILABLE]"_s, u"[NO_REINFORCEMENT_REQUIRED]"_s}};
    for (const auto& [notes, rest] : cases)
        EXPECT_EQ(rewriteNotesWithoutUnavailableMarker({.notes = notes}), rest) << notes.toStdString();
}

TEST(ElementOrder, aNameStandsForAMissingArticle)
{
    QList<ProfileCatalogElement> elements{{.article = u"113.040.2"_s}, {.article = u"113.040"_s}, {.name = u"114.1"_s},
        {.article = u"113.10"_s}, {.name = u"Соединитель"_s}};
    sortElementsByCode(elements, WithoutArticle::byName);
    QStringList order;
    for (const ProfileCatalogElement& element : std::as_const(elements))
        order.append(element.article + element.name);
    EXPECT_EQ(order, (QStringList{u"Соединитель"_s, u"113.10"_s, u"113.040"_s, u"113.040.2"_s, u"114.1"_s}));
}

} // namespace system_elements_test
