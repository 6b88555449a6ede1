/*
 * Gives each speech failure a readable text, and implements the provider that cannot record: its
 * start() always fails.
 */
#include "assistant/voice/speech_provider.h"

#include "core/enum_text.h"

using namespace Qt::StringLiterals;

SpeechToTextFailure::SpeechToTextFailure(SpeechToTextFailureCode code)
    : code_(code), text_("SpeechToTextFailure(" + enumText(code).section(u'.', -1).toLatin1() + ')')
{
}

QString UnconfiguredSpeechProvider::unavailableMessage() const
{
    return u"Голосовой провайдер для текущей платформы ещё не настроен."_s;
}

Task<QString> UnconfiguredSpeechProvider::start()
{
    throw SpeechToTextFailure(SpeechToTextFailureCode::notConfigured);
    // Never reached, but it makes this function a coroutine, so the exception goes through the
    // Task.
    co_return {};
}

Task<> UnconfiguredSpeechProvider::stop(QString /*session*/)
{
    co_return;
}
