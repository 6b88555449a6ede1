#pragma once

#include "assistant/contracts/product_draft.h"

#include <QWidget>

// "Окно 1300 × 1400" in the words of its draft: what is known, and what is still to be said.
QString draftSizeText(const AiProductIntent& intent);
QString draftSchemeText(const AiProductIntent& intent); // "Секции рядом · 2 секц. · равное деление"
QString draftOpeningsText(const AiProductIntent& intent); // a line for each section

class SummaryRow : public QWidget {
    Q_OBJECT

public:
    explicit SummaryRow(const QString& label, const QString& value = {}, QWidget* parent = nullptr);
};

class DraftShortSummary : public QWidget {
    Q_OBJECT

public:
    explicit DraftShortSummary(const AiProductDraft& draft, QWidget* parent = nullptr);
};

class DraftSummary : public QWidget {
    Q_OBJECT

public:
    explicit DraftSummary(const AiProductDraft& draft, QWidget* parent = nullptr);
};
