/*
 * Puts the journal feed on a page of its own, with a title bar and a notice for when the list of
 * colleagues fails to load. The session decides what is offered: its changes run refresh(), which
 * passes the right to see the company on to the feed. Colleagues are loaded separately from the
 * entries, so a failure there leaves the journal usable. Routes chosen in the feed go to the
 * navigation.
 */
#include "administration/activity/activity_journal_screen.h"

#include "administration/activity/activity_feed.h"
#include "api/access_rules.h"
#include "api/session_controller.h"
#include "api/session_requests.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/back_button.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/shell_menu.h"

#include <algorithm>

using namespace Qt::StringLiterals;

ActivityJournalScreen::ActivityJournalScreen(const Services& services, QWidget* parent)
    : Page(parent), services_(services), bar_(new PageBar(u"Журнал действий"_s)), problem_(new QWidget),
      feed_(new ActivityFeed(services.api,
          {.canViewCompany = canViewCompanyActivity(services.session.state()),
              .canOpenInstallations = canAccessInstallations(services.session.state())}))
{
    QHBoxLayout* row = rowIn(problem_, 12, {24, 8, 16, 0});
    row->addWidget(new IconView(u"warning_amber"_s, 20, &UiColors::attention));
    row->addWidget(new ElidedLabel(u"Не удалось загрузить список сотрудников"_s), 1);
    auto* retry = new Button({.text = u"Повторить"_s, .kind = ButtonKind::text, .height = 32});
    row->addWidget(retry);
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar_);
    column->addWidget(problem_);
    column->addWidget(feed_, 1);

    connect(retry, &Button::clicked, this, &ActivityJournalScreen::loadMemberChoices);
    connect(feed_, &ActivityFeed::eventChosen, this,
        [this](const QString& location) { services_.navigation.goTo(location); });
    connect(&services_.session, &SessionController::changed, this, &ActivityJournalScreen::refresh);
    // Sets the notice before the first showing: problem_ starts out visible, although nothing has
    // failed yet.
    refresh();
    // Without the right to the company's entries there is no choice of colleagues, so the request
    // is spared.
    if (canViewCompanyActivity(services_.session.state()))
        loadMemberChoices();
}

void ActivityJournalScreen::seenAgain()
{
    // Adds new entries on top and does not start over, so whoever comes back finds the list where
    // it was.
    feed_->state().readAgain();
}

void ActivityJournalScreen::refresh()
{
    const bool canViewCompany = canViewCompanyActivity(services_.session.state());
    feed_->state().setCanViewCompany(canViewCompany);
    problem_->setVisible(canViewCompany && haveMembersFailed_);
}

// A narrow window has the menu of the sections there.
void ActivityJournalScreen::resizeEvent(QResizeEvent*)
{
    constexpr int narrowWidth = 720;
    const bool isNarrow = window()->width() < narrowWidth;
    // isNarrow_ is empty at first and so differs from both values: the first resize sets the
    // leading button, later ones only when the window crosses 720.
    if (std::exchange(isNarrow_, isNarrow) == isNarrow)
        return;
    if (isNarrow)
        return bar_->setLeading(buildShellMenuButton());
    auto* back = setElementKey(new BackButton, u"activity-back-button"_s);
    connect(back, &BackButton::clicked, this, [this] { services_.navigation.leave(this); });
    bar_->setLeading(back);
}

Task<> ActivityJournalScreen::loadMemberChoices()
{
    // Hides the notice while a repeated attempt runs.
    haveMembersFailed_ = false;
    refresh();
    try {
        QList<ActivityActor> colleagues;
        QSet<QString> known;
        for (const CompanyMember& member : (co_await fetchCompanyMembers(services_.api)).members) {
            // The user id becomes the key of the choice. An empty one would collide with the entry
            // for the whole team, and a repeated one would list the same person twice.
            if (member.userId.isEmpty() || known.contains(member.userId))
                continue;
            known.insert(member.userId);
            colleagues.append({member.userId, member.fullName});
        }
        std::ranges::sort(colleagues, {}, &ActivityActor::displayName);
        feed_->setMembers(colleagues);
    } catch (const std::exception&) {
        // The filter keeps the choices it had, as setMembers() is reached only after a complete
        // answer.
        haveMembersFailed_ = true;
        refresh();
    }
}
