#pragma once

#include "finance/supplier_requests/supplier_request.h"
#include "ui/dialogs/dialog.h"

class DataTable;

// Which articles a supplier is asked about; at first all of them.
class SupplierRequestDialog : public DialogOf<QList<PriceRow>> {
    Q_OBJECT

public:
    explicit SupplierRequestDialog(const SupplierRequest& request);

private:
    QList<PriceRow> tickedArticles() const;
    void tickAll(bool isOn);
    void toggle(const QString& row);
    void refresh();

    const SupplierRequest request_;
    QSet<QString> ticked_; // by `requestArticleKey`
    ElidedLabel* summary_;
    Button *all_, *none_, *compose_;
    DataTable* rows_;
};

// The letter to send. Answers true once it has been copied.
class SupplierRequestTextDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    explicit SupplierRequestTextDialog(const QString& text);
};
