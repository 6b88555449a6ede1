/*
 * Decides which page is in front and keeps the open pages in stacks: one for the whole window and
 * one for each section inside the shell. goTo and push pass the address through the access rules,
 * match it to a route, build or keep a page and end in showFront. Pages in the window stack win
 * over the shell, so both front() and frontStack() look there first. A changed session identity
 * ends the open pages and starts navigation anew; while that identity is unknown, the wanted
 * address waits in pending_. setPages must come before start, which may already need the routes
 * and the shell.
 */
#include "app/router.h"

#include "api/access_rules.h"
#include "api/session_controller.h"
#include "app/auth_loading_page.h"
#include "app/redirect.h"
#include "ui/toast.h"

#include <QApplication>
#include <QResizeEvent>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// These show by themselves that the session is busy, and hold what somebody typed.
bool showsItsOwnRing(const QString& path)
{
    return path == "/login"_L1 || path == "/invite"_L1 || path == "/change-password"_L1;
}

// Compares part by part: "/orders/:id" against "/orders/7" gives the ids {"7"}, while "/orders/"
// fails because an id may not be empty. A pattern without placeholders gives an empty list, which
// still means a match; no match is nullopt.
std::optional<QStringList> idsIn(const QStringList& pattern, const QStringList& path)
{
    if (pattern.size() != path.size())
        return std::nullopt;
    QStringList ids;
    for (int i = 0; i < pattern.size(); ++i) {
        if (pattern[i].startsWith(u':') && !path[i].isEmpty())
            ids.append(QUrl::fromPercentEncoding(path[i].toUtf8()));
        else if (pattern[i] != path[i])
            return std::nullopt;
    }
    return ids;
}

} // namespace

Router::Router(SessionController& session, QWidget* parent)
    : QWidget(parent), session_(session), cover_(new AuthLoadingPage(this))
{
    window_.view = new QStackedWidget(this);
    cover_->raise();
    connect(&session_, &SessionController::changed, this, &Router::sessionChanged);
}

void Router::setPages(QList<Route> routes, std::array<QString, branchCount> branchRoots, ShellFactory makeShell)
{
    routes_ = std::move(routes);
    branchRoots_ = std::move(branchRoots);
    makeShell_ = std::move(makeShell);
}

// The address is parked first, because sessionChanged takes its first target from pending_ and may
// run now or only when the session settles.
void Router::start(const QString& location)
{
    pending_ = Location::parse(location);
    sessionChanged();
}

void Router::resizeEvent(QResizeEvent*)
{
    window_.view->setGeometry(rect());
    cover_->setGeometry(rect());
}

void Router::sessionChanged()
{
    const SessionState& state = session_.state();
    const auto identity = sessionIdentityKey(state);
    // Without an identity, or with the same one, the pages stay open. Only the address in front is
    // checked again, because the rights of the same member may have changed.
    if (!identity || identity == identity_) {
        if (!identity_ && pending_.path == "/invite"_L1 && !front())
            goTo(pending_.text() + u'#' + pending_.fragment); // open to everybody, also while the session loads
        updateCover();
        if (!identity || !front())
            return;
        const Location here = front()->location;
        // A copy, because permitted clears the extra when it redirects, and the open page's own
        // entry must keep it.
        std::any extra = front()->extra;
        const auto allowed = permitted(here, extra);
        if (allowed && allowed->path != here.path)
            goTo(allowed->text()); // a right was taken away
        return;
    }

    const Entry* open = front();
    const bool isFirst = !identity_;
    // An open invitation survives the first identity, whoever it belongs to, and later a change to
    // signed out. A later change to a signed-in member closes it and leads to that member's home.
    const bool staysInvited = open && open->location.path == "/invite"_L1 && (isFirst || !state.isAuthenticated);
    Location target = isFirst ? pending_ : Location{.path = state.isAuthenticated ? homeRouteFor(state) : u"/login"_s};
    std::any extra = isFirst ? std::exchange(pendingExtra_, {}) : std::any();
    identity_ = identity;
    ++generation_;
    // This must precede goTo: replaceStack keeps a page with the same key, and so could show the
    // new member a page built for the previous one.
    endAllPages(staysInvited ? open->page : nullptr);
    if (!isFirst) // a page that still hears of the refusal may tell it, too
        QMetaObject::invokeMethod(this, [this] { dismissNotices(*this); }, Qt::QueuedConnection);
    if (staysInvited) {
        updateCover();
        return;
    }
    // goTo parses its text again, and text() leaves the fragment out, so an invitation's token has
    // to be put back by hand.
    goTo(target.fragment.isEmpty() ? target.text() : target.text() + u'#' + target.fragment, std::move(extra));
    updateCover();
}

void Router::updateCover()
{
    const Entry* open = front();
    const bool isCovered = session_.state().isLoading && !(open && showsItsOwnRing(open->location.path));
    // Asks isHidden and not isVisible, because a widget also counts as invisible while its window
    // is not shown. Returning when nothing changes keeps the focus from being moved at every
    // session signal.
    if (isCovered == !cover_->isHidden())
        return;
    cover_->setVisible(isCovered);
    if (isCovered)
        cover_->setFocus(); // what is typed now must not reach the page below
    else if (open)
        open->page->setFocus();
}

