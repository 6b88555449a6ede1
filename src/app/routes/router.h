#pragma once

#include "app/routes/branch.h"
#include "app/routes/page_stack.h"
#include "core/task.h"

#include <QPointer>

#include <array>

class SessionController;

// What a page is built from.
struct RouteContext {
    Location location;
    QStringList ids; // what stands in the place of ":id" in the pattern, in order
    std::any extra; // what the sender already knew

    QString id(int index = 0) const { return ids.value(index); }
};

struct Route {
    QString pattern; // "/orders/:id"
    Branch::Index branch = Branch::wholeWindow;
    std::function<Page*(const RouteContext&)> build = {};
    QString pageKey = {}; // routes with one key share one page that changes its section
    QString redirectsTo = {}; // instead of a page
};

// The pages on the screen. The navigation shell has branches, each with a stack of pages that lives on while
// another branch is in front; some pages stand over the whole window. Every location passes the access rules. Another
// identity (sign-in, sign-out, another company) ends all pages; a session step under way only covers them.
class Router : public QWidget, public Navigation {
    Q_OBJECT

public:
    // Makes the frame around the branches. It owns the given widget and shows it as its content.
    using ShellFactory = std::function<QWidget*(QWidget* branches)>;

    explicit Router(SessionController& session, QWidget* parent = nullptr);
    void setPages(QList<Route> routes, std::array<QString, Branch::count> branchRoots, ShellFactory makeShell);
    void start(const QString& location); // once, with the pages in place

    void goTo(const QString& location, std::any extra = {}) override;
    QFuture<std::optional<std::any>> push(const QString& location, std::any extra = {}) override;
    QFuture<std::optional<std::any>> push(Page* page) override;
    void back(Page* page, std::any result = {}, bool isForced = false) override;
    bool canPopRoute(const Page* page) const override;
    void goHome() override;
    QString location() const override;
    int sectionChanges() const override { return sectionChanges_; }

    // A branch goes on where it was; the branch in front goes back to its first page.
    void switchBranch(int branch);

signals:
    void locationChanged(const QString& location);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    struct Match {
        const Route* route;
        QStringList ids;
        QString key(const Location& location) const
        {
            return route->pageKey.isEmpty() ? location.path + u'#' + location.fragment : route->pageKey;
        }
    };
    struct Wish {
        Location location;
        std::any extra = {};
    };

    void sessionChanged();
    void beginFor(const QString& identity);
    void leaveClosedPage();
    void updateCover();
    std::optional<Match> match(const QString& path) const;
    std::optional<Wish> permitted(Wish wish) const;
    void visit(Wish wish);
    void makeShell();
    void enterBranch(int branch);
    QList<Page*> pagesLostByRestart(int branch) const;
    QList<Page*> pagesClosedBy(const Wish& wish) const;
    QList<Page*> pagesBelow(const Wish& wish) const;
    Task<> askBeforeVisit(Wish wish);
    Task<> visitWhenWritten(Wish wish, QList<Task<bool>> writes);
    Task<> restart(int branch);
    Task<> askBeforeBack(QPointer<Page> page, std::any result);
    void showFront();
    PageStack& frontStack();
    const OpenPage* front() const;
    PageStack* stackOf(const Page* page);

    SessionController& session_;
    QList<Route> routes_;
    std::array<QString, Branch::count> branchRoots_;
    ShellFactory makeShell_;
    PageStack window_; // pages over the whole window; its view also holds the shell
    std::array<PageStack, Branch::count> branches_;
    QStackedWidget* branchArea_ = nullptr; // inside the shell
    QWidget* shell_ = nullptr; // made for each identity when its first section opens
    QWidget* cover_;
    QPointer<QWidget> focusBelowCover_;
    int branch_ = 0; // in front inside the shell
    int sectionChanges_ = 0;
    int steps_ = 0; // counts where the member goes: a visit that waited for writes gives way to a later one
    std::optional<QString> identity_; // nothing until the first session settles
    std::optional<Wish> wish_; // asked for while the session was busy
    std::optional<Wish> start_; // asked for at the start by whoever may still come back
};
