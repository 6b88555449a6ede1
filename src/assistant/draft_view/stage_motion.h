#pragma once

#include "ui/theme/animate.h"

#include <QBasicTimer>
#include <QElapsedTimer>

#include <cmath>

constexpr int stageChangeMs = 460; // from one content of the workspace to the next

// The slow turn of everything that moves in the workspace. It stands still for people who want less motion, and goes on
// from where it has stopped.
class StageMotion {
public:
    void start(QObject* owner) // which paints again with each of its timer events
    {
        constexpr int frameMs = 40;
        if (timer_.isActive() || isMotionReduced())
            return;
        clock_.start();
        timer_.start(frameMs, owner);
    }
    void stop()
    {
        begin_ = phase();
        timer_.stop();
    }
    double phase() const // 0 to 1
    {
        constexpr double turnMs = 7200;
        return timer_.isActive() ? std::fmod(begin_ + double(clock_.elapsed()) / turnMs, 1) : begin_;
    }
    std::chrono::milliseconds age() const { return std::chrono::milliseconds(clock_.elapsed()); } // since the start

private:
    QBasicTimer timer_;
    QElapsedTimer clock_;
    double begin_ = 0.35;
};
