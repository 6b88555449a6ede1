#pragma once

#include "order_data/order_item_requests.h"
#include "ui/dialogs/sending_dialog.h"

class NumberField;
class TextField;

// Number and label of a position, with a preview of how both will show.
class PositionNumberDialog : public SendingDialog<PositionNumberChoice> {
    Q_OBJECT

public:
    PositionNumberDialog(const PositionNumberChoice& now, Sending<PositionNumberChoice> sending);

private:
    void refresh();
    std::optional<int> number() const;

    NumberField* number_;
    TextField* label_;
    ElidedLabel* preview_;
    Button* save_;
};
