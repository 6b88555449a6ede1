#pragma once

#include "api/api_client.h"
#include "core/newest_load.h"

#include <QObject>

// One place where the member is signed in.
struct OwnSession {
    QString id;
    bool isCurrent = false; // this very client
    QString platform; // "windows"; a browser has none
    QString deviceName;
    QString clientLabel; // "1.4.2+57"; empty: not told
    std::optional<QDateTime> lastSeenAt;

    static OwnSession fromJson(const QJsonObject& json);
    QString title() const;
    QString details() const;
};

// Where the member is signed in, and how to end that.
class OwnSessionsState : public QObject {
    Q_OBJECT

public:
    explicit OwnSessionsState(ApiClient& api, QObject* parent = nullptr) : QObject(parent), api_(api) { }

    const QList<OwnSession>& sessions() const { return sessions_; }
    bool isLoading() const { return load_.isRunning(); }
    QString errorText() const { return load_.error(); }
    bool hasOthers() const;

    Task<> loadOwnSessions();
    Task<> readAgain()
    {
        load_.keepContent();
        return loadOwnSessions();
    }
    Task<> revokeOwnSession(QString id);
    Task<> revokeOtherSessions();

signals:
    void changed();
    void failed(const QString& message);

private:
    Task<> revoke(Task<> request, QString failureWords, std::function<bool(const OwnSession&)> isMeant);

    ApiClient& api_;
    QList<OwnSession> sessions_;
    NewestLoad load_;
};
