#pragma once

#include <QWidget>

class DropdownField;
class FinanceScreenState;
class StatePanel;

// Whose prices the open tab shows, and which of them.
class FinanceSelectors : public QWidget {
    Q_OBJECT

public:
    explicit FinanceSelectors(FinanceScreenState& state);

protected:
    void changeEvent(QEvent* event) override;

private:
    DropdownField* addField(const QString& label, int width);
    void refresh();
    void showProduction();
    void showProfileSystem();
    void showHardwareSystem();
    void showHardwareFilters();

    FinanceScreenState& state_;
    DropdownField *production_, *profileSystem_, *hardwareSystem_, *supplier_, *coverage_;
    StatePanel* noProduction_;
};
