#pragma once

#include "ui/navigation.h"

class Card;
class QVBoxLayout;

// One card in the middle of the window with the product's name on top: the frame of the pages about the account.
class AccountPage : public Page {
public:
    explicit AccountPage(int mostWidth, QWidget* parent = nullptr);

protected:
    QVBoxLayout* page() const { return page_; } // for a bar over the card
    QVBoxLayout* card() const { return card_; }

private:
    QVBoxLayout* page_;
    QVBoxLayout* card_;
};
