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
    void setLow(bool isLow); // two lines, which open the details
    using QWidget::show;

signals:
    void settingsRequested(); // `openStaticsSettingsDialog`

protected:
    void changeEvent(QEvent* event) override;

private:
    void refresh();
    void refreshColors();
    void openDetails();

    StaticsCardModel model_;
    StaticsStatusView status_;
    bool isLow_ = false;
    QWidget* advisory_;
    IconButton* settings_;
    ElidedLabel *brief_, *label_, *detail_, *methodology_, *recommendation_, *disclaimer_, *briefDisclaimer_;
    Button* details_;
};
