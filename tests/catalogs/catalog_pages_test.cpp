/*
 * Runs one scenario over a table of catalog screens: a page that was hidden and is shown again
 * must fetch its list anew, and must keep what it shows when that fetch fails. Each row brings a
 * factory, the path of the list, a text that proves the first load and a change to the demo data.
 * The loop gives each row its own service, cache and window, so the rows cannot influence one
 * another.
 */
#include "api/credential_store.h"
#include "api/desktop_cache.h"
#include "catalogs/fillings/fillings_catalog_screen.h"
#include "catalogs/glazing_bars/glazing_bar_catalog_screen.h"
#include "catalogs/hardware/door_catalog_screen.h"
#include "catalogs/hardware/window_hardware_catalog_screen.h"
#include "catalogs/profiles/profile_systems_page.h"
#include "catalogs/profiles/system_elements_screen.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "ui/display/thin_progress.h"

#include <gtest/gtest.h>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

namespace {

struct CatalogPage {
    const char* name;
    std::function<Page*(PageServices& member)> build;
    QString path; // of its list
    QString record; // something in it
    std::function<void(DemoCatalogs& catalogs)> change; // gives something the name "Новинка"
};

// Gives screens that need only the services one common signature, so that the address of an
// instance can stand in the table.
template <typename Screen> Page* built(PageServices& member)
{
    return new Screen(member);
}

} // namespace

// They stay alive while the member works elsewhere: in Финансы, say, where a price list brings new fillings.
TEST(CatalogPages, showWhatHasChangedWhenTheyComeIntoSightAgain)
{
    const QString news = u"Новинка"_s;
    // Captures by value, because the returned function is called after this one has ended. It
    // touches only the first record, so the list must not be empty.
    const auto rename = [news](const QString& key) {
        return [news, key](QList<QJsonObject>& records) { records.first().insert(key, news); };
    };
    const CatalogPage pages[]{
        {"fillings", &built<FillingsCatalogScreen>, u"/api/glass-types/"_s, u"Активна"_s,
            [=](DemoCatalogs& all) {
                all.fillings = {all.fillings.first()};
                rename(u"formula"_s)(all.fillings);
            }},
        {"glazing bars", &built<GlazingBarCatalogScreen>, u"/api/decorative-bars"_s, u"G-18"_s,
            [=](DemoCatalogs& all) { rename(u"name"_s)(all.glazingBars); }},
        {"window hardware", &built<WindowHardwareCatalogScreen>,
            u"/api/productions/%1/hardware-systems"_s.arg(demoMainProduction), u"ACCADO"_s,
            [news](DemoCatalogs& all) {
                // The series sits one level deeper, and objectOf's result is held as a value here,
                // so the changed object has to be put back into the record.
                QJsonObject system = objectOf(all.hardwareSystems.first(), u"hardware_system");
                system.insert("series"_L1, news);
                all.hardwareSystems.first().insert("hardware_system"_L1, system);
            }},
        {"door hardware", &built<DoorHardwareCatalogScreen>, u"/api/hardware-catalog/door-components"_s, u"DP-1007"_s,
            [=](DemoCatalogs& all) { rename(u"name"_s)(all.doorParts); }},
        {"profile systems", &built<ProfileSystemsPage>, u"/api/profile-systems/"_s, u"Softline 74"_s,
            [=](DemoCatalogs& all) { rename(u"series"_s)(all.profileSystems); }},
        {"elements",
            [](PageServices& member) {
                // This screen takes two more arguments than the others, so built() does not fit.
                return new SystemElementsScreen(member, {{u"id"_s, u"system-70"_s}}, false);
            },
            u"/api/profile-systems/system-70/elements"_s, u"Рама 70 мм"_s,
            [news](DemoCatalogs& all) {
                for (QJsonObject& element : all.elements)
                    element.insert("name"_L1, news);
            }},
    };
    for (const CatalogPage& one : pages) {
        SCOPED_TRACE(one.name);
        DemoService service;
        // The folder and the credentials stand before the cache because locals are destroyed in
        // reverse order, and the cache uses both.
        QTemporaryDir folder;
        MemoryCredentialStore credentials;
        DesktopCache cache(credentials, folder.path()); // what it remembers is no answer by then
        cache.openDesktopCache(u"c"_s, u"u"_s);
        PageServices member(service, u"owner@rivton.test"_s);
        member.api.useDesktopCache(&cache);
        Page* page = one.build(member);
        TestWindow window(page);
        ASSERT_TRUE(shows(window, one.record));
        page->hide(); // the member goes to another section
        one.change(service.data<DemoCatalogs>());
        page->show();
        ASSERT_TRUE(shows(window, news));

        // Without this, the requests of the first load would satisfy the check below at once.
        service.forgetRequests();
        for (int glance = 0; glance < 2; ++glance) { // the second one comes before the answer
            service.answer("GET", one.path, 503, QJsonObject{{u"detail"_s, u"Сервер занят"_s}});
            page->hide();
            page->show();
        }
        // Both halves are needed: before a request has gone out, no visible bar would prove
        // nothing.
        ASSERT_TRUE(waitFor([&] {
            const auto bars = window.findChildren<ThinProgress*>();
            return !service.requests("GET", one.path).isEmpty() && std::ranges::none_of(bars, &QWidget::isVisible);
        }));
        EXPECT_FALSE(findShown(window, u"Повторить"_s)); // what is there stays
    }
}
