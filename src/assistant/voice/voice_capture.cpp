/*
 * Leads a voice recording from the request for permission through listening and processing to a
 * text for review, or to an error. session_ holds the id of the running recording and is empty
 * without one; signals with another id are ignored. One timer, limit_, serves two waits: for
 * speech while listening, and for the provider's answer while processing.
 */
#include "assistant/voice/voice_capture.h"

VoiceCapture::VoiceCapture(SpeechToTextProvider& provider)
    : provider_(&provider),
      state_(provider.capability() == SpeechToTextCapability::recording ? VoiceCaptureState::ready
                                                                        : VoiceCaptureState::unavailable)
{
    limit_.setSingleShot(true);
    connect(&limit_, &QTimer::timeout, this, &VoiceCapture::waitedEnough);
    connect(&provider, &SpeechToTextProvider::recognised, this, &VoiceCapture::hear);
    connect(&provider, &SpeechToTextProvider::failed, this, [this](const QString& session) {
        if (!session_.isEmpty() && session == session_)
            failVoiceCapture(SpeechToTextFailureCode::unknown);
    });
}

VoiceCapture::~VoiceCapture()
{
    // Covers a recording that already has its id. One still waiting for start() is cancelled by
    // record() once it finds the capture gone.
    dropRecording();
}

Task<> VoiceCapture::startVoiceCapture()
{
    if (state_ != VoiceCaptureState::ready)
        co_return;
    transcript_.clear();
    show(VoiceCaptureState::requestingPermission);
    co_await record(this, provider_);
}

// Goes on when the panel has gone: the microphone must not stay open then.
Task<> VoiceCapture::record(QPointer<VoiceCapture> capture, QPointer<SpeechToTextProvider> provider)
{
    auto failure = SpeechToTextFailureCode::unknown;
    try {
        const QString session = co_await provider->start();
        // A QPointer becomes null when its object is destroyed, so both are asked again after the
        // wait.
        if (capture)
            capture->listen(session);
        else if (provider)
            provider->cancel(session);
        co_return;
    } catch (const SpeechToTextFailure& refusal) {
        failure = refusal.code();
    } catch (const std::exception&) { // unknown
    }
    if (capture)
        capture->failVoiceCapture(failure);
}

void VoiceCapture::listen(const QString& session)
{
    session_ = session;
    // The limit starts only here, so the time spent on the permission does not count as silence.
    limit_.start(silenceLimit);
    show(VoiceCaptureState::listening);
}

Task<> VoiceCapture::stopVoiceCapture()
{
    if (state_ != VoiceCaptureState::listening)
        co_return;
    const QString session = session_;
    limit_.start(processingLimit);
    show(VoiceCaptureState::processing);
    auto failure = SpeechToTextFailureCode::unknown;
    try {
        co_await provider_->stop(session);
        co_return;
    } catch (const SpeechToTextFailure& refusal) {
        failure = refusal.code();
    } catch (const std::exception&) { // unknown
    }
    // Meanwhile the final text may have come or the time may have run out, and both clear
    // session_. A late failure then no longer matches and must not replace what is shown.
    if (session == session_)
        failVoiceCapture(failure);
}

void VoiceCapture::hear(const QString& session, const QString& text, bool isFinal)
{
    if (session_.isEmpty() || session != session_)
        return;
    transcript_ = text.trimmed();
    if (!isFinal) {
        // Each partial text restarts the wait for speech. While processing it must not, or the
        // limit for the answer would be replaced by that for silence.
        if (state_ == VoiceCaptureState::listening)
            limit_.start(silenceLimit);
        return touch();
    }
    session_.clear(); // it has ended by itself
    // Text of blanks alone is trimmed to nothing and counts as silence. As session_ is empty by
    // now, the failure does not cancel a recording that has ended.
    if (transcript_.isEmpty())
        return failVoiceCapture(SpeechToTextFailureCode::silenceTimeout);
    limit_.stop();
    show(VoiceCaptureState::review);
}

void VoiceCapture::waitedEnough()
{
    if (state_ == VoiceCaptureState::processing)
        failVoiceCapture(SpeechToTextFailureCode::providerUnavailable);
    else if (transcript_.isEmpty())
        failVoiceCapture(SpeechToTextFailureCode::silenceTimeout);
    else // what was said is not thrown away because nobody pressed "Стоп"
        stopVoiceCapture();
}

void VoiceCapture::failVoiceCapture(SpeechToTextFailureCode code)
{
    limit_.stop();
    dropRecording();
    failureCode_ = code;
    show(VoiceCaptureState::error);
}

void VoiceCapture::dropRecording()
{
    // The id is cleared before cancel() is called, so a failure signalled from within that call
    // matches nothing and does not come back here.
    const QString session = std::exchange(session_, {});
    if (!session.isEmpty() && provider_)
        provider_->cancel(session);
}

void VoiceCapture::show(VoiceCaptureState state)
{
    state_ = state;
    touch();
}
