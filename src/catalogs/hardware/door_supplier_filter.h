#pragma once

#include "catalog_data/door_components.h"
#include "ui/controls/button.h"

// Narrows the catalog of door parts down to one supplier.
class DoorSupplierFilterButton : public Button {
    Q_OBJECT

public:
    explicit DoorSupplierFilterButton(QWidget* parent = nullptr);

    void show(const QList<SupplierFilterOption>& suppliers, const QString& current); // a key; empty: all of them
    using QWidget::show;

signals:
    void chosen(const QString& key);

private:
    Task<> choose();

    QList<SupplierFilterOption> suppliers_;
    QString current_;
};
