#pragma once

#include <QJsonObject>

// A write carries all keys that the server expects, whatever was changed, and no other: it may refuse both a missing
// one and one that it only ever answers. `expected` has them with the values that count where the record has none; what
// is an object there is treated alike, what is a number goes out as one, also where the server answers a text, and null
// leaves the value as it is.
//
//     wholeBody({{u"percent"_s, 0}, {u"tax"_s, QJsonObject{{u"mode"_s, u"none"_s}}}, {u"notes"_s, {}}}, record)
QJsonObject wholeBody(QJsonObject expected, const QJsonObject& record);
