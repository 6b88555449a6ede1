#include "assistant/chat_view/block_views.h"

#include "assistant/chat_view/workspace_answer_lines.h"
#include "ui/controls/card.h"
#include "ui/controls/copyable_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static QString summaryLine(const AiWorkspaceSummary& summary)
{
    return u"%1 × %2 мм · %3 · %4"_s.arg(QString::number(summary.widthMm), QString::number(summary.heightMm),
        summary.profile.label.value_or(u"профиль не выбран"_s),
        summary.glass.label.value_or(u"стеклопакет не выбран"_s));
}

QWidget* workspaceAnswerView(const AiWorkspaceReadResponse& answer)
{
    auto* card = setElementKey(new Card({.padding = 0}), u"ai-workspace-read-answer"_s);
    auto* column = columnIn(card, 6, {12, 10, 12, 12});
    const auto addText = [column](const QString& text, const TextLook& look) {
        auto* label = new CopyableLabel(look);
        label->setText(text);
        column->addWidget(label);
    };
    addText(answer.message, {.weight = Weight::medium, .lines = 0});
    addText(summaryLine(answer.summary), {.size = 13, .color = &UiColors::secondaryText, .lines = 0});
    for (const WorkspaceAnswerLine& line : workspaceAnswerLines(answer))
        addText(line.text, {.size = 13, .weight = line.isHeading ? Weight::bold : Weight::normal, .lines = 0});
    return card;
}
