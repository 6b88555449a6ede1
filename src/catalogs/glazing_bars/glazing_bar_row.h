#pragma once

#include "ui/controls/card.h"

class ElidedLabel;
class IconButton;
class IconView;
class QJsonObject;
class StatusChip;

// A glazing bar in its catalog. Pressing the card edits it, too.
class GlazingBarRow : public Card {
    Q_OBJECT

public:
    explicit GlazingBarRow(const QString& barId);

    void refresh(const QJsonObject& bar, bool isChangingDefault);

signals:
    void editWanted();
    void defaultWanted(bool isWanted);

private:
    IconView* icon_;
    ElidedLabel *title_, *details_;
    StatusChip* inactive_;
    IconButton* star_;
    bool isDefault_ = false;
};
