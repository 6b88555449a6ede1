#pragma once

#include "assistant/order_actions/order_creation.h"

#include <QWidget>

class SwitchRow;
class TextField;

// The form of a new order: who it is for, and where it goes.
class NewOrderFields : public QWidget {
    Q_OBJECT

public:
    explicit NewOrderFields(const NewOrderForm& form);

    NewOrderForm form() const;
    bool showWhatIsWrong(); // true: nothing is

signals:
    void changed();

private:
    void build();

    TextField *name_, *phone_, *email_, *address_, *floor_, *notes_;
    SwitchRow *elevator_, *installation_;
};
