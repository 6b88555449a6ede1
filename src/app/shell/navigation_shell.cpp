#include "app/shell/navigation_shell.h"

#include "api/access_rules.h"
#include "api/session_controller.h"
#include "app/account/logo.h"
#include "app/account/member_texts.h"
#include "app/routes/router.h"
#include "app/shell/activity_panel.h"
#include "app/shell/navigation_drawer.h"
#include "app/shell/rail_item.h"
#include "app/shell/shell_bottom_bar.h"
#include "app/shell/support_session_banner.h"
#include "app/updates/update_banner.h"
#include "app/updates/update_notes.h"
#include "core/busy.h"
#include "core/text.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/menu.h"
#include "ui/dialogs/toast.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/scroll_page.h"

#include <QPainter>
#include <QTimer>

using namespace Qt::StringLiterals;

namespace {

constexpr int narrowWidth = 720;
constexpr int lowHeight = 640; // below it the rail has no room for all sections, unless they stand closer together

enum class MemberAction { exitSupport, changePassword, signOut };

} // namespace

NavigationShell::NavigationShell(const Services& services, Router& router, UpdateController& updates, QWidget* branches)
    : services_(services), router_(router), rail_(buildRail()), supportBanner_(new SupportSessionBanner),
      bottomBar_(new ShellBottomBar)
{
    QHBoxLayout* row = rowIn(this, 0);
    row->addWidget(rail_);
    QVBoxLayout* content = addColumn(row, 0, 1);
    content->addWidget(supportBanner_);
    content->addWidget(new UpdateBanner(updates));
    content->addWidget(branches, 1);
    content->addWidget(bottomBar_);

    connect(&services_.session, &SessionController::changed, this, &NavigationShell::refresh);
    connect(&router_, &Router::locationChanged, this, &NavigationShell::refreshSections);
    connect(supportBanner_, &SupportSessionBanner::exitPressed, this, &NavigationShell::leaveSupportSession);
    connect(bottomBar_, &ShellBottomBar::chosen, this, [this](const QString& path) {
        const auto chosen = std::ranges::find(destinations_, path, &ShellDestination::path);
        if (chosen != destinations_.end() && path != Location::parse(router_.location()).path)
            router_.switchBranch(chosen->branch);
    });
    refresh();
    QTimer::singleShot(0, this, [this] { // the notices of whoever was signed in before have gone by then
        if (const SessionState& session = services_.session.state();
            session.isAuthenticated && isNonBlank(session.message))
            showSnackBar(*this, session.message, true);
        if (services_.api.hasToken())
            showUnreadUpdateNotes(*this, services_.api);
    });
}

QWidget* NavigationShell::buildRail()
{
    auto* rail = new QWidget(this);
    rail->setFixedWidth(RailItem::itemWidth + 1);
    QVBoxLayout* column = columnIn(rail, 4, {0, 19, 1, 12}); // the last pixel is the dividing line
    column->addWidget(Logo::wordmark(18), 0, Qt::AlignHCenter);
    column->addSpacing(8);
    auto* sections = new ScrollPage({.padding = {}, .gap = 4}); // a low window has no room for all
    railSections_ = addColumn(sections->content(), 4);
    sections->content()->addStretch(1);
    column->addWidget(sections, 1);

    activity_ = new IconButton({.icon = u"history"_s, .hint = u"Активность"_s, .size = 40, .iconSize = 22});
    setElementKey(activity_, u"desktop-activity-button"_s);
    connect(activity_, &IconButton::clicked, this, [this] { showActivityPanel(*this, services_); });
    member_ = new IconButton(
        {.icon = u"person"_s, .kind = IconButtonKind::tonal, .size = 32, .iconSize = 18, .isRound = true});
    setElementKey(member_, u"shell-member-menu"_s);
    connect(member_, &IconButton::clicked, this, &NavigationShell::openMemberMenu);
    auto* version = new ElidedLabel(u"v"_s + clientVersionLabel(services_.api.clientInfo()),
        {.size = 10, .color = &UiColors::secondaryText, .alignment = Qt::AlignHCenter});
    column->addWidget(activity_, 0, Qt::AlignHCenter);
    column->addWidget(member_, 0, Qt::AlignHCenter);
    column->addSpacing(4);
    column->addWidget(version);
    return rail;
}

