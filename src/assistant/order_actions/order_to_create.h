#pragma once

#include "assistant/contracts/create_order.h"

#include <QWidget>

class AiDialogSection;
class ElidedLabel;
class NoteBox;

// What the server has prepared, for the member to read before it is created; or why it cannot be.
class OrderToCreate : public QWidget {
    Q_OBJECT

public:
    OrderToCreate();

    void show(const AiCreateOrderPreparation& preparation);

private:
    AiDialogSection *client_, *product_, *price_, *limits_, *effect_;
    NoteBox* refusal_;
    ElidedLabel* note_;
};
