#pragma once

#include "api/api_client.h"
#include "core/newest_load.h"
#include "core/state.h"

// The load of what a page shows. It waits for the changes under way, so that what was changed right before is in it,
// wherever that was.
//
//     touch();
//     const int load = co_await load_.begin(api_);
//     …                                     // wait, catch
//     if (!load_.end(load, error))
//         co_return;
class PageLoad : public NewestLoad {
public:
    Task<int> begin(ApiClient& api) // it is running from the call on
    {
        const int load = NewestLoad::begin();
        co_await api.finishChanges();
        co_return load;
    }
};

// The state of a page that stays alive while the member works elsewhere. One load brings what it shows.
class PageState : public State {
public:
    using State::State;

    bool isLoading() const { return load_.isRunning(); }
    const QString& errorText() const { return load_.error(); }
    // When its page comes into sight again: a failure leaves what is there, without a word.
    Task<> readAgain()
    {
        load_.keepContent();
        return read();
    }

protected:
    virtual Task<> read() = 0;

    PageLoad load_;
};
