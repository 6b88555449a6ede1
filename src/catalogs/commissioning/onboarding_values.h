#pragma once

#include <QJsonValue>
#include <QString>

#include <optional>

// How the makers' catalogs write what their articles are made for. Whole millimetres are read by `parseLooseInt`.

std::optional<double> numFromNumberOrText(const QJsonValue& value); // a text has a decimal point, never a comma
QString strikePlateKindLabel(const QString& kind); // "Ответная планка" for one that nobody knows
