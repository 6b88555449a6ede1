#pragma once

#include "ui/lists/row_list.h"
#include "ui/lists/row_source.h"

#include <QVBoxLayout>
#include <QWidget>

struct KeyedRowsOptions {
    int gap = 8;
    bool hasDividers = false; // a hairline in the middle of each gap
};

// A column of row widgets. Each row lives as long as its id is in the list, so that focus, scroll place and open menus
// survive a refresh. For up to a hundred rows; LazyRows takes more.
//
//     rows_->show(rowsOf(state_.clients(), &ClientRecord::id, make, refresh));
class KeyedRows : public QWidget, public RowList {
    Q_OBJECT

public:
    explicit KeyedRows(KeyedRowsOptions options = {}, QWidget* parent = nullptr);

    void show(const RowSource& source);
    using QWidget::show;
    QWidget* row(const QString& key) const { return rows_.value(key); }

protected:
    qsizetype rowCount() const override { return column_->count(); }
    QWidget* rowInSight(qsizetype index) override { return column_->itemAt(int(index))->widget(); }
    qsizetype rowWithFocus() const override;
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    KeyedRowsOptions options_;
    QVBoxLayout* column_;
    QHash<QString, QWidget*> rows_;
};
