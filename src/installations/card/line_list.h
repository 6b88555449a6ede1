#pragma once

#include "installations/records/installation_line.h"

#include <QWidget>

class DataTable;
class KeyedRows;
struct TableButton;

// The works and materials of an installation in their order: a table, or boxes where that is too narrow. Lines are told
// by their place, because new ones have no id.
class LineList : public QWidget {
    Q_OBJECT

public:
    LineList();

    void refresh(const QList<InstallationLine>& lines, bool isLocked);

signals:
    void editWanted(int index);
    void moveWanted(int index, int step);
    void removeWanted(int index);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void showLines();
    void press(const QString& key, const QString& action);
    QList<TableButton> actionsOf(qsizetype index) const;

    QList<InstallationLine> lines_;
    QStringList keys_; // a line keeps its own when it moves, and the focus with it
    bool isLocked_ = false;
    DataTable* table_;
    KeyedRows* boxes_;
};
