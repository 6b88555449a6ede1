#pragma once

#include "api/page_load.h"
#include "api/session_controller.h"
#include "catalog_data/readiness.h"
#include "core/state.h"
#include "ui/dialogs/notices.h"

// How far the company has come with the setup of its catalogs, and the step that finishes it.
class CatalogReadinessState : public State {
    Q_OBJECT

public:
    CatalogReadinessState(ApiClient& api, SessionController& session, Notices& notices, QObject* parent = nullptr);

    const std::optional<ProductionCatalogReadiness>& readiness() const { return readiness_; } // the last one known
    bool isChecking() const { return load_.isRunning() || (!readiness_ && errorText().isEmpty()); }
    const QString& errorText() const { return load_.error(); } // of the last check
    bool isSetUp() const { return readiness_ && readiness_->isComplete && readiness_->isReady; }
    bool mustComplete() const; // this member may finish the setup
    bool isCompleting() const { return isCompleting_; }

    Task<> loadCatalogReadiness(); // whenever a catalog has changed
    Task<> checkAgain(); // because somebody asked for it: a failure is told, too
    Task<> completeProductionCatalogSetup();

private:
    Task<> writeCompletion();

    ApiClient& api_;
    SessionController& session_;
    Notices& notices_;
    std::optional<ProductionCatalogReadiness> readiness_;
    PageLoad load_{[this] { loadCatalogReadiness(); }};
    bool isCompleting_ = false;
};
