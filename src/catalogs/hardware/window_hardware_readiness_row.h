#pragma once

#include "ui/controls/card.h"

class Button;
class ElidedLabel;
class QBoxLayout;
class QJsonObject;
class StatusChip;
class Wordmark;

// A system of window hardware that a production uses: how far it is ready, and the way to what is still to be decided.
class WindowHardwareReadinessRow : public Card {
    Q_OBJECT

public:
    WindowHardwareReadinessRow();

    void refresh(const QJsonObject& entry, const QString& status);

signals:
    void commissioningWanted();

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    Wordmark* logo_;
    ElidedLabel *title_, *code_;
    StatusChip* status_;
    Button* commission_;
    ElidedLabel* note_;
    QBoxLayout* parts_; // beside each other, or one below the other
};
