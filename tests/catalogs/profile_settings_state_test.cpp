/*
 * Tests the state behind the settings dialog without a window: it is loaded, changed, saved and
 * compared with what the demo server then holds. Changes are made by functions that take settings
 * and return new ones, which change() hands to the state. A save turns the differences into a row
 * of PUT requests. To learn what was really stored, a test opens a second OpenedSettings on the
 * same service and compares the lines that shownBy() gives for both. Answers that are scripted
 * serve one request, so a repeated call meets the demo data again.
 */
#include "catalog_data/production_elements.h"
#include "catalog_data/profile_elements.h"
#include "catalog_data/profile_systems.h"
#include "catalogs/settings/profile_settings_state.h"
#include "catalogs/settings_dialog/profile_section_menu.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

#include <QTest>

namespace profile_settings_state_test {

using namespace Qt::StringLiterals;
using enum ProfileSetting;

namespace {

const QString systemId = u"system-74"_s; // its horizontal mullions can be mounted in two ways
// Keys of strike plate choices: the hardware system, two colons, and the setting.
const QString sashPlate = u"hardware-maco-multi-matic-v1::sash_strike"_s;
const QString tiltPlate = u"hardware-maco-multi-matic-v1::tilt_strike"_s;

QString pathOf(const QString& part)
{
    return u"/api/productions/%1/profile-systems/%2/%3"_s.arg(demoMainProduction, systemId, part);
}

// The dialog's state, loaded, with everything that was told.
struct OpenedSettings {
    // Loads on construction, so a test must script its failures first. The entry is fetched while
    // the members are still being set up, which works because api is declared before state.
    explicit OpenedSettings(DemoService& service, const QString& id = systemId)
        : api(service, u"technologist@rivton.test"_s), state(api, notices, demoMainProduction, entryOf(id))
    {
        QObject::connect(&state, &ProfileSettingsState::saved, [this](const QString& text) { warning = text; });
        finished(state.loadProfileSystemProductionSettings());
        // The strike plates load on their own and may still be under way when the main load is
        // done; a save before that would be too early.
        waitFor([this] { return !state.settings().strikePlates.isLoading; });
    }
    QJsonObject entryOf(const QString& id)
    {
        for (const QJsonObject& entry : finished(fetchProductionProfileSystems(api, demoMainProduction)))
            if (profileSystemIdOf(entry) == id)
                return entry;
        // An id that is not listed gives an empty entry, which the last test uses on purpose.
        return {};
    }
    const ProfileSettings& settings() const { return state.settings(); }
    QString save() // what is told then
    {
        // Older messages go first, so the result holds just what this save told. A second message
        // would show up after a bar and break the comparison.
        notices.told.clear();
        finished(state.saveProfileSystemProductionSettings());
        return notices.told.join(u'|');
    }

