#pragma once

#include "api/created_record.h"
#include "core/busy.h"
#include "core/state.h"
#include "pricing/markup_profile.h"

// The order that the profiles belong to, as the pricing dialog shows it now: with what the member has changed and not
// saved yet. OrderPricingState is one; it owns the profiles and lives longer.
class ProfiledOrder {
public:
    virtual ~ProfiledOrder() = default;
    virtual QString productionId() const = 0; // whose profiles there are to choose from; empty: none, nothing to load
    virtual QString chosenProfileId() const = 0; // empty: none
    virtual QJsonObject savedProfile() const = 0; // "id" and "name" of the one that its prices come from; empty: none
    // "default_markup_percent" and "category_rules": what a new profile begins with.
    virtual QJsonObject markupTerms() const = 0;

    // Both only change what is shown; the order is saved with its dialog.
    virtual void applyProfile(
        const QJsonObject& profile) = 0; // chosen, its "markup_terms" copied; nothing without them
    virtual void chooseProfile(const QString& profileId) = 0; // a new one, made from the order's own markups
    virtual void keepSavedProfile() = 0; // with the markups that the order has from it
};

// What a new profile is called and who sees it. Its markups are those of the order.
struct NewMarkupProfile {
    QString name;
    QString scope = QStringLiteral("personal"); // or "shared"
};

// The markup profiles of one order's dialog: list, what is done with them, what went wrong.
class MarkupProfilesState : public State {
    Q_OBJECT

public:
    MarkupProfilesState(ApiClient& api, ProfiledOrder& order, QObject* parent = nullptr)
        : State(parent), api_(api), order_(order)
    {
    }

    // The owner calls it each time after the order's terms have been read. It never throws: a failure shows in the
    // section, and the rest of the dialog stays usable.
    Task<> load();
    bool isLoading() const { return isLoading_; }
    bool isLoaded() const { return isLoaded_; } // the list is the server's

    const QList<QJsonObject>& profiles() const { return profiles_; }
    QJsonObject profile(const QString& id) const; // empty: there is none any more
    QString chosenId() const { return order_.chosenProfileId(); }
    // The one that the order counts with, when the list doesn't have it: deleted, or a colleague's own. Else empty.
    QJsonObject unlistedProfile() const;
    bool hasOlderMarkups() const; // the order, than the chosen profile, which was changed since
    bool hasProduction() const { return !order_.productionId().isEmpty(); } // else there can be no profiles
    bool mayCreateShared() const { return mayCreateShared_; }
    bool isBusy() const { return isBusy_; } // a profile is being written: the dialog neither saves nor closes
    const QString& errorText() const { return errorText_; }
    void forgetError(); // the member has read it

    void chooseMarkupProfile(const QString& id);
    // One form makes one profile, however many presses it takes. False: refused, and `errorText` tells why.
    std::shared_ptr<RecordCreation> newMarkupProfile() const;
    Task<bool> createMarkupProfile(std::shared_ptr<RecordCreation> creation, NewMarkupProfile wanted);
    // The same. Without an error text a colleague has changed what the member changed, too, and `colleaguesText` names
    // it; the next attempt writes over it. `shown` is what the member found in the form.
    Task<bool> saveEditedMarkupProfile(QString id, MarkupProfileForm shown, MarkupProfileForm form);
    const QString& colleaguesText() const { return colleaguesText_; }
    Task<> deleteMarkupProfile(QString id);

private:
    BusyGuard beginWrite();
    Task<> readProfiles();
    Task<bool> readAgain(QString failureWords); // false: the list stays, and `errorText` tells why
    void takeSaved(const QJsonObject& profile);
    void dropProfile(const QString& id);

    ApiClient& api_;
    ProfiledOrder& order_;
    QList<QJsonObject> profiles_;
    QString errorText_;
    bool mayCreateShared_ = false;
    bool isLoading_ = false;
    bool isLoaded_ = false;
    bool isBusy_ = false;
    QString colleaguesText_;
    QList<MarkupProfileForm> known_; // the member's own saves, and those of colleagues that he was told of
    QHash<QString, QList<MarkupProfileForm>> typed_; // what he wanted to save so far, by profile
};
