#pragma once

#include "assistant/contracts/product_draft.h"

#include <QWidget>

class Button;

// "Посчитать" and "Отменить" for a draft.
class DraftCalculateActions : public QWidget {
    Q_OBJECT

public:
    explicit DraftCalculateActions(QWidget* parent = nullptr);

    void set(const AiProductDraft& draft, bool isBusy, bool isFinishedByHand = false);

signals:
    void calculationWanted();
    void cancelWanted();

private:
    Button* calculate_;
};
