#pragma once

#include "assistant/voice/speech_provider.h"
#include "core/state.h"

#include <QTimer>

enum class VoiceCaptureState { ready, requestingPermission, listening, processing, review, error, unavailable };

// One spoken request, from the press on "Начать запись" to a text that the member has checked. A recording under way
// ends with it.
class VoiceCapture : public State {
    Q_OBJECT

public:
    explicit VoiceCapture(SpeechToTextProvider& provider);
    ~VoiceCapture() override;

    VoiceCaptureState state() const { return state_; }
    const QString& transcript() const { return transcript_; }
    void setTranscript(const QString& text) { transcript_ = text; } // as the member corrects it: tells nobody
    SpeechToTextFailureCode failureCode() const { return failureCode_; }

    Task<> startVoiceCapture();
    Task<> stopVoiceCapture();

    std::chrono::milliseconds silenceLimit{12000}; // without a new word
    std::chrono::milliseconds processingLimit{20000}; // from the stop to the text

private:
    static Task<> record(QPointer<VoiceCapture> capture, QPointer<SpeechToTextProvider> provider);
    void listen(const QString& session);
    void hear(const QString& session, const QString& text, bool isFinal);
    void waitedEnough();
    void failVoiceCapture(SpeechToTextFailureCode code);
    void dropRecording();
    void show(VoiceCaptureState state);

    QPointer<SpeechToTextProvider> provider_;
    VoiceCaptureState state_;
    QString transcript_;
    QString session_; // of the recording under way
    SpeechToTextFailureCode failureCode_ = SpeechToTextFailureCode::unknown;
    QTimer limit_;
};
