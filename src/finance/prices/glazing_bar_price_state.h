#pragma once

#include "api/api_client.h"
#include "api/page_load.h"
#include "catalog_data/changed_record.h"
#include "core/busy.h"
#include "core/state.h"

// What the glazing bars of a production cost, while their dialog is open.
class GlazingBarPriceState : public State {
    Q_OBJECT

public:
    GlazingBarPriceState(ApiClient& api, const QString& productionId, QObject* parent = nullptr);

    bool hasLoaded() const { return bars_.has_value(); }
    // For the first time; the bars stay in sight while they are read again.
    bool isLoading() const { return load_.isRunning() && !hasLoaded(); }
    QList<QJsonObject> bars() const { return bars_.value_or(QList<QJsonObject>()); }
    QJsonObject bar(const QString& id) const; // empty: it is gone
    const BusyIds& savingPrices() const { return savingPrices_; } // until the bars have been read again
    QString errorText() const;
    void forgetSaveError();
    bool canRetry() const { return !load_.error().isEmpty(); }

    Task<> loadDecorativeBarPrices();
    // One change of a price, however many presses it takes: a colleague's is told before it is written over.
    std::shared_ptr<RecordChange> changeOf(const QJsonObject& bar) const;
    Task<QString> savePrice(
        std::shared_ptr<RecordChange> change, double price); // answers what went wrong; empty: written

private:
    Task<> reloadAfterSave(std::shared_ptr<BusyGuard> saving);

    ApiClient& api_;
    const QString productionId_;
    std::optional<QList<QJsonObject>> bars_;
    QString saveError_;
    BusyIds savingPrices_;
    PageLoad load_{[this] { loadDecorativeBarPrices(); }};
};
