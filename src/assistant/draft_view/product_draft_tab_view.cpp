#include "assistant/draft_view/product_draft_tab_view.h"

#include "assistant/assistant_controller.h"
#include "assistant/draft_view/draft_drawing.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/state_panel.h"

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

ProductDraftTabView::ProductDraftTabView(AiAssistantController& assistant, AiProductDraftTab& tab)
    : assistant_(assistant), tab_(&tab)
{
    setElementKey(this, u"ai-workspace-artifact-product-tab-"_s + tab.id());
    auto* column = columnIn(this, 4, {24, 16, 24, 24});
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
    connect(&assistant_, &State::changed, this, &ProductDraftTabView::refresh);
    refresh();
}

void ProductDraftTabView::refresh()
{
    if (!tab_ || tab_ != assistant_.activeProductDraftTab() || !tab_->draft())
        return; // a hidden draft costs nothing
    const AiProductDraft& draft = tab_->draft().value();
    title_->setText(draftHeading(draft.intent));
    details_->setText(draftChoices(draft));
    if (draft.preview)
        drawing_->show(tab_->construction().position().store().construction());
    picture_->setCurrentWidget(draft.preview ? static_cast<QWidget*>(drawing_) : unsized_);
}
