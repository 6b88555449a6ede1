#pragma once

#include "catalogs/production/catalog_readiness_state.h"

#include <QWidget>

class CatalogSetupCard;
class Navigation;
class NoteBox;

// Stands above the production's settings until its catalogs are set up.
class CatalogReadinessCard : public QWidget {
    Q_OBJECT

public:
    CatalogReadinessCard(CatalogReadinessState& state, Navigation& navigation);

private:
    void refresh();

    CatalogReadinessState& state_;
    bool isWaitLong_ = false; // a quick answer moves nothing on the page
    QWidget* waiting_;
    NoteBox* failure_;
    CatalogSetupCard* setup_;
};
