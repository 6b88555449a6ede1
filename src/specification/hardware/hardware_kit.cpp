#include "specification/hardware/hardware_kit.h"

#include "core/json.h"
#include "core/text.h"
#include "specification/hardware/kit_article_labels.h"

#include <QRegularExpression>

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

std::optional<qint64> wholeMm(const QJsonObject& json, QStringView key)
{
    const std::optional<double> mm = parseNumeric(json.value(key));
    return mm && std::abs(*mm) < 1e9 ? std::optional(std::llround(*mm)) : std::nullopt;
}

QString weightText(const QJsonObject& sash)
{
    const QJsonValue weight = sash.value("sash_weight_kg"_L1);
    if (weight.isUndefined() || weight.isNull())
        return u"вес не рассчитан"_s;
    const std::optional<double> kilograms = parseNumeric(weight);
    if (!kilograms)
        return u"вес "_s + textOf(weight) + u" кг"_s;
    return u"вес %1 кг"_s.arg(QString::number(*kilograms, 'f', *kilograms == std::floor(*kilograms) ? 0 : 1));
}

QString handleText(const QJsonObject& sash)
{
    const std::optional<qint64> bottom = wholeMm(sash, u"handle_bottom_offset_mm");
    if (!bottom)
        return {};
    const qint64 axis = wholeMm(sash, u"handle_axis_offset_mm").value_or(0);
    const QString suffix =
        axis ? u" (KY %1 + ось %2)"_s.arg(wholeMm(sash, u"handle_height_mm").value_or(*bottom)).arg(axis) : QString();
    if (textOf(sash, u"package_family_code").contains("shtulp_passive_drive"_L1))
        return u"штульповый привод: ось %1 мм от низа створки"_s.arg(*bottom) + suffix;
    if (textOf(sash, u"opening_type") == "tilt"_L1)
        return u"ось ручки %1 мм от левого края"_s.arg(*bottom) + suffix;
    return u"ручка %1 мм от низа"_s.arg(*bottom) + suffix;
}

// The article that was chosen, among those that would do.
QJsonObject chosenCandidate(const QJsonObject& binding)
{
    const QString article = textOf(binding, u"resolved_default_article_code");
    for (const QJsonObject& candidate : objectsOf(listOf(binding, u"candidates")))
        if (textOf(candidate, u"article_code") == article)
            return candidate;
    return {};
}

// "drive_kys-long" becomes "Drive Kys Long".
QString readableCode(const QString& code)
{
    static const QRegularExpression gaps(u"[_\\s-]+"_s);
    QStringList words = code.split(gaps, Qt::SkipEmptyParts);
    for (QString& word : words)
        word = word.first(1).toUpper() + word.sliced(1);
    return words.isEmpty() ? u"Артикул"_s : words.join(u' ');
}

QString baseLabel(const QJsonObject& candidate, const QString& type, const QString& family)
{
    for (const QString& label : {kitFamilyLabel(family), kitTypeLabel(type), textOf(candidate, u"family_name")})
        if (!label.isEmpty())
            return label;
    return readableCode(family.isEmpty() ? type : family);
}

QString sizeRangeText(const QJsonObject& candidate, const QString& edge) // "klg", "kly"
{
    const auto least = parseLooseInt(candidate.value(edge + u"_min_mm"_s));
    const auto most = parseLooseInt(candidate.value(edge + u"_max_mm"_s));
    if (least && most)
        return u"%1-%2"_s.arg(*least).arg(*most);
    if (most)
        return u"до %1"_s.arg(*most);
    return least ? u"от %1"_s.arg(*least) : QString();
}

QString inBrackets(const QString& range)
{
    return range.isEmpty() ? QString() : u" ("_s + range + u" мм)"_s;
}

// Whichever edge of the sash the part is chosen by.
QString chosenRange(const QJsonObject& binding, const QJsonObject& candidate)
{
    QString basis = textOf(binding, u"selection_basis");
    if (basis.isEmpty())
        basis = textOf(candidate, u"selection_basis");
    const QString byWidth = sizeRangeText(candidate, u"klg"_s);
    const QString byHeight = sizeRangeText(candidate, u"kly"_s);
    const bool isByWidth = basis == "KLG"_L1;
    const QString& first = isByWidth ? byWidth : byHeight;
    return first.isEmpty() ? (isByWidth ? byHeight : byWidth) : first;
}

int hingeOrder(const QString& family)
{
    if (family.contains("_frame"_L1))
        return family.contains("_upper"_L1) ? 60 : family.contains("_lower"_L1) ? 61 : 62;
    if (!family.contains("_sash"_L1))
        return 74;
    return family.contains("_upper"_L1) ? 70
        : family.contains("_middle"_L1) ? 71
        : family.contains("_lower"_L1)  ? 72
                                        : 73;
}

QList<KitArticleRow> kitRows(const QJsonObject& sash, const HardwareKitWords& words)
{
    QList<KitArticleRow> rows;
    const QList<QJsonObject> bindings = objectsOf(listOf(sash, u"bindings"));
    for (int index = 0; index < bindings.size(); ++index) {
        const QJsonObject& binding = bindings[index];
        const QString article = textOf(binding, u"resolved_default_article_code");
        if (article.isEmpty())
            continue;
        rows.append({.name = kitArticleName(binding, words.hingeCoverFinishLabel),
            .articleCode = article,
            .quantity = kitRowQuantity(binding),
            .sortOrder =
                kitRowOrder(textOf(binding, u"component_type_code"), textOf(binding, u"component_family_code")),
            .bindingIndex = index});
    }
    std::ranges::sort(rows, {}, [](const KitArticleRow& row) { return std::pair(row.sortOrder, row.bindingIndex); });
    return rows;
}

} // namespace

