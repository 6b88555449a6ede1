#pragma once

#include "catalogs/settings_dialog/elements_section.h"

class DetailLine;
class LinkGroupBox;
class SegmentedChoice;
struct LinkGroup;

// Reinforcement and components are switched on and off like other elements; a second view tells which profiles they go
// with.
class AssignedSection : public ElementsSection {
    Q_OBJECT

public:
    AssignedSection(ProfileSettingsState& state, ProfileProductionSection section);

protected:
    void refresh() override;
    QWidget* placeOf(const SettingsProblem& problem) override;

private:
    QWidget* buildCatalogPart();
    QWidget* buildAssignmentsPart();
    LinkGroupBox* buildAssignmentGroup(const LinkGroup& group, bool isOpen);
    void refreshAssignments();

    bool isComponent() const { return role() == ProfileSystemElementRole::component; }

    ProfileProductionSection section_;
    SegmentedChoice* view_;
    QWidget *ofCatalog_, *ofAssignments_; // what only one of the views shows above its list
    DetailLine* hidden_;
};
