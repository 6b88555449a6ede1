#pragma once

#include "api/api_client.h"
#include "api/created_record.h"
#include "api/page_load.h"
#include "catalogs/fillings/filling_filter.h"
#include "ui/dialogs/notices.h"
#include "ui/dialogs/pick_file.h"

// The fillings of one production, as long as the screen lives: the main one of the company.
class FillingsCatalogState : public PageState {
    Q_OBJECT

public:
    FillingsCatalogState(ApiClient& api, Notices& notices, QObject* parent = nullptr)
        : PageState(parent), api_(api), notices_(notices)
    {
    }

    const QList<QJsonObject>& fillings() const { return fillings_; } // in the server's order
    const QList<QJsonObject>& visibleGlassRows() const;
    QJsonObject fillingWithId(const QString& id) const; // an empty one: it has gone
    const QList<QJsonObject>& types() const { return types_; }
    const QList<QJsonObject>& colors() const { return colors_; }
    const QString& productionId() const { return productionId_; } // empty until it is known, or when there is none
    // Once at least. Before that the fillings of the last visit, or the first ones, can only be looked at: nobody knows
    // their types, nor whether a copy is new.
    bool hasLoaded() const { return hasLoaded_; }
    bool mayLackFillings() const; // the server has sent the first ones only
    bool isImporting() const { return isImporting_; }
    bool isBusy(const QString& id) const { return !hasLoaded_ || busyIds_.contains(id); }

    const GlassCatalogFilterState& filter() const { return filter_; }
    void setFilter(const GlassCatalogFilterState& filter);
    bool hasActiveGlassFilters() const { return filter_ != GlassCatalogFilterState(); }
    void resetGlassFilters() { setFilter({}); }

    Task<> loadFillingsCatalogScreen(); // looks for the production, too, while there is none
    Task<> reloadFillingsCatalog();

    // Each tells how it went.
    Task<> setFillingActive(QString id, bool isActive);
    Task<> deleteFilling(QString id);
    Task<> duplicateFilling(QString id);
    Task<> importFillingPriceList(PickedFile file);

private:
    Task<> read() override { return loadFillingsCatalogScreen(); }
    void setFillings(const QList<QJsonObject>& fillings);
    void showActive(const QString& id, bool isActive);
    std::shared_ptr<RecordCreation> copyingOf(const QString& id); // over all attempts
    void showCopy(const QJsonObject& copy);
    [[nodiscard]] BusyGuard markBusy(const QString& id);
    Task<QString> problemOfWrite(Task<> write, QString whatFailed, std::function<bool()> isSeen);
    Task<> writeActive(QString id, bool isActive);

    ApiClient& api_;
    Notices& notices_;
    QList<QJsonObject> fillings_, types_, colors_;
    QString productionId_;
    GlassCatalogFilterState filter_;
    mutable std::optional<QList<QJsonObject>> visible_; // until the fillings or the filter change
    bool hasLoaded_ = false;
    bool isImporting_ = false;
    BusyIds busyIds_;
    QHash<QString, std::shared_ptr<RecordCreation>> unansweredCopies_; // by the filling that was duplicated
};
