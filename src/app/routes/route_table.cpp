/*
 * Turns addresses into pages: each entry joins a pattern to a builder that makes a new page, or to
 * another address. The router splits the address, takes the first pattern that fits and passes the
 * ids, location and extra to the builder in a RouteContext. The branch of an entry decides in
 * which section's stack the page stands. branchRoots gives the address at which each section
 * begins, so each root needs an entry here under the same branch. Access is not decided here but
 * by the session's redirects, which the router asks first.
 */
#include "app/routes/route_table.h"

#include "administration/activity/activity_journal_screen.h"
#include "administration/companies/platform_companies_screen.h"
#include "administration/team/team_screen.h"
#include "app/account/invitation_screen.h"
#include "app/account/own_sessions_screen.h"
#include "app/account/password_change_screen.h"
#include "app/account/settings_screen.h"
#include "app/account/sign_in_screen.h"
#include "app/updates/app_version_page.h"
#include "assistant/assistant_page.h"
#include "catalogs/fillings/fillings_catalog_screen.h"
#include "catalogs/glazing_bars/glazing_bar_catalog_screen.h"
#include "catalogs/hardware/door_catalog_screen.h"
#include "catalogs/hardware/window_hardware_catalog_screen.h"
#include "catalogs/production/production_settings_hub.h"
#include "catalogs/profiles/profile_systems_page.h"
#include "documents/design/document_design_screen.h"
#include "finance/finance_screen.h"
#include "installations/calendar/installations_screen.h"
#include "installations/settings/installation_materials_screen.h"
#include "orders/list/orders_archive_screen.h"
#include "orders/list/orders_list_screen.h"
#include "orders/page/order_detail_page.h"
#include "positions/position_editor_page.h"

using namespace Qt::StringLiterals;

