#include "assistant/workspace_tabs.h"

#include <algorithm>

AiWorkspaceTab* AiWorkspaceTabs::tab(const QString& id) const
{
    const auto found = std::ranges::find(tabs_, id, &AiWorkspaceTab::id);
    return found == tabs_.end() ? nullptr : *found;
}

void AiWorkspaceTabs::bringToFront(AiWorkspaceTab* tab)
{
    if (active_)
        active_->setInFront(false);
    active_ = tab;
    if (active_)
        active_->setInFront(true);
    emit changed();
}

bool AiWorkspaceTabs::addWorkspaceTab(std::unique_ptr<AiWorkspaceTab> tab, bool isInFront)
{
    if (isFull() || this->tab(tab->id()))
        return false;
    tab->setParent(this);
    tabs_.append(tab.get());
    if (AiWorkspaceTab* added = tab.release(); isInFront || !active_)
        bringToFront(added);
    else
        emit changed();
    return true;
}

bool AiWorkspaceTabs::activateTab(const QString& id)
{
    AiWorkspaceTab* chosen = tab(id);
    if (!chosen || chosen == active_)
        return false;
    bringToFront(chosen);
    return true;
}

bool AiWorkspaceTabs::removeWorkspaceTab(const QString& id)
{
    AiWorkspaceTab* closed = tab(id);
    if (!closed)
        return false;
    const qsizetype place = tabs_.indexOf(closed);
    tabs_.removeAt(place);
    closed->deleteLater();
    closed->cancelPendingWork();
    if (closed == active_)
        bringToFront(tabs_.value(std::max<qsizetype>(0, place - 1)));
    else
        emit changed();
    return true;
}
