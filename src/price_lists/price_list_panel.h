#pragma once

#include "ui/services.h"

#include <QWidget>

enum class PriceListKind { profiles, windowHardware };

// Whose assortment a supplier's price list describes.
struct PriceListTarget {
    PriceListKind kind = PriceListKind::profiles;
    QString productionId;
    QString systemId; // of profiles or of hardware

    bool operator==(const PriceListTarget&) const = default;
};

// A supplier's price list of one system: what the supplier does not deliver is switched off for the production. It
// lives as long as the dialog that shows it and writes by itself.
class PriceListPanel : public QWidget {
    Q_OBJECT

public:
    PriceListPanel(const Services& services, PriceListKind kind, QWidget* parent = nullptr);

    void setTarget(const PriceListTarget& target, const QString& unavailableReason = {});
    bool isBusy() const { return isBusy_; } // its dialog stays open

signals:
    void busyChanged(bool isBusy);
    void attachmentChanged(bool isAttached);
    void changed(); // elements or articles were switched: read them again

private:
    bool isBusy_ = false;
};
