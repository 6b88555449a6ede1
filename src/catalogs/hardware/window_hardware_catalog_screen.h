#pragma once

#include "catalogs/hardware/window_hardware_catalog_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

class KeyedRows;
class LoadView;
class NoteBox;
class WindowHardwareCatalogRow;

// The catalog of window hardware: which systems the production uses, and which of them by default.
class WindowHardwareCatalogScreen : public Page {
    Q_OBJECT

public:
    explicit WindowHardwareCatalogScreen(const Services& services);
    void seenAgain() override { state_.readAgain(); }

private:
    QWidget* buildList();
    WindowHardwareCatalogRow* buildRow(const QString& id);
    void refresh();

    WindowHardwareCatalogState state_;
    NoteBox* noProduction_;
    KeyedRows* rows_;
    LoadView* view_;
};
