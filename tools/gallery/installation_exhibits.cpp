/*
 * Opens the dialogs for installation settings: the installers panel, the external installer form,
 * the settings menu, the price list of works and the form for one work. The entries that need a
 * service share one demo member; the others work from values written in place. Every dialog opens
 * over an empty page once that page can be seen.
 */
#include "demo/installations/installations.h"
#include "installations/settings/external_installer_form.h"
#include "installations/settings/installation_settings_menu.h"
#include "installations/settings/installers_panel.h"
#include "installations/settings/work_form.h"
#include "installations/settings/works_price_list_dialog.h"
#include "tools/gallery/exhibit.h"
#include "tools/gallery/sample_member.h"

using namespace Qt::StringLiterals;

namespace {

// Built on the first call and kept until the program ends, so changes made through one dialog are
// there for the others.
SampleMember& installationsMember()
{
    static SampleMember member;
    return member;
}

const Exhibit installers(
    u"installers"_s,
    [] {
        // Prepared while the page is being made, so the wait is over before the dialog opens and
        // asks for the data.
        installationsMember().service.data<DemoInstallations>(); // takes a moment
        return new QWidget;
    },
    [](QWidget& page) {
        // The two members differ on purpose: a short name with a phone, and a very long name
        // without one.
        const QList<InstallationAssignee> members{
            {.id = u"1"_s, .name = u"Рустам Галиев"_s, .phone = u"+7 917 400-12-12"_s},
            {.id = u"2"_s, .name = u"Константин Константинопольский-Заднепровский, старший"_s}};
        openDialog(page,
            new InstallersPanel(
                Services(installationsMember()).api, members, {.canManageTeam = true, .canEditExternal = true}));
    });

const Exhibit externalInstaller(
    u"external-installer"_s, [] { return new QWidget; },
    [](QWidget& page) {
        // A reference into the demo data, which has to hold at least one external installer for
        // first() to be valid.
        const auto& known = installationsMember().service.data<DemoInstallations>().externalInstallers;
        openDialog(page, new ExternalInstallerForm(known.first(), {}));
    });

const Exhibit installationSettings(
    u"installation-settings"_s, [] { return new QWidget; },
    [](QWidget& page) { openDialog(page, new InstallationSettingsMenu(6, QDate(2026, 12, 15))); });

const Exhibit worksPriceList(
    u"installation-works"_s,
    [] {
        installationsMember().service.data<DemoInstallations>(); // takes a moment
        return new QWidget;
    },
    [](QWidget& page) { showWorksPriceList(page, Services(installationsMember()).api); });

const Exhibit work(
    u"installation-work-form"_s, [] { return new QWidget; },
    [](QWidget& page) {
        openDialog(
            page, new WorkForm(InstallationCatalogItem{.name = u"Монтаж окна ПВХ"_s, .defaultSalePrice = 2500}, {}));
    });

} // namespace
