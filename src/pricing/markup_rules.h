#pragma once

#include <QJsonObject>
#include <QString>

#include <optional>

// Markups by product category and price group, as the server keeps them in an order's terms and in markup profiles:
// {category: {"rules": {group: rule}}}. What has another shape is passed over and stays as it is.

struct MarkupCode {
    QLatin1StringView code;
    QStringView label;
};
inline constexpr MarkupCode productCategories[] = {
    {QLatin1StringView("standard_windows"), u"Стандартные окна"},
    {QLatin1StringView("nonstandard_windows"), u"Нестандартные окна"},
};
// The base markup of a category is a group, too; it comes first.
inline constexpr MarkupCode priceGroups[] = {
    {QLatin1StringView("category_default"), u"Базовая наценка категории"},
    {QLatin1StringView("profiles"), u"Профили"},
    {QLatin1StringView("connecting_profiles"), u"Соединительные профили"},
    {QLatin1StringView("additional_profiles"), u"Дополнительные профили"},
    {QLatin1StringView("decorative_bars"), u"Декоративные шпросы"},
    {QLatin1StringView("reinforcements"), u"Армирование"},
    {QLatin1StringView("glass_units"), u"Стеклопакеты"},
    {QLatin1StringView("window_hardware"), u"Оконная фурнитура"},
    {QLatin1StringView("door_hardware"), u"Дверная фурнитура"},
};

bool followsDefaultMarkup(const QJsonObject& rule); // unless `use_default` is exactly false
double markupOf(const QJsonObject& rule, double defaultPercent); // in force
// Every category gets its "category_default" rule, rewritten for that percent. `source` names where it comes from.
QJsonObject withDefaultMarkup(QJsonObject categoryRules, double percent, const QString& source);
// As they are sent: the same, and every other rule says which markup is in force for it. An own one stays exactly.
QJsonObject rulesInForce(QJsonObject categoryRules, double percent, const QString& source);

double parseDecimalInput(const QString& typed); // "12,5"; 0 for everything that is no number
QString formatMarkupPercent(const QJsonValue& percent); // "15", "12.50"
QString formatRoublesOrDash(std::optional<double> amount); // "1 235 ₽", "— ₽"
