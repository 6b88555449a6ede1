#pragma once

#include <QString>

#include <utility>

// What was asked for: on its way, failed or there. Only what is there decides anything, so `get` gives nothing else: a
// stopgap would be saved as if somebody had chosen it.
template <typename T> class Loaded {
public:
    Loaded() = default; // nobody has asked yet
    Loaded(T value, QString key) : value_(std::move(value)), key_(std::move(key)), state_(State::there) { }

    void expect()
    {
        state_ = State::onItsWay;
        error_.clear();
    }
    void fail(const QString& why) // in words
    {
        *this = {};
        state_ = State::failed;
        error_ = why;
    }
    void refuse(const QString& key, const QString& why) // for good: an answer, too, that there is nothing
    {
        *this = {T(), key};
        error_ = why;
    }

    bool isLoading() const { return state_ == State::onItsWay; }
    bool hasFailed() const { return state_ == State::failed; }
    const QString& error() const { return error_; } // of the last load

    const T* get() const { return state_ == State::there ? &value_ : nullptr; }
    T* get() { return state_ == State::there ? &value_ : nullptr; }
    // The same when it was asked for under this key, as of a profile system of a production.
    const T* getFor(const QString& key) const { return key_ == key ? get() : nullptr; }
    // For the eyes alone: what was there last, so that nothing on the screen jumps until the next comes. Empty before
    // the first and after a failure.
    const T& shown() const { return value_; }

private:
    enum class State { notAsked, onItsWay, failed, there };

    T value_ = {};
    QString key_;
    QString error_;
    State state_ = State::notAsked;
};
