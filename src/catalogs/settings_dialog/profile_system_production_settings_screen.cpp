#include "catalogs/settings_dialog/profile_system_production_settings_screen.h"

#include "catalog_data/profile_systems.h"
#include "catalogs/hardware/production_catalog_section_card.h"
#include "catalogs/settings_dialog/profile_production_colors.h"
#include "catalogs/settings_dialog/profile_section.h"
#include "catalogs/settings_dialog/profile_section_content.h"
#include "catalogs/settings_dialog/profile_section_menu.h"
#include "core/busy.h"
#include "price_lists/assortment_questions.h"
#include "price_lists/price_list_panel.h"
#include "ui/display/hairline.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/section_area.h"

#include <QStackedWidget>

using namespace Qt::StringLiterals;

static QString profileProductionTitle(const QJsonObject& entry)
{
    return u"Ввод %1 в работу"_s.arg(profileSystemDisplayName(objectOf(entry, u"profile_system")));
}

ProfileSystemProductionSettingsScreen::ProfileSystemProductionSettingsScreen(
    const Services& services, const QString& productionId, const QJsonObject& entry)
    : DialogOf({.title = profileProductionTitle(entry),
        .subtitle = u"Настройки профильной системы для текущего производства."_s,
        .width = 1320,
        .isTall = true,
        .mostHeight = 920,
        .closesOutside = false,
        .asksAtCross = true}),
      services_(services), state_(services.api, notices_, productionId, entry),
      menu_(new SectionMenu(u"profile-production-section-"_s)), content_(new QStackedWidget)
{
    setContent(buildProfileProductionBody());
    buildButtons();
    connect(menu_, &SectionMenu::chosen, &state_,
        [this](const QString& key) { state_.selectProfileSection(profileSectionWithKey(key)); });
    connect(&state_, &ProfileSettingsState::changed, this, &ProfileSystemProductionSettingsScreen::refresh);
    connect(&state_, &ProfileSettingsState::problemFound, this, [this](const SettingsProblem& problem) {
        if (auto* section = qobject_cast<ProfileSection*>(openSection()))
            section->reveal(problem);
    });
    connect(&state_, &ProfileSettingsState::saved, this, [this](const QString& warning) {
        if (!warning.isEmpty())
            showSnackBar(*this, warning);
        closeWith(true);
    });
    state_.loadProfileSystemProductionSettings();
    refresh();
}

QWidget* ProfileSystemProductionSettingsScreen::buildProfileProductionBody()
{
    auto* area = new SectionArea(menu_, content_,
        {.gap = 8,
            .hasDivider = true,
            .keyBeside = u"profile-production-desktop-navigation"_s,
            .keyAbove = u"profile-production-compact-navigation"_s});
    area->setContentsMargins(12, 0, 0, 0); // the pictograms of the menu stand under the title
    menu_->setSpaceAbove(8);
    auto* frame = new QWidget;
    QVBoxLayout* column = columnIn(frame, 0);
    column->addWidget(new Hairline);
    column->addWidget(area, 1);
    column->addWidget(new Hairline);
    return frame;
}

void ProfileSystemProductionSettingsScreen::buildButtons()
{
    addCancelButton();
    save_ = setElementKey(
        addButton(
            {.text = u"Сохранить"_s, .icon = u"save"_s, .kind = ButtonKind::filled, .busyText = u"Сохранение…"_s}),
        u"profile-production-save"_s);
    connect(save_, &Button::clicked, this, &ProfileSystemProductionSettingsScreen::save);
}

// A section is made when it is first wanted, and keeps its place of scrolling from then on.
QWidget* ProfileSystemProductionSettingsScreen::openSection()
{
    QWidget*& section = sections_[state_.section()];
    if (!section) {
        section = buildProfileSectionContent(state_.section(), state_, services_);
        content_->addWidget(section);
    }
    content_->setCurrentWidget(section);
    return section;
}

void ProfileSystemProductionSettingsScreen::refresh()
{
    openSection();
    menu_->setEntries(profileSectionEntries(state_));
    menu_->setCurrent(profileSectionKey(state_.section()));
    menu_->setEnabled(state_.mayLeave());
    setBusy(state_.isSaving() || isSavingDoors_);
    setHeld(!state_.mayLeave());
    save_->setEnabled(state_.maySave());
}

bool ProfileSystemProductionSettingsScreen::hasUnsavedThresholds() const
{
    const auto* doors = findChild<ProductionCatalogSectionCard*>();
    return doors && doors->hasUnsavedChanges();
}

bool ProfileSystemProductionSettingsScreen::hasUnconfirmedPriceList() const
{
    const auto* priceList = findChild<PriceListPanel*>();
    return priceList && priceList->hasUnsavedWork();
}

bool ProfileSystemProductionSettingsScreen::hasUnsavedWork() const
{
    return state_.hasUnsavedChanges() || hasUnsavedThresholds() || hasUnconfirmedPriceList();
}

const UiColors& ProfileSystemProductionSettingsScreen::colors() const
{
    return colors_ = profileProductionColorScheme(colorsOf(parentWidget()));
}

void ProfileSystemProductionSettingsScreen::cancel()
{
    if (state_.hasWritten())
        closeWith(true);
    else
        DialogOf::cancel();
}

// The office doors have a button of their own, but whoever presses this one wants to save them, too.
Task<bool> ProfileSystemProductionSettingsScreen::saveDoors()
{
    isSavingDoors_ = true;
    refresh();
    const BusyGuard saving(this, [this] {
        isSavingDoors_ = false;
        refresh();
    });
    auto* doors = findChild<ProductionCatalogSectionCard*>();
    co_return !doors || co_await doors->saveChanges();
}

Task<> ProfileSystemProductionSettingsScreen::save()
{
    if (isSavingDoors_ || (hasUnconfirmedPriceList() && !co_await askToDropPriceList(*this)))
        co_return;
    if (hasUnsavedThresholds() && !co_await saveDoors())
        state_.selectProfileSection(ProfileProductionSection::officeDoors); // what keeps them from it stands there
    else
        state_.saveProfileSystemProductionSettings();
}
