/*
 * Puts the sections of the production on one page, below a card about the readiness of the
 * catalogs, and shows the one that the location names. A choice in the menu does not switch
 * sections itself: it goes to Navigation and returns through locationChanged(), the one place that
 * shows and hides them. The readiness state is shared: the card displays it, while saved changes
 * in two sections and each return to the page have it checked again.
 */
#include "catalogs/production/production_settings_hub.h"

#include "catalogs/hardware/production_catalog_section_card.h"
#include "catalogs/production/catalog_readiness_card.h"
#include "catalogs/production/production_profiles_page.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/section_area.h"
#include "ui/pages/section_menu.h"
#include "ui/pages/shell_menu.h"

#include <QShowEvent>

using namespace Qt::StringLiterals;

namespace {

// The sections in their order, by their locations.
const QList<std::pair<ProductionSettingsSection, SectionMenuEntry>>& places()
{
    using enum ProductionSettingsSection;
    // Each key is both the menu's key and the path that locationChanged() compares with, so it has
    // to equal the location exactly.
    static const QList<std::pair<ProductionSettingsSection, SectionMenuEntry>> all{
        {glazing,
            {.key = u"/production"_s,
                .icon = u"window"_s,
                .title = u"Стеклопакеты"_s,
                .description = u"Зазор для расчёта стекла"_s}},
        {profiles,
            {.key = u"/production/profiles"_s,
                .icon = u"view_column"_s,
                .title = u"Профили"_s,
                .description = u"Импосты и комплектующие"_s}},
        {windowHardware,
            {.key = u"/production/hardware"_s,
                .icon = u"settings_input_component"_s,
                .title = u"Оконная фурнитура"_s,
                .description = u"ACCADO и доступность для производства"_s}},
    };
    return all;
}

class GlazingSettingsPlaceholder : public Card {
public:
    GlazingSettingsPlaceholder() : Card({.padding = 24})
    {
        QVBoxLayout* column = columnIn(this, 4);
        column->addWidget(headingLabel(u"Стеклопакеты"_s));
        column->addWidget(new ElidedLabel(
            u"Настройки стеклопакетов появятся здесь позже."_s, {.color = &UiColors::secondaryText, .lines = 0}));
    }
};

} // namespace

// readiness_ is given notices_ and services' session, so notices_ has to stay declared before it.
// The menu is made this early because buildSections() hands it to the section area.
ProductionSettingsHub::ProductionSettingsHub(const Services& services, const QString& location)
    : navigation_(services.navigation), readiness_(services.api, services.session, notices_),
      menu_(new SectionMenu(u"production-section-"_s))
{
    auto* bar = new PageBar(u"Производство"_s);
    bar->setLeading(buildShellMenuButton());
    auto* page = new ScrollPage;
    page->content()->addWidget(new CatalogReadinessCard(readiness_, services.navigation));
    page->content()->addWidget(buildSections(services));
    page->content()->addStretch(1);
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar);
    column->addWidget(page, 1);

    QList<SectionMenuEntry> entries;
    for (const auto& [section, entry] : places())
        entries.append(entry);
    menu_->setEntries(entries);
    connect(menu_, &SectionMenu::chosen, this, &ProductionSettingsHub::selectProductionSettingsSection);
    // Has to come last: it needs the entries of the menu and the sections_ that buildSections()
    // filled. Called from a constructor, it runs this class's own version.
    locationChanged(location, {});
}

QWidget* ProductionSettingsHub::buildSections(const Services& services)
{
    auto* profiles = new ProductionProfilesPage(services);
    auto* hardware = new ProductionCatalogSectionCard(services, {.title = u"Оконная фурнитура"_s});
    // What is saved in a section may settle or raise an issue of the readiness, so both sections
    // ask for the same check.
    connect(
        profiles, &ProductionProfilesPage::catalogChanged, &readiness_, &CatalogReadinessState::loadCatalogReadiness);
    connect(hardware, &ProductionCatalogSectionCard::catalogChanged, &readiness_,
        &CatalogReadinessState::loadCatalogReadiness);
    // Every section in places() needs a widget here, as locationChanged() looks it up without
    // testing for a missing one.
    sections_ = {{ProductionSettingsSection::glazing, new GlazingSettingsPlaceholder},
        {ProductionSettingsSection::profiles, profiles}, {ProductionSettingsSection::windowHardware, hardware}};
    auto* content = new QWidget;
    QVBoxLayout* column = columnIn(content, 0);
    for (QWidget* section : std::as_const(sections_))
        column->addWidget(section);
    // Keeps a short section at the top instead of spreading it over the height.
    column->addStretch(1);
    return new SectionArea(
        menu_, content, {.leastWideWidth = 900, .menuWidth = 280, .isPartOfPage = true, .hasDescriptionsAbove = true});
}

void ProductionSettingsHub::selectProductionSettingsSection(const QString& location)
{
    if (navigation_.location() != location)
        navigation_.goTo(location); // which comes back as another location of this page
}

void ProductionSettingsHub::locationChanged(const QString& location, const std::any& /*extra*/)
{
    // Cuts off the query: "/production/profiles?x=1" becomes "/production/profiles", and a
    // location without one stays whole.
    const QString path = location.section(u'?', 0, 0);
    menu_->setCurrent(path);
    // All are hidden first, so an unknown path leaves no section on view. It also decides what is
    // loaded: ProductionProfilesPage reads when it is shown, so it reads nothing while another
    // section is chosen, and reads again if the location changes while it is open.
    for (QWidget* section : std::as_const(sections_))
        section->hide();
    for (const auto& [section, entry] : places())
        if (entry.key == path)
            sections_[section]->show();
}

void ProductionSettingsHub::showEvent(QShowEvent* event)
{
    Page::showEvent(event);
    // Also brings the first check, since the constructor starts none. Spontaneous events come from
    // the window system, as when a minimized window is restored.
    if (!event->spontaneous()) // back from the catalogs, perhaps, and not just the window
        readiness_.loadCatalogReadiness();
}
