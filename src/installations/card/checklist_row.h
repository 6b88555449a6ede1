#pragma once

#include "ui/controls/card.h"

#include <QJsonObject>

class CheckRow;
class IconButton;

// One item of the checklist.
class ChecklistRow : public Card {
    Q_OBJECT

public:
    ChecklistRow();

    void refresh(const QJsonObject& item, bool isLocked);
    const QJsonObject& item() const { return item_; } // as it is shown

signals:
    void ticked(bool isDone);
    void editWanted();
    void removeWanted();

private:
    QJsonObject item_;
    CheckRow* check_;
    IconButton *edit_, *remove_;
};
