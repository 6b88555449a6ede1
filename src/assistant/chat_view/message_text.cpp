/*
 * Shows a text block as copyable text, with a small label above it when the kind of text calls for
 * one.
 */
#include "assistant/chat_view/block_views.h"

#include "ui/controls/copyable_label.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

// Where the words come from. What the member and the program say needs no such label.
static QString labelOf(AiTextKind kind)
{
    switch (kind) {
    case AiTextKind::coreFact:
        return u"Факт Core"_s;
    case AiTextKind::explanation:
        return u"Объяснение по Core-фактам"_s;
    case AiTextKind::recommendation:
        return u"Рекомендация"_s;
    case AiTextKind::draft:
        return u"Черновик"_s;
    // Listed by name instead of a default, so a compiler can warn when a new kind is not handled.
    case AiTextKind::userInput:
    case AiTextKind::system:
        break;
    }
    return {};
}

QWidget* messageTextView(const AiTextBlock& block, bool isOwn)
{
    auto* text = new CopyableLabel({.lines = 0});
    text->setText(block.text);
    // The member's messages go unlabelled whatever kind their block carries.
    const QString label = isOwn ? QString() : labelOf(block.kind);
    // Without a label the text needs no wrapper and is returned as it is.
    if (label.isEmpty())
        return text;
    auto* view = new QWidget;
    auto* column = columnIn(view, 4);
    column->addWidget(new ElidedLabel(label, {.size = 12, .weight = Weight::medium, .color = &UiColors::main}));
    column->addWidget(text);
    return view;
}
