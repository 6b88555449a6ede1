#pragma once

#include "api/api_client.h"

class SessionController;

// What the service's operators learn of a fault: never the error's text, and no personal data.
struct DiagnosticEvent {
    QString module;
    QString errorClass;
    QStringList stackFrames;
};

// Takes every error that nobody caught. Reports wait in memory and go out one by one while a member is signed in; the
// first failure stops the sending until the next error or sign-in.
class ClientDiagnostics : public QObject {
public:
    ClientDiagnostics(ApiClient& api, SessionController& session);
    ~ClientDiagnostics() override;

    void recordClientError(const std::exception_ptr& error, const QString& module = QStringLiteral("platform"));
    Task<> flushClientDiagnostics();
    const QList<DiagnosticEvent>& waiting() const { return events_; }

private:
    ApiClient& api_;
    QList<DiagnosticEvent> events_;
    int dropped_ = 0; // so far, because the queue was full
    bool isSending_ = false;
};

QString cleanDiagnosticName(const QString& name, const QString& fallback);
QString redactStackLine(QString line);
QStringList redactStackLines(const QStringList& stack);
