#pragma once

#include "catalogs/settings/link_assignments.h"
#include "ui/controls/expandable_box.h"

class KeyedRows;
class ProfileSettingsState;

// The links of one profile, folded away. Its rows are made when it is first opened.
class LinkGroupBox : public ExpandableBox {
    Q_OBJECT

public:
    explicit LinkGroupBox(ProfileSettingsState& state);

    void refresh(const LinkGroup& group);

private:
    void showLinks();

    ProfileSettingsState& state_;
    QList<ProductionLink> links_;
    KeyedRows* rows_;
};
