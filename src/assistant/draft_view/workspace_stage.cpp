#include "assistant/draft_view/workspace_stage.h"

#include "assistant/assistant_controller.h"
#include "assistant/draft_view/draft_drawing.h"
#include "assistant/draft_view/workspace_idle_card.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/set_blocked.h"
#include "ui/pages/state_panel.h"

#include <QPainter>
#include <QStackedLayout>

using namespace Qt::StringLiterals;

namespace {

QString draftHeading(const AiProductIntent& intent)
{
    const auto size = [](std::optional<int> mm) { return mm ? QString::number(*mm) : u"?"_s; };
    return intent.widthMm || intent.heightMm ? u"Окно %1 × %2 мм"_s.arg(size(intent.widthMm), size(intent.heightMm))
                                             : u"Окно"_s;
}

QString draftChoices(const AiProductDraft& draft)
{
    const auto labelOf = [](const std::optional<AiCatalogMatch>& match) { return match ? match->label : QString(); };
    return joinWithDots(
        {labelOf(draft.profileSystem), labelOf(draft.glassType), labelOf(draft.hardwareSystem), draft.finishLabel});
}

} // namespace

WorkspaceStage::WorkspaceStage(const AiAssistantController& assistant) : assistant_(assistant)
{
    setElementKey(this, u"ai-workspace-stage"_s);
    contents_ = new QStackedLayout(this);
    idle_ = new WorkspaceIdleCard;
    contents_->addWidget(idle_);
    draft_ = buildDraft();
    contents_->addWidget(draft_);
    refresh();
}

QWidget* WorkspaceStage::buildDraft()
{
    auto* draft = new QWidget;
    auto* column = columnIn(draft, 4, {24, 16, 24, 24});
    title_ = new ElidedLabel({}, {.size = 20, .weight = Weight::bold});
    details_ = new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 2});
    column->addWidget(title_);
    column->addWidget(details_);
    column->addSpacing(12);
    picture_ = new QStackedLayout;
    column->addLayout(picture_, 1);
    drawing_ = new DraftDrawing;
    picture_->addWidget(drawing_);
    unsized_ = new StatePanel({.icon = u"straighten"_s,
        .title = u"Пока нечего чертить"_s,
        .text = u"Назовите ширину и высоту, и окно появится здесь."_s});
    picture_->addWidget(unsized_);
    return draft;
}

void WorkspaceStage::refresh()
{
    AiProductDraftTab* tab = assistant_.activeProductDraftTab();
    const bool hasDraft = tab && tab->draft();
    if (hasDraft)
        showDraft(*tab);
    contents_->setCurrentWidget(hasDraft ? draft_ : idle_);
    setBlocked(
        this, assistant_.isWorking(), BlockLook::veil, hasDraft ? u"Обновляю рабочий контур…"_s : u"Понимаю задачу…"_s);
}

void WorkspaceStage::showDraft(AiProductDraftTab& tab)
{
    const AiProductDraft& draft = tab.draft().value();
    setElementKey(draft_, u"ai-workspace-artifact-product-tab-"_s + tab.id());
    title_->setText(draftHeading(draft.intent));
    details_->setText(draftChoices(draft));
    if (draft.preview)
        drawing_->show(tab.construction().position().store().construction());
    picture_->setCurrentWidget(draft.preview ? static_cast<QWidget*>(drawing_) : unsized_);
}

void WorkspaceStage::paintEvent(QPaintEvent* /*event*/)
{
    QPainter(this).fillRect(rect(), colorsOf(this).surface);
}
