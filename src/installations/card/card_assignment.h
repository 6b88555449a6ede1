#pragma once

#include "installations/card/card_section.h"
#include "installations/records/technical_assignment.h"

class Checklist;
class ConfirmationRow;
class InstallationCardState;
class TextField;

// What is to be done at the object, and the list that the installer ticks off.
class CardAssignment : public CardSection {
    Q_OBJECT

public:
    explicit CardAssignment(InstallationCardState& card);

private:
    void buildTexts();
    void refresh();

    InstallationCardState& card_;
    QList<TextField*> texts_; // in the order of `assignmentTextKeys`
    Checklist* checklist_;
    ConfirmationRow* confirmation_;
};