std::optional<Router::Match> Router::match(const QString& path) const
{
    const QStringList parts = path.split(u'/');
    for (const Route& route : routes_)
        if (const auto ids = idsIn(route.pattern.split(u'/'), parts))
            return Match{&route, *ids};
    return std::nullopt;
}

// Follows the redirects of the access rules and of the route table; nothing while the session is not settled.
std::optional<Location> Router::permitted(Location location, std::any& extra) const
{
    // "/dashboard" may first become "/ai", which the second round then lets through. The limit of
    // five ends a circle of redirects with nothing instead of hanging.
    for (int redirects = 0; redirects < 5; ++redirects) {
        QString target;
        if (const auto other = redirectForSession(session_.state(), location))
            target = *other;
        else if (const auto found = match(location.path); found && !found->route->redirectsTo.isEmpty())
            target = found->route->redirectsTo;
        else
            return location;
        location = Location::parse(target);
        // The extra was meant for the address asked for, not for the one that took its place.
        extra.reset();
        if (location.path == "/auth-loading"_L1)
            return std::nullopt;
    }
    return std::nullopt;
}

void Router::goTo(const QString& text, std::any extra)
{
    const Location asked = Location::parse(text);
    const auto allowed = permitted(asked, extra);
    if (!allowed) {
        // What is kept is the address asked for, not its redirect, so that it is judged afresh
        // when the first identity arrives. Once an identity is known, the request is dropped.
        if (!identity_) {
            pending_ = asked;
            pendingExtra_ = std::move(extra);
        }
        return; // the session settles first, and then says where to go
    }
    if (const auto found = match(allowed->path))
        open(*found, *allowed, extra);
    else if (allowed->path != homeRouteFor(session_.state()))
        goHome();
}

void Router::open(const Match& match, const Location& location, const std::any& extra)
{
    // A page for the whole window lies over the shell, whose sections keep their stacks for later.
    if (match.route->branch < 0) {
        replaceStack(window_, match, location, extra);
        showFront();
        return;
    }
    // Built with the first section page and again after endAllPages, so somebody who is not signed
    // in never needs a shell.
    if (!shell_) {
        branchArea_ = new QStackedWidget;
        for (Stack& branch : branches_) {
            branch.view = new QStackedWidget;
            branchArea_->addWidget(branch.view);
        }
        shell_ = makeShell_(branchArea_);
        window_.view->addWidget(shell_);
    }
    // Window pages would stay in front of any section, so they have to go before the section can
    // show.
    while (!window_.entries.isEmpty())
        removeFrom(window_, int(window_.entries.size()) - 1);
    branch_ = match.route->branch;
    replaceStack(branches_[branch_], match, location, extra);
    showFront();
}

// The location becomes the only one of its stack. A page that is already open under the same key stays.
void Router::replaceStack(Stack& stack, const Match& match, const Location& location, const std::any& extra)
{
    // "/production" and "/production/profiles" share a page key and thus one page. "/orders/7" and
    // "/orders/8" have no common key, so the second gets a page of its own.
    const QString key = match.route->pageKey.isEmpty() ? location.path : match.route->pageKey;
    const auto same = std::ranges::find(stack.entries, key, &Entry::key);
    // An index, because removing entries invalidates iterators. The loop counts down, so every
    // removal leaves the positions still to be visited unchanged, and the kept entry ends up
    // first.
    const int kept = same == stack.entries.end() ? -1 : int(same - stack.entries.begin());
    for (int i = int(stack.entries.size()) - 1; i >= 0; --i)
        if (i != kept)
            removeFrom(stack, i);
    if (kept < 0) {
        place(stack, {match.route->build({location, match.ids, extra}), location, extra, key, false});
        return;
    }
    Entry& entry = stack.entries.first();
    entry.isPushed = false;
    // text() has no fragment, so a different fragment alone does not reach the page. An extra does
    // each time, even at the same address.
    if (entry.location.text() != location.text() || extra.has_value()) {
        entry.location = location;
        entry.extra = extra;
        entry.page->locationChanged(location.text(), extra);
    }
}

void Router::place(Stack& stack, Entry entry)
{
    stack.view->addWidget(entry.page);
    stack.entries.append(std::move(entry));
}

// Takes the page out at once but deletes it from the event loop, since a page may close itself
// from its own signal handler. The index must be valid, and bringing the next page to the front is
// up to the caller.
void Router::removeFrom(Stack& stack, int index)
{
    Page* page = stack.entries.takeAt(index).page;
    stack.view->removeWidget(page);
    page->hide();
    page->deleteLater(); // its answer is nothing, unless it gave one
}

void Router::endAllPages(const Page* exceptFor)
{
    for (int i = int(window_.entries.size()) - 1; i >= 0; --i)
        if (window_.entries[i].page != exceptFor)
            removeFrom(window_, i);
    // Forgets entries and views without removing the pages one by one, as they are deleted
    // together with the shell. open() makes new views when it builds the next shell.
    for (Stack& branch : branches_)
        branch = {};
    if (shell_) {
        window_.view->removeWidget(shell_);
        shell_->hide();
        shell_->deleteLater(); // with every branch in it
        shell_ = nullptr;
    }
}

