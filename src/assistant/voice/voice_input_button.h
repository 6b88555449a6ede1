#pragma once

#include "assistant/voice/speech_provider.h"
#include "ui/controls/icon_button.h"

// Opens the panel in which a request is spoken.
class VoiceInputButton : public IconButton {
    Q_OBJECT

public:
    explicit VoiceInputButton(SpeechToTextProvider& provider, QWidget* parent = nullptr);

signals:
    void said(const QString& text); // checked by the member, never empty

protected:
    void changeEvent(QEvent* event) override;

private:
    Task<> openVoiceInputPanel();

    SpeechToTextProvider& provider_;
};
