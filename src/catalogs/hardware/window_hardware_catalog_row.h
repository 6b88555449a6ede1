#pragma once

#include "ui/controls/card.h"

class ChoiceChip;
class ElidedLabel;
class FlowLayout;
class QBoxLayout;
class QJsonObject;
class SwitchRow;
class WindowHardwareBrandLogo;

// A system of window hardware in its catalog: whether the production uses it, and how.
class WindowHardwareCatalogRow : public Card {
    Q_OBJECT

public:
    explicit WindowHardwareCatalogRow(const QString& systemId);

    void refresh(const QJsonObject& entry, bool maySwitch, bool isBusy);

signals:
    void enabledWanted(bool isEnabled);
    void defaultWanted(bool isDefault);
    void microventWanted(bool isOn);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    ElidedLabel *title_, *code_;
    WindowHardwareBrandLogo* logo_;
    SwitchRow* use_;
    ChoiceChip *default_, *microvent_;
    FlowLayout* controls_;
    QBoxLayout* parts_; // beside each other, or one below the other
};
