#pragma once

#include <QWidget>

class DataTable;
class ElidedLabel;
class PrintOptionsDialogController;
class SegmentedChoice;

// Which positions of the order an offer has: all, or those that are ticked.
class OfferPositionChoice : public QWidget {
    Q_OBJECT

public:
    explicit OfferPositionChoice(PrintOptionsDialogController& controller, QWidget* parent = nullptr);

    void refresh();

private:
    PrintOptionsDialogController& controller_;
    SegmentedChoice* scope_;
    ElidedLabel* summary_;
    DataTable* positions_;
};
