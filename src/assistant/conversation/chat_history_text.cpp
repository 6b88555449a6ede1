#include "assistant/conversation/conversation_message.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// What the chat is told about earlier messages. Blocks that only started something here say nothing.

namespace {

QString orderLine(const AiOrderSummaryItem& order)
{
    return joinWithDots({order.orderNumber, order.customerName.value_or(QString())});
}

QString draftSummary(const AiProductDraft& draft)
{
    const auto labelOf = [](const std::optional<AiCatalogMatch>& match) { return match ? match->label : QString(); };
    const AiProductIntent& intent = draft.intent;
    const QString size =
        intent.widthMm && intent.heightMm ? u"%1×%2 мм"_s.arg(*intent.widthMm).arg(*intent.heightMm) : QString();
    return joinWithDots({size, labelOf(draft.profileSystem), labelOf(draft.glassType)});
}

struct SayBlock {
    QString operator()(const AiTextBlock& block) const { return block.text; }
    QString operator()(const AiSuggestedPromptsBlock& block) const
    {
        return lines(block.prompts, [](const AiSuggestedPrompt& prompt) { return prompt.text; });
    }
    QString operator()(const AiUnavailableBlock& block) const { return block.title + u". "_s + block.message; }
    QString operator()(const AiAttentionListBlock& block) const
    {
        return lines(block.items,
            [](const AiAttentionItem& item) { return item.orderNumber.value_or(u"Заказ"_s) + u": "_s + item.title; });
    }
    QString operator()(const AiOrderSearchResultsBlock& block) const { return lines(block.items, orderLine); }
    QString operator()(const AiOrderCardBlock& block) const
    {
        return orderLine(block.item) + u": "_s + block.item.statusLabel;
    }
    QString operator()(const AiEvidenceBlock& block) const
    {
        const QString rows = lines(
            block.rows, [](const AiEvidenceRow& row) { return row.label + u": "_s + evidenceValueText(row.value); });
        return block.title + u'\n' + rows;
    }
    QString operator()(const AiProductDraftCardBlock& block) const
    {
        return u"Черновик изделия: "_s + draftSummary(block.draft);
    }
    QString operator()(const AiCalculationCardBlock& block) const // the amount stays here
    {
        return block.card.status == AiProductCalculationStatus::ready
            ? u"Предварительный расчёт Core готов; сумма доступна только в локальной карточке"_s
            : u"Предварительный расчёт Core неполный; сумма не подтверждена"_s;
    }
    QString operator()(const auto& /*startsWork*/) const { return {}; }

private:
    template <typename Item, typename LineOf> static QString lines(const QList<Item>& items, LineOf lineOf)
    {
        QStringList texts;
        for (const Item& item : items)
            texts << lineOf(item);
        return texts.join(u'\n');
    }
};

} // namespace

QString blockHistoryText(const AiMessageBlock& block)
{
    return std::visit(SayBlock(), block.content);
}

QString chatHistoryTextOf(const AiConversationMessage& message)
{
    QStringList texts;
    for (const AiMessageBlock& block : message.blocks)
        if (const QString text = blockHistoryText(block).trimmed(); !text.isEmpty())
            texts << text;
    return texts.join(u'\n');
}

QString joinWithDots(const QStringList& parts)
{
    QStringList said;
    for (const QString& part : parts)
        if (const QString text = part.trimmed(); !text.isEmpty())
            said << text;
    return said.join(u" · "_s);
}

QString evidenceValueText(const QJsonValue& value)
{
    if (value.isNull() || value.isUndefined())
        return u"Не указано"_s;
    if (value.isBool())
        return value.toBool() ? u"Да"_s : u"Нет"_s;
    if (!value.isArray())
        return textOf(value);
    QStringList texts;
    for (const QJsonValue& item : value.toArray())
        texts << textOf(item);
    return texts.join(u", "_s);
}
