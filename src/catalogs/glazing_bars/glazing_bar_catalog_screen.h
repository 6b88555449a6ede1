#pragma once

#include "catalogs/glazing_bars/glazing_bar_catalog_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

class FloatingButton;
class KeyedRows;
class LoadView;

class GlazingBarCatalogScreen : public Page {
    Q_OBJECT

public:
    explicit GlazingBarCatalogScreen(const Services& services);
    void seenAgain() override { state_.readAgain(); }

private:
    QWidget* buildList();
    void refresh();
    void saveGlazingBarFromDialog(const QJsonObject& bar); // an empty one: a new bar

    GlazingBarCatalogState state_;
    KeyedRows* rows_;
    LoadView* view_;
    FloatingButton* add_;
};
