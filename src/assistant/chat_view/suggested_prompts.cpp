/*
 * Turns suggested prompts into a wrapping row of buttons, each of which sends its text as if the
 * member had written it.
 */
#include "assistant/chat_view/block_views.h"

#include "assistant/assistant_controller.h"
#include "ui/controls/button.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"

using namespace Qt::StringLiterals;

QWidget* suggestedPromptsView(const AiSuggestedPromptsBlock& block, AiAssistantController& assistant)
{
    auto* chips = new QWidget;
    auto* flow = new FlowLayout(chips, {.gap = 8, .lineGap = 8});
    for (const AiSuggestedPrompt& prompt : block.prompts) {
        auto* chip = new Button({.text = prompt.label, .icon = u"call_made"_s, .kind = ButtonKind::outlined});
        flow->addWidget(setElementKey(chip, u"ai-chat-next-"_s + prompt.id));
        // The button shows the label but sends the longer-lived copy of text; the two may differ.
        QObject::connect(chip, &Button::clicked, &assistant,
            [&assistant, text = prompt.text] { assistant.routeAssistantMessage(text); });
    }
    // The whole row is switched at once, on every change of the assistant and once at the start.
    const auto refresh = [chips, &assistant] { chips->setEnabled(assistant.canChat() && !assistant.isBusy()); };
    QObject::connect(&assistant, &State::changed, chips, refresh);
    refresh();
    return chips;
}
