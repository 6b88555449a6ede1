#pragma once

#include "catalogs/fillings/fillings_catalog_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

class Button;
class ChoiceChip;
class DataTable;
class IconButton;
class LoadView;
class NoteBox;

class FillingsCatalogScreen : public Page {
    Q_OBJECT

public:
    explicit FillingsCatalogScreen(const Services& services);
    void seenAgain() override { state_.readAgain(); }

private:
    QWidget* buildHeading();
    QWidget* buildFilterLine();
    QWidget* buildTable();
    void connectTable();
    void refresh();
    void refreshFilter();

    Task<> openGlassFilterDialog();
    Task<> editFilling(QJsonObject filling); // an empty one: a new one
    Task<> showFillingUsage(QString id);
    Task<> deleteFillingFromRow(QString id);
    Task<> showFillingRowMenu(QString id, QPoint at);
    Task<> importFillingPriceList();

    ApiClient& api_;
    ScreenNotices notices_{*this};
    FillingsCatalogState state_;
    Button *add_, *import_;
    IconButton* filter_;
    QWidget* filterLine_ = nullptr; // only while a filter is set
    ChoiceChip* summary_ = nullptr;
    DataTable* table_;
    NoteBox* incomplete_;
    LoadView* view_;
};
