#pragma once

#include "assistant/draft_view/stage_motion.h"

// Lies over the workspace while the assistant works on it, and says so. Clicks go through it.
class WorkspaceTransitionOverlay : public QWidget {
    Q_OBJECT

public:
    explicit WorkspaceTransitionOverlay(QWidget* stage);

    // Work that is under the label stays readable; the invitation would only run into it.
    void setActive(bool isActive, const QString& label, bool hasWorkBelow);

protected:
    void timerEvent(QTimerEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QRect iconPlace() const;

    QString label_;
    bool isActive_ = false, hasWorkBelow_ = false;
    GlidingValue opacity_;
    StageMotion motion_;
};
