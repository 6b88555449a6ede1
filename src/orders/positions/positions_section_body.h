#pragma once

#include "orders/positions/positions_table_row.h"
#include "orders/positions/shown_positions.h"
#include "ui/lists/lazy_rows.h"

class PositionOperations;
class PositionPriceDisplay;

// All positions of the open order: as a table, or as cards where the window is narrow.
class PositionsSectionBody : public LazyRows {
    Q_OBJECT

public:
    enum class Look { table, cards };

    PositionsSectionBody(Look look, OrderPageState& state, PositionOperations& actions, QWidget* parent = nullptr);

    Look look() const { return look_; }
    void refresh(); // after every change of the state
    void refreshQuantity(const QString& itemId); // touches its row only
    void bringIntoSight(const QString& positionId);

protected:
    void wheelEvent(QWheelEvent* event) override;

private:
    enum class Kind { position, assembly, module, footer };
    struct Line {
        Kind kind = Kind::position;
        QString key;
        PositionListEntry entry; // of a module: its own item, and the id and number of its assembled position
        QJsonObject module = {};
        QSize picture = {};
        bool endsEntry = true; // a divider follows
    };
    void makeLines();
    void tableThumbnailLayout(); // of the table: one scale for all

    QWidget* makeRow(const Line& line);
    template <typename Row> QWidget* makePosition(Row* row, const QString& itemId);
    QWidget* makeModule(const Line& line);
    QWidget* makeAssembly(const QString& groupId);
    template <typename Row> Row* wiredAssembly(Row* row, QAbstractButton* menu, const QString& groupId);
    void connectPrice(PositionPriceDisplay* price, const QString& itemId);
    int displayNumberOf(const QString& entryId) const;
    void offerActions(QWidget* row, QAbstractButton* button, const QString& itemId, bool isModule);
    void refreshRow(QWidget* row, const Line& line);

    Look look_;
    OrderPageState& state_;
    PositionOperations& actions_;
    ShownPositions shown_;
    QList<Line> lines_;
    PositionsTableHead* head_ = nullptr; // of the table
    PositionColumns columns_;
};
