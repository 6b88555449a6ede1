#pragma once

#include <QWidget>

class ElidedLabel;
class KeyedRows;
class StatusChip;
struct RowSource;

// A part of a list of people: pictogram, title and number, then the rows, or words in their place.
class PeopleSection : public QWidget {
    Q_OBJECT

public:
    PeopleSection(const QString& icon, const QString& title, const QString& emptyText, QWidget* parent = nullptr);

    void show(const RowSource& rows);
    using QWidget::show;

private:
    StatusChip* count_;
    KeyedRows* rows_;
    QWidget* empty_;
};
