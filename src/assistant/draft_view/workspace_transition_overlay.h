#pragma once

#include "assistant/draft_view/stage_motion.h"

// Lies over the workspace while the assistant works on it, and says so. Clicks go through it.
class WorkspaceTransitionOverlay : public QWidget {
    Q_OBJECT

public:
    explicit WorkspaceTransitionOverlay(QWidget* stage);

    void setActive(bool isActive, const QString& label);

protected:
    void timerEvent(QTimerEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QRect iconPlace() const;

    QString label_;
    GlidingValue opacity_;
    StageMotion motion_;
};