void NavigationShell::refresh()
{
    const SessionState& session = services_.session.state();
    const bool isSupport = isSupportSession(session);
    supportBanner_->show(session, isLeavingSupportSession_);
    supportBanner_->setVisible(isSupport && !isLocalServer(services_.api.baseUrl()));
    activity_->setVisible(hasCompanyContext(session));
    member_->setHint(memberDisplayName(session));
    member_->setEnabled(!session.isLoading);

    const auto pathsOf = [](const QList<ShellDestination>& destinations) {
        QStringList paths;
        for (const ShellDestination& one : destinations)
            paths.append(one.path + one.label);
        return paths;
    };
    const QList<ShellDestination> destinations = shellDestinations(session);
    if (pathsOf(destinations) != pathsOf(destinations_)) {
        qDeleteAll(items_);
        items_.clear();
        for (const ShellDestination& destination : destinations) {
            auto* item = new RailItem(destination);
            connect(
                item, &RailItem::clicked, this, [this, branch = destination.branch] { router_.switchBranch(branch); });
            railSections_->addWidget(item);
            items_.append(item);
        }
        destinations_ = destinations;
    }
    refreshSections();
}

void NavigationShell::refreshSections()
{
    const QString path = Location::parse(router_.location()).path;
    const int selected = selectedDestinationIndex(destinations_, path);
    for (int i = 0; i < items_.size(); ++i)
        items_[i]->setSelected(i == selected);
    for (RailItem* item : items_)
        item->setTight(height() < lowHeight);

    const bool isNarrow = hasDrawer();
    const QList<ShellDestination> primary = bottomBarDestinations(destinations_);
    bottomBar_->show(primary, path);
    bottomBar_->setVisible(isNarrow && primary.size() >= 2);
    rail_->setVisible(!isNarrow);
}

void NavigationShell::resizeEvent(QResizeEvent*)
{
    refreshSections();
}

void NavigationShell::paintEvent(QPaintEvent*)
{
    if (rail_->isHidden())
        return;
    QPainter painter(this);
    painter.fillRect(rail_->geometry(), colorsOf(this).rail.background);
    painter.fillRect(rail_->geometry().right(), 0, 1, height(), colorsOf(this).outline);
}

Task<> NavigationShell::openMemberMenu()
{
    const SessionState& session = services_.session.state();
    QList<MenuEntry<MemberAction>> entries{{{},
                                               {.text = memberDisplayName(session),
                                                   .detail = sessionRoleCaption(session),
                                                   .kind = PopupRow::Kind::heading}},
        {{}, PopupRow::divider()}};
    if (isSupportSession(session) && isLocalServer(services_.api.baseUrl()))
        entries.append({MemberAction::exitSupport,
            {.text = u"Выйти из сервисного режима"_s,
                .icon = u"logout"_s,
                .key = u"desktop-exit-service-mode-menu-item"_s,
                .isEnabled = !isLeavingSupportSession_}});
    entries.append({MemberAction::changePassword, {.text = u"Изменить пароль"_s, .icon = u"key"_s}});
    entries.append({MemberAction::signOut, {.text = u"Выйти"_s, .icon = u"logout"_s}});

    const QPoint beside(rail_->width() + 4, member_->mapTo(this, QPoint(0, member_->height())).y());
    const auto action = co_await showMenuAt(*this, beside, entries); // over the rail it would hide the sections
    if (action == MemberAction::exitSupport)
        leaveSupportSession();
    else if (action == MemberAction::changePassword)
        router_.push(u"/change-password"_s);
    else if (action == MemberAction::signOut)
        services_.session.signOut();
}

bool NavigationShell::hasDrawer() const
{
    return width() < narrowWidth;
}

void NavigationShell::openDrawer()
{
    chooseFromDrawer();
}

Task<> NavigationShell::chooseFromDrawer()
{
    const SessionState& session = services_.session.state();
    const QString here = Location::parse(router_.location()).path;
    const bool isLocal = isLocalServer(services_.api.baseUrl());
    const auto answer = co_await openNavigationDrawer(*this,
        {.destinations = destinations_,
            .path = here,
            .session = session,
            .offersSupportExit = isSupportSession(session) && isLocal && !isLeavingSupportSession_,
            .versionLabel = u"v"_s + clientVersionLabel(services_.api.clientInfo())});
    if (!answer)
        co_return;
    switch (answer->choice) {
    case DrawerChoice::section:
        if (answer->section < destinations_.size() && destinations_[answer->section].path != here)
            router_.switchBranch(destinations_[answer->section].branch);
        break;
    case DrawerChoice::activity:
        if (here != "/activity"_L1)
            router_.push(u"/activity"_s);
        break;
    case DrawerChoice::leaveSupportSession:
        leaveSupportSession();
        break;
    case DrawerChoice::changePassword:
        router_.push(u"/change-password"_s);
        break;
    case DrawerChoice::signOut:
        services_.session.signOut();
        break;
    }
}

Task<> NavigationShell::leaveSupportSession()
{
    if (isLeavingSupportSession_ || !co_await services_.session.confirmEnd(u"Выйти"_s))
        co_return;
    isLeavingSupportSession_ = true;
    refresh();
    const auto failure = co_await services_.session.exitSupportSession();
    isLeavingSupportSession_ = false;
    refresh();
    if (failure)
        showSnackBar(*this, *failure, true);
    else
        router_.goTo(u"/service/companies"_s);
}
