#pragma once

#include <QColor>
#include <QJsonObject>
#include <QString>

// What the server says about a position: whether it can be made and priced.
struct PositionStatusLook {
    QColor color = {}; // invalid: all is well, nothing to be marked
    QString hint = {}; // the reasons, one a line

    bool operator==(const PositionStatusLook&) const = default;
};

PositionStatusLook positionStatusOf(const QJsonObject& item);
