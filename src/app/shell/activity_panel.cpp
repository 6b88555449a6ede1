#include "app/shell/activity_panel.h"

#include "administration/activity/activity_feed.h"
#include "api/access_rules.h"
#include "api/session_controller.h"
#include "app/routes/location.h"
#include "app/shell/destinations.h"
#include "ui/dialogs/sheet.h"
#include "ui/display/divider.h"
#include "ui/layouts.h"
#include "ui/navigation.h"
#include "ui/overlays/overlay_layer.h"

using namespace Qt::StringLiterals;

void showActivityPanel(QWidget& shell, const Services& services)
{
    Navigation& navigation = services.navigation;
    auto* panel = new DialogOf<bool>({.title = u"Активность"_s, .icon = u"history"_s, .width = 420, .isTall = true});
    auto* feed = new ActivityFeed(services.api,
        {.contextModule = activitySectionOfLocation(Location::parse(navigation.location()).path),
            .canViewCompany = canViewCompanyActivity(services.session.state()),
            .canOpenInstallations = canAccessInstallations(services.session.state()),
            .isCompact = true});
    panel->setContent(feed);
    Button* journal =
        panel->addButton({.text = u"Открыть весь журнал"_s, .icon = u"open_in_full"_s, .kind = ButtonKind::outlined});
    QObject::connect(feed, &ActivityFeed::eventChosen, &shell, [panel, &navigation](const QString& location) {
        closeDialog(panel);
        navigation.goTo(location);
    });
    QObject::connect(journal, &Button::clicked, &shell, [panel, &navigation] {
        closeDialog(panel);
        navigation.push(u"/activity"_s);
    });
    showSheet(shell, panel);
    OverlayLayer::of(panel)->setAccessibleName(u"Закрыть журнал"_s); // a click beside it does
}
