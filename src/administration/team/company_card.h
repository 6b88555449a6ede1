#pragma once

#include "ui/controls/card.h"

class Button;
class ElidedLabel;

// The company's name and the way to invite somebody into it.
class CompanyCard : public Card {
    Q_OBJECT

public:
    CompanyCard();

    void set(const QString& name, bool canInvite);

signals:
    void inviteWanted();

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    ElidedLabel* name_;
    Button* invite_;
};
