#pragma once

#include "specification/statics/statics_texts.h"
#include "ui/controls/card.h"

class Button;
class ElidedLabel;
class IconButton;

struct StaticsCardModel {
    QJsonObject analysis; // `staticsAnalysisOf` the status that the member sees
    QJsonObject settings; // of the order
    bool hasSettingsButton = false;

    bool operator==(const StaticsCardModel&) const = default;
};

// Whether the position stands up to the wind. Advice only: it never keeps anybody from saving.
class StaticsCardView : public Card {
    Q_OBJECT

public:
    explicit StaticsCardView(QWidget* parent = nullptr);

    void show(const StaticsCardModel& model);
    using QWidget::show;

signals:
    void settingsRequested(); // `openStaticsSettingsDialog`

protected:
    void changeEvent(QEvent* event) override;

private:
    void refreshColors();

    StaticsCardModel model_;
    StaticsStatusView status_;
    IconButton* settings_;
    ElidedLabel *label_, *detail_, *methodology_, *recommendation_;
    Button* details_;
};
