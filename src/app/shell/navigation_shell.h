#pragma once

#include "app/shell/destinations.h"
#include "core/task.h"
#include "ui/navigation.h"
#include "ui/pages/shell_menu.h"
#include "ui/services.h"

class QVBoxLayout;
class RailItem;
class Router;
class SupportSessionBanner;
class UpdateController;

// The frame around every section: the rail with the sections that this member may use, the member's menu, and the
// strips over the content. A narrow window has a drawer and a bottom bar instead of the rail.
//
// A page itself: dialogs that it opens hide and come back with it.
class NavigationShell : public Page, public ShellMenuScope {
    Q_OBJECT

public:
    NavigationShell(const Services& services, Router& router, UpdateController& updates, QWidget* branches);

    bool hasDrawer() const override;
    void openDrawer() override;

protected:
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QWidget* buildRail();
    void refresh();
    void refreshSections();
    Task<> openMemberMenu();
    Task<> chooseFromDrawer();
    Task<> leaveSupportSession();

    Services services_;
    Router& router_;
    QList<ShellDestination> destinations_;
    QList<RailItem*> items_; // one for each destination
    QVBoxLayout* railSections_; // these three are made with the rail
    IconButton* activity_;
    IconButton* member_;
    QWidget* rail_;
    SupportSessionBanner* supportBanner_;
    class ShellBottomBar* bottomBar_;
    bool isLeavingSupportSession_ = false;
};
