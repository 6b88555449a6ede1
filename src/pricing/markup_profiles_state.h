#pragma once

#include "api/api_client.h"
#include "core/state.h"

#include <QJsonObject>

// The order that the profiles belong to, as the pricing dialog shows it now: with what the member has changed and not
// saved yet. OrderPricingState is one; it owns the profiles and lives longer.
class ProfiledOrder {
public:
    virtual ~ProfiledOrder() = default;
    virtual QString productionId() const = 0; // whose profiles there are to choose from; empty: none, nothing to load
    virtual QString chosenProfileId() const = 0; // empty: none
    // "default_markup_percent" and "category_rules": what a new profile begins with.
    virtual QJsonObject markupTerms() const = 0;

    // Both only change what is shown; the order is saved with its dialog.
    virtual void applyProfile(
        const QJsonObject& profile) = 0; // chosen, its "markup_terms" copied; nothing without them
    virtual void chooseProfile(const QString& profileId) = 0; // a new one, made from the order's own markups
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
    Task<> load() { co_return; }
    bool isBusy() const { return false; } // a profile is being written: the dialog neither saves nor closes

private:
    [[maybe_unused]] ApiClient& api_;
    [[maybe_unused]] ProfiledOrder& order_;
};
