#include "assistant/draft_view/workspace_stage.h"

#include "assistant/assistant_controller.h"
#include "assistant/draft_view/product_draft_tab_view.h"
#include "assistant/draft_view/workspace_idle_card.h"
#include "ui/element_key.h"
#include "ui/pages/set_blocked.h"

#include <QPainter>
#include <QStackedLayout>

using namespace Qt::StringLiterals;

WorkspaceStage::WorkspaceStage(AiAssistantController& assistant, QSettings& preferences)
    : assistant_(assistant), preferences_(preferences)
{
    setElementKey(this, u"ai-workspace-stage"_s);
    contents_ = new QStackedLayout(this);
    idle_ = new WorkspaceIdleCard;
    contents_->addWidget(idle_);
    refresh();
}

QWidget* WorkspaceStage::viewOf(AiWorkspaceTab* tab)
{
    auto* draftTab = qobject_cast<AiProductDraftTab*>(tab);
    if (!draftTab || !draftTab->draft())
        return nullptr;
    QWidget*& view = views_[tab->id()];
    if (!view) {
        view = new ProductDraftTabView(assistant_, *draftTab, preferences_);
        contents_->addWidget(view);
    }
    return view;
}

void WorkspaceStage::removeViewsOfClosedTabs()
{
    for (const QString& id : views_.keys())
        if (!assistant_.tabs().tab(id))
            views_.take(id)->deleteLater();
}

void WorkspaceStage::refresh()
{
    QWidget* view = viewOf(assistant_.tabs().activeWorkspaceTab());
    contents_->setCurrentWidget(view ? view : idle_);
    removeViewsOfClosedTabs();
    setBlocked(
        this, assistant_.isWorking(), BlockLook::veil, view ? u"Обновляю рабочий контур…"_s : u"Понимаю задачу…"_s);
}

void WorkspaceStage::paintEvent(QPaintEvent* /*event*/)
{
    QPainter(this).fillRect(rect(), colorsOf(this).surface);
}
