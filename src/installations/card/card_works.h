/*
 * The slots are given a line and not its index, so a request still finds its target after the
 * order of the lines has changed.
 */
#pragma once

#include "core/task.h"
#include "installations/card/card_section.h"
#include "installations/records/installation_line.h"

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
    Task<> openInstallationLineForm(std::optional<InstallationLine> line); // nothing: a new one
    // The step is added to the place: -1 moves one up, 1 one down. Beyond either end nothing
    // happens.
    void moveInstallationLine(const InstallationLine& line, int step);
    void deleteInstallationLine(const InstallationLine& line);
    Task<> suggestInstallationMaterials();
    Task<> openWorksPriceList();

    // Used after dialogs have closed, too, so it has to outlive the section.
    InstallationCardState& card_;
    IconButton *priceList_, *reprice_;
    Button *suggest_, *add_;
    LineList* lines_;
    // Stands in for lines_ while the draft has none.
    StatePanel* nothing_;
    EstimateTotals* totals_;
    ConfirmationRow* confirmation_;
};
