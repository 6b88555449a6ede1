/*
 * Works through the sections of the production settings dialog, opened directly on an empty page,
 * with clicks and keys. What a save achieved is judged from outside, by asking the server which
 * elements the constructor is offered, or by opening the dialog a second time. Several tests store
 * or type something wrong, move away from it and expect the refused save to lead back to the exact
 * field. The last two tests need no window: they run tables of cases through the functions that
 * word the hints.
 */
#include "catalog_data/production_elements.h"
#include "catalog_data/profile_elements.h"
#include "catalog_data/profile_systems.h"
#include "catalogs/settings_dialog/allowance_hint.h"
#include "catalogs/settings_dialog/profile_system_production_settings_screen.h"
#include "catalogs/settings_dialog/strike_status.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "ui/pressable.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QLineEdit>

namespace profile_sections_test {

using namespace Qt::StringLiterals;

namespace {

// Most tests use the first system; the second has strike plates that someone must choose.
const QString mainSystem = u"system-70"_s, softline = u"system-74"_s;
const QString saveButton = u"profile-production-save"_s;
const QString strikePlatesPath = u"/api/productions/%1/profile-systems/%2/strike-plates"_s;

} // namespace

class ProfileSections : public testing::Test {
protected:
    // Picks the system's entry from the server's list and opens its dialog, returning once saving
    // is enabled. It may be called again after the dialog has closed, and then reads everything
    // anew. A failed ASSERT leaves this helper but not the test that called it.
    void open(const QString& systemId = mainSystem)
    {
        for (const QJsonObject& entry : finished(fetchProductionProfileSystems(member.api, demoMainProduction)))
            if (profileSystemIdOf(entry) == systemId)
                dialog = new ProfileSystemProductionSettingsScreen(member, demoMainProduction, entry);
        answer = openDialog(*page, dialog);
        ASSERT_TRUE(waitFor([this] { return findShown(window, saveButton)->isEnabled(); }));
    }
    void goTo(const QString& section) { click(window, u"profile-production-section-"_s + section); }
    // Gives false for a control that is off and also for one that is not shown, so a test that
    // expects "off" should know that the row is there.
    bool isOn(const QString& key)
    {
        const auto* control = qobject_cast<Pressable*>(findShown(window, key));
        return control && control->isChecked();
    }
    bool isEnabled(const QString& key)
    {
        const QWidget* control = findShown(window, key);
        return control && control->isEnabled();
    }
    static QString nameWithFocus()
    {
        const QWidget* focus = QApplication::focusWidget();
        // The focus sits in an inner editor two levels below the widget that carries the name,
        // hence the two steps up.
        return focus ? focus->parentWidget()->parentWidget()->objectName() : QString();
    }
    void save()
    {
        click(window, saveButton);
        ASSERT_TRUE(waitFor([this] { return answer.isFinished(); }));
        // The answer is an optional, so a dialog that closed without a decision does not equal
        // true and fails here as well.
        EXPECT_EQ(answer.result(), true);
    }
    // Asks the server anew each time, so it shows what is stored and not what the dialog holds. An
    // element that is not offered comes back empty, with no default and no id.
    ProfileCatalogElement offered(const QString& elementId)
    {
        const auto elements = finished(fetchProfileSystemElements(member.api, mainSystem, false, demoMainProduction));
        const auto element = std::ranges::find(elements, elementId, &ProfileCatalogElement::id);
        return element == elements.end() ? ProfileCatalogElement() : *element;
    }

