#include "assistant/conversation/conversation_message.h"

#include "assistant/conversation/local_id.h"

#include <algorithm>

using namespace Qt::StringLiterals;

AiMessageBlock makeBlock(AiBlockContent content)
{
    return {.id = makeLocalId(u"block"), .content = std::move(content)};
}

AiConversationMessage makeMessage(AiConversationRole role, AiBlockContent content)
{
    return {.id = makeLocalId(u"message"),
        .role = role,
        .created = QDateTime::currentDateTimeUtc(),
        .blocks = {makeBlock(std::move(content))}};
}

AiConversationMessage userMessage(const QString& text)
{
    return makeMessage(AiConversationRole::user, AiTextBlock{text, AiTextKind::userInput});
}

AiConversationMessage draftMessage(const QString& text)
{
    return makeMessage(AiConversationRole::assistant, AiTextBlock{text, AiTextKind::draft});
}

AiConversationMessage systemMessage(const QString& text)
{
    return makeMessage(AiConversationRole::assistant, AiTextBlock{text, AiTextKind::system});
}

AiConversationMessage unavailableMessage(const QString& code, const QString& title, const QString& message)
{
    return makeMessage(AiConversationRole::assistant, AiUnavailableBlock{code, title, message});
}

QString textOfMessage(const AiConversationMessage& message)
{
    QStringList texts;
    for (const AiMessageBlock& block : message.blocks)
        if (const auto* text = block.as<AiTextBlock>(); text && !text->text.trimmed().isEmpty())
            texts << text->text.trimmed();
    return texts.join(u'\n');
}

bool belongsTo(const AiConversationMessage& message, AiMessageGroup group)
{
    return std::ranges::any_of(message.blocks, [&](const AiMessageBlock& block) {
        const auto* unavailable = block.as<AiUnavailableBlock>();
        const bool isCalculation = block.as<AiCalculationCardBlock>()
            || (unavailable && unavailable->code.startsWith("product_calculation_"_L1));
        switch (group) {
        case AiMessageGroup::draftCards:
            return isCalculation || block.as<AiProductDraftCardBlock>();
        case AiMessageGroup::calculations:
            return isCalculation;
        case AiMessageGroup::draftFailures:
            return unavailable
                && (unavailable->code.startsWith("product_draft_"_L1)
                    || unavailable->code == "product_choice_failed"_L1);
        case AiMessageGroup::unclearChanges:
            return message.isChangeUnclear;
        }
        return false;
    });
}
