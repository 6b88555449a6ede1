#pragma once

#include "api/api_client.h"
#include "api/page_load.h"

#include <functional>

// The glazing bars of one production: the main one of the company, as long as the screen lives.
class GlazingBarCatalogState : public PageState {
    Q_OBJECT

public:
    explicit GlazingBarCatalogState(ApiClient& api, QObject* parent = nullptr) : PageState(parent), api_(api) { }

    const QList<QJsonObject>& bars() const { return bars_; } // inactive ones as well
    bool hasProduction() const { return !productionId_.isEmpty(); }
    bool isChangingDefault(const QString& barId) const { return defaultChanges_.contains(barId); }

    Task<> loadGlazingBarCatalogScreen();
    // How the dialog of the bar with this id or, when it is empty, of a new one reaches the server. It throws what the
    // server refuses, and makes one bar, also when an answer is lost.
    std::function<Task<>(QJsonObject bar)> savingOf(const QString& barId);
    Task<> toggleDefaultGlazingBar(QString barId, bool isWanted);

signals:
    void told(const QString& message, bool isError);

private:
    Task<> read() override { return loadGlazingBarCatalogScreen(); }
    Task<> reloadAfter(Task<QJsonObject> write);
    Task<> writeDefault(QString barId, bool isWanted);

    ApiClient& api_;
    QList<QJsonObject> bars_;
    QString productionId_;
    BusyIds defaultChanges_;
};
