#pragma once

#include "api/api_client.h"
#include "api/page_load.h"
#include "core/state.h"

#include <functional>

// The glazing bars of one production: the first of the company, as long as the screen lives.
class GlazingBarCatalogState : public State {
    Q_OBJECT

public:
    explicit GlazingBarCatalogState(ApiClient& api, QObject* parent = nullptr) : State(parent), api_(api) { }

    const QList<QJsonObject>& bars() const { return bars_; } // inactive ones as well
    bool isLoading() const { return load_.isRunning(); }
    const QString& errorText() const { return load_.error(); }
    bool hasProduction() const { return !productionId_.isEmpty(); }
    bool isChangingDefault(const QString& barId) const { return defaultChanges_.contains(barId); }

    Task<> loadGlazingBarCatalogScreen();
    Task<> readAgain() // its page came into sight again
    {
        load_.keepContent();
        return loadGlazingBarCatalogScreen();
    }
    // How the dialog of the bar with this id or, when it is empty, of a new one reaches the server. It throws what the
    // server refuses, and makes one bar, also when an answer is lost.
    std::function<Task<>(QJsonObject bar)> savingOf(const QString& barId);
    Task<> toggleDefaultGlazingBar(QString barId, bool isWanted);

signals:
    void told(const QString& message, bool isError);

private:
    Task<> reloadAfter(Task<QJsonObject> write);
    Task<> writeDefault(QString barId, bool isWanted);

    ApiClient& api_;
    QList<QJsonObject> bars_;
    QString productionId_;
    PageLoad load_;
    BusyIds defaultChanges_;
};
