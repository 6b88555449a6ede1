#pragma once

#include "api/api_client.h"
#include "core/newest_load.h"
#include "core/state.h"

// The load of what a page shows. It waits for the changes under way, so that what was changed right before is in it,
// wherever that was. A slow one holds no page up: its page reads again, without a word, when it has ended.
//
//     PageLoad load_{[this] { load(); }};
//
//     touch();
//     const int load = co_await load_.begin(api_);
//     …                                     // wait, catch
//     if (!load_.end(load, error))
//         co_return;
class PageLoad : public NewestLoad {
public:
    explicit PageLoad(std::function<void()> readAgain) : readAgain_(std::move(readAgain)) { }

    // It is running from the call on. What was changed in the order is awaited however long it takes.
    Task<int> begin(ApiClient& api, QString order = {})
    {
        const int load = NewestLoad::begin();
        slowWrites_ = std::make_unique<QObject>();
        const QPointer isNewest(slowWrites_.get());
        co_await api.finishChanges(order);
        if (isNewest) // else this load may have gone, too
            api.afterWrites(isNewest, [this] {
                keepContent();
                readAgain_();
                nextKeepsContent_ = false; // it may have read without a load
            });
        co_return load;
    }

private:
    std::function<void()> readAgain_;
    std::unique_ptr<QObject> slowWrites_; // the newest load's connection to them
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

    PageLoad load_{[this] { read(); }};
};
