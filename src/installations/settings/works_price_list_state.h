#pragma once

#include "api/api_client.h"
#include "api/page_load.h"
#include "core/state.h"
#include "installations/records/installation_catalog_item.h"
#include "ui/dialogs/notices.h"

// What the company's works cost. Lines of installations copy their prices, so a change never reaches a saved estimate.
class WorksPriceListState : public State {
    Q_OBJECT

public:
    WorksPriceListState(ApiClient& api, Notices& notices, Dialogs& dialogs)
        : api_(api), notices_(notices), dialogs_(dialogs)
    {
    }

    const QList<InstallationCatalogItem>& works() const { return works_; }
    std::optional<InstallationCatalogItem> workWithId(const QString& id) const;
    bool showsInactive() const { return showsInactive_; }
    void showInactive(bool isShown);
    bool isLoading() const { return load_.isRunning(); }
    const QString& errorText() const { return load_.error(); }
    bool isWriting() const { return writesUnderWay_ > 0; }
    bool hasChanged() const { return hasChanged_ || isWriting(); } // on the server, as far as anybody knows

    Task<> loadWorksPriceList();

    // How the form of the work with this id or, when it is empty, of a new one reaches the server. It throws what the
    // server refuses, and makes one work, also when an answer is lost.
    using Save = std::function<Task<>(QJsonObject record)>;
    Save savingOf(const QString& id);
    Task<> disableWorksPriceListItem(QString id); // asks first

private:
    template <typename Result> Task<> written(Task<Result> write);
    Task<> writeDisabled(QString id);
    Task<> reloadAfter(Task<QJsonObject> write);

    ApiClient& api_;
    Notices& notices_;
    Dialogs& dialogs_;
    QList<InstallationCatalogItem> works_;
    bool showsInactive_ = false;
    bool hasChanged_ = false;
    int writesUnderWay_ = 0;
    PageLoad load_{[this] { loadWorksPriceList(); }};
};
