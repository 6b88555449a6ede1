#include "catalogs/profiles/system_elements_screen.h"

#include "catalog_data/profile_systems.h"
#include "catalogs/profiles/element_card.h"
#include "catalogs/profiles/element_drawing.h"
#include "ui/controls/tab_strip.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/back_button.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"

#include <QStackedWidget>

using namespace Qt::StringLiterals;

static QString screenTitle(const QJsonObject& system)
{
    const QString name = (textOf(system, u"brand") + u' ' + textOf(system, u"series")).trimmed();
    return name.isEmpty() ? u"Элементы системы"_s : name;
}

SystemElementsScreen::SystemElementsScreen(const Services& services, const QJsonObject& system, bool mayManage)
    : mayManage_(mayManage), state_(services.api, dialogs_, notices_, textOf(system, u"id")), tabs_(new TabStrip),
      lists_(new QStackedWidget), view_(new LoadView(lists_))
{
    auto* bar = new PageBar(screenTitle(system));
    auto* back = new BackButton;
    auto* reload = new IconButton({.icon = u"refresh"_s, .hint = u"Обновить"_s});
    bar->setLeading(back);
    bar->addAction(reload);
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar);
    column->addWidget(tabs_);
    column->addWidget(view_, 1);
    while (lists_->count() < int(allElementRoles.size()))
        lists_->addWidget(
            new LazyRows({.mostWidth = QWIDGETSIZE_MAX, .padding = {16, 8, 16, 16}, .gap = 12, .usualHeight = 320}));
    tabs_->setCurrent(nameOf(allElementRoles.front()));

    connect(back, &BackButton::clicked, this, [this, &navigation = services.navigation] { navigation.back(this); });
    connect(reload, &IconButton::clicked, &state_, &SystemElementsState::reloadSystemElements);
    connect(view_, &LoadView::retried, &state_, &SystemElementsState::reloadSystemElements);
    connect(tabs_, &TabStrip::chosen, this, &SystemElementsScreen::refresh);
    connect(&state_, &SystemElementsState::changed, this, &SystemElementsScreen::refresh);
    state_.initSystemElementsScreen();
    refresh();
}

QString SystemElementsScreen::roleTabLabel(ProfileSystemElementRole role) const
{
    const QString label = textsOf(role).tabLabel;
    if (state_.isLoading())
        return label + u" (...)"_s;
    return u"%1 (%2)"_s.arg(label).arg(std::ranges::count(state_.elements(), role, &ProfileCatalogElement::role));
}

void SystemElementsScreen::refresh()
{
    QList<Choice> tabs;
    for (const ProfileSystemElementRole role : allElementRoles)
        tabs.append({.key = nameOf(role), .text = roleTabLabel(role), .icon = textsOf(role).icon});
    tabs_->setTabs(tabs);
    tabs_->setVisible(state_.errorText().isEmpty());

    const ProfileSystemElementRole role = parseElementRole(tabs_->current());
    const QList<ProfileCatalogElement> elements = state_.elementsOf(role);
    lists_->setCurrentIndex(int(role));
    static_cast<LazyRows*>(lists_->currentWidget())
        ->show(rowsOf(
            elements, &ProfileCatalogElement::id,
            [this](const ProfileCatalogElement& element) { return buildCard(element); },
            [this](ElementCard* card, const ProfileCatalogElement& element) {
                card->refresh(element, state_.links(),
                    {.mayManage = mayManage_,
                        .isActivityPending = state_.isActivityPending(element.id),
                        .isProductionPending = state_.isProductionPending(element.id)});
            }));
    view_->setEmpty(
        {.icon = textsOf(role).icon, .text = u"Для роли «%1» пока нет элементов"_s.arg(textsOf(role).pluralLabel)});
    view_->show(state_.isLoading(), state_.errorText(), elements.isEmpty());
}

ElementCard* SystemElementsScreen::buildCard(const ProfileCatalogElement& element)
{
    auto* card = new ElementCard(element);
    const QString id = element.id;
    connect(card, &ElementCard::activityToggled, &state_, [this, id] { state_.toggleElementActive(id); });
    connect(card, &ElementCard::participationWanted, &state_,
        [this, id](bool isWanted) { state_.setElementProductionParticipation(id, isWanted); });
    connect(card, &ElementCard::drawingWanted, this, [this, id] { openElementDrawing(id); });
    return card;
}

void SystemElementsScreen::openElementDrawing(const QString& id)
{
    const auto element = std::ranges::find(state_.elements(), id, &ProfileCatalogElement::id);
    if (element != state_.elements().end())
        openDrawingViewer(*this, *element);
}
