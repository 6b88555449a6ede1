#pragma once

#include "core/task.h"

enum class SpeechToTextCapability { notConfigured, recording };
enum class SpeechToTextFailureCode {
    permissionDenied,
    silenceTimeout,
    network,
    providerUnavailable,
    unsupported,
    notConfigured,
    unknown
};

class SpeechToTextFailure : public std::exception {
public:
    explicit SpeechToTextFailure(SpeechToTextFailureCode code);
    SpeechToTextFailureCode code() const { return code_; }
    const char* what() const noexcept override { return text_.constData(); } // "SpeechToTextFailure(network)"

private:
    SpeechToTextFailureCode code_;
    QByteArray text_;
};

// Turns speech into text. One recording at a time; its id goes with everything that is said about it.
class SpeechToTextProvider : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;
    virtual SpeechToTextCapability capability() const = 0;
    virtual QString unavailableMessage() const = 0; // why nothing can be recorded

    // Both throw SpeechToTextFailure.
    virtual Task<QString> start() = 0; // asks for the microphone; the id of the recording
    virtual Task<> stop(QString session) = 0; // the text follows by `recognised`
    virtual void cancel(const QString& session) = 0; // nobody waits for that recording any more
    virtual void release() = 0; // nobody records any more

signals:
    void recognised(const QString& session, const QString& text, bool isFinal); // the whole text so far
    void failed(const QString& session);
};

// Neither Qt nor the server recognises speech.
class UnconfiguredSpeechProvider : public SpeechToTextProvider {
    Q_OBJECT

public:
    using SpeechToTextProvider::SpeechToTextProvider;
    SpeechToTextCapability capability() const override { return SpeechToTextCapability::notConfigured; }
    QString unavailableMessage() const override;
    Task<QString> start() override;
    Task<> stop(QString session) override;
    void cancel(const QString& /*session*/) override { }
    void release() override { }
};
