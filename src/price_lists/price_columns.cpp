#include "price_lists/price_columns.h"

#include "core/json.h"
#include "core/text.h"

using namespace Qt::StringLiterals;

ColumnRoles columnRolesOf(PriceListKind kind)
{
    if (kind == PriceListKind::fillings)
        return {.key = ColumnRole::formula, .optional = ColumnRole::thickness};
    return {.key = ColumnRole::article, .optional = ColumnRole::name};
}

QString columnKey(ColumnRole role)
{
    switch (role) {
    case ColumnRole::article:
        return u"article_column"_s;
    case ColumnRole::formula:
        return u"formula_column"_s;
    case ColumnRole::price:
        return u"price_column"_s;
    case ColumnRole::name:
        return u"name_column"_s;
    case ColumnRole::thickness:
        return u"thickness_column"_s;
    }
    return {};
}

QStringList importHeadersOf(const QJsonObject& uploaded)
{
    QStringList headers;
    for (const QJsonValue& header : listOf(uploaded, u"headers"))
        headers.append(textOf(header));
    return headers;
}

QList<Choice> headerChoices(const QJsonObject& uploaded)
{
    QList<Choice> choices;
    for (const QString& header : importHeadersOf(uploaded))
        if (isNonBlank(header))
            choices.append({header, header.trimmed()});
    return choices;
}

namespace {

// The first synonym that fits any header decides.
QString findHeaderBySynonyms(const QStringList& headers, const QStringList& synonyms)
{
    for (const QString& synonym : synonyms)
        for (const QString& header : headers)
            if (header.toLower().contains(synonym))
                return header;
    return {};
}

QString findDiscountPriceHeader(const QStringList& headers)
{
    for (const QString& header : headers)
        if (const QString text = header.toLower(); text.contains(u"цен"_s) && text.contains(u"скид"_s))
            return header;
    return {};
}

// The first header that fits any synonym decides.
QString firstHeaderLike(const QStringList& headers, const QStringList& synonyms)
{
    for (const QString& header : headers)
        for (const QString& synonym : synonyms)
            if (header.toLower().contains(synonym))
                return header;
    return headers.value(0);
}

} // namespace

PriceColumns pickPriceColumns(const QStringList& headers)
{
    const QString discounted = findDiscountPriceHeader(headers);
    return {{ColumnRole::article, findHeaderBySynonyms(headers, {u"артикул"_s, u"article"_s, u"код товара"_s})},
        {ColumnRole::price,
            discounted.isEmpty() ? findHeaderBySynonyms(headers, {u"цена"_s, u"price"_s, u"стоимость"_s}) : discounted},
        {ColumnRole::name, findHeaderBySynonyms(headers, {u"наименование"_s, u"название"_s, u"name"_s})}};
}

PriceColumns autoMapPriceColumns(const QStringList& headers)
{
    return {{ColumnRole::article, firstHeaderLike(headers, {u"артикул"_s, u"article"_s, u"код"_s})},
        {ColumnRole::formula,
            firstHeaderLike(headers, {u"формула"_s, u"formula"_s, u"стеклопакет"_s, u"заполнение"_s})},
        {ColumnRole::thickness, firstHeaderLike(headers, {u"толщина"_s, u"thickness"_s})},
        {ColumnRole::name, firstHeaderLike(headers, {u"наименование"_s, u"name"_s})},
        {ColumnRole::price, firstHeaderLike(headers, {u"цена"_s, u"price"_s})}};
}
