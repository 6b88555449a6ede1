#pragma once

#include "api/api_client.h"

#include <QObject>

enum class ClientUpdateStatus { idle, checking, current, available, critical, unavailable };

// What the server says about the newest Windows release.
struct ClientReleaseManifest {
    QString latestVersion = QStringLiteral("0.0.0");
    int latestBuild = 0;
    QString minimumSupportedVersion = QStringLiteral("0.0.0");
    int minimumSupportedBuild = 0;
    QString url;
    QString description;

    static ClientReleaseManifest fromJson(const QJsonObject& json);
    QString latestLabel() const { return latestVersion + u'+' + QString::number(latestBuild); }
};

// Negative, zero or positive, as the first is older than, equal to or newer than the second. What follows "-" or "+"
// does not count.
int compareClientVersions(const QString& version, int build, const QString& otherVersion, int otherBuild);

bool isClientDownload(const QString& link); // https, and our own download server

// Whether a newer client exists, and whether the server still speaks with this one. The client does not update itself:
// it sends the member to the download server.
class UpdateController : public QObject {
    Q_OBJECT

public:
    explicit UpdateController(ApiClient& api, QObject* parent = nullptr) : QObject(parent), api_(api) { }

    Task<> checkForClientUpdate(bool resetDismissal = false); // never fails
    ClientUpdateStatus status() const { return status_; }
    const std::optional<ClientReleaseManifest>& manifest() const { return manifest_; }
    // The server no longer speaks with this version. Holds until the server says otherwise: a check that is under way
    // or has failed does not.
    bool isIncompatible() const;
    bool showsBanner() const { return status_ == ClientUpdateStatus::available && !isDismissed_; }
    void dismissUpdateBanner();
    void openClientDownload();
    const QString& downloadProblem() const { return downloadProblem_; } // and where the download is; empty: it opened

    std::chrono::milliseconds timeout{2000};

signals:
    void changed();

private:
    void setStatus(ClientUpdateStatus status);
    bool isOlderThan(const QString& version, int build) const;

    ApiClient& api_;
    ClientUpdateStatus status_ = ClientUpdateStatus::idle;
    std::optional<ClientReleaseManifest> manifest_;
    bool isDismissed_ = false;
    QString downloadProblem_;
};
