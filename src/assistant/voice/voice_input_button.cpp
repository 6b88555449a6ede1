#include "assistant/voice/voice_input_button.h"

#include "assistant/voice/voice_input_panel.h"
#include "ui/element_key.h"

#include <QEvent>

using namespace Qt::StringLiterals;

VoiceInputButton::VoiceInputButton(SpeechToTextProvider& provider, QWidget* parent)
    : IconButton(
        {.icon = u"mic"_s, .hint = u"Голосовой ввод"_s, .kind = IconButtonKind::tonal, .size = 40, .isRound = true},
        parent),
      provider_(provider)
{
    setElementKey(this, u"ai-chat-mic"_s);
    connect(this, &IconButton::clicked, this, &VoiceInputButton::openVoiceInputPanel);
}

void VoiceInputButton::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::EnabledChange)
        setHint(isEnabled() ? u"Голосовой ввод"_s : u"Голосовой ввод недоступен"_s);
    IconButton::changeEvent(event);
}

Task<> VoiceInputButton::openVoiceInputPanel()
{
    const auto text = co_await openDialog(*this, new VoiceInputPanel(provider_), DialogShape::bottomSheet);
    if (text)
        emit said(*text);
}
