#pragma once

#include "api/api_client.h"
#include "api/page_load.h"
#include "catalog_data/changed_record.h"
#include "catalogs/thresholds/threshold_settings.h"
#include "core/state.h"

#include <functional>

// The threshold node of one profile system: the server's record of it, and what the member makes of it.
struct ThresholdSystem {
    QString id;
    QJsonObject entry;
    ThresholdSettings settings;
    std::shared_ptr<RecordChange> change; // since it was loaded or saved
    bool isSaving = false;

    QList<QJsonObject> variants() const { return objectsOf(listOf(entry, u"variants")); }
    bool isPriced() const { return !textOf(entry, u"commercial_price_status").isEmpty(); }
};

// The thresholds of a production's office doors. They are saved one system at a time.
class OfficeDoorThresholdState : public State {
    Q_OBJECT

public:
    // Without a production it is the main one of the company; without a profile system all that it works with.
    OfficeDoorThresholdState(ApiClient& api, QString productionId, QString profileSystemId, QObject* parent = nullptr)
        : State(parent), api_(api), productionId_(std::move(productionId)), profileSystemId_(std::move(profileSystemId))
    {
    }

    const QList<ThresholdSystem>& systems() const { return systems_; }
    bool isLoading() const { return load_.isRunning(); }
    const QString& errorText() const { return load_.error(); }
    bool hasProduction() const { return !productionId_.isEmpty(); }
    bool hasUnsavedChanges() const;

    Task<> loadThresholds(); // what was not saved is lost
    void edit(const QString& systemId, const std::function<void(ThresholdSettings&)>& change);
    void addRule(const QString& systemId, const QString& frameElementId);
    Task<> saveAluminumThresholdSettings(QString systemId);
    Task<bool> saveChanges(); // of all systems; false: something is still unsaved, and the member knows why

signals:
    void saved();
    void told(const QString& message, bool isError);

private:
    bool isSelectedThresholdProfileSystem(const QJsonObject& entry) const;
    void loadThresholdSettingsByProfileSystem(const QList<QJsonObject>& entries);
    ThresholdSystem unchangedSystem(const QJsonObject& entry) const;
    ThresholdSystem* system(const QString& id);

    ApiClient& api_;
    QString productionId_;
    const QString profileSystemId_;
    QList<ThresholdSystem> systems_;
    PageLoad load_{[this] {
        if (!hasUnsavedChanges())
            loadThresholds();
    }};
};
