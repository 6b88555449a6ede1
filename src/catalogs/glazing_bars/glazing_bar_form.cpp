#include "catalogs/glazing_bars/glazing_bar_form.h"

#include "catalog_data/decorative_bars.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

namespace {

std::optional<double> parseFieldDecimal(QStringView typed)
{
    return parseNumericText(typed);
}

bool isPositive(const QString& typed)
{
    return validateBarLength(typed, LeastLength::aboveZero).isEmpty();
}

bool isZeroOrMore(const QString& typed)
{
    return validateBarLength(typed, LeastLength::zero).isEmpty();
}

} // namespace

QString validateBarLength(const QString& typed, LeastLength least)
{
    const double length = parseFieldDecimal(typed).value_or(-1);
    if (least == LeastLength::zero)
        return length >= 0 ? QString() : u"Укажите число от 0"_s;
    return length > 0 ? QString() : u"Укажите число больше 0"_s;
}

GlazingBarForm GlazingBarForm::of(const QJsonObject& bar)
{
    GlazingBarForm form;
    form.kind = textOr(bar.value("kind"_L1), form.kind);
    form.isActive = boolOf(bar, u"is_active", true);
    for (const auto& [text, key] : std::initializer_list<std::pair<QString&, QLatin1StringView>>{
             {form.article, "article"_L1}, {form.name, "name"_L1}, {form.color, "color"_L1}})
        text = textOr(bar.value(key), text);
    for (const auto& [text, key] :
        std::initializer_list<std::pair<QString&, QLatin1StringView>>{{form.width, "width_mm"_L1},
            {form.edgeToAxis, "min_edge_axis_mm"_L1}, {form.axisSpacing, "min_axis_spacing_mm"_L1},
            {form.cavityFrom, "min_cavity_width_mm"_L1}, {form.cavityTo, "max_cavity_width_mm"_L1}})
        if (const QString length = barLengthText(bar.value(key)); !length.isEmpty())
            text = length;
    return form;
}

QString GlazingBarForm::problem() const
{
    const bool isNamed = !article.trimmed().isEmpty() && !name.trimmed().isEmpty() && !color.trimmed().isEmpty();
    if (!isNamed || !isPositive(width) || !isZeroOrMore(edgeToAxis) || !isZeroOrMore(axisSpacing))
        return u"Заполните обязательные размеры корректными значениями."_s;
    const bool isRange = isPositive(cavityFrom) && isPositive(cavityTo)
        && *parseFieldDecimal(cavityFrom) <= *parseFieldDecimal(cavityTo);
    return isBetweenGlass() && !isRange ? u"Укажите корректный диапазон камеры стеклопакета."_s : QString();
}

QJsonObject GlazingBarForm::record() const
{
    const auto cavity = [this](const QString& typed) {
        return isBetweenGlass() ? numberOrNull(parseFieldDecimal(typed)) : QJsonValue();
    };
    return {{u"kind"_s, kind}, {u"article"_s, article.trimmed()}, {u"name"_s, name.trimmed()},
        {u"color"_s, color.trimmed()}, {u"width_mm"_s, numberOrNull(parseFieldDecimal(width))},
        {u"min_edge_axis_mm"_s, numberOrNull(parseFieldDecimal(edgeToAxis))},
        {u"min_axis_spacing_mm"_s, numberOrNull(parseFieldDecimal(axisSpacing))},
        {u"min_cavity_width_mm"_s, cavity(cavityFrom)}, {u"max_cavity_width_mm"_s, cavity(cavityTo)},
        {u"is_active"_s, isActive}};
}

QString glazingBarDetails(const QJsonObject& bar)
{
    const QString kind = textOf(bar, u"kind") == "overlay"_L1 ? u"Накладной · 2 стороны"_s : u"Межстекольный"_s;
    const QString color = trimmedTextOf(bar, u"color");
    return u"%1 · %2 мм%3\nОтступ от края %4 мм · шаг %5 мм"_s.arg(kind, barLengthText(bar.value("width_mm"_L1)),
        color.isEmpty() ? QString() : u" · "_s + color, barLengthText(bar.value("min_edge_axis_mm"_L1)),
        barLengthText(bar.value("min_axis_spacing_mm"_L1)));
}
