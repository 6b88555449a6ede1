#pragma once

#include "catalogs/thresholds/threshold_settings.h"
#include "core/task.h"

#include <QWidget>

class Button;
class ElidedLabel;

// Adds a rule for one of the frames that have none.
class ThresholdAddRuleMenu : public QWidget {
    Q_OBJECT

public:
    explicit ThresholdAddRuleMenu(const QString& profileSystemId);
    void refresh(const ThresholdSettings& settings, const QList<QJsonObject>& variants);

signals:
    void chosen(const QString& frameElementId);

private:
    Task<> choose();

    Button* button_;
    ElidedLabel* missing_;
    QList<ThresholdFrame> frames_;
};
