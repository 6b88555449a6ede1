#pragma once

#include "installations/settings/works_price_list_state.h"
#include "ui/dialogs/dialog.h"

class FloatingButton;
class IconButton;
class LazyRows;
class LoadView;
class SwitchRow;
class WorksPriceRow;

// The company's price list of installation works. It answers whether anything was changed in it.
class WorksPriceListDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    explicit WorksPriceListDialog(ApiClient& api);

    void cancel() override { closeWith(state_.hasChanged()); }

private:
    void buildHeader();
    void refresh();
    WorksPriceRow* buildRow(const QString& id);
    void saveWorksPriceListItem(const QString& id); // an empty one: a new work

    ScreenNotices notices_{*this};
    ScreenDialogs dialogs_{*this};
    WorksPriceListState state_;
    SwitchRow* inactive_;
    IconButton *reload_, *add_;
    LazyRows* rows_;
    LoadView* view_;
    FloatingButton* addBelow_;
};

// From a screen or from the card of an installation. True: what it offers for new lines is out of date.
Task<bool> showWorksPriceList(QWidget& opener, ApiClient& api);
