#pragma once

#include "administration/people/people_requests.h"
#include "api/page_load.h"
#include "core/state.h"

#include <functional>

// The members and invitations of one company, and the changes that somebody makes to them.
class PeopleState : public State {
    Q_OBJECT

public:
    explicit PeopleState(ApiClient& api, QObject* parent = nullptr) : State(parent), api_(api) { }

    const CompanyTeam& team() const { return team_; }
    CompanyMember memberOf(const QString& membershipId) const; // an empty one when he has gone
    bool isLoading() const { return load_.isRunning(); }
    const QString& errorText() const { return load_.error(); } // of the last load

    Task<> reload(); // the newest answer counts
    Task<> readAgain(); // when its screen comes into sight again: a failure leaves what is there, without a word
    // The writes of one row go out one after the other, and none is dropped, also when the screen has gone by then:
    // `write` captures the API client and values, never the state. The text that it answers is told, then the lists
    // are read again. False: it failed, which has been told.
    Task<bool> run(QString rowId, std::function<Task<QString>()> write);

signals:
    void told(const QString& text, bool isError); // for a snack bar

protected:
    virtual Task<CompanyTeam> fetchTeam() = 0;

    ApiClient& api_;

private:
    CompanyTeam team_;
    PageLoad load_{[this] { reload(); }};
    QHash<QString, Task<QString>> newestWrites_; // by row
};
