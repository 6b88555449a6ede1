/*
 * Shows each catalogue screen as an exhibit of its own. One function template makes them all, and
 * the table pairs a name with the instantiation for a screen type.
 */
#include "catalogs/fillings/fillings_catalog_screen.h"
#include "catalogs/glazing_bars/glazing_bar_catalog_screen.h"
#include "catalogs/hardware/door_catalog_screen.h"
#include "catalogs/hardware/window_hardware_catalog_screen.h"
#include "catalogs/profiles/profile_systems_page.h"
#include "installations/settings/installation_materials_screen.h"
#include "tools/gallery/exhibit.h"
#include "tools/gallery/sample_member.h"

using namespace Qt::StringLiterals;

namespace {

template <typename Screen> QWidget* catalogScreen()
{
    // A static in a function template exists once for each instantiation, so each screen type has
    // its own member, and what is changed on one screen does not reach the others.
    static SampleMember member(u"technologist@rivton.test"_s);
    return new Screen(member);
}

const Exhibit catalogs[]{
    {u"catalog-profiles"_s, &catalogScreen<ProfileSystemsPage>},
    {u"catalog-window-hardware"_s, &catalogScreen<WindowHardwareCatalogScreen>},
    {u"catalog-door-hardware"_s, &catalogScreen<DoorHardwareCatalogScreen>},
    {u"catalog-fillings"_s, &catalogScreen<FillingsCatalogScreen>},
    {u"catalog-glazing-bars"_s, &catalogScreen<GlazingBarCatalogScreen>},
    {u"catalog-installation-materials"_s, &catalogScreen<InstallationMaterialsScreen>},
};

} // namespace