QList<KitSashGroup> kitSashGroups(const QJsonObject& preview, const HardwareKitWords& words)
{
    QList<KitSashGroup> groups;
    for (const QJsonObject& sash : objectsOf(listOf(preview, u"sashes")))
        if (const QList<KitArticleRow> rows = kitRows(sash, words); !rows.isEmpty())
            groups.append({sashCaption(sash, words.sashLabels), rows});
    return groups;
}

QStringList kitSashLines(const QJsonObject& preview, const HardwareKitWords& words)
{
    QStringList lines;
    for (const QJsonObject& sash : objectsOf(listOf(preview, u"sashes")))
        lines.append(sashSizeLine(sash, words.sashLabels));
    return lines;
}

QString sashCaption(const QJsonObject& sash, const QStringList& sashLabels)
{
    const QString word = u"Створка"_s;
    if (const QString label = trimmedTextOf(sash, u"sash_label"); !label.isEmpty())
        return label.startsWith(word) ? label : word + u' ' + label;
    const std::optional<qint64> index = parseLooseInt(sash.value("sash_index"_L1));
    if (!index)
        return word;
    const QString label = *index >= 0 ? sashLabels.value(*index) : QString();
    return word + u' ' + (label.isEmpty() ? QString::number(*index + 1) : label);
}

QString sashSizeLine(const QJsonObject& sash, const QStringList& sashLabels)
{
    QStringList parts{sashCaption(sash, sashLabels) + u": "_s + weightText(sash)};
    const std::optional<qint64> width = wholeMm(sash, u"klg_mm");
    const std::optional<qint64> height = wholeMm(sash, u"kly_mm");
    if (width && height)
        parts.append(u"фальц %1 × %2 мм"_s.arg(*width).arg(*height));
    if (const QString handle = handleText(sash); !handle.isEmpty())
        parts.append(handle);
    return parts.join(u", "_s);
}

int kitRowQuantity(const QJsonObject& binding)
{
    const qint64 quantity =
        parseLooseInt(firstOf(binding, {"quantity_default"_L1, "quantityDefault"_L1, "quantity"_L1})).value_or(1);
    return quantity > 0 ? int(std::min<qint64>(quantity, 999)) : 1;
}

int kitRowOrder(const QString& typeCode, const QString& familyCode)
{
    if (typeCode == "hinge"_L1)
        return hingeOrder(familyCode);
    constexpr std::pair<QLatin1StringView, int> orders[] = {
        {"drive"_L1, 10},
        {"scissors"_L1, 20},
        {"middle_lock"_L1, 30},
        {"corner_transfer"_L1, 40},
        {"long_corner_transfer"_L1, 50},
        {"tilt_turn_espagnolette"_L1, 50},
        {"drive_espagnolette"_L1, 50},
        {"stulp_drive"_L1, 50},
        {"stulp_drive_espagnolette"_L1, 50},
        {"stulp_espagnolette"_L1, 50},
        {"extension"_L1, 50},
        {"additional_lock"_L1, 50},
        {"holder"_L1, 50},
        {"middle_press"_L1, 50},
        {"mishandling_device"_L1, 50},
        {"strike_plate"_L1, 80},
        {"hinge_cover"_L1, 100},
    };
    for (const auto& [code, order] : orders)
        if (typeCode == code)
            return order;
    return 90;
}

QString kitArticleName(const QJsonObject& binding, const QString& hingeCoverFinishLabel)
{
    const QJsonObject candidate = chosenCandidate(binding);
    if (const QString name = textOf(candidate, u"article_name"); !name.isEmpty())
        return name;
    const QString type = textOf(binding, u"component_type_code");
    const QString family = textOf(binding, u"component_family_code");
    const QString base = baseLabel(candidate, type, family);
    if (type == "drive"_L1)
        return base + inBrackets(sizeRangeText(candidate, u"kly"_s));
    if (type == "scissors"_L1) {
        const QString scissors = family == "scissors_tilt_standard"_L1 ? u"Откидные фрамужные ножницы"_s
            : family == "scissors_fanlight_standard"_L1                ? u"Фрамужные ножницы"_s
                                                                       : u"Ножницы створки"_s;
        return scissors + inBrackets(sizeRangeText(candidate, u"klg"_s));
    }
    if (type == "corner_transfer"_L1) {
        const std::optional<qint64> pins = parseLooseInt(candidate.value("kp_count"_L1));
        return (family.contains("narrow"_L1) ? u"Узкая угловая передача"_s : base)
            + (pins ? u", "_s + pinCountText(*pins) : QString());
    }
    if (type == "hinge_cover"_L1 && !hingeCoverFinishLabel.isEmpty())
        return base + u" ("_s + hingeCoverFinishLabel.first(1).toLower() + hingeCoverFinishLabel.sliced(1) + u')';
    const QStringList cutToLength{u"middle_lock"_s, u"long_corner_transfer"_s, u"extension"_s,
        u"tilt_turn_espagnolette"_s, u"drive_espagnolette"_s};
    if (!cutToLength.contains(type))
        return base;
    const std::optional<qint64> length = parseLooseInt(candidate.value("boy_mm"_L1));
    return base + (length ? u" %1 мм"_s.arg(*length) : QString()) + inBrackets(chosenRange(binding, candidate));
}

QString pinCountText(qint64 count)
{
    return QString::number(count) + u' ' + pluralOf(std::abs(count), u"цапфа", u"цапфы", u"цапф");
}
