#pragma once

#include "assistant/draft_view/stage_motion.h"

inline std::chrono::milliseconds invitationMotion{20000}; // then it rests; tests shorten it

// What the workspace shows before there is anything to work on, over a slowly turning star. It moves for a while when
// somebody comes to look at it.
class WorkspaceIdleCard : public QWidget {
    Q_OBJECT

public:
    explicit WorkspaceIdleCard(QWidget* parent = nullptr);

protected:
    bool event(QEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    void timerEvent(QTimerEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QRect movingPart() const;

    QWidget* badge_;
    StageMotion motion_;
};
