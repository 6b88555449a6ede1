#pragma once

#include "ui/controls/card.h"

class Button;
class CatalogReadinessState;
class ElidedLabel;
class KeyedRows;
class Navigation;
class QVBoxLayout;
class ReadinessTile;

// Leads a company through the setup of its catalogs: what is chosen, what is in the way, the step that finishes it.
class CatalogSetupCard : public Card {
    Q_OBJECT

public:
    CatalogSetupCard(CatalogReadinessState& state, Navigation& navigation);

    void refresh();

protected:
    void changeEvent(QEvent* event) override;

private:
    void buildTiles(QVBoxLayout* column, Navigation& navigation);
    void buildButtons(QVBoxLayout* column);
    void refreshTint();

    CatalogReadinessState& state_;
    ReadinessTile *profiles_, *hardware_;
    KeyedRows* issues_;
    ElidedLabel* warnings_;
    Button *complete_, *check_;
    ElidedLabel* whoCompletes_;
};