void Router::showFront()
{
    const Entry* open = front();
    if (!open)
        return;
    // The same order as in front(): a window page hides the shell, otherwise the branch, its page
    // and the shell are all selected.
    if (!window_.entries.isEmpty()) {
        window_.view->setCurrentWidget(open->page);
    } else {
        branchArea_->setCurrentIndex(branch_);
        branches_[branch_].view->setCurrentWidget(open->page);
        window_.view->setCurrentWidget(shell_);
    }
    updateCover();
    if (!open->page->isAncestorOf(QApplication::focusWidget()))
        open->page->setFocus(); // else it would go to whatever comes next, with a ring around it
    open->page->shown();
    emit locationChanged(open->location.text());
}

QFuture<std::optional<std::any>> Router::push(const QString& text, std::any extra)
{
    const Location asked = Location::parse(text);
    const auto allowed = permitted(asked, extra);
    const auto found = allowed ? match(allowed->path) : std::nullopt;
    // A push needs a page below it and an address that the rules leave as it is. Otherwise it
    // turns into a plain goTo, or into nothing if no address is permitted, and the caller gets a
    // future without a result.
    if (!found || allowed->path != asked.path || !front()) {
        if (allowed)
            goTo(allowed->text());
        return Answer<std::any>().future(); // gone without a word
    }
    Page* page = found->route->build({*allowed, found->ids, extra});
    // A section page is laid on the stack in front, not on that of its own branch: "/archive"
    // pushed from the orders comes back to the orders.
    Stack& stack = found->route->branch < 0 ? window_ : frontStack();
    place(stack, {page, *allowed, extra, allowed->path, true});
    showFront();
    return page->answer.future();
}

QFuture<std::optional<std::any>> Router::push(Page* page)
{
    Stack& stack = frontStack();
    // A page without a route borrows the address of the one below, so location() stays the same.
    // Its empty key keeps replaceStack from finding it again.
    const Location here = front() ? front()->location : Location();
    place(stack, {page, here, {}, {}, true});
    showFront();
    return page->answer.future();
}

// Finds the page in any stack, in front or not. Force skips only the page's own veto; a page that
// was not pushed stays even then. The result is given before the removal, because a page that goes
// without an answer answers with nothing.
void Router::back(Page* page, std::any result, bool isForced)
{
    int index = 0;
    Stack* stack = stackOf(page, &index);
    if (!stack || !canPopRoute(page) || (!isForced && !page->mayLeave(result)))
        return;
    page->answer.give(std::move(result));
    removeFrom(*stack, index);
    showFront();
}

bool Router::canPopRoute(const Page* page) const
{
    int index = 0;
    // The cast only reuses the search, which changes nothing in the stacks.
    const Stack* stack = const_cast<Router*>(this)->stackOf(page, &index);
    return stack && stack->entries[index].isPushed;
}

void Router::goHome()
{
    goTo(homeRouteFor(session_.state()));
}

QString Router::location() const
{
    return front() ? front()->location.text() : pending_.text();
}

// Choosing the section already in front goes to its root; another section resumes as it was left,
// with its pushed pages. The number is used as an index unchecked, so it must be that of a real
// section and not the one for the whole window.
void Router::switchBranch(int branch)
{
    const bool isInFront = branch == branch_ && window_.entries.isEmpty();
    if (isInFront || !shell_ || branches_[branch].entries.isEmpty()) {
        goTo(branchRoots_[branch]);
        return;
    }
    const Location resumed = branches_[branch].entries.last().location;
    std::any extra;
    // Rights may have changed while the section was in the background, so its last address is
    // checked again before it shows.
    const auto allowed = permitted(resumed, extra);
    if (!allowed || allowed->path != resumed.path) { // closed to this member meanwhile
        goTo(branchRoots_[branch]);
        return;
    }
    while (!window_.entries.isEmpty())
        removeFrom(window_, int(window_.entries.size()) - 1);
    branch_ = branch;
    showFront();
}

Router::Stack& Router::frontStack()
{
    // Before there is a shell, pushed pages go to the window stack as well.
    return window_.entries.isEmpty() && shell_ ? branches_[branch_] : window_;
}

// Points into the list of entries, so the result must not be used after a page was placed or
// removed.
const Router::Entry* Router::front() const
{
    if (!window_.entries.isEmpty())
        return &window_.entries.last();
    return shell_ && !branches_[branch_].entries.isEmpty() ? &branches_[branch_].entries.last() : nullptr;
}

// Writes the index only when the page is found; null means that the page is in no stack.
Router::Stack* Router::stackOf(const Page* page, int* index)
{
    const auto holds = [&](Stack& stack) {
        const auto found = std::ranges::find(stack.entries, page, &Entry::page);
        if (found != stack.entries.end() && index)
            *index = int(found - stack.entries.begin());
        return found != stack.entries.end();
    };
    if (holds(window_))
        return &window_;
    for (Stack& branch : branches_)
        if (holds(branch))
            return &branch;
    return nullptr;
}
