#pragma once

#include <QWidget>

class DataTable;
class ElidedLabel;
class EditedDocument;
class SegmentedChoice;

// Which positions of the order an offer has: all, or those that are ticked.
class OfferPositionChoice : public QWidget {
    Q_OBJECT

public:
    explicit OfferPositionChoice(EditedDocument& document, QWidget* parent = nullptr);

    void refresh(bool isHeld); // while a document is being made its positions stay

private:
    EditedDocument& document_;
    SegmentedChoice* scope_;
    ElidedLabel* summary_;
    DataTable* positions_;
};
