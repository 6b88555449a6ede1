#pragma once

#include "ui/controls/card.h"

class CopyableLabel;
class IconView;
class QHBoxLayout;

struct AccessRowTexts {
    QString icon;
    QString title;
    QString detail; // muted, below
};

// Somebody who has, or will have, access to a company. Names and addresses can be copied.
class AccessRow : public Card {
    Q_OBJECT

public:
    explicit AccessRow(QWidget* trailing = nullptr);

    void set(const AccessRowTexts& texts);

private:
    IconView* icon_;
    CopyableLabel *title_, *detail_;
};
