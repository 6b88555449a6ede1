#pragma once

#include "catalogs/hardware/window_hardware_readiness_state.h"
#include "ui/services.h"

#include <QWidget>

class KeyedRows;
class LoadView;
class WindowHardwareReadinessRow;

// The window hardware that a production uses. It loads each time it is shown: the catalog switches systems on and off.
class WindowHardwareReadinessSection : public QWidget {
    Q_OBJECT

public:
    WindowHardwareReadinessSection(const Services& services, const QString& productionId);

signals:
    void commissioned(); // a system was taken into service

protected:
    void showEvent(QShowEvent* event) override;

private:
    WindowHardwareReadinessRow* buildRow(const QString& id);
    void refresh();
    Task<> openCommissioningDialog(QString id);

    Services services_;
    WindowHardwareReadinessState state_;
    KeyedRows* rows_;
    LoadView* view_;
};
