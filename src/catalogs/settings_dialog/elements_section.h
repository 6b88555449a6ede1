#pragma once

#include "catalogs/settings_dialog/profile_section.h"

class ElementRow;
class ElidedLabel;

// The elements of one role: first those that the production uses, the others folded away below them.
class ElementsSection : public ProfileSection {
    Q_OBJECT

public:
    ElementsSection(ProfileSettingsState& state, ProfileSystemElementRole role);

protected:
    ProfileSystemElementRole role() const { return role_; }
    QVBoxLayout* block() const { return block_; } // more controls, between the title and the elements
    virtual ElementRow* makeRow(const QString& elementId);

    void refresh() override;
    // Below the block: a line about the list, the list itself, or a panel while there is nothing in it.
    void showList(const QString& summary, const RowSource& source, const StatePanelOptions& whenEmpty);

private:
    RowSource rowsFor(const QList<ProductionElement>& elements);
    RowSource headingOfUnused(qsizetype count);

    ProfileSystemElementRole role_;
    ElidedLabel *title_, *summary_;
    QVBoxLayout* block_;
    bool isUnusedShown_ = false;
};
