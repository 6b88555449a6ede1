#pragma once

#include "api/api_client.h"
#include "api/page_load.h"

extern const QString unknownReadiness; // the server could not be asked

// The window hardware that a production uses, and how far each system is ready for it.
class WindowHardwareReadinessState : public PageState {
    Q_OBJECT

public:
    // Without a production it is the main one of the company.
    WindowHardwareReadinessState(ApiClient& api, QString productionId, QObject* parent = nullptr)
        : PageState(parent), api_(api), wantedProductionId_(std::move(productionId))
    {
    }

    const QList<QJsonObject>& entries() const { return entries_; }
    const QString& productionId() const { return productionId_; } // empty: there is none
    // One of the server's codes, or `unknownReadiness`; empty while it is being asked for.
    QString productionHardwareStatusOf(const QJsonObject& entry) const;

    Task<> loadProductionHardwareSettings(); // the statuses follow

private:
    Task<> read() override { return loadProductionHardwareSettings(); }
    void loadOnboardingStatuses();
    Task<> loadOnboardingStatus(QString id);

    ApiClient& api_;
    const QString wantedProductionId_;
    QString productionId_;
    QList<QJsonObject> entries_;
    QHash<QString, QString> statuses_; // by the system's id; what is known stays until the server says otherwise
};
