#pragma once

#include <QPixmap>
#include <QWidget>

constexpr int stageTransitionMs = 460;

// What stood in the workspace until now: it fades away over what has taken its place, and then ends itself.
class StageTransition : public QWidget {
    Q_OBJECT

public:
    StageTransition(QWidget* stage, const QPixmap& before); // an empty picture: only the background fades

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QPixmap before_;
    qreal share_ = 0;
};