    // Keep this order: the state is built from api and notices, and is destroyed before them.
    SignedInClient api;
    AnsweredDialogs notices;
    ProfileSettingsState state;
    // Filled by the saved signal. It stays without a value as long as no save has succeeded.
    std::optional<QString> warning; // of the save that succeeded
};

const QString isSaved = u"Настройки профильной системы сохранены"_s;

// Everything that the dialog shows, a line each.
QStringList shownBy(const ProfileSettings& settings)
{
    QStringList lines;
    // Runs through the settings by number and relies on horizontalMullions being the last. One
    // that is added behind it would be left out of every comparison.
    for (int setting = 0; setting <= int(horizontalMullions); ++setting)
        lines << keyOf(ProfileSetting(setting)).word + u' ' + settingText(settings, ProfileSetting(setting));
    for (const ProductionElement& stored : settings.elements) {
        // Lays the unsaved changes over what was loaded, so the line shows what the member sees.
        const ProductionElement element = asSet(settings, stored);
        lines << u"%1 %2 %3"_s.arg(element.id).arg(element.isEnabled).arg(element.isDefault);
    }
    for (const ProductionLink& stored : settings.links) {
        const ProductionLink link = asSet(settings, stored);
        lines << u"%1 %2 %3 %4 %5 %6"_s.arg(link.id)
                     .arg(link.isEnabled)
                     .arg(link.isDefault)
                     .arg(link.quantity, link.unit, link.notes);
    }
    for (const ProfileStrikeHardwareSystem& system : settings.strikePlates.value.hardwareSystems)
        for (const ProfileStrikeSetting& setting : system.settings)
            lines << strikeSelectionKey(system, setting) + u' ' + strikeChoice(settings, system, setting);
    return lines;
}

// Touches every kind of data that a save writes: the system's fields, strike plates, elements and
// links. Making one frame the default also changes the frame that was the default before, so two
// frames are written.
ProfileSettings withFirstChanges(ProfileSettings settings)
{
    settings = withSetting(settings, stockLength, u"6000"_s);
    settings = withSetting(settings, sashMinAngle, u"40"_s);
    settings = withSetting(settings, horizontalMullions, u"silicone"_s);
    settings = withStrikeChoice(withStrikeChoice(settings, sashPlate, u"SP-13R"_s), tiltPlate, u"TP-12"_s);
    settings = withElementDefault(settings, u"element-F-74U"_s, true);
    settings = withElementEnabled(settings, u"element-S-86.74"_s, false);
    settings = withLinkEnabled(settings, u"link-element-F-74-element-K-30.74"_s, false);
    settings = withLinkDefault(settings, u"link-element-M-84.74-element-K-11.74"_s, true);
    return withLinkQuantity(settings, u"link-element-M-84.74-element-K-11.74"_s, u"3"_s);
}

// The member thinks better of most of it.
ProfileSettings withSecondThoughts(ProfileSettings settings)
{
    // Some values move on to a third one, such as the length from 6000 to 6500, and others go
    // back, such as the frame's default. The minimum angle and the link that was switched off keep
    // their first change.
    settings = withSetting(settings, stockLength, u"6500"_s);
    settings = withSetting(settings, horizontalMullions, u"with_plug"_s);
    settings = withStrikeChoice(settings, sashPlate, u"SP-13"_s);
    settings = withElementDefault(settings, u"element-F-74"_s, true);
    settings = withElementEnabled(settings, u"element-S-86.74"_s, true);
    settings = withLinkDefault(settings, u"link-element-M-84.74-element-K-10.74"_s, true);
    return withLinkQuantity(settings, u"link-element-M-84.74-element-K-11.74"_s, {});
}

} // namespace

TEST(ProfileSettingsState, savesInOrderAndTellsTheServersWarning)
{
    DemoService service;
    OpenedSettings opened(service);
    opened.state.change(withFirstChanges(opened.settings()));
    const auto isOffered = [&opened](const QString& id) {
        const auto elements = finished(fetchProfileSystemElements(opened.api, systemId, false, demoMainProduction));
        return std::ranges::find(elements, id, &ProfileCatalogElement::id) != elements.end();
    };
    // Still offered: change() alone writes nothing.
    EXPECT_TRUE(isOffered(u"element-S-86.74"_s));
    service.forgetRequests();
    ASSERT_EQ(opened.save(), isSaved);
    EXPECT_FALSE(opened.state.hasUnsavedChanges());
    EXPECT_FALSE(isOffered(u"element-S-86.74"_s)) << "in the constructor";
    EXPECT_EQ(opened.warning, u"Заглушки горизонтальных импостов больше не попадут в новые спецификации."_s);
    QStringList paths;
    // Keeps the last two parts of each path, which is enough to tell the requests apart.
    for (const DemoRequest& request : service.requests("PUT"))
        paths << request.path.section(u'/', -2);
    // The system comes first, then plates, overrides, production settings and elements. The old
    // default frame is written before the new one, so two frames are not the default at the same
    // time.
    const QStringList expected{u"profile-systems/"_s + systemId, systemId + u"/strike-plates"_s,
        u"profile-overrides/"_s + systemId, u"settings/production"_s, u"profile-elements/element-F-74"_s,
        u"profile-elements/element-F-74U"_s, u"profile-elements/element-S-86.74"_s};
    EXPECT_EQ(paths.first(expected.size()), expected);
    // Seven paths are listed above. What is left must consist of links, so a stray request of
    // another kind, or a link sent too early, is noticed.
    EXPECT_EQ(paths.filter(u"profile-element-links/"_s).size(), paths.size() - expected.size());
    EXPECT_EQ(shownBy(OpenedSettings(service).settings()), shownBy(opened.settings()));
}

// The test that finds what the client only believes to be stored.
TEST(ProfileSettingsState, afterASaveThatBrokeOffTheServerHoldsWhatIsShown)
{
    // The first round records which requests a complete save makes. Each of them is then broken
    // off once, on a fresh service, so a new kind of write is covered without a change here.
    QList<DemoRequest> writes;
    {
        DemoService service;
        OpenedSettings opened(service);
        opened.state.change(withFirstChanges(opened.settings()));
        service.forgetRequests();
        ASSERT_EQ(opened.save(), isSaved);
        writes = service.requests("PUT");
    }
    for (const DemoRequest& write : std::as_const(writes)) {
        DemoService service;
        OpenedSettings opened(service);
        opened.state.change(withFirstChanges(opened.settings()));
        const QStringList typed = shownBy(opened.settings());
        service.breakOff("PUT", write.path);
        EXPECT_TRUE(opened.save().startsWith(u"Не удалось сохранить профильную систему: "_s));
        EXPECT_FALSE(opened.warning);
        // Counts as written even if the very first request broke off, because the server may have
        // carried it out. The changes stay unsaved and the save may be tried again.
        EXPECT_TRUE(opened.state.hasWritten() && opened.state.hasUnsavedChanges() && opened.state.maySave());
        EXPECT_EQ(shownBy(opened.settings()), typed);

        // Values that go back to what was first loaded are the hard part. A client that compared
        // them only with that load would see no difference and skip them, although the server may
        // already hold the first change.
        opened.state.change(withSecondThoughts(opened.settings()));
        EXPECT_EQ(opened.save(), isSaved);
        EXPECT_EQ(shownBy(OpenedSettings(service).settings()), shownBy(opened.settings())) << qPrintable(write.path);
    }
}

TEST(ProfileSettingsState, aRefusedSaveSaysWhyAndCanBeRepeated)
{
    DemoService service;
    OpenedSettings opened(service);
    opened.state.change(withFirstChanges(opened.settings()));
    // The plates are the second request, so the system itself has been written when this refusal
    // comes. The next save must cope with that.
    service.answer(
        "PUT", pathOf(u"strike-plates"_s), 422, QJsonObject{{u"detail"_s, u"Планка снята с производства"_s}});
    // A refusal with a detail is told in the server's own words, without the prefix that a broken
    // connection gets.
    EXPECT_EQ(opened.save(), u"Планка снята с производства"_s);
    EXPECT_EQ(opened.save(), isSaved);
    EXPECT_EQ(shownBy(OpenedSettings(service).settings()), shownBy(opened.settings()));
}

TEST(ProfileSettingsState, aSaveKeepsWhatAColleagueHasChanged)
{
    DemoService service;
    // Both load before either saves, so mine goes on working from data that theirs makes stale.
    OpenedSettings mine(service), theirs(service);
    const QString plate = u"SP-13"_s, link = u"link-element-F-74-element-K-30.74"_s;
    // Both members choose the same plates. A save asks for these choices, and equal ones must not
    // be reported as a conflict.
    const auto withPlates = [&](const ProfileSettings& settings) {
        return withStrikeChoice(withStrikeChoice(settings, sashPlate, plate), tiltPlate, u"TP-10"_s);
    };
    ProfileSettings settings = withPlates(theirs.settings());
    for (const auto& [setting, typed] :
        {std::pair(weldAllowance, u"2.5"_s), {sashMinAngle, u"45"_s}, {stockLength, u"7000"_s}})
        settings = withSetting(settings, setting, typed);
    settings = withElementDefault(settings, u"element-F-74U"_s, true);
    theirs.state.change(withLinkQuantity(withLinkNotes(settings, link, u"На клею"_s), link, u"5"_s));
    ASSERT_EQ(theirs.save(), isSaved);

    // Three things now differ from the colleague's: length 6000 against 7000, another default
    // frame, and quantity 3 against 5. The weld allowance, the angle and the notes are not touched
    // here.
    settings = withSetting(withPlates(mine.settings()), stockLength, u"6000"_s);
    settings = withElementDefault(settings, u"element-F-74R"_s, true);
    mine.state.change(withLinkQuantity(settings, link, u"3"_s));
    service.forgetRequests();
    EXPECT_EQ(mine.save(),
        u"Не удалось сохранить профильную систему: в другом окне или другим сотрудником уже сохранено другое: Длина "
        u"хлыста: 7000, у вас 6000; «Рама усиленная», основной: да, у вас нет; «Заглушка водоотлива» (Рама 74 мм), "
        u"количество: 5, у вас 3. Чтобы оставить своё, сохраните ещё раз."_s);
    // The comparison comes before the first write, so a conflict leaves the server as it was.
    EXPECT_TRUE(service.requests("PUT").isEmpty());
    // Saving again is the member's consent: what was changed here wins, and the rest of the
    // colleague's work stays.
    EXPECT_EQ(mine.save(), isSaved);
    const ProfileSettings stored = OpenedSettings(service).settings();
    EXPECT_EQ(settingText(stored, stockLength), u"6000"_s);
    EXPECT_EQ(settingText(stored, weldAllowance), u"2.5"_s);
    EXPECT_EQ(settingText(stored, sashMinAngle), u"45"_s);
    // Exactly one frame may be the default, so the colleague's choice has to be cleared as well.
    for (const ProductionElement& frame : elementsOfRole(stored, ProfileSystemElementRole::frame))
        EXPECT_EQ(frame.isDefault, frame.id == u"element-F-74R"_s) << qPrintable(frame.id);
    const auto storedLink = std::ranges::find(stored.links, link, &ProductionLink::id);
    // Joins both texts to check them at once: the 3 is from this save and the notes are the
    // colleague's.
    EXPECT_EQ(storedLink->quantity + storedLink->notes, u"3На клею"_s);
}

TEST(ProfileSettingsState, aProblemIsShownUntilItIsMended)
{
    DemoService service;
    OpenedSettings opened(service);
    std::optional<SettingsProblem> found;
    QObject::connect(&opened.state, &ProfileSettingsState::problemFound,
        [&found](const SettingsProblem& problem) { found = problem; });
    service.forgetRequests();
    // No plate has been chosen yet, so the save stops at the first missing one, opens its section
    // and sends nothing.
    EXPECT_EQ(opened.save(), u"Выберите вариант «Ответная планка створки» для MACO MULTI-MATIC."_s);
    ASSERT_TRUE(found);
    EXPECT_EQ(found->strikeSelection, sashPlate);
    EXPECT_EQ(opened.state.section(), ProfileProductionSection::strikePlates);
    EXPECT_TRUE(service.requests("PUT").isEmpty());
    EXPECT_FALSE(opened.state.hasWritten());
    EXPECT_EQ(opened.state.problem(), found);
    opened.state.change(withStrikeChoice(opened.settings(), sashPlate, u"SP-13"_s));
    // Clearing the problem can take a moment after the change, hence the wait.
    EXPECT_TRUE(waitFor([&] { return !opened.state.problem(); }));
}

TEST(ProfileSettingsState, aFailedLoadCanBeRepeated)
{
    DemoService service;
    const QString elements = pathOf(u"elements"_s);
    service.answer("GET", elements, 503, QJsonObject{{u"detail"_s, u"Сервер занят"_s}});
    OpenedSettings opened(service);
    EXPECT_EQ(opened.state.errorText(), u"Сервер занят"_s);
    EXPECT_FALSE(opened.state.maySave());
    // Looks up the third entry of the section menu afresh at each call, so it follows the state
    // from load to load.
    const auto bending = [&opened] { return profileSectionEntries(opened.state)[2].status; };
    EXPECT_EQ(bending(), QString()) << "nobody knows yet";
    // A success status with the wrong shape, an object in place of a list, has to count as a
    // failed load.
    service.answer("GET", elements, 200, QJsonObject());
    finished(opened.state.loadProfileSystemProductionSettings());
    EXPECT_TRUE(opened.state.errorText().startsWith(u"Не удалось загрузить элементы профиля: "_s));
    // The elements now arrive, but the production settings hold a number where an object belongs.
    service.answer("GET", u"/api/settings/production"_s, 200, QJsonObject{{u"nonstandard"_s, 5}});
    finished(opened.state.loadProfileSystemProductionSettings());
    EXPECT_FALSE(opened.state.maySave()) << "defaults would be written over what was not understood";
    // Nothing is scripted any more, so this load succeeds and clears the earlier error.
    finished(opened.state.loadProfileSystemProductionSettings());
    EXPECT_EQ(opened.state.errorText(), QString());
    EXPECT_TRUE(opened.state.maySave());
    EXPECT_EQ(bending(), u"Гибка от 250 мм"_s);
}

TEST(ProfileSettingsState, whatTheConfirmedPriceListLacksIsNotCalledAvailable)
{
    DemoService service;
    OpenedSettings opened(service);
    const auto frames = [&opened] { return profileSectionEntries(opened.state)[4].status; };
    EXPECT_EQ(frames(), u"3 из 3 доступны"_s);
    // The confirmed price list, kept under "production|system", delivers one of the three frames,
    // and the menu's count drops from 3 to 1.
    service.data<DemoCatalogs>().assortments[demoMainProduction + u'|' + systemId].delivered = {u"element-F-74"_s};
    finished(opened.state.loadProfileSystemProductionSettings());
    EXPECT_EQ(frames(), u"1 из 3 доступны"_s);
    // What the supplier lacks affects the count but is no edit by the member.
    EXPECT_FALSE(opened.state.hasUnsavedChanges());
    service.answer("GET", u"/api/constructor/profile-systems/%1/elements"_s.arg(systemId), 500, QJsonObject());
    EXPECT_EQ(OpenedSettings(service).state.errorText(), QString()) << "only the count needs to know";
}

TEST(ProfileSettingsState, strikePlatesFailAlone)
{
    DemoService service;
    // The plates answer cannot be read. The rest of the dialog stays usable, yet saving is refused
    // until the plates have been loaded.
    service.answer("GET", pathOf(u"strike-plates"_s), 200, QJsonObject{{u"hardware_systems"_s, 5}});
    OpenedSettings opened(service);
    EXPECT_EQ(opened.state.errorText(), QString());
    EXPECT_TRUE(opened.settings().strikePlates.error.startsWith(u"Не удалось загрузить ответные планки: "_s));
    EXPECT_EQ(opened.save(), u"Повторите загрузку ответных планок перед сохранением."_s);
    // Repeats the plates alone, without another full load.
    finished(opened.state.retryProfileStrikePlates());
    EXPECT_EQ(opened.settings().strikePlates.error, QString());
    EXPECT_EQ(opened.settings().strikePlates.value.hardwareSystems.size(), 4);
}

TEST(ProfileSettingsState, aReloadSlidesInUnderTheChanges)
{
    DemoService service;
    OpenedSettings opened(service);
    const QString steel = u"element-R-F15.74"_s, sealing = u"element-K-31.74"_s;
    // Two unsaved changes that the reload must not wipe out: a reinforcement that is off and a gap
    // of 7.
    opened.state.change(withSetting(withElementEnabled(opened.settings(), steel, false), glazingGap, u"7"_s));
    // A price list was read: the supplier has no such sealing.
    finished(putProductionProfileElement(opened.api, demoMainProduction, sealing,
        {{u"is_enabled"_s, false}, {u"is_default"_s, false}, {u"price_per_meter"_s, QJsonValue()},
            {u"price_per_meter_colored"_s, QJsonValue()}, {u"notes"_s, QJsonValue()}}));
    finished(opened.state.loadProfileSystemProductionSettings());
    // The sealing follows the server, while the two checks after it show that the member's own
    // changes still lie on top.
    EXPECT_FALSE(isElementEnabled(opened.settings(), sealing));
    EXPECT_FALSE(isElementEnabled(opened.settings(), steel));
    EXPECT_EQ(settingText(opened.settings(), glazingGap), u"7"_s);

    service.answer("GET", pathOf(u"elements"_s), 503, QJsonObject{{u"detail"_s, u"Сервер занят"_s}});
    finished(opened.state.loadProfileSystemProductionSettings());
    // With settings already on screen, a failed load is told as a message and does not become the
    // state's error, which would take away what can still be used.
    EXPECT_EQ(opened.notices.told, QStringList{u"Сервер занят"_s});
    EXPECT_EQ(opened.state.errorText(), QString());
    EXPECT_TRUE(isElementEnabled(opened.settings(), u"element-F-74"_s)) << "what was shown stays";
}

TEST(ProfileSettingsState, anEntryWithoutASystemCannotBeSaved)
{
    DemoService service;
    // The empty id matches no entry, so the state starts without a system.
    OpenedSettings opened(service, {});
    const QString problem = u"Не найден идентификатор профильной системы"_s;
    EXPECT_EQ(opened.state.errorText(), problem);
    EXPECT_EQ(opened.settings().strikePlates.error, problem);
    // With no brand or series to show, the name falls back to a general one.
    EXPECT_EQ(opened.state.profileSystemName(), u"Профильная система"_s);
    EXPECT_FALSE(opened.state.maySave());
}

} // namespace profile_settings_state_test
