#pragma once

#include "api/company_records.h"
#include "ui/controls/card.h"

class BusyRing;
class Button;
class RadioRow;

// What managers may do with orders that a colleague is responsible for.
class ManagerOrderAccessCard : public Card {
    Q_OBJECT

public:
    ManagerOrderAccessCard();

    // The company's mode as it was read last. What somebody chose here and has not saved yet stays, unless the mode is
    // another one now.
    void set(ManagerOrderAccessMode mode, bool isSaving);

signals:
    void saveWanted(ManagerOrderAccessMode mode);

private:
    void refresh();

    BusyRing* ring_;
    QList<RadioRow*> rows_; // as managerOrderAccessModes
    Button* save_;
    ManagerOrderAccessMode mode_ = ManagerOrderAccessMode::companyRead, chosenMode_ = mode_;
    bool isSaving_ = false;
};
