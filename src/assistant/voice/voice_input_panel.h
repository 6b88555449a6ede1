#pragma once

#include "assistant/voice/voice_capture.h"
#include "ui/dialogs/dialog.h"

// Records a spoken request and lets the member correct its text, which is the answer.
class VoiceInputPanel : public DialogOf<QString> {
public:
    explicit VoiceInputPanel(SpeechToTextProvider& provider);

    VoiceCapture& capture() { return capture_; }
    bool hasUnsavedWork() const override;

private:
    void refresh();
    void showPart();
    QWidget* buildPart();
    QWidget* buildReadyCard();
    QWidget* buildListening();
    QWidget* buildReview();
    QWidget* buildErrorCard();
    QWidget* buildUnavailableCard();
    Button* closeButton(const QString& text, ButtonKind kind = ButtonKind::text);
    Button* mainButton(Button* button);
    void sendVoiceTranscript();

    QPointer<SpeechToTextProvider> provider_;
    VoiceCapture capture_;
    QWidget* stage_;
    QWidget* part_ = nullptr; // what the present state shows
    std::optional<VoiceCaptureState> shown_;
    ElidedLabel* heard_ = nullptr; // while listening
    QPointer<QWidget> firstFocus_; // of the part
};

// What the member reads when it has not worked.
QString voiceFailureTitle(SpeechToTextFailureCode code);
QString voiceFailureHint(SpeechToTextFailureCode code, const QString& unavailableMessage);
