/*
 * Keeps one view for each tab that has been at the front, and the idle card for when there is
 * nothing to show. refresh() brings the stage in line with the assistant: it finds or makes the
 * view of the active tab, brings it to the front, drops the views of closed tabs, and blocks the
 * contents under an overlay while the assistant works.
 */
#include "assistant/draft_view/workspace_stage.h"

#include "assistant/assistant_controller.h"
#include "assistant/draft_view/fading_picture.h"
#include "assistant/draft_view/product_draft_tab_view.h"
#include "assistant/draft_view/workspace_idle_card.h"
#include "assistant/draft_view/workspace_transition_overlay.h"
#include "assistant/offers/commercial_offer_pdf_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/set_blocked.h"

#include <QPainter>
#include <QStackedLayout>

using namespace Qt::StringLiterals;

WorkspaceStage::WorkspaceStage(AiAssistantController& assistant, QSettings& preferences)
    : assistant_(assistant), preferences_(preferences)
{
    setElementKey(this, u"ai-workspace-stage"_s);
    area_ = new QWidget;
    columnIn(this)->addWidget(area_);
    contents_ = new QStackedLayout(area_);
    idle_ = new WorkspaceIdleCard;
    contents_->addWidget(idle_);
    overlay_ = new WorkspaceTransitionOverlay(this);
    refresh();
}

QWidget* WorkspaceStage::viewOf(AiWorkspaceTab* tab)
{
    auto* draftTab = qobject_cast<AiProductDraftTab*>(tab);
    auto* offerTab = qobject_cast<AiCommercialArtifactTab*>(tab);
    // No tab, a tab of another kind and a draft tab without a draft all end here, before the id is
    // used.
    if (!offerTab && !(draftTab && draftTab->draft()))
        return nullptr;
    // Makes an empty entry for a new tab, which is filled through the reference below.
    QWidget*& view = views_[tab->id()];
    if (!view) {
        view = offerTab ? static_cast<QWidget*>(new CommercialOfferPdfView(assistant_, *offerTab))
                        : new ProductDraftTabView(assistant_, *draftTab, preferences_);
        contents_->addWidget(view);
    }
    return view;
}

void WorkspaceStage::removeViewsOfClosedTabs()
{
    // keys() returns a list of its own, so entries can be taken out during the loop.
    for (const QString& id : views_.keys())
        if (!assistant_.tabs().tab(id))
            views_.take(id)->deleteLater();
}

// The view of a closed tab must not be painted again: what it shows may be gone.
void WorkspaceStage::bringToFront(QWidget* content)
{
    QWidget* before = contents_->currentWidget();
    if (before == content)
        return;
    const bool isMoving = isVisible() && !isMotionReduced();
    const bool isThere = before == idle_ || assistant_.tabs().tab(views_.key(before));
    // Must be taken before the switch, while the old content is still at the front. For a closed
    // tab it stays empty.
    const QPixmap picture = isMoving && isThere ? before->grab() : QPixmap();
    contents_->setCurrentWidget(content);
    if (isMoving)
        new FadingPicture(area_, picture, stageChangeMs);
}

void WorkspaceStage::refresh()
{
    QWidget* view = viewOf(assistant_.tabs().activeWorkspaceTab());
    bringToFront(view ? view : idle_);
    removeViewsOfClosedTabs();
    const bool isWorking = assistant_.isWorking();
    // Blocks area_ only. The overlay is a child of the stage itself and stays outside the block.
    setBlocked(area_, isWorking);
    overlay_->raise();
    overlay_->setActive(isWorking, view ? u"Обновляю рабочий контур…"_s : u"Понимаю задачу…"_s, view != nullptr);
}

void WorkspaceStage::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    // The overlay is in no layout, so it gets its size by hand.
    overlay_->setGeometry(rect());
}

void WorkspaceStage::paintEvent(QPaintEvent* /*event*/)
{
    QPainter(this).fillRect(rect(), colorsOf(this).surface);
}