namespace {

// Has no builder, so the router must follow redirectsTo before it opens the match. The branch has
// no effect on where the target opens, because the target is matched anew.
Route redirect(const QString& pattern, Branch::Index branch, const QString& target)
{
    return {.pattern = pattern, .branch = branch, .redirectsTo = target};
}

// The builders run long after this call. [=] copies the services object itself, though the
// parameter is a reference, so they do not depend on the caller's object.
QList<Route> accountRoutes(const Services& services)
{
    return {
        {.pattern = u"/login"_s, .build = [=](const RouteContext&) -> Page* { return new SignInScreen(services); }},
        {.pattern = u"/change-password"_s,
            .build = [=](const RouteContext&) -> Page* { return new PasswordChangeScreen(services); }},
        {.pattern = u"/invite"_s,
            .build = [=](const RouteContext& context) -> Page* {
                // The token comes from the fragment, which Location::text() leaves out. Whoever
                // passes the address on as text must add the fragment again, or the screen gets an
                // empty one.
                return new InvitationScreen(services, invitationTokenFromFragment(context.location.fragment));
            }},
    };
}

// The update controller is captured by reference, so that the version page works with the one the
// whole program uses. It must outlive the routes.
QList<Route> settingsRoutes(const Services& services, UpdateController& updates)
{
    return {
        {.pattern = u"/settings"_s,
            .branch = Branch::settings,
            .build = [=](const RouteContext&) -> Page* { return new SettingsScreen(services); }},
        {.pattern = u"/settings/sessions"_s,
            .branch = Branch::settings,
            .build = [=](const RouteContext&) -> Page* { return new OwnSessionsScreen(services); }},
        {.pattern = u"/settings/version"_s,
            .branch = Branch::settings,
            .build = [=, &updates](const RouteContext&) -> Page* { return new AppVersionPage(services, updates); }},
        {.pattern = u"/settings/team"_s,
            .branch = Branch::settings,
            .build = [=](const RouteContext&) -> Page* { return new TeamScreen(services); }},
        {.pattern = u"/settings/company/document-design"_s,
            .branch = Branch::settings,
            .build = [=](const RouteContext&) -> Page* { return new DocumentDesignScreen(services); }},
    };
}

// The archive belongs to the settings branch although it shows orders, so opening it by address
// leaves the stack of the orders section as it was.
QList<Route> orderRoutes(const Services& services)
{
    return {
        {.pattern = u"/orders"_s,
            .branch = Branch::orders,
            .build = [=](const RouteContext&) -> Page* { return new OrdersListScreen(services); }},
        {.pattern = u"/orders/:id"_s,
            .branch = Branch::orders,
            .build = [=](const RouteContext& context) -> Page* {
                // The extra is passed on unread, and is empty when the order is opened by its
                // address alone.
                return new OrderDetailPage(services, context.id(), context.extra);
            }},
        {.pattern = u"/archive"_s,
            .branch = Branch::settings,
            .build = [=](const RouteContext&) -> Page* { return new OrdersArchiveScreen(services); }},
    };
}

QList<Route> positionRoutes(const Services& services)
{
    // The three ways into the editor differ only in which ids they fill in; the seed is handled
    // here for all of them.
    const auto editor = [=](const RouteContext& context, PositionRequest request) -> Page* {
        // The pointer form of any_cast gives null for an empty extra or one of another type, where
        // the other form would throw.
        const auto* seed = std::any_cast<PositionEditorRouteSeed>(&context.extra);
        // A seed counts only if it belongs to the ids in the address. Otherwise the request goes
        // on without it, so data of one position cannot appear under another.
        if (seed && routeExtraMatches(*seed, request.orderId, request.itemId, request.assemblyGroupId))
            request.seed = *seed;
        return new PositionEditorPage(services, request);
    };
    // "/orders/:id" cannot catch these addresses, because a pattern fits only an equal number of
    // parts: "/orders/7" has three, counting the empty one before the first slash, and
    // "/orders/7/add-item" has four.
    return {
        {.pattern = u"/orders/:id/add-item"_s,
            .build = [=](const RouteContext& context) { return editor(context, {.orderId = context.id()}); }},
        {.pattern = u"/orders/:id/items/:itemId"_s,
            .build =
                [=](const RouteContext& context) {
                    // Ids count from zero in the order of the placeholders: "/orders/7/items/3"
                    // gives "7" for id() and "3" for id(1).
                    return editor(context, {.orderId = context.id(), .itemId = context.id(1)});
                }},
        {.pattern = u"/orders/:id/assembly-groups/:groupId"_s,
            .build =
                [=](const RouteContext& context) {
                    bool isNumber = false;
                    // "?module=2" gives 2. A missing or unreadable number also converts to 0,
                    // which could be a real index, so the flag tells the two apart.
                    const int module = context.location.query.queryItemValue(u"module"_s).toInt(&isNumber);
                    return editor(context,
                        {.orderId = context.id(),
                            .assemblyGroupId = context.id(1),
                            .focusModuleIndex = isNumber ? std::optional(module) : std::nullopt});
                }},
    };
}

QList<Route> administrationRoutes(const Services& services)
{
    // The activity journal stands in the assistant's stack. Going to it by address replaces what
    // was open there, and returning to that section later shows the journal again.
    return {
        {.pattern = u"/service/companies"_s,
            .branch = Branch::service,
            .build = [=](const RouteContext&) -> Page* { return new PlatformCompaniesScreen(services); }},
        {.pattern = u"/activity"_s,
            .branch = Branch::assistant,
            .build = [=](const RouteContext&) -> Page* { return new ActivityJournalScreen(services); }},
    };
}

QList<Route> catalogRoutes(const Services& services)
{
    // None of these has a page key, so the path serves as key: going from "/catalog" to
    // "/catalog/glass" by address closes the first page and builds the second.
    return {
        {.pattern = u"/catalog"_s,
            .branch = Branch::catalog,
            .build = [=](const RouteContext&) -> Page* { return new ProfileSystemsPage(services); }},
        {.pattern = u"/catalog/hardware"_s,
            .branch = Branch::catalog,
            .build = [=](const RouteContext&) -> Page* { return new WindowHardwareCatalogScreen(services); }},
        {.pattern = u"/catalog/door-hardware"_s,
            .branch = Branch::catalog,
            .build = [=](const RouteContext&) -> Page* { return new DoorHardwareCatalogScreen(services); }},
        {.pattern = u"/catalog/glass"_s,
            .branch = Branch::catalog,
            .build = [=](const RouteContext&) -> Page* { return new FillingsCatalogScreen(services); }},
        {.pattern = u"/catalog/installation-materials"_s,
            .branch = Branch::catalog,
            .build = [=](const RouteContext&) -> Page* { return new InstallationMaterialsScreen(services); }},
        {.pattern = u"/catalog/decorative-bars"_s,
            .branch = Branch::catalog,
            .build = [=](const RouteContext&) -> Page* { return new GlazingBarCatalogScreen(services); }},
    };
}

// One page that is handed another section.
QList<Route> productionRoutes(const Services& services)
{
    // The common page key keeps a single hub open across these addresses. The builder sees the
    // path only the first time; later ones reach the open hub through locationChanged, so it must
    // handle both.
    const auto section = [=](const QString& pattern) -> Route {
        return {.pattern = pattern,
            .branch = Branch::production,
            .build = [=](const RouteContext& context) -> Page* {
                return new ProductionSettingsHub(services, context.location.path);
            },
            .pageKey = u"production-settings"_s};
    };
    // Both redirects end at an address with a builder, so one step is enough. The router gives up
    // after five.
    return {
        section(u"/production"_s),
        section(u"/production/profiles"_s),
        section(u"/production/hardware"_s),
        redirect(u"/production/nonstandard"_s, Branch::production, u"/production/profiles"_s),
        redirect(u"/production/door-hardware"_s, Branch::production, u"/production/profiles"_s),
    };
}

QList<Route> workRoutes(const Services& services)
{
    return {
        {.pattern = u"/ai"_s,
            .branch = Branch::assistant,
            .build = [=](const RouteContext&) -> Page* { return new AssistantPage(services); }},
        redirect(u"/dashboard"_s, Branch::assistant, u"/ai"_s),
        {.pattern = u"/installations"_s,
            .branch = Branch::installations,
            .build = [=](const RouteContext& context) -> Page* {
                // The text includes the query, so "/installations?installation_id=3" reaches the
                // new screen whole. If the screen is already open, locationChanged brings it the
                // same text.
                return new InstallationsScreen(services, context.location.text());
            }},
        {.pattern = u"/finance"_s,
            .branch = Branch::finance,
            .build = [=](const RouteContext&) -> Page* { return new FinanceScreen(services); }},
    };
}

} // namespace

QList<Route> routeTable(const Services& services, UpdateController& updates)
{
    // The first match wins. At present no two patterns fit the same address, so the order of the
    // groups is free; a fixed address such as "/orders/new" would have to stand before
    // "/orders/:id".
    return accountRoutes(services) + settingsRoutes(services, updates) + orderRoutes(services)
        + positionRoutes(services) + administrationRoutes(services) + catalogRoutes(services)
        + productionRoutes(services) + workRoutes(services);
}

std::array<QString, Branch::count> branchRoots()
{
    // Indexed by branch, from service at 0 to settings at 7. A new branch enlarges the array by
    // itself, but its root stays an empty string until it is set here, and the section could then
    // not be opened from the navigation.
    std::array<QString, Branch::count> roots;
    roots[Branch::service] = u"/service/companies"_s;
    roots[Branch::assistant] = u"/ai"_s;
    roots[Branch::orders] = u"/orders"_s;
    roots[Branch::installations] = u"/installations"_s;
    roots[Branch::catalog] = u"/catalog"_s;
    roots[Branch::production] = u"/production"_s;
    roots[Branch::finance] = u"/finance"_s;
    roots[Branch::settings] = u"/settings"_s;
    return roots;
}
