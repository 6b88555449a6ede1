#pragma once

#include "pricing/markup_profiles_state.h"
#include "pricing/pricing_terms.h"

// The terms of one order while a member looks at them and changes them.
class OrderPricingState : public State, public ProfiledOrder {
    Q_OBJECT

public:
    OrderPricingState(ApiClient& api, QString orderId, QObject* parent = nullptr);

    Task<> load(); // the profiles, too
    bool isLoading() const { return isLoading_; }
    const QString& loadErrorText() const { return loadErrorText_; }

    QJsonObject terms() const { return withChanges(savedTerms(), changes_); }
    QJsonObject preview() const { return objectOf(answer_, u"preview"); } // prices by the saved terms
    const PricingChanges& changes() const { return changes_; }
    bool hasChanges() const; // that a save would write
    bool willChangePrices() const; // the server prices the order anew when it saves; until then its prices are the old

    QList<TaxMode> taxChoices() const; // with that of the saved terms, although nobody else can have it any more
    void setTaxMode(const QString& code);
    void setOfferDiscount(double percent);
    void setWholeBars(bool isOn);

    QString productionId() const override { return pricingTermsProductionId(savedTerms()); }
    QString chosenProfileId() const override { return markupProfileIdOf(terms()); }
    QJsonObject savedProfile() const override { return objectOf(savedTerms(), u"pricing_profile"); }
    QJsonObject markupTerms() const override { return markupTermsOfTerms(terms()); }
    void applyProfile(const QJsonObject& profile) override;
    void chooseProfile(const QString& profileId) override;
    void keepSavedProfile() override;
    MarkupProfilesState& profiles() { return profiles_; }

    // True: saved, and `answer` is what the server says now. Else `errorText` tells why. When a colleague was faster
    // his terms take their place under the member's changes, and both go out together; where both have changed the same
    // the member is asked first.
    Task<bool> save();
    bool canSave() const { return !isLoading_ && loadErrorText_.isEmpty() && !isSaving_ && !profiles_.isBusy(); }
    bool isSaving() const { return isSaving_; }
    bool isWriting() const { return isWriting_; } // the changes are on their way, also without this state
    bool isPerhapsSaved() const { return isSaving_ || unanswered_; } // nobody knows yet
    const QJsonObject& answer() const { return answer_; }
    const QString& errorText() const { return errorText_; }
    const QStringList& colleaguesTerms() const { return colleaguesTerms_; } // that the next save replaces

private:
    QJsonObject savedTerms() const { return objectOf(answer_, u"pricing_terms"); }
    std::optional<int> revision() const;

    Task<bool> send();
    void dropIdleChanges();

    enum class Newest { unknown, read, holdsOurSave };
    Task<Newest> takeNewest(); // the order as it is now, under the member's changes

    ApiClient& api_;
    QString orderId_;
    QJsonObject answer_; // the server's last one
    PricingChanges changes_;
    MarkupProfilesState profiles_;
    bool isLoading_ = true;
    bool isSaving_ = false;
    bool isWriting_ = false;
    bool isOutdated_ = false; // the last write named an old revision
    QString loadErrorText_, errorText_;
    QStringList colleaguesTerms_;
    struct Unanswered {
        QJsonObject terms;
        std::optional<int> revision; // that it named
    };
    std::optional<Unanswered> unanswered_; // a save that may still arrive
};
