#pragma once

#include "ui/overlays/popup_list.h"
#include "ui/theme/animate.h"

#include <QListView>
#include <QStyledItemDelegate>

// The rows themselves, for `chooseFromList`. An item view, because some lists have thousands of them.
class PopupListView : public QListView {
    Q_OBJECT

public:
    static constexpr int keyRole = Qt::UserRole; // the row's fixed name

    PopupListView(QList<PopupRow> rows, const PopupListLook& look);

    QSize sizeHint() const override;

signals:
    void chosen(int index);
    void left(); // by the Tab key

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void currentChanged(const QModelIndex& current, const QModelIndex& previous) override;

private:
    class Painter;
    bool canChoose(int row) const;
    void choose(int row);
    void moveTo(int row, int step); // to the first row from there that can be chosen
    QFont fontOf(const PopupRow& row) const;
    int widthOf(const PopupRow& row) const;
    int currentRow() const { return currentIndex().row(); } // under the pointer or the arrow keys; -1 at first

    QList<PopupRow> rows_;
    PopupListLook look_;
    int markedRow_ = -1; // with the check mark
    GlidingValue glow_; // of the current row
    int fadingRow_ = -1; // the current row before
};
