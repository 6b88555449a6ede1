#pragma once

#include "ui/display/spinner.h"
#include "ui/lists/painted_parts.h"
#include "ui/lists/table_painter.h"

#include <QCache>
#include <QTableView>

struct DataTableOptions {
    QList<TableColumn> columns;
    int rowHeight = 56; // 0: as high as the content, for short tables
    int headerHeight = 40;
    int leastWidth = 0; // narrower places scroll sideways
    int mostRowsHeight = 0; // higher tables scroll; 0: the table fills the place that its layout gives it
    bool isClickable = false; // the rows as a whole
    bool hasFrame = true;
};

// Rows in columns, with switches, chips and buttons inside the cells.
//
//     table->show(tableRowsOf(fillings, &Filling::id, [](const Filling& filling) {
//         return TableRow{.cells = {{.text = filling.formula, .weight = Weight::medium},
//             {.buttons = {{.name = u"edit"_s, .icon = u"edit"_s, .hint = u"Редактировать"_s}}}}};
//     }));
class DataTable : public QTableView, public PaintedParts {
    Q_OBJECT

public:
    explicit DataTable(DataTableOptions options, QWidget* parent = nullptr);
    ~DataTable() override;

    void show(const TableSource& source); // keeps the scroll place
    using QWidget::show;

    const TableRow& row(int index) const;
    const DataTableOptions& options() const { return options_; }
    QSize sizeHint() const override;
    PaintedPart findPart(const QString& textOrKey) override; // scrolls to its row

signals:
    void rowPressed(const QString& key);
    void buttonPressed(const QString& key, const QString& name);
    void marked(const QString& key, int column, bool isOn); // a tick or switch; the table shows it after `show`
    void menuWanted(const QString& key, const QPoint& at); // in the table's coordinates

protected:
    bool event(QEvent* event) override;
    bool viewportEvent(QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;

private:
    class Model;
    class Painter;
    class Header;

    QList<TablePart> partsIn(int row) const;
    TablePart partAt(int row, const QPoint& point) const;
    bool isEnabled(int row, const TablePart& part) const;
    void press(int row, const TablePart& part); // the whole row when there is no part
    TablePart onlyButtonIn(int row) const; // nothing where the row itself can be pressed, or more in it
    void hover(int row, const TablePart& part);
    void updateRow(int row);
    void placeColumns();
    void movePartFocus(int step);
    void bringCurrentRowIntoSight();
    QString hintAt(int row, const QPoint& point) const;

    DataTableOptions options_;
    TableSource source_;
    Model* model_;
    mutable Spinner spinner_;
    mutable QCache<int, TableRow> rows_{200};
    mutable bool hasBusyButtons_ = false;
    TableTouch touch_;
    int hoveredRow_ = -1, pressedRow_ = -1;
    QString lastPressed_; // the row of the last click
};
