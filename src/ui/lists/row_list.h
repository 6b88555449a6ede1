#pragma once

#include <QtGlobal>

class QKeyEvent;
class QWidget;

// A list whose rows are widgets. Up, Down, Home, End and the page keys lead from row to row, whatever in the row has
// the focus; in the next row it goes to the same thing.
class RowList {
public:
    virtual ~RowList() = default;

    static RowList* around(const QWidget& widget); // the list that it stands in
    bool enter(); // by keyboard, into the first row

protected:
    virtual qsizetype rowCount() const = 0;
    virtual QWidget* rowInSight(qsizetype index) = 0; // scrolls there
    virtual qsizetype rowWithFocus() const = 0; // -1: none
    virtual qsizetype rowsInSight() const { return 0; } // as far as a page key goes; 0: it scrolls

    bool walk(const QKeyEvent& key); // false: the key leads nowhere

private:
    bool goTo(qsizetype row, int step, const QWidget* from);
};

// Leads into what the page or dialog around a widget lists: from a search field to what was found.
bool enterRowsNear(QWidget& widget);
