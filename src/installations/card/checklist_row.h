#pragma once

#include "ui/controls/card.h"

class CheckRow;
class IconButton;

// One item of the checklist.
class ChecklistRow : public Card {
    Q_OBJECT

public:
    ChecklistRow();

    void refresh(int index, const QJsonObject& item, bool isLocked);
    int index() const { return index_; } // its place in the list

signals:
    void ticked(bool isDone);
    void editWanted();
    void removeWanted();

private:
    int index_ = 0;
    CheckRow* check_;
    IconButton *edit_, *remove_;
};
