#pragma once

#include "order_data/order_item_requests.h"
#include "ui/dialogs/dialog.h"

class NumberField;
class TextField;

// Number and label of a position, with a preview of how both will show.
class PositionNumberDialog : public DialogOf<PositionNumberChoice> {
    Q_OBJECT

public:
    explicit PositionNumberDialog(const PositionNumberChoice& now);

private:
    void refresh();
    std::optional<int> number() const;

    NumberField* number_;
    TextField* label_;
    ElidedLabel* preview_;
    Button* save_;
};
