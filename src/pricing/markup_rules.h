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
inline constexpr QLatin1StringView categoryDefault("category_default");
inline constexpr MarkupCode priceGroups[] = {
    {categoryDefault, u"Базовая наценка категории"},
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
std::optional<double> ownMarkupOf(const QJsonObject& rule); // nothing: it follows, or has none that can be read
// For a new base markup: each category gets a "category_default" rule, and each rule that follows says what is in force
// for it now. Own markups stay exactly, that of a category too. `source` names where the base markup comes from.
QJsonObject rulesInForce(QJsonObject categoryRules, double percent, const QString& source);

QString markupProblemOf(std::optional<double> typed); // why it can't be a new markup, or nothing
QString formatMarkupPercent(const QJsonValue& percent); // "15", "12.50"
QString formatRoublesOrDash(std::optional<double> amount); // "1 235 ₽", "— ₽"
