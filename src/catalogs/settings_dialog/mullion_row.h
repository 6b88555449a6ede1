#pragma once

#include "catalogs/settings_dialog/element_row.h"

class KeyedRows;

// A mullion with the components that connect it.
class MullionRow : public ElementRow {
    Q_OBJECT

public:
    MullionRow(ProfileSettingsState& state, const QString& elementId);

    void refresh(const ProductionElement& mullion) override;

private:
    Card* panel_;
    KeyedRows* components_;
};
