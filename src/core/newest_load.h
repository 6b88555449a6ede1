#pragma once

#include <QString>

#include <utility>

// A load that may be asked for again while it is under way: only the answer of the newest one counts.
//
//     const int load = load_.begin();
//     …                                     // wait, catch
//     if (!load_.end(load, error))
//         co_return;
class NewestLoad {
public:
    int begin()
    {
        isRunning_ = true;
        keepsContent_ = std::exchange(nextKeepsContent_, false);
        return ++newest_;
    }
    // For a page that comes into sight again: should the load that begins next fail, what is there stays as it is,
    // without a word. That also holds when it comes into sight twice before the answer.
    void keepContent()
    {
        const bool hasContent = newest_ > 0 && error_.isEmpty();
        nextKeepsContent_ = hasContent && (!isRunning_ || keepsContent_);
    }
    // False: a newer one has begun, and tells how it ended.
    bool end(int load, const QString& error)
    {
        if (load != newest_)
            return false;
        isRunning_ = false;
        error_ = keepsContent_ ? QString() : error;
        return true;
    }

    void outdate() { ++newest_; } // the answer under way is for another question by now; a new load follows
    void drop() { end(begin(), {}); } // nobody waits for the answer under way any more

    bool isRunning() const { return isRunning_; }
    const QString& error() const { return error_; } // of the last one that ended; empty: it went well
    int newest() const { return newest_; }

protected:
    bool nextKeepsContent_ = false;

private:
    QString error_;
    bool isRunning_ = false;
    bool keepsContent_ = false;
    int newest_ = 0;
};
