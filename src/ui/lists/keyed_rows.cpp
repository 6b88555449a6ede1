/*
 * Keeps a column of widgets in step with a list of keys: rows whose keys are gone are dropped, new
 * ones are made, and all are refreshed and brought into the order of the keys. The order in the
 * layout then serves the search for the focused row and the painting of dividers.
 */
#include "ui/lists/keyed_rows.h"

#include "ui/layouts.h"
#include "ui/theme/colors.h"

#include <QPainter>

KeyedRows::KeyedRows(KeyedRowsOptions options, QWidget* parent)
    : QWidget(parent), options_(options), column_(columnIn(this, options.gap))
{
}

void KeyedRows::show(const RowSource& source)
{
    // After the next loop this copy holds just the rows that are no longer listed. Walking the
    // copy lets rows_ change meanwhile.
    QHash<QString, QWidget*> gone = rows_;
    for (const QString& key : source.keys)
        gone.remove(key);
    for (auto row = gone.cbegin(); row != gone.cend(); ++row) {
        rows_.remove(row.key());
        column_->removeWidget(row.value());
        row.value()->hide();
        row.value()->deleteLater(); // it may have asked for this itself
    }

    for (qsizetype i = 0; i < source.keys.size(); ++i) {
        QWidget*& row = rows_[source.keys[i]];
        if (!row)
            row = source.make(i);
        source.refresh(row, i);
        const QLayoutItem* there = column_->itemAt(int(i));
        // A row that already stands at its index is left alone. From A, B to B, A only B moves:
        // once it is at 0, A is at 1.
        if (!there || there->widget() != row) {
            column_->removeWidget(row);
            column_->insertWidget(int(i), row);
            row->show(); // at once: the layout would do it later, after a frame with a gap
        }
    }
    update();
}

qsizetype KeyedRows::rowWithFocus() const
{
    for (int i = 0; i < column_->count(); ++i)
        if (const QWidget* row = column_->itemAt(i)->widget(); row->hasFocus() || row->isAncestorOf(focusWidget()))
            return i;
    return -1;
}

void KeyedRows::keyPressEvent(QKeyEvent* event)
{
    if (!walk(*event))
        QWidget::keyPressEvent(event);
}

void KeyedRows::paintEvent(QPaintEvent* /*event*/)
{
    if (!options_.hasDividers)
        return;
    QPainter painter(this);
    for (int i = 1; i < column_->count(); ++i) {
        const QRect row = column_->itemAt(i)->geometry();
        // With a gap of 8 the line is 4 pixels above the row. The + 1 keeps it off the row when
        // the gap is 1.
        painter.fillRect(0, row.top() - (options_.gap + 1) / 2, width(), 1, colorsOf(this).outline);
    }
}
