#pragma once

#include "ui/overlays/popup.h"

#include <QColor>
#include <QFuture>
#include <QPixmap>

#include <optional>

// Marks rows that belong together: they stand on one ground, with a stripe at the left.
struct RowTint {
    QColor ground; // opaque; without one the row is a plain one
    QColor stripe;
    QColor edge = {}; // around a row that stands on its own
};

// A line of a menu or of a drop-down's list.
struct PopupRow {
    enum class Kind { choice, heading, divider };

    QString text = {};
    QString detail = {}; // a second, muted line
    QString icon = {};
    QPixmap picture = {}; // in place of the icon: a logo, a colour
    QPixmap pictureAfter = {};
    QString key = {}; // the element's fixed name
    bool isCurrent = false; // carries the check mark
    bool isEnabled = true;
    bool isDestructive = false;
    RowTint tint = {};
    bool isRadio = false; // one of a set: a round mark before the text in place of the check mark
    int height = 0; // unlike the others of its list
    Kind kind = Kind::choice;

    static PopupRow heading(const QString& text) { return {.text = text, .kind = Kind::heading}; }
    static PopupRow divider() { return {.kind = Kind::divider}; }
};

struct PopupListLook {
    PopupOptions popup = {};
    int rowHeight = 44;
    int textSize = 14;
    bool isMenu = false; // as wide as its texts; the chosen row is marked, not tinted
};

// Shows the rows and answers the index of the chosen one, or nothing when the list was closed otherwise. The answer
// comes after the list has gone.
//
//     const auto index = co_await chooseFromList(*this, rows);
QFuture<std::optional<int>> chooseFromList(QWidget& opener, QList<PopupRow> rows, PopupListLook look = {});
