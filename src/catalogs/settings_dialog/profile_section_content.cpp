#include "catalogs/settings_dialog/profile_section_content.h"

#include "catalogs/hardware/production_catalog_section_card.h"
#include "catalogs/settings_dialog/assigned_section.h"
#include "catalogs/settings_dialog/frames_section.h"
#include "catalogs/settings_dialog/general_section.h"
#include "catalogs/settings_dialog/mullions_section.h"
#include "catalogs/settings_dialog/nonstandard_section.h"
#include "catalogs/settings_dialog/profile_section_menu.h"
#include "catalogs/settings_dialog/strike_plates_section.h"
#include "price_lists/price_list_panel.h"
#include "ui/element_key.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/state_panel.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {

// Price list and office doors are guests: they load and save by themselves.

QWidget* buildSupplierPriceSection(ProfileSettingsState& state, const Services& services)
{
    if (state.profileSystemId().isEmpty())
        return new StatePanel({.text = u"Не найден идентификатор профильной системы"_s});
    auto* panel = new PriceListPanel(services, PriceListKind::profiles);
    panel->setTarget({.productionId = state.productionId(), .systemId = state.profileSystemId()});
    QObject::connect(panel, &PriceListPanel::busyChanged, &state, &ProfileSettingsState::setPriceListBusy);
    QObject::connect(panel, &PriceListPanel::changed, &state, [&state] {
        state.noteWritten();
        state.loadProfileSystemProductionSettings();
    });
    auto* page = new ScrollPage({.padding = {12, 16, 24, 16}});
    page->content()->addWidget(panel);
    page->content()->addStretch(1);
    return page;
}

QWidget* buildOfficeDoorsSection(ProfileSettingsState& state, const Services& services)
{
    const QString systemId = state.profileSystemId();
    if (systemId.isEmpty())
        return new StatePanel({.icon = u"error_outline"_s,
            .title = u"Не найдена профильная система"_s,
            .text = u"Невозможно загрузить настройки офисных дверей."_s,
            .isError = true});
    auto* page = new ScrollPage({.padding = {12, 16, 24, 16}});
    setElementKey(page, u"profile-production-office-doors-content"_s);
    auto* doors = new ProductionCatalogSectionCard(services,
        {.mode = HardwareProductionMode::door,
            .title = u"Двери офисные"_s,
            .productionId = state.productionId(),
            .profileSystemId = systemId});
    QObject::connect(doors, &ProductionCatalogSectionCard::catalogChanged, &state, &ProfileSettingsState::noteWritten);
    page->content()->addWidget(setElementKey(doors, u"profile-office-doors-"_s + systemId));
    page->content()->addStretch(1);
    return page;
}

} // namespace

QWidget* buildProfileSectionContent(
    ProfileProductionSection section, ProfileSettingsState& state, const Services& services)
{
    using enum ProfileProductionSection;
    switch (section) {
    case general:
        return new GeneralSection(state);
    case supplierPrice:
        return buildSupplierPriceSection(state, services);
    case officeDoors:
        return buildOfficeDoorsSection(state, services);
    case nonstandard:
        return new NonstandardSection(state);
    case strikePlates:
        return new StrikePlatesSection(state);
    case frames:
        return new FramesSection(state);
    case mullions:
        return new MullionsSection(state);
    case reinforcement:
    case components:
        return new AssignedSection(state, section);
    case sashes:
    case stulps:
    case glazingBeads:
    case additional:
        break;
    }
    return new ElementsSection(state, *roleOfSection(section));
}
