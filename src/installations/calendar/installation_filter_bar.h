#pragma once

#include "installations/calendar/installations_state.h"

#include <QWidget>

class Button;
class DropdownField;
class ElidedLabel;
class FlowLayout;
class IconButton;

// The band above the calendar and the list: what narrows them, and how many installations are left.
class InstallationFilterBar : public QWidget {
    Q_OBJECT

protected:
    explicit InstallationFilterBar(InstallationsState& state);
    void addField(QWidget* field, int width); // in a narrow window it takes the whole
    void addPart(QWidget* part);
    void addCount(); // at the end
    void showCount(const QString& text);
    InstallationsState& state() const { return state_; }

    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    InstallationsState& state_;
    FlowLayout* row_;
    ElidedLabel* count_;
    QList<std::pair<QWidget*, int>> fields_;
};

class CalendarFilterBar : public InstallationFilterBar {
    Q_OBJECT

public:
    explicit CalendarFilterBar(InstallationsState& state);
    void refresh(const QString& countText);

private:
    DropdownField* installer_;
};

class ListFilterBar : public InstallationFilterBar {
    Q_OBJECT

public:
    explicit ListFilterBar(InstallationsState& state);
    void refresh(const QString& countText);

signals:
    void periodWanted();

private:
    DropdownField* status_;
    Button* period_;
    IconButton* clearPeriod_;
};
