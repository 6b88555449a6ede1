/*
 * Reads numbers and strike plate kinds from catalog data, with a defined answer for input that
 * fits neither.
 */
#include "catalogs/commissioning/onboarding_values.h"

#include "core/json.h"

#include <cmath>

using namespace Qt::StringLiterals;

std::optional<double> numFromNumberOrText(const QJsonValue& value)
{
    if (value.isDouble())
        return value.toDouble();
    bool isNumber = false;
    // Text is trimmed first, so " 12.5 " gives 12.5, while "12,5" and blank text give nothing.
    const double number = textOf(value).trimmed().toDouble(&isNumber);
    return isNumber && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

QString strikePlateKindLabel(const QString& kind)
{
    const std::pair<QLatin1StringView, QString> labels[] = {
        {"standard"_L1, u"Обычная ответная планка"_s},
        {"turn_tilt"_L1, u"Поворотно-откидная ответная планка"_s},
        {"lifter"_L1, u"Ответная планка приподнимателя"_s},
        {"riegel"_L1, u"Ответная планка среднего запора"_s},
        {"locking_mechanism"_L1, u"Ответная планка запорного механизма"_s},
        {"additional_scissors"_L1, u"Ответная планка дополнительных ножниц"_s},
        {"stulp_espagnolette"_L1, u"Ответная планка штульпового механизма"_s},
        {"microvent"_L1, u"Ответная планка микропроветривания"_s},
    };
    // Codes must match exactly, case included; the rest get the general label.
    for (const auto& [code, label] : labels)
        if (kind == code)
            return label;
    return u"Ответная планка"_s;
}
