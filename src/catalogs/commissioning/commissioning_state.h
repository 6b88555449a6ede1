#pragma once

#include "api/api_client.h"
#include "api/page_load.h"
#include "catalogs/commissioning/branch_status.h"
#include "catalogs/commissioning/commissioning.h"
#include "core/state.h"
#include "ui/dialogs/notices.h"

// One hardware system of one production on its way into service. Nothing that was chosen is saved before `save`.
class CommissioningState : public State {
    Q_OBJECT

public:
    static inline const QString priceListKey = QStringLiteral("price-list"); // these two sections the dialog fills
    static inline const QString readinessKey = QStringLiteral("readiness");

    CommissioningState(ApiClient& api, Notices& notices, const QString& productionId, const QJsonObject& entry);

    const HardwareMaker& maker() const { return maker_; }
    const QString& hardwareSystemId() const { return hardwareSystemId_; }
    QList<OnboardingSection> sections() const { return sections_; } // none before the first answer
    QList<HardwareBranchStatus> branches() const;
    bool isLoading() const { return load_.isRunning(); }
    bool isSaving() const { return isSaving_; }
    bool isWriting() const { return isWriting_; } // the choices are on their way, also without this state
    const QString& errorText() const { return errorText_; } // of the first load
    bool hasUnsavedChoices() const;
    bool isServerChanged() const { return isServerChanged_ || isSaving_; } // or may be: an answer got lost

    // Whatever was chosen stays over what comes.
    Task<> load();
    void priceListChanged(); // loads, too
    void setPriceListAttached(bool isAttached);
    void decide(const QString& rowKey, const QString& value);
    Task<bool> save();

protected:
    void settle() override;

private:
    OnboardingSection priceListSection() const;
    OnboardingSection readinessSection() const;
    void adopt(const QJsonObject& latest);

    ApiClient& api_;
    Notices& notices_;
    QString productionId_, hardwareSystemId_;
    const HardwareMaker& maker_;
    Commissioning commissioning_;
    QList<OnboardingSection> sections_;
    QString errorText_;
    std::optional<bool> isPriceListAttached_;
    bool hasLoaded_ = false, isSaving_ = false, isWriting_ = false, isServerChanged_ = false;
    PageLoad load_{[this] { load(); }};
};
