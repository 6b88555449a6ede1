#pragma once

#include "ui/controls/card.h"

class ElidedLabel;
class IconButton;
class IconView;
class StatusChip;
struct InstallationCatalogItem;

// A work in the price list. Pressing the card edits it, too.
class WorksPriceRow : public Card {
    Q_OBJECT

public:
    explicit WorksPriceRow(const QString& workId);

    void refresh(const InstallationCatalogItem& work, bool isWriting);

signals:
    void editWanted();
    void disableWanted();

protected:
    void changeEvent(QEvent* event) override;

private:
    void showFilling();

    IconView* icon_;
    ElidedLabel *name_, *unit_, *price_;
    StatusChip* inactive_;
    IconButton *edit_, *disable_;
    bool isActive_ = true;
};
