#pragma once

#include "catalogs/thresholds/office_door_threshold_state.h"
#include "ui/services.h"

#include <QWidget>

class KeyedRows;
class LoadView;
class StatePanel;

// The aluminium thresholds of office doors: of one profile system, or of all that the production works with. It loads
// by itself when it is made. The production may be left out, too: then it is the main one.
class OfficeDoorThresholdSection : public QWidget {
    Q_OBJECT

public:
    OfficeDoorThresholdSection(
        const Services& services, const QString& productionId, const QString& profileSystemId = {});
    bool hasUnsavedChanges() const { return state_.hasUnsavedChanges(); }
    Task<bool> saveChanges() { return state_.saveChanges(); }

signals:
    void saved();

private:
    QWidget* buildContent(Navigation& navigation, bool isOfOneSystem);
    void refresh();

    OfficeDoorThresholdState state_;
    KeyedRows* systems_;
    StatePanel* withoutSystems_;
    LoadView* view_;
};
