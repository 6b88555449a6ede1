#pragma once

#include "ui/controls/card.h"

#include <QJsonObject>

class ElidedLabel;
class MenuButton;

// One profile to choose: the mark of a radio button, name, scope and base markup.
class MarkupProfileRow : public Card {
    Q_OBJECT

public:
    MarkupProfileRow();

    void refresh(const QJsonObject& profile, const QString& detail, bool isChosen);
    MenuButton* menu() const { return menu_; } // shown for those who may edit the profile

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    ElidedLabel *name_, *detail_;
    MenuButton* menu_;
    bool isChosen_ = false;
};
