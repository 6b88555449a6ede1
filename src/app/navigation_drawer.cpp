/*
 * Builds the navigation sheet from a snapshot of destinations and session, and returns a future
 * with what was chosen. The rows carry nothing out themselves: a click closes the dialog with its
 * answer, and acting on it is left to the holder of the future.
 */
#include "app/navigation_drawer.h"

#include "api/access_rules.h"
#include "app/logo.h"
#include "app/member_texts.h"
#include "ui/element_key.h"
#include "ui/elided_label.h"
#include "ui/layouts.h"
#include "ui/list_row.h"
#include "ui/sheet.h"

using namespace Qt::StringLiterals;

QFuture<std::optional<DrawerAnswer>> openNavigationDrawer(QWidget& shell, const DrawerContent& content)
{
    auto* drawer = new DialogOf<DrawerAnswer>({.width = 304, .gap = 4, .isTall = true});
    drawer->header()->insertWidget(0, Logo::wordmark(22));
    // The answer is captured by value because a click comes long after this call has returned. The
    // row is handed back so that the caller can still disable it.
    const auto add = [drawer](const ListRowOptions& look, const QString& key, const DrawerAnswer& answer) {
        auto* row = setElementKey(new ListRow(look), key);
        QObject::connect(row, &ListRow::clicked, drawer, [drawer, answer] { drawer->closeWith(answer); });
        drawer->body()->addWidget(row);
        return row;
    };
    const int selected = selectedDestinationIndex(content.destinations, content.path);
    for (int i = 0; i < content.destinations.size(); ++i) {
        const ShellDestination& one = content.destinations[i];
        // The answer carries the position in content.destinations, so it must be read against the
        // same list. sliced(1) drops the leading slash: "/orders" gets the key "drawer-orders". An
        // empty path is not allowed here.
        add({.title = one.label, .icon = one.icon, .isCurrent = i == selected}, u"drawer-"_s + one.path.sliced(1),
            {DrawerChoice::section, i});
    }
    // Takes up the spare height, so that the rows for the member and the session stand at the
    // bottom.
    drawer->body()->addStretch(1);
    if (hasCompanyContext(content.session))
        add({.title = u"Активность"_s, .icon = u"history"_s, .isCurrent = content.path == "/activity"_L1},
            u"mobile-activity-button"_s, {DrawerChoice::activity});

    drawer->body()->addWidget(new ListRow({.title = memberDisplayName(content.session),
        .detail = sessionRoleCaption(content.session),
        .icon = u"person"_s,
        .isClickable = false}));
    // Read once while building, so the rows keep this state for as long as the drawer is open.
    const bool isIdle = !content.session.isLoading;
    if (content.offersSupportExit)
        add({.title = u"Выйти из сервисного режима"_s, .icon = u"logout"_s}, u"mobile-exit-service-mode-menu-item"_s,
            {DrawerChoice::leaveSupportSession})
            ->setEnabled(isIdle);
    add({.title = u"Изменить пароль"_s, .icon = u"key"_s}, u"drawer-change-password"_s, {DrawerChoice::changePassword})
        ->setEnabled(isIdle);
    add({.title = u"Выйти"_s, .icon = u"logout"_s}, u"drawer-sign-out"_s, {DrawerChoice::signOut})->setEnabled(isIdle);
    drawer->body()->addWidget(new ElidedLabel(content.versionLabel, {.size = 11, .color = &UiColors::secondaryText}));
    return showSheet(shell, drawer, DialogShape::leftSheet);
}
