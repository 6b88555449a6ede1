/*
 * Shows that something is unavailable as an attention note with the block's own title and message,
 * keyed by its code.
 */
#include "assistant/chat_view/block_views.h"

#include "ui/controls/note_box.h"
#include "ui/element_key.h"

using namespace Qt::StringLiterals;

QWidget* unavailableView(const AiUnavailableBlock& block)
{
    auto* notice =
        new NoteBox({.text = block.message, .title = block.title, .icon = u"cloud_off"_s, .tone = NoteTone::attention});
    return setElementKey(notice, u"ai-chat-unavailable-"_s + block.code);
}
