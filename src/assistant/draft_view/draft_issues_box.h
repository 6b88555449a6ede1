#pragma once

#include "assistant/contracts/product_draft.h"
#include "ui/controls/card.h"

// What is wrong with a draft, and that it is too old to go on with.
class DraftIssuesBox : public Card {
    Q_OBJECT

public:
    explicit DraftIssuesBox(const AiProductDraft& draft, QWidget* parent = nullptr);

    void setExpired(bool isExpired);

private:
    QWidget* expired_;
    bool hasIssues_;
};