    // The service comes before the member that uses it, and the page before its window. The page
    // also serves as the parent that dialogs are opened on.
    DemoService service;
    PageServices member{service, u"technologist@rivton.test"_s};
    QWidget* page = new QWidget;
    TestWindow window{page};
    ProfileSystemProductionSettingsScreen* dialog = nullptr;
    QFuture<std::optional<bool>> answer;
};

TEST_F(ProfileSections, aMovedDefaultIsWhatTheConstructorOffers)
{
    // Two reinforcements of the same frame. The thin one is the default at first.
    const QString thin = u"link-element-F-70-element-R-F15"_s, thick = u"link-element-F-70-element-R-F20"_s;
    EXPECT_EQ(offered(u"element-F-70"_s).defaultReinforcementElementId, u"element-R-F15"_s);
    open();
    goTo(u"reinforcement"_s);
    click(window, u"Назначения"_s);
    click(window, u"Рама 70 мм"_s);
    ASSERT_TRUE(shows(window, u"profile-link-row-"_s + thick));
    EXPECT_TRUE(isOn(u"profile-link-default-"_s + thin));
    click(window, u"profile-link-default-"_s + thick);
    // A frame has one default, so choosing the thick one must clear the thin one, which
    // nevertheless stays enabled.
    EXPECT_TRUE(waitFor([&] { return !isOn(u"profile-link-default-"_s + thin); }));
    EXPECT_TRUE(isOn(u"profile-link-enabled-"_s + thin));
    save();
    EXPECT_EQ(offered(u"element-F-70"_s).defaultReinforcementElementId, u"element-R-F20"_s);

    // The second dialog starts from the server's data, so a default that lived on only in the
    // first one would be missed here.
    open();
    goTo(u"reinforcement"_s);
    click(window, u"Назначения"_s);
    click(window, u"Рама 70 мм"_s);
    ASSERT_TRUE(shows(window, u"profile-link-row-"_s + thick));
    EXPECT_TRUE(isOn(u"profile-link-default-"_s + thick));
}

TEST_F(ProfileSections, aRefusedSaveLeadsToTheRow)
{
    const QString plate = u"link-element-F-70-element-K-32"_s; // the catalog does not say how many
    const QString problem = u"Укажите количество для комплектующего «Крепёжная пластина»."_s;
    open();
    goTo(u"components"_s);
    click(window, u"Назначения"_s);
    click(window, u"Рама 70 мм"_s);
    // Enabling the row makes its quantity required, and the field is empty.
    click(window, u"profile-link-enabled-"_s + plate);
    click(window, u"Рама 70 мм"_s); // folds it away
    EXPECT_TRUE(hides(window, u"profile-link-row-"_s + plate));
    // The row is now hidden three times over: its group is folded, another tab is chosen, and the
    // next line opens another section. The refused save has to undo all three.
    click(window, u"Номенклатура"_s);
    goTo(u"general"_s);

    click(window, saveButton);
    ASSERT_TRUE(shows(window, u"profile-link-row-"_s + plate));
    const QWidget* row = findShown(window, u"profile-link-row-"_s + plate);
    const auto* reason = row->findChild<QWidget*>(u"profile-link-problem"_s);
    // A widget that is scrolled out of sight still counts as visible, so the region that is really
    // on screen is checked too.
    EXPECT_TRUE(waitFor([&] { return reason->isVisible() && !reason->visibleRegion().isEmpty(); }));
    EXPECT_EQ(nameWithFocus(), u"profile-link-quantity-"_s + plate);

    // Typed without a click, which relies on the focus checked above. The reason must go while the
    // focus stays, so the row may not be rebuilt under the member's hands.
    typeKeys(window, u"3"_s);
    EXPECT_TRUE(waitFor([&] { return !reason->isVisible(); }));
    EXPECT_EQ(nameWithFocus(), u"profile-link-quantity-"_s + plate);
    save();
}

TEST_F(ProfileSections, aMullionsComponentIsMendedWhereItStands)
{
    open();
    goTo(u"mullions"_s);
    const QString unit = u"profile-link-unit-link-element-M-84-element-K-10"_s;
    type(window, unit, u"ящик"_s);
    click(window, u"profile-link-default-link-element-M-84-element-K-11"_s); // another edit leaves the text alone
    EXPECT_TRUE(waitFor([&] { return !isOn(u"profile-link-default-link-element-M-84-element-K-10"_s); }));
    EXPECT_EQ(findShown(window, unit)->findChild<QLineEdit*>()->text(), u"ящик"_s);
    // Leaves the faulty unit behind in another section; the save must return to it and give it the
    // focus.
    goTo(u"frames"_s);
    click(window, saveButton);
    EXPECT_TRUE(shows(window, u"выберите единицу: шт, пара, м или компл."_s));
    EXPECT_TRUE(waitFor([&] { return nameWithFocus() == unit; }));
    // One of the units that the refusal has just listed.
    type(window, unit, u"пара"_s);
    save();
}

// Nobody has looked at its section yet, and it stands far down.
TEST_F(ProfileSections, aRefusedSaveFindsWhatWasStoredWrongly)
{
    // Writes straight into the demo server's rows, under "production|link", because a unit like
    // this is to be found as already stored and not as typed.
    const auto store = [this](const QString& linkId, const QString& unit) {
        service.data<DemoCatalogs>().productionRows[demoMainProduction + u'|' + linkId].insert("unit"_L1, unit);
    };
    const auto isInSight = [this](const QString& linkId) {
        const QWidget* field = findShown(window, u"profile-link-unit-"_s + linkId);
        // The visible part must equal the whole field, so a field that is half scrolled away does
        // not pass.
        return field && field->visibleRegion().boundingRect() == field->rect();
    };
    for (const auto& linkId : {u"link-element-M-104-element-K-21"_s, u"link-element-S-86-element-K-31"_s}) {
        store(linkId, u"ящик"_s);
        open();
        click(window, saveButton);
        EXPECT_TRUE(waitFor([&] { return isInSight(linkId); })) << qPrintable(linkId);
        EXPECT_EQ(nameWithFocus(), u"profile-link-unit-"_s + linkId);
        // Nothing was typed, so the dialog closes without a question.
        click(window, u"Отмена"_s);
        ASSERT_TRUE(hides(window, saveButton));
        // Empties the unit again, or the second round would be stopped by the first link's fault.
        store(linkId, {});
    }
}

TEST_F(ProfileSections, whatIsSwitchedOffIsFoldedAway)
{
    const QString frame = u"element-F-70"_s, strong = u"element-F-70U"_s;
    open();
    goTo(u"frames"_s);
    ASSERT_TRUE(shows(window, u"Доступно для производства: 3 из 3"_s));
    EXPECT_TRUE(isOn(u"profile-element-default-"_s + frame));
    // Switching the frame off moves its row into a folded group, and the count falls from 3 to 2
    // of 3.
    click(window, u"profile-element-enabled-"_s + frame);
    ASSERT_TRUE(shows(window, u"Не используются (1)"_s));
    EXPECT_TRUE(hides(window, u"profile-element-enabled-"_s + frame));
    EXPECT_TRUE(shows(window, u"2 из 3 доступны"_s)); // in the menu
    click(window, u"profile-elements-disabled-frame"_s);
    click(window, u"profile-element-enabled-"_s + frame);
    // The group was opened for this one row and disappears when the row leaves it.
    EXPECT_TRUE(hides(window, u"profile-elements-disabled-frame"_s));
    // Switching the frame on again does not give back its role as default, which is why another
    // frame is chosen next.
    EXPECT_FALSE(isOn(u"profile-element-default-"_s + frame));
    click(window, u"profile-element-default-"_s + strong);
    save();
    EXPECT_TRUE(offered(strong).isDefault);
}

TEST_F(ProfileSections, aBeadWithoutThicknessCanOnlyBeSwitchedOff)
{
    // A reference, so the edits reach the server's own data. They must be made before the dialog
    // loads.
    auto& elements = service.data<DemoCatalogs>().elements;
    for (const auto& id : {u"element-B-4"_s, u"element-B-6"_s}) {
        const auto bead = std::ranges::find(elements, id, [](const QJsonObject& one) { return textOf(one, u"id"); });
        // The thickness can be given as a list or as a single value. Both go, so that neither can
        // stand in for the other.
        bead->remove("glass_unit_thicknesses_mm"_L1);
        bead->remove("glass_unit_thickness_mm"_L1);
        // One bead starts enabled and the other disabled, to show both sides of the rule.
        bead->insert("is_enabled_for_production"_L1, id == u"element-B-4"_s);
    }
    open();
    goTo(u"glazing-beads"_s);
    ASSERT_TRUE(shows(window, u"Толщина стеклопакета не указана"_s));
    EXPECT_TRUE(shows(window, u"Стеклопакет: 24 мм"_s));
    // Without a thickness the enabled bead cannot become the default, but it can be switched off.
    // Once off, it is locked like the other one, as the last line shows.
    EXPECT_FALSE(isEnabled(u"profile-element-default-element-B-4"_s));
    EXPECT_TRUE(isEnabled(u"profile-element-enabled-element-B-4"_s));
    click(window, u"profile-element-enabled-element-B-4"_s);
    click(window, u"profile-elements-disabled-glazing_bead"_s);
    ASSERT_TRUE(shows(window, u"profile-element-enabled-element-B-6"_s));
    EXPECT_FALSE(isEnabled(u"profile-element-enabled-element-B-6"_s));
    EXPECT_FALSE(isEnabled(u"profile-element-enabled-element-B-4"_s));
}

TEST_F(ProfileSections, onlyAnArchWithLegsCanBeReinforced)
{
    const QString steel = u"profile-nonstandard-continuous-arch-reinforcement"_s;
    const QString making = u"profile-nonstandard-arch-fabrication-mode"_s;
    open();
    goTo(u"nonstandard"_s);
    ASSERT_TRUE(shows(window, steel));
    EXPECT_FALSE(isEnabled(steel));
    // The first click opens the choice of how the arch is made, and the second picks an entry from
    // it.
    click(window, making);
    click(window, u"Цельногнутая деталь с ногами"_s);
    ASSERT_TRUE(waitFor([&] { return isEnabled(steel); }));
    click(window, steel);
    EXPECT_TRUE(isOn(steel));
    click(window, making);
    click(window, u"Отдельный арочный сегмент"_s);
    // Going back to a separate segment must clear the reinforcement as well as lock it, or a
    // hidden choice would be saved.
    EXPECT_TRUE(waitFor([&] { return !isEnabled(steel) && !isOn(steel); }));
}

TEST_F(ProfileSections, strikePlatesLoadAgainAndAreChosen)
{
    // Spoils the first read only; the retry below gets the demo server's own plates.
    service.answer("GET", strikePlatesPath.arg(demoMainProduction, softline), 503,
        QJsonObject{{u"detail"_s, u"Каталог планок обновляется"_s}});
    open(softline);
    goTo(u"strike-plates"_s);
    ASSERT_TRUE(shows(window, u"Каталог планок обновляется"_s));
    click(window, u"Повторить"_s);
    ASSERT_TRUE(shows(window, u"Требуется выбор: 2"_s)); // unfolded: the first that needs attention
    EXPECT_TRUE(shows(window, u"Определяется автоматически"_s));
    // The name is built from the hardware system and the setting, joined by two colons.
    const QString plate = u"profile-strike-choice-hardware-maco-multi-matic-v1::sash_strike"_s;
    click(window, plate);
    click(window, u"SP-13R — усиленная"_s);
    EXPECT_TRUE(shows(window, u"Требуется выбор: 1"_s));
    // One of the two choices is still open, so the save is refused and names that setting and its
    // hardware system.
    click(window, saveButton);
    EXPECT_TRUE(shows(window, u"Выберите вариант «Откидная планка» для MACO MULTI-MATIC."_s));
}

TEST(AllowanceHint, tellsWhatAppliesWhileTheFieldIsEmpty)
{
    using enum ProfileSetting;
    // Each row gives the member's own value, the one in effect, where that comes from, and the
    // sentence expected.
    const struct {
        ProfileSetting allowance;
        QJsonValue own, effective;
        QString source, hint;
    } cases[]{
        {weldAllowance, 3, 3, {}, u"Очистите поле, чтобы использовать наследуемую настройку."_s},
        {weldAllowance, {}, {}, {}, u"Оставьте пустым, чтобы наследовать значение; сейчас оно не настроено."_s},
        {weldAllowance, {}, u"2,50"_s, u"production_default"_s,
            u"Пусто — используется 2.5 мм (настройка производства)."_s},
        {mullionAllowance, {}, {}, {}, u"Пусто — используется точный каталожный припуск конкретного узла."_s},
        {mullionAllowance, {}, 4, u"legacy_setting"_s,
            u"Пусто — используется 4 мм (прежняя настройка профиля или компании)."_s},
        {mullionAllowance, {}, 0, u"other"_s, u"Пусто — используется 0 мм (наследуемая настройка)."_s},
    };
    for (const auto& one : cases) {
        // The text "2,50" must come out as 2.5, and a 0 counts as a value and not as unset. A
        // source that is not known gets the general wording, as the last row shows.
        const bool isWeld = one.allowance == weldAllowance;
        const QString key = keyOf(one.allowance).word;
        const ProfileSettings settings{
            .entry = {{key, one.own}, {u"effective_"_s + key, one.effective},
                {isWeld ? u"weld_allowance_source"_s : u"mullion_machining_allowance_source"_s, one.source}}};
        EXPECT_EQ(allowanceHint(settings, one.allowance), one.hint);
    }
}

TEST(StrikeStatus, tellsWhatIsMissing)
{
    using enum ProductionProfileStrikeHardwareStatus;
    // Nothing is selected here though there are two choices, so this setting still asks for one;
    // the next has its choice made.
    const ProfileStrikeSetting open{.key = u"a"_s, .choices = {{u"1"_s, {}}, {u"2"_s, {}}}};
    const ProfileStrikeSetting found{.key = u"b"_s, .selectedChoiceCode = u"1"_s, .choices = {{u"1"_s, {}}}};
    const struct {
        ProductionProfileStrikeHardwareStatus status;
        QList<ProfileStrikeSetting> settings;
        QString text, explanation;
        // Only settings without a choice are counted: an open one beside a finished one gives 1.
        // The server's words serve as the explanation except where everything is configured, and
        // an unknown status asks for attention even with no settings.
        bool needsAttention;
    } cases[]{
        {configurable, {found}, u"Настроено для производства"_s, u"Настроено для производства"_s, false},
        {configurable, {open, found}, u"Требуется выбор: 1"_s, u"Слова сервера"_s, true},
        {automatic, {found}, u"Подбирается автоматически"_s, u"Слова сервера"_s, false},
        {unknown, {}, u"Неизвестный статус настройки"_s, u"Слова сервера"_s, true},
    };
    for (const auto& one : cases) {
        const StrikeStatus status =
            strikeStatus({}, {.status = one.status, .message = u"Слова сервера"_s, .settings = one.settings});
        EXPECT_EQ(status.text, one.text);
        EXPECT_EQ(status.explanation, one.explanation);
        EXPECT_EQ(status.needsAttention, one.needsAttention);
    }
}

} // namespace profile_sections_test
