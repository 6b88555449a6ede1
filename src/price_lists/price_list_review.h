#pragma once

#include "price_lists/assortment_texts.h"
#include "price_lists/price_list_import.h"
#include "ui/controls/card.h"

class Button;
class DropdownField;
class ElidedLabel;
class NoteBox;
class NumberField;
class StatusChip;

// A price list on its way to the assortment: which column holds what, and once it was checked, what the server found.
class PriceListReview : public Card {
    Q_OBJECT

public:
    PriceListReview(PriceListImport& import, PriceListKind kind);

    void refresh(bool replacesAnother);
    Button* nextButton() const { return next_; }

signals:
    void confirmWanted();

private:
    DropdownField* columnField(ColumnRole role, const QString& label, const QString& key);
    QWidget* buildFields();
    QWidget* buildFindings();
    void showColumns();
    void showFindings(const QJsonObject& preview);
    void goOn();

    PriceListImport& import_;
    const PriceListKind kind_;
    const AssortmentTexts& texts_;
    ElidedLabel *title_, *file_;
    QMap<ColumnRole, DropdownField*> columns_;
    DropdownField* unit_ = nullptr; // these two for profiles only
    NumberField* stickLength_ = nullptr;
    QList<StatusChip*> counts_;
    NoteBox* catalog_ = nullptr;
    ElidedLabel *refusedTitle_ = nullptr, *refused_ = nullptr;
    QWidget *fields_, *findings_;
    Button* next_; // checks, then confirms
};
