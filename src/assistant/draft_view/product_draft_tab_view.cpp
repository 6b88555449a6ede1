/*
 * Puts one draft on the screen: a header line with the title and a note that the draft is not
 * saved, and below it the workspace, which takes all the height that is left. The note follows the
 * state of the tab and goes once there is an order result.
 */
#include "assistant/draft_view/product_draft_tab_view.h"

#include "assistant/assistant_controller.h"
#include "assistant/draft_view/product_draft_workspace.h"
#include "ui/display/elided_label.h"
#include "ui/display/hairline.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static QWidget* draftHeader(const AiProductDraftTab& tab)
{
    auto* header = new QWidget;
    auto* column = columnIn(header, 0);
    auto* line = addRow(column, 6);
    line->setContentsMargins(16, 10, 16, 10);
    line->addWidget(new ElidedLabel(tab.title(), {.weight = Weight::bold}));
    auto* state = new ElidedLabel(u"· Не сохранено"_s, {.color = &UiColors::secondaryText});
    line->addWidget(state);
    line->addStretch(1);
    // The label is the context of the connection, so the lambda is not called after the label has
    // gone.
    QObject::connect(&tab, &State::changed, state, [&tab, state] { state->setVisible(!tab.orderResult()); });
    column->addWidget(new Hairline);
    return header;
}

ProductDraftTabView::ProductDraftTabView(
    AiAssistantController& assistant, AiProductDraftTab& tab, QSettings& preferences)
    : header_(draftHeader(tab))
{
    setElementKey(this, u"ai-workspace-artifact-product-tab-"_s + tab.id());
    auto* column = columnIn(this, 0);
    column->addWidget(header_);
    column->addWidget(new ProductDraftWorkspace(assistant, tab, preferences), 1);
}

void ProductDraftTabView::placeHeader()
{
    // Measured on the whole window, since this view may be only a part of it.
    constexpr int wideWindow = 960;
    header_->setVisible(window()->width() >= wideWindow);
}

void ProductDraftTabView::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    placeHeader();
}

void ProductDraftTabView::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    placeHeader();
}
