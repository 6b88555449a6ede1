#include "assistant/voice/voice_input_button.h"
#include "assistant/voice/voice_input_panel.h"
#include "tests/support/screen_driver.h"
#include "tests/support/scripted_speech.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace voice_input_test {

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;
using enum VoiceCaptureState;

struct VoiceInputTest : testing::Test {
    ScriptedSpeech speech;
    VoiceInputButton* button = new VoiceInputButton(speech);
    TestWindow window{button};
    QStringList said;

    VoiceInputTest()
    {
        QObject::connect(button, &VoiceInputButton::said, button, [this](const QString& text) { said << text; });
    }
    void startRecording()
    {
        click(window, u"ai-chat-mic"_s);
        click(window, u"ai-voice-start"_s);
        EXPECT_TRUE(shows(window, u"Говорите…"_s));
    }
};

TEST_F(VoiceInputTest, sendsWhatWasSaidOnceTheMemberHasCheckedIt)
{
    startRecording();
    emit speech.recognised(u"an earlier recording"_s, u"Другое"_s, true);
    emit speech.recognised(speech.session, u"окно 1300"_s, false);
    EXPECT_TRUE(shows(window, u"окно 1300"_s));
    press(window, Qt::Key_Return);
    EXPECT_TRUE(shows(window, u"ai-voice-processing"_s));
    emit speech.recognised(speech.session, u"окно 1300 на 1400"_s, true);

    EXPECT_TRUE(shows(window, u"ai-voice-preview"_s));
    type(window, u"ai-voice-transcript"_s, u"   "_s);
    click(window, u"ai-voice-send"_s);
    EXPECT_TRUE(findShown(window, u"ai-voice-preview"_s)) << "there is nothing to send";
    type(window, u"ai-voice-transcript"_s, u" окно 1300 на 1500 "_s);
    click(window, u"ai-voice-send"_s);
    EXPECT_TRUE(hides(window, u"ai-voice-preview"_s));
    EXPECT_TRUE(waitFor([&] { return said == QStringList{u"окно 1300 на 1500"_s}; }));
    EXPECT_TRUE(speech.cancelled.isEmpty());
}

TEST_F(VoiceInputTest, saysWhyItHasNotWorked)
{
    const std::pair<SpeechToTextFailureCode, QString> cases[] = {
        {SpeechToTextFailureCode::permissionDenied, u"Нет доступа к микрофону"_s},
        {SpeechToTextFailureCode::notConfigured, u"Микрофон занят."_s},
        {SpeechToTextFailureCode::unknown, u"Не удалось распознать речь"_s},
    };
    for (const auto& [code, words] : cases) {
        speech.startFailure = code;
        click(window, u"ai-chat-mic"_s);
        click(window, u"ai-voice-start"_s);
        EXPECT_TRUE(shows(window, words));
        click(window, u"Закрыть"_s);
        EXPECT_TRUE(hides(window, u"ai-voice-error"_s));
    }
    EXPECT_TRUE(said.isEmpty());
}

TEST_F(VoiceInputTest, neverLeavesTheMicrophoneOpen)
{
    startRecording();
    click(window, u"ai-voice-cancel"_s);
    EXPECT_TRUE(waitFor([&] { return speech.cancelled.size() == 1; }));

    speech.isPermissionAsked = true;
    click(window, u"ai-chat-mic"_s);
    click(window, u"ai-voice-start"_s);
    EXPECT_TRUE(shows(window, u"ai-voice-requesting-permission"_s));
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(hides(window, u"ai-voice-requesting-permission"_s));
    speech.permission.give(true);
    EXPECT_TRUE(waitFor([&] { return speech.cancelled.size() == 2; }));
}

TEST_F(VoiceInputTest, aRecognisedTextIsNotLostByAccident)
{
    startRecording();
    emit speech.recognised(speech.session, u"окно"_s, true);
    EXPECT_TRUE(shows(window, u"ai-voice-preview"_s));
    press(window, Qt::Key_Escape);
    press(window, Qt::Key_Escape); // the question whether to leave
    EXPECT_TRUE(findShown(window, u"ai-voice-preview"_s));
}

TEST(VoiceCapture, waitsOnlySoLong)
{
    ScriptedSpeech speech;
    const struct {
        QString heard;
        bool isStopped;
        VoiceCaptureState state;
        SpeechToTextFailureCode code;
    } cases[] = {
        {u""_s, false, error, SpeechToTextFailureCode::silenceTimeout},
        {u""_s, true, error, SpeechToTextFailureCode::providerUnavailable},
        {u"окно"_s, false, processing, SpeechToTextFailureCode::unknown},
    };
    for (const auto& one : cases) {
        VoiceCapture capture(speech);
        capture.silenceLimit = one.isStopped ? 1h : 10ms;
        capture.processingLimit = one.isStopped ? 10ms : 1h;
        capture.startVoiceCapture();
        if (!one.heard.isEmpty())
            emit speech.recognised(speech.session, one.heard, false);
        if (one.isStopped)
            capture.stopVoiceCapture();
        EXPECT_TRUE(waitFor([&] { return capture.state() == one.state; }));
        EXPECT_EQ(capture.failureCode(), one.code);
    }
}

TEST(VoiceInput, saysThatNothingRecognisesSpeechHere)
{
    UnconfiguredSpeechProvider speech;
    auto* button = new VoiceInputButton(speech);
    const TestWindow window(button);
    click(window, u"ai-chat-mic"_s);
    EXPECT_TRUE(shows(window,
        u"Голосовой провайдер для текущей платформы ещё не настроен. Текстовый диалог и карточки внимания продолжают "
        u"работать."_s));
    click(window, u"Понятно"_s);
    EXPECT_TRUE(hides(window, u"ai-voice-unavailable"_s));
    button->setEnabled(false);
    EXPECT_TRUE(shows(window, u"Голосовой ввод недоступен"_s));
}

} // namespace voice_input_test
