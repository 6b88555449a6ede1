#include "catalogs/profiles/system_elements_screen.h"

#include "catalog_data/profile_systems.h"
#include "ui/layouts.h"
#include "ui/pages/back_button.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/state_panel.h"

using namespace Qt::StringLiterals;

SystemElementsScreen::SystemElementsScreen(Navigation& navigation, const QJsonObject& system)
{
    auto* bar = new PageBar(profileSystemDisplayName(system));
    auto* back = new BackButton;
    bar->setLeading(back);
    connect(back, &BackButton::clicked, this, [this, &navigation] { navigation.back(this); });
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar);
    column->addWidget(new StatePanel({.icon = u"layers"_s,
                          .title = u"Раздел готовится"_s,
                          .text = u"Здесь будут рамы, створки, импосты и другие профили системы с чертежами."_s}),
        1);
}
