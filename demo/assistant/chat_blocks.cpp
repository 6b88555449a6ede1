#include "demo/assistant/chat_blocks.h"

#include <QUuid>

using namespace Qt::StringLiterals;

QJsonObject chatBlock(const QString& type, QJsonObject members)
{
    members.insert("block_id"_L1, u"block-"_s + QUuid::createUuid().toString(QUuid::Id128));
    members.insert("type"_L1, type);
    return members;
}

QJsonObject chatText(const QString& text, const QString& kind)
{
    return chatBlock(u"text"_s, {{u"text"_s, text}, {u"kind"_s, kind}});
}

QJsonObject chatPrompts(const QList<DemoPrompt>& prompts)
{
    QJsonArray list;
    for (const DemoPrompt& prompt : prompts)
        list.append(QJsonObject{{u"id"_s, prompt.id}, {u"label"_s, prompt.label}, {u"text"_s, prompt.text}});
    return chatBlock(u"suggested_prompts"_s, {{u"prompts"_s, list}});
}
