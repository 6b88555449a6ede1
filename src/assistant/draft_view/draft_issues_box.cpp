#include "assistant/draft_view/draft_issues_box.h"

#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

DraftIssuesBox::DraftIssuesBox(const AiProductDraft& draft, QWidget* parent)
    : Card({.isTinted = true}, parent), hasIssues_(!draft.validationIssues.isEmpty())
{
    setElementKey(this, u"ai-product-draft-issues"_s);
    auto* column = columnIn(this, 4);
    expired_ = new ElidedLabel(u"Черновик устарел. Опишите изделие заново."_s, {.color = &UiColors::error, .lines = 0});
    column->addWidget(expired_);
    for (const AiDraftIssue& issue : draft.validationIssues)
        column->addWidget(new ElidedLabel(u"• "_s + issue.message,
            {.color = issue.isWarning ? &UiColors::secondaryText : &UiColors::error, .lines = 0}));
    setExpired(false);
}

void DraftIssuesBox::setExpired(bool isExpired)
{
    expired_->setVisible(isExpired);
    setVisible(isExpired || hasIssues_);
}
