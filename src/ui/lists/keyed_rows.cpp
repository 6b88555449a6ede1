#include "ui/lists/keyed_rows.h"

#include "ui/layouts.h"
#include "ui/theme/colors.h"

#include <QPainter>

KeyedRows::KeyedRows(KeyedRowsOptions options, QWidget* parent)
    : QWidget(parent), options_(options), column_(columnIn(this, options.gap))
{
}

// Rows that came between others must also stand between them for the Tab key.
static void followOrder(const QList<QWidget*>& rows)
{
    QWidget* last = nullptr;
    for (QWidget* row : rows) {
        QList<QWidget*> stops{row};
        for (QWidget* next = row->nextInFocusChain(); next != row; next = next->nextInFocusChain())
            if (row->isAncestorOf(next))
                stops << next;
        for (QWidget* stop : stops)
            if (stop->focusPolicy() & Qt::TabFocus && !stop->focusProxy()) {
                if (last)
                    QWidget::setTabOrder(last, stop);
                last = stop;
            }
    }
}

void KeyedRows::show(const RowSource& source)
{
    QHash<QString, QWidget*> gone = rows_;
    for (const QString& key : source.keys)
        gone.remove(key);
    for (auto row = gone.cbegin(); row != gone.cend(); ++row) {
        rows_.remove(row.key());
        column_->removeWidget(row.value());
        row.value()->hide();
        row.value()->deleteLater(); // it may have asked for this itself
    }

    QList<QWidget*> shown;
    bool isMoved = false;
    for (qsizetype i = 0; i < source.keys.size(); ++i) {
        QWidget*& row = rows_[source.keys[i]];
        if (!row)
            row = source.make(i);
        source.refresh(row, i);
        const QLayoutItem* there = column_->itemAt(int(i));
        if (!there || there->widget() != row) {
            isMoved |= there != nullptr;
            column_->removeWidget(row);
            column_->insertWidget(int(i), row);
            row->show(); // at once: the layout would do it later, after a frame with a gap
        }
        shown << row;
    }
    if (isMoved)
        followOrder(shown);
    update();
}

void KeyedRows::paintEvent(QPaintEvent* /*event*/)
{
    if (!options_.hasDividers)
        return;
    QPainter painter(this);
    for (int i = 1; i < column_->count(); ++i) {
        const QRect row = column_->itemAt(i)->geometry();
        painter.fillRect(0, row.top() - (options_.gap + 1) / 2, width(), 1, colorsOf(this).outline);
    }
}
