#pragma once

#include "core/task.h"
#include "installations/card/card_section.h"

class Button;
class ConfirmationRow;
class EstimateTotals;
class IconButton;
class InstallationCardState;
class LineList;
class StatePanel;

// The works and materials of an installation, with what they cost.
class CardWorks : public CardSection {
    Q_OBJECT

public:
    explicit CardWorks(InstallationCardState& card);

private:
    void buildHeading();
    void refresh();
    Task<> openInstallationLineForm(int index); // -1: a new line
    void moveInstallationLine(int index, int step);
    void deleteInstallationLine(int index);
    Task<> suggestInstallationMaterials();
    Task<> openWorksPriceList();

    InstallationCardState& card_;
    IconButton *priceList_, *reprice_;
    Button *suggest_, *add_;
    LineList* lines_;
    StatePanel* nothing_;
    EstimateTotals* totals_;
    ConfirmationRow* confirmation_;
};
