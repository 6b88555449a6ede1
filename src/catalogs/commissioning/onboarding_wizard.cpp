/*
 * Leads through the sections of a commissioning, with a menu beside the open page. The menu and
 * step() both go through open(), which notes the key and lets refresh() match it against the
 * state's current sections. Pages are built when first opened and then kept by key in made_.
 * Decisions go to the state, and refresh() has to be called for the pages to show the outcome.
 */
#include "catalogs/commissioning/onboarding_wizard.h"

#include "catalogs/commissioning/branch_list.h"
#include "catalogs/commissioning/onboarding_section_view.h"
#include "price_lists/price_list_panel.h"
#include "ui/display/hairline.h"
#include "ui/layouts.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/section_area.h"
#include "ui/pages/section_menu.h"

#include <QStackedWidget>

using namespace Qt::StringLiterals;

OnboardingWizard::OnboardingWizard(CommissioningState& state, PriceListPanel* priceList, QWidget* parent)
    : QWidget(parent), state_(state), priceList_(priceList), menu_(new SectionMenu(u"onboarding-section-"_s)),
      pages_(new QStackedWidget)
{
    auto* area = new SectionArea(menu_, pages_, {.menuWidth = 228, .hasDivider = true});
    area->setContentsMargins(8, 8, 0, 0);
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(new Hairline);
    column->addWidget(area, 1);
    column->addWidget(new Hairline);
    connect(menu_, &SectionMenu::chosen, this, &OnboardingWizard::open);
}

void OnboardingWizard::step(int by)
{
    // Past either end, value() returns a section with an empty key. refresh() then finds no such
    // section and stays at the present place.
    open(state_.sections().value(place_ + by).key);
}

void OnboardingWizard::open(const QString& key)
{
    openKey_ = key;
    refresh();
    emit opened();
}

void OnboardingWizard::refresh()
{
    const QList<OnboardingSection> sections = state_.sections();
    // Without sections the key and place are kept for when there are some again.
    if (sections.isEmpty())
        return;
    // Sections come and go with the server's answer. The open one stays, else the one in its place.
    const auto open = std::ranges::find(sections, openKey_, &OnboardingSection::key);
    // If the open section was at place 3 and is gone, the one that moved up to 3 opens. If only
    // three are left, the last one opens, at place 2.
    place_ = open == sections.end() ? std::min(place_, sections.size() - 1) : open - sections.begin();
    const OnboardingSection& section = sections[place_];
    openKey_ = section.key;
    // Needs place_ and openKey_ as just settled, since the menu shows both.
    refreshMenu();
    if (!made_.contains(openKey_)) {
        made_[openKey_] = build(openKey_);
        pages_->addWidget(made_[openKey_].page);
    }
    // Only the open page is refreshed; the others catch up when they are opened.
    made_[openKey_].refresh(section);
    pages_->setCurrentWidget(made_[openKey_].page);
}

void OnboardingWizard::refreshMenu()
{
    QList<SectionMenuEntry> entries;
    for (const OnboardingSection& section : state_.sections())
        entries.append({.key = section.key,
            .icon = entries.size() < place_ ? u"check"_s : section.icon,
            .title = u"%1. %2"_s.arg(entries.size() + 1).arg(section.title),
            .description = section.description,
            .needsAttention = section.needsAttention});
    menu_->setEntries(entries);
    menu_->setCurrent(openKey_);
}

OnboardingWizard::Page OnboardingWizard::build(const QString& key)
{
    auto* page = new ScrollPage;
    if (key == CommissioningState::priceListKey) {
        // There is one price list panel, passed in from outside. It can move into this page
        // because a page is built only once for its key.
        page->content()->addWidget(priceList_);
        page->content()->addStretch(1);
        return {page, [](const OnboardingSection&) {}};
    }
    if (key == CommissioningState::readinessKey) {
        auto* branches = new BranchList;
        page->content()->addWidget(branches);
        page->content()->addStretch(1);
        // The branches come from the state, as the section itself supplies only the heading.
        return {page, [this, branches](const OnboardingSection& section) {
                    branches->refresh(section.heading, state_.branches());
                }};
    }
    auto* rows = new OnboardingSectionView;
    page->content()->addWidget(rows);
    page->content()->addStretch(1);
    connect(rows, &OnboardingSectionView::decided, &state_, &CommissioningState::decide);
    return {page, [rows](const OnboardingSection& section) { rows->refresh(section); }};
}
