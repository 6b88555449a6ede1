#include "app/routes/router.h"

#include "api/access_rules.h"
#include "api/session_controller.h"
#include "app/routes/auth_loading_page.h"
#include "app/routes/redirect.h"
#include "ui/dialogs/questions.h"
#include "ui/dialogs/toast.h"
#include "ui/pages/back_button.h"
#include "ui/pages/page_bar.h"

#include <QApplication>
#include <QDeadlineTimer>
#include <QResizeEvent>

#include <algorithm>
#include <ranges>

using namespace Qt::StringLiterals;

namespace {

// These show by themselves that the session is busy, and hold what somebody typed.
bool showsItsOwnRing(const QString& path)
{
    return path == "/login"_L1 || path == "/invite"_L1 || path == "/change-password"_L1;
}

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
    : QWidget(parent), session_(session), window_(new QStackedWidget(this)), cover_(new AuthLoadingPage(this))
{
    connect(&session_, &SessionController::changed, this, &Router::sessionChanged);
}

void Router::setPages(QList<Route> routes, std::array<QString, Branch::count> branchRoots, ShellFactory makeShell)
{
    routes_ = std::move(routes);
    branchRoots_ = std::move(branchRoots);
    makeShell_ = std::move(makeShell);
}

void Router::start(const QString& location)
{
    wish_ = {Location::parse(location)};
    sessionChanged();
}

void Router::resizeEvent(QResizeEvent*)
{
    window_.view()->setGeometry(rect());
    cover_->setGeometry(rect());
}

void Router::sessionChanged()
{
    const auto identity = sessionIdentityKey(session_.state());
    if (identity && identity != identity_)
        beginFor(*identity);
    else if (wish_)
        visit(*std::exchange(wish_, {})); // still a wish afterwards while the session is busy
    if (identity)
        leaveClosedPage();
    updateCover();
}

void Router::beginFor(const QString& identity)
{
    const bool isFirst = !identity_;
    const bool isSignedOut = !session_.state().isAuthenticated;
    const OpenPage* open = front();
    const bool staysInvited = open && open->location.path == "/invite"_L1 && (isFirst || isSignedOut);
    const std::optional<Wish> start = std::exchange(start_, {});
    const Wish wish = (isFirst ? wish_ : start).value_or(Wish{{u"/"_s}}); // a later one was somebody else's
    wish_.reset();
    if (session_.state().canRestore)
        start_ = wish;
    identity_ = identity;
    if (!isFirst) // a page that still hears of the refusal may tell it, too
        QMetaObject::invokeMethod(
            this, [this] { dismissNotices(*this); }, Qt::QueuedConnection);

    window_.closeAll(staysInvited ? open->page : nullptr);
    branches_.fill(PageStack());
    if (shell_) {
        window_.view()->removeWidget(shell_);
        shell_->hide();
        shell_->deleteLater(); // with every branch in it
        shell_ = nullptr;
    }
    if (!staysInvited)
        visit(wish);
}

// A right can go while its page is open.
void Router::leaveClosedPage()
{
    const OpenPage* open = front();
    const auto allowed = open ? permitted({open->location}) : std::nullopt;
    if (allowed && allowed->location.path != open->location.path)
        visit(*allowed);
}

void Router::updateCover()
{
    const OpenPage* open = front();
    const bool isCovered = session_.state().isLoading && !(open && showsItsOwnRing(open->location.path));
    if (isCovered == !cover_->isHidden())
        return;
    if (isCovered)
        focusBelowCover_ = QApplication::focusWidget();
    cover_->setVisible(isCovered);
    if (isCovered)
        cover_->setFocus(); // what is typed now must not reach the page below
    else if (open)
        (open->page->isAncestorOf(focusBelowCover_) ? focusBelowCover_ : open->page)->setFocus();
}

std::optional<Router::Match> Router::match(const QString& path) const
{
    const QStringList parts = path.split(u'/');
    for (const Route& route : routes_)
        if (const auto ids = idsIn(route.pattern.split(u'/'), parts))
            return Match{&route, *ids};
    return std::nullopt;
}

// Follows the redirects of the access rules and of the route table; nothing while the session is busy.
std::optional<Router::Wish> Router::permitted(Wish wish) const
{
    for (int redirects = 0; redirects < 5; ++redirects) {
        QString target;
        if (const auto other = redirectForSession(session_.state(), wish.location))
            target = *other;
        else if (const auto found = match(wish.location.path); found && !found->route->redirectsTo.isEmpty())
            target = found->route->redirectsTo;
        else
            return wish;
        wish = {Location::parse(target)};
        if (wish.location.path == "/auth-loading"_L1)
            return std::nullopt;
    }
    return std::nullopt;
}

void Router::goTo(const QString& location, std::any extra)
{
    Wish wish{Location::parse(location), std::move(extra)};
    const QList<Page*> closed = pagesClosedBy(wish);
    if (std::ranges::any_of(closed, &Page::hasUnsavedWork)) {
        askBeforeVisit(std::move(wish));
        return;
    }
    QList<Task<bool>> writes;
    for (Page* page : closed + pagesBelow(wish))
        if (const Task<bool> write = page->finishWrites(); !write.isReady())
            writes << write;
    if (writes.isEmpty())
        visit(std::move(wish));
    else
        visitWhenWritten(std::move(wish), writes);
}

// A page that stands alone and is in sight leaves in this way itself, once it has asked.
QList<Page*> Router::pagesClosedBy(const Wish& wish) const
{
    const auto allowed = permitted(wish);
    const auto found = allowed ? match(allowed->location.path) : std::nullopt;
    if (!found || found->route->branch == Branch::wholeWindow)
        return {};
    const QString kept = found->key(allowed->location);
    QList<Page*> closed;
    for (const OpenPage& one : window_.pages() + branches_[found->route->branch].pages())
        if (one.key != kept && (one.isPushed || !one.page->isVisible()))
            closed << one.page;
    return closed;
}

// One over the whole window closes none, but may show what was clicked there last: the journal opens the editor of a
// position whose quantity is still to be written.
QList<Page*> Router::pagesBelow(const Wish& wish) const
{
    const auto allowed = permitted(wish);
    const auto found = allowed ? match(allowed->location.path) : std::nullopt;
    QList<Page*> pages;
    if (found && found->route->branch == Branch::wholeWindow)
        for (const PageStack& branch : branches_)
            for (const OpenPage& one : branch.pages())
                pages << one.page;
    return pages;
}

// Not for ever: on a slow server they go on without their pages.
Task<> Router::visitWhenWritten(Wish wish, QList<Task<bool>> writes)
{
    const int step = ++steps_;
    const QDeadlineTimer limit(std::chrono::seconds(2));
    for (const Task<bool>& write : std::as_const(writes))
        if (!(co_await within(std::chrono::milliseconds(limit.remainingTime()), write)).value_or(true))
            co_return;
    if (step == steps_) // else he has gone elsewhere since
        visit(std::move(wish));
}

Task<> Router::askBeforeVisit(Wish wish)
{
    if (co_await confirmLeaving(*this))
        visit(std::move(wish));
}

void Router::visit(Wish wish)
{
    const auto allowed = permitted(wish);
    if (!allowed) {
        wish_ = std::move(wish);
        return;
    }
    const auto& [location, extra] = *allowed;
    const auto found = match(location.path);
    if (!found) {
        if (location.path != homeRouteFor(session_.state()))
            goHome();
        return;
    }
    const int branch = found->route->branch;
    if (branch >= 0) {
        makeShell();
        enterBranch(branch);
    }
    PageStack& stack = branch < 0 ? window_ : branches_[branch];
    const QString key = found->key(location);
    if (!stack.keepOnly(key, location, extra))
        stack.add({found->route->build({location, found->ids, extra}), location, extra, key});
    showFront();
}

void Router::makeShell()
{
    if (shell_)
        return;
    branchArea_ = new QStackedWidget;
    for (PageStack& branch : branches_) {
        branch = PageStack(new QStackedWidget);
        branchArea_->addWidget(branch.view());
    }
    shell_ = makeShell_(branchArea_);
    window_.view()->addWidget(shell_);
}

void Router::showFront()
{
    ++steps_;
    const OpenPage* open = front();
    if (!open)
        return;
    const QPointer<QWidget> last = open->page->focusWidget() ? open->page->focusWidget() : open->focus.data();
    if (!window_.isEmpty()) {
        window_.view()->setCurrentWidget(open->page);
    } else {
        branchArea_->setCurrentIndex(branch_);
        branches_[branch_].view()->setCurrentWidget(open->page);
        window_.view()->setCurrentWidget(shell_);
    }
    // On a new page no control has the focus: Qt would choose "back", and the space bar would press it.
    const bool isKept = last && last->isEnabled() && last->isVisible();
    QWidget* focus = isKept ? last.data() : open->page;
    if (cover_->isHidden())
        focus->setFocus(Qt::OtherFocusReason);
    else
        focusBelowCover_ = focus;
    updateCover();
    open->page->shown();
    emit locationChanged(location());
}

// A section that another page has opened on top of itself leads back there, in place of its menu.
static void addWayBack(Navigation& navigation, Page* page)
{
    auto* bar = page->findChild<PageBar*>();
    if (!bar || page->findChild<BackButton*>())
        return;
    auto* back = new BackButton;
    bar->setLeading(back);
    QObject::connect(back, &BackButton::clicked, page, [&navigation, page] { navigation.leave(page); });
}

QFuture<std::optional<std::any>> Router::push(const QString& text, std::any extra)
{
    const Wish asked{Location::parse(text), std::move(extra)};
    const auto allowed = permitted(asked);
    const auto found = allowed ? match(allowed->location.path) : std::nullopt;
    if (!found || !front() || allowed->location.path != asked.location.path) {
        visit(asked);
        return Answer<std::any>().future(); // gone without a word
    }
    Page* page = found->route->build({asked.location, found->ids, asked.extra});
    addWayBack(*this, page);
    PageStack& stack = found->route->branch < 0 ? window_ : frontStack();
    stack.add({page, asked.location, asked.extra, found->key(asked.location), true});
    showFront();
    return page->answer.future();
}

QFuture<std::optional<std::any>> Router::push(Page* page)
{
    const Location here = front() ? front()->location : Location();
    frontStack().add({.page = page, .location = here, .isPushed = true});
    showFront();
    return page->answer.future();
}

void Router::back(Page* page, std::any result, bool isForced)
{
    if (!canPopRoute(page))
        return;
    if (!isForced && !page->prepareToLeave(result))
        return;
    if (!isForced && page->hasUnsavedWork()) {
        askBeforeBack(page, std::move(result));
        return;
    }
    page->answer.give(std::move(result));
    stackOf(page)->close(page);
    showFront();
    leaveClosedPage();
}

Task<> Router::askBeforeBack(QPointer<Page> page, std::any result)
{
    if (co_await confirmLeaving(*page) && page)
        back(page, std::move(result), true);
}

bool Router::canPopRoute(const Page* page) const
{
    const PageStack* stack = const_cast<Router*>(this)->stackOf(page);
    return stack && stack->entryOf(page)->isPushed;
}

void Router::goHome()
{
    goTo(homeRouteFor(session_.state()));
}

QString Router::location() const
{
    return front() ? front()->location.text() : wish_ ? wish_->location.text() : QString();
}

// The first page of the branch stays when it is open.
QList<Page*> Router::pagesLostByRestart(int branch) const
{
    const Location root = Location::parse(branchRoots_[branch]);
    const QString kept = match(root.path)->key(root);
    QList<Page*> pages;
    for (const OpenPage& one : branches_[branch].pages() | std::views::reverse)
        if (one.key != kept)
            pages << one.page;
    return pages;
}

Task<> Router::restart(int branch)
{
    if (std::ranges::any_of(pagesLostByRestart(branch), &Page::hasUnsavedWork) && !co_await confirmLeaving(*this))
        co_return;
    if (std::ranges::all_of(pagesLostByRestart(branch), [](Page* page) { return page->prepareToLeave({}); }))
        visit({Location::parse(branchRoots_[branch])});
}

void Router::switchBranch(int branch)
{
    const PageStack& stack = branches_[branch];
    if (branch == branch_ && window_.isEmpty()) {
        restart(branch);
        return;
    }
    const auto resumed = stack.isEmpty() ? std::nullopt : permitted({stack.front()->location});
    if (!resumed || resumed->location.path != stack.front()->location.path) { // closed to this member meanwhile
        goTo(branchRoots_[branch]);
        return;
    }
    enterBranch(branch);
    showFront();
}

void Router::enterBranch(int branch)
{
    window_.closeAll();
    if (std::exchange(branch_, branch) != branch)
        ++sectionChanges_;
}

PageStack& Router::frontStack()
{
    return window_.isEmpty() && shell_ ? branches_[branch_] : window_;
}

const OpenPage* Router::front() const
{
    return !window_.isEmpty() ? window_.front() : shell_ ? branches_[branch_].front() : nullptr;
}

PageStack* Router::stackOf(const Page* page)
{
    if (window_.entryOf(page))
        return &window_;
    const auto holds = [page](const PageStack& branch) { return branch.entryOf(page); };
    const auto found = std::ranges::find_if(branches_, holds);
    return found == branches_.end() ? nullptr : &*found;
}
