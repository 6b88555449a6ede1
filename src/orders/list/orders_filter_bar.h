#pragma once

#include <QHash>
#include <QWidget>

class ChoiceChip;
class IconButton;
class OrdersListState;
class SegmentedChoice;
class SidewaysRow;
struct SessionState;

// Whose orders, and in which stage. Where it is narrow the filters scroll sideways.
class OrdersFilterBar : public QWidget {
    Q_OBJECT

public:
    explicit OrdersFilterBar(OrdersListState& state, QWidget* parent = nullptr);

    void refresh(const SessionState& session);
    IconButton& configureButton() const { return *configure_; }

signals:
    void statusesWanted(); // the company's names for the stages are to be edited

protected:
    bool eventFilter(QObject* control, QEvent* event) override; // Down leads from a filter into what it has found

private:
    ChoiceChip* chipOf(const QString& status);

    OrdersListState& state_;
    SidewaysRow* strip_;
    SegmentedChoice* scope_;
    QHash<QString, ChoiceChip*> chips_; // by stage; the one of all orders has none
    IconButton* configure_;
};
