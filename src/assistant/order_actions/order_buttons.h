#pragma once

#include <QWidget>

class AiAssistantController;
class Button;

struct OrderButtonTexts {
    QString create, add;
};

// What takes the draft in front into the company's orders: a new one, or one that exists.
class OrderButtons : public QWidget {
    Q_OBJECT

public:
    OrderButtons(AiAssistantController& assistant, const OrderButtonTexts& texts);

    void setTexts(const OrderButtonTexts& texts);
    void refresh();

private:
    AiAssistantController& assistant_;
    Button *create_, *add_;
};
