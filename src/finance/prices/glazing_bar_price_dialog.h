#pragma once

#include "finance/prices/glazing_bar_price_state.h"
#include "ui/dialogs/dialog.h"

class DataTable;
class LoadView;
class NoteBox;
struct TableRow;

// The glazing bars of a production with their prices; pressing a price changes it.
class GlazingBarPriceDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    GlazingBarPriceDialog(ApiClient& api, const QString& productionId, const QString& productionName = {});

private:
    void refresh();
    TableRow rowOf(const QJsonObject& bar) const;
    Task<> editGlazingBarPrice(QString barId);

    GlazingBarPriceState state_;
    NoteBox* error_;
    DataTable* bars_;
    LoadView* view_;
};

// The name is empty where there is only one production.
void openGlazingBarPricesDialog(
    QWidget& page, ApiClient& api, const QString& productionId, const QString& productionName);
