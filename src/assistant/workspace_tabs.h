#pragma once

#include "assistant/workspace_tab.h"

// The tabs of the workspace, in the order in which they were opened, and the one in front.
class AiWorkspaceTabs : public QObject {
    Q_OBJECT

public:
    static constexpr int mostTabs = 8;

    using QObject::QObject;

    QList<AiWorkspaceTab*> workspaceTabsSnapshot() const { return tabs_; }
    AiWorkspaceTab* tab(const QString& id) const; // or null
    AiWorkspaceTab* activeWorkspaceTab() const { return active_; } // or null
    QString activeTabId() const { return active_ ? active_->id() : QString(); }
    template <typename Tab> Tab* active() const { return qobject_cast<Tab*>(active_); } // null for one of another kind
    bool isFull() const { return tabs_.size() >= mostTabs; }

    // Takes the tab and brings it to the front, or opens it behind the one where the member is. False: there is no
    // room, or it is open already; it then ends at once.
    bool addWorkspaceTab(std::unique_ptr<AiWorkspaceTab> tab, bool isInFront = true);
    bool activateTab(const QString& id);
    // The one before it comes to the front. The tab itself ends with this turn of the event loop.
    bool removeWorkspaceTab(const QString& id);

    // Numbers of titles; each is given once.
    int nextDraftNumber() { return ++draftNumber_; }
    int nextOfferNumber() { return ++offerNumber_; }

signals:
    void changed(); // the tabs, or which one is in front

private:
    void bringToFront(AiWorkspaceTab* tab);

    QList<AiWorkspaceTab*> tabs_;
    AiWorkspaceTab* active_ = nullptr;
    int draftNumber_ = 0, offerNumber_ = 0;
};
