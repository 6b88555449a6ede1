#pragma once

#include "assistant/voice/speech_provider.h"
#include "core/answer.h"

// Recognises what a test or a picture says by its signals.
class ScriptedSpeech : public SpeechToTextProvider {
public:
    using enum SpeechToTextFailureCode;

    QString session = QStringLiteral("recording-1"); // of the next recording
    std::optional<SpeechToTextFailureCode> startFailure, stopFailure;
    bool isPermissionAsked = false; // the member has not decided about the microphone yet
    Answer<bool> permission;
    QStringList cancelled;

    SpeechToTextCapability capability() const override { return SpeechToTextCapability::recording; }
    QString unavailableMessage() const override { return QStringLiteral("Микрофон занят."); }
    Task<QString> start() override
    {
        if (isPermissionAsked)
            co_await permission.future();
        if (startFailure)
            throw SpeechToTextFailure(*startFailure);
        co_return session;
    }
    Task<> stop(QString /*session*/) override
    {
        if (stopFailure)
            throw SpeechToTextFailure(*stopFailure);
        co_return;
    }
    void cancel(const QString& recording) override { cancelled << recording; }
    void release() override { }
};
