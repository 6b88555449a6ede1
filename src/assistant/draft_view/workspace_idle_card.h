#pragma once

#include "assistant/draft_view/stage_motion.h"

// What the workspace shows before there is anything to work on, over a slowly turning star. It moves only while it can
// be seen.
class WorkspaceIdleCard : public QWidget {
    Q_OBJECT

public:
    explicit WorkspaceIdleCard(QWidget* parent = nullptr);

protected:
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    void timerEvent(QTimerEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QWidget* badge_;
    StageMotion motion_;
};
