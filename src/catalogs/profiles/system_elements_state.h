#pragma once

#include "api/page_load.h"
#include "catalog_data/profile_element_link.h"
#include "core/state.h"
#include "ui/dialogs/notices.h"

class ApiClient;

// The elements of one profile system as the master catalog has them, and what goes with what. A system that was opened
// before shows at once, as it was then.
class SystemElementsState : public State {
    Q_OBJECT

public:
    SystemElementsState(
        ApiClient& api, Dialogs& dialogs, Notices& notices, QString systemId, QObject* parent = nullptr);

    const QList<ProfileCatalogElement>& elements() const { return elements_; }
    QList<ProfileCatalogElement> elementsOf(ProfileSystemElementRole role) const; // in their order
    const QList<ProfileElementLink>& links() const { return links_; }
    bool isLoading() const { return elements_.isEmpty() && load_.isRunning(); } // with nothing to show yet
    QString errorText() const { return elements_.isEmpty() ? load_.error() : QString(); }
    bool isActivityPending(const QString& id) const { return activeTogglePending_.contains(id); }
    bool isProductionPending(const QString& id) const { return productionTogglePending_.contains(id); }

    void initSystemElementsScreen();
    Task<> reloadSystemElements();
    Task<> toggleElementActive(QString id);
    Task<> setElementProductionParticipation(QString id, bool isWanted);

private:
    void showLastElements();
    Task<> awaitElementSchema();
    Task<> loadSystemElementLinks(int load);
    Task<> write(QString id, QJsonObject changes);
    Task<> changeElement(QString id, QJsonObject changes, QString whatFailed);
    const ProfileCatalogElement* elementWithId(const QString& id) const;
    bool isPending(const QString& id) const { return isActivityPending(id) || isProductionPending(id); }

    ApiClient& api_;
    Dialogs& dialogs_;
    Notices& notices_;
    QString systemId_;
    QList<ProfileCatalogElement> elements_;
    QList<ProfileElementLink> links_;
    BusyIds activeTogglePending_, productionTogglePending_;
    PageLoad load_{[this] { reloadSystemElements(); }};
};
