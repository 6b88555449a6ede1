#include "assistant/voice/voice_input_panel.h"

using namespace Qt::StringLiterals;

QString voiceFailureTitle(SpeechToTextFailureCode code)
{
    switch (code) {
    case SpeechToTextFailureCode::permissionDenied:
        return u"Нет доступа к микрофону"_s;
    case SpeechToTextFailureCode::silenceTimeout:
        return u"Речь не распознана"_s;
    case SpeechToTextFailureCode::network:
        return u"Нет связи с распознаванием"_s;
    case SpeechToTextFailureCode::providerUnavailable:
        return u"Распознавание временно недоступно"_s;
    case SpeechToTextFailureCode::unsupported:
        return u"Голосовой ввод не поддерживается"_s;
    case SpeechToTextFailureCode::notConfigured:
        return u"Голосовой ввод не настроен"_s;
    case SpeechToTextFailureCode::unknown:
        break;
    }
    return u"Не удалось распознать речь"_s;
}

QString voiceFailureHint(SpeechToTextFailureCode code, const QString& unavailableMessage)
{
    switch (code) {
    case SpeechToTextFailureCode::permissionDenied:
        return u"Разрешите микрофон для Rivton в настройках браузера или системы."_s;
    case SpeechToTextFailureCode::silenceTimeout:
        return u"Попробуйте ещё раз и говорите после появления индикатора записи."_s;
    case SpeechToTextFailureCode::network:
        return u"Проверьте интернет-соединение или используйте текстовый ввод."_s;
    case SpeechToTextFailureCode::providerUnavailable:
        return u"Повторите позже или используйте текстовый ввод."_s;
    case SpeechToTextFailureCode::unsupported:
        return u"На этой платформе пока доступен только текстовый ввод."_s;
    case SpeechToTextFailureCode::notConfigured:
        return unavailableMessage;
    case SpeechToTextFailureCode::unknown:
        break;
    }
    return u"Повторите попытку или используйте текстовый ввод."_s;
}
