#pragma once

#include "api/page_load.h"
#include "price_lists/price_list_import.h"
#include "ui/dialogs/notices.h"

// What a production may use of one profile or hardware system: all of it, or only what is in the price list that was
// confirmed for it. The import is the way to the next one.
class WorkingAssortment : public PriceListImport {
    Q_OBJECT

public:
    WorkingAssortment(ApiClient& api, Notices& notices, QObject* parent = nullptr);

    // With a reason why no price list can be used here nothing is loaded.
    void setTarget(const PriceListTarget& target, const QString& unavailableReason);
    const QString& unavailableReason() const { return unavailableReason_; }

    const std::optional<QJsonObject>& attachment() const { return attachment_; } // the confirmed price list
    bool isLoading() const { return load_.isRunning(); }
    const QString& loadError() const { return load_.error(); }

    Task<> loadAttachment();
    // Before the member decides: what a colleague has decided meanwhile is shown, and answers false.
    Task<bool> readBeforeDecision(ImportStep next);
    Task<> confirm(bool switchesComponentsOff); // what the price list lacks of the components of profiles
    Task<> withdraw(); // the whole system can be used again

signals:
    void attachmentChanged(bool isAttached);
    void assortmentChanged();

private:
    void setAttachment(const std::optional<QJsonObject>& attachment);

    Notices& notices_;
    QString unavailableReason_;
    std::optional<QJsonObject> attachment_;
    PageLoad load_{[this] {
        if (unavailableReason_.isEmpty())
            loadAttachment();
    }};
};
