#pragma once

#include "construction/edits/hardware_option_rows.h"
#include "editing/edited_position.h"
#include "editing/sashes.h"

// What the hardware section of the specification changes.
class HardwareOperations : public QObject {
    Q_OBJECT

public:
    explicit HardwareOperations(EditedPosition& position, QObject* parent = nullptr);

    void setHardwareSelectionMode(HardwareSelectionMode mode);
    void chooseSystem(const QString& code); // also "without hardware"
    void setHandleMode(HardwareHandleMode mode);
    void setShtulpPassiveStrategy(HardwareShtulpPassiveStrategy strategy);
    void setOption(const HardwareOptionRow& row, bool isOn);
    void setHingeCoverFinish(const QString& code);
    void setPatioEnabled(bool isOn);
    void retryHardwarePreview(); // all checks of the server
    void reloadCatalogs(); // those that failed

    void pickDoorComponent(const QJsonObject& entry); // of the catalog
    void removeDoorComponents(const QStringList& keys);
    void setDoorComponentQuantity(const QString& key, double quantity);
    void setHingePlacement(const QString& key, const HingePlacement& placement);

private:
    using Change = std::function<Construction(Construction, const HardwareOffer&)>;
    void edit(const Change& change);
    // For what takes other options away, rows and all: they stay off when the old maker, handle or option is back. The
    // member knows of the one that he pressed.
    void exchange(const Change& change, const QString& pressed = {});

    EditedPosition& position_;
};
