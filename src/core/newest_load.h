#pragma once

#include <QString>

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
        return ++newest_;
    }
    // False: a newer one has begun, and tells how it ended.
    bool end(int load, const QString& error)
    {
        if (load != newest_)
            return false;
        isRunning_ = false;
        error_ = error;
        return true;
    }

    void outdate() { ++newest_; } // the answer under way is for another question by now; a new load follows

    bool isRunning() const { return isRunning_; }
    const QString& error() const { return error_; } // of the last one that ended; empty: it went well
    int newest() const { return newest_; }

private:
    QString error_;
    bool isRunning_ = false;
    int newest_ = 0;
};
