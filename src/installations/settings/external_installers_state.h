#pragma once

#include "api/api_client.h"
#include "api/page_load.h"
#include "core/state.h"

#include <functional>

// The people and crews outside the system to whom a company gives installations.
class ExternalInstallersState : public State {
    Q_OBJECT

public:
    explicit ExternalInstallersState(ApiClient& api, QObject* parent = nullptr) : State(parent), api_(api) { }

    const QList<QJsonObject>& installers() const { return installers_; } // also those that are switched off
    bool isLoading() const { return load_.isRunning() && !hasLoaded_; } // a reload shows what is there
    const QString& errorText() const { return load_.error(); }

    Task<> loadExternalInstallers();
    // How the form of the installer with this id or, when it is empty, of a new one reaches the server. It throws what
    // the server refuses, and makes one installer, also when an answer is lost.
    std::function<Task<>(QJsonObject installer)> savingOf(const QString& id);

private:
    Task<> reloadAfter(Task<QJsonObject> write);

    ApiClient& api_;
    QList<QJsonObject> installers_;
    PageLoad load_{[this] { loadExternalInstallers(); }};
    bool hasLoaded_ = false;
};
