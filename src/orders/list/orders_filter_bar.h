#pragma once

#include "ui/sideways_row.h"

#include <QHash>

class ChoiceChip;
class IconButton;
class OrdersListState;
class SegmentedChoice;
struct SessionState;

// Whose orders, and in which stage.
class OrdersFilterBar : public SidewaysRow {
    Q_OBJECT

public:
    explicit OrdersFilterBar(OrdersListState& state, QWidget* parent = nullptr);

    void refresh(const SessionState& session);

signals:
    void statusesWanted(); // the company's names for the stages are to be edited

private:
    ChoiceChip* chipOf(const QString& status);

    OrdersListState& state_;
    SegmentedChoice* scope_;
    QHash<QString, ChoiceChip*> chips_; // by stage; the one of all orders has none
    IconButton* configure_;
};
