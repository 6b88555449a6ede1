#pragma once

#include "glazing_bars/sketch/sketch_card.h"

#include <QScrollArea>

class StatePanel;

// All targets of the order on one page, as large as fits. Arrows lead from card to card; Tab leaves the sketch.
class OverallSketch : public QScrollArea {
    Q_OBJECT

public:
    explicit OverallSketch(const GlazingBarLayoutState& state, QWidget* parent = nullptr);

    void refresh();
    void setScaleChoice(const QString& choice); // "auto", "100" to "40"
    const QString& scaleChoice() const { return scaleChoice_; }

signals:
    void tickPressed(const QString& targetKey);
    void editorWanted(const QString& targetKey);
    void guideMenuWanted(const QString& targetKey, SketchCard* card, QPoint place);
    void distancePressed(const QString& targetKey, GuideSide side);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void makeCards();
    void setTabStop(SketchCard* card);

    const GlazingBarLayoutState& state_;
    QWidget* page_;
    StatePanel* empty_; // an order without positions
    QList<SketchCard*> cards_; // in the order of the targets
    SketchCard* tabStop_ = nullptr;
    SketchGridFit fit_;
    QString scaleChoice_ = QStringLiteral("auto");
};
