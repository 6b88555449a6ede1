#pragma once

#include "assistant/contracts/product_draft.h"

#include <QWidget>

// Where the words of the member fit several entries of a catalog: the entries, to be chosen from.
class DraftChoices : public QWidget {
    Q_OBJECT

public:
    explicit DraftChoices(const QList<AiAmbiguousField>& fields, QWidget* parent = nullptr);

signals:
    void chosen(AiProductCatalogField field, const QString& candidateId);

private:
    QWidget* buttonsFor(const AiAmbiguousField& field);
};
