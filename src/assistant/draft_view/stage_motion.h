#pragma once

#include "ui/theme/animate.h"

#include <QBasicTimer>
#include <QElapsedTimer>

constexpr int stageChangeMs = 460; // from one content of the workspace to the next

// The slow turn of everything that moves in the workspace. It runs only while its owner can be seen, and stands still
// for people who want less motion.
class StageMotion {
public:
    void start(QObject* owner) // which paints again with each of its timer events
    {
        constexpr int frameMs = 40;
        clock_.start();
        if (!isMotionReduced())
            timer_.start(frameMs, owner);
    }
    void stop() { timer_.stop(); }
    double phase() const // 0 to 1
    {
        constexpr int turnMs = 7200;
        constexpr double resting = 0.35;
        return timer_.isActive() ? double(clock_.elapsed() % turnMs) / turnMs : resting;
    }

private:
    QBasicTimer timer_;
    QElapsedTimer clock_;
};
