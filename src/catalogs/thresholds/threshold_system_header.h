#pragma once

#include <QWidget>

class ElidedLabel;
class StatusChip;
class SwitchRow;
struct ThresholdSystem;

// Names a system, tells how far its threshold node is, and switches it.
class ThresholdSystemHeader : public QWidget {
    Q_OBJECT

public:
    explicit ThresholdSystemHeader(const QString& profileSystemId);
    void refresh(const ThresholdSystem& system);

signals:
    void switched(bool isOn);

private:
    ElidedLabel *title_, *production_;
    StatusChip *readiness_, *price_;
    SwitchRow* switch_;
};
