#pragma once

#include "installations/records/installation_line.h"

#include <QSet>
#include <QWidget>

class DataTable;
class KeyedRows;
struct TableButton;

// The works and materials of an installation in their order: a table, or boxes where that is too narrow.
class LineList : public QWidget {
    Q_OBJECT

public:
    LineList();

    void refresh(const QList<InstallationLine>& lines, bool isLocked);

signals:
    // They name the line as it was shown: by now others may stand before it.
    void editWanted(const InstallationLine& line);
    void moveWanted(const InstallationLine& line, int step);
    void removeWanted(const InstallationLine& line);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void showLines();
    void press(const QString& key, const QString& action);
    QList<TableButton> actionsOf(qsizetype index) const;

    QList<InstallationLine> lines_;
    QStringList keys_; // a line keeps its own when it moves, and the focus with it
    QSet<QString> leaving_; // their removal was asked for; until `refresh` they still stand there
    bool isLocked_ = false;
    DataTable* table_;
    KeyedRows* boxes_;
};
