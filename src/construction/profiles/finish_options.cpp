#include "construction/profiles/finish_options.h"

#include "core/strict_json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

QString sideWords(LaminationType side)
{
    switch (side) {
    case LaminationType::outside:
        return u"снаружи"_s;
    case LaminationType::inside:
        return u"внутри"_s;
    case LaminationType::both:
        return u"с двух сторон"_s;
    case LaminationType::none:
        break;
    }
    return {};
}

bool isPresent(const QJsonObject& json, QStringView key)
{
    const QJsonValue value = json.value(key);
    return !value.isNull() && !value.isUndefined();
}

bool storesFilm(const ProfileFinishOption& option, LaminationColor color, LaminationType side)
{
    return option.isActive && option.isSelectable && option.finishType == ProfileFinishType::filmLamination
        && option.legacyLaminationColor.value_or(LaminationColor::none) != LaminationColor::none
        && recordCodeOf(*option.legacyLaminationColor) == recordCodeOf(color)
        && option.legacyLaminationType.value_or(LaminationType::none) != LaminationType::none
        && *option.legacyLaminationType == side;
}

} // namespace

ProfileFinishOption parseProfileFinishOption(const QJsonObject& json)
{
    const ProfileFinishOption defaults;
    ProfileFinishOption option{
        .code = textOr(json.value(u"code"), defaults.code),
        .label = textOr(json.value(u"label"), defaults.label),
        .finishType = profileFinishTypeNamed(textOf(json, u"finish_type")),
        .applicationSource = profileFinishSourceNamed(textOf(json, u"application_source")),
        .side = laminationTypeNamed(textOf(json, u"side")),
        .colorCode = textOf(json, u"color_code"),
        .colorLabel = textOf(json, u"color_label"),
        .swatch = parseSwatchColor(json.value(u"swatch_hex")),
        .priceBasis = textOr(json.value(u"price_basis"), defaults.priceBasis),
        .supplierArticlePattern = textOf(json, u"supplier_article_pattern"),
        .isActive = strictBool(json.value(u"is_active"), true),
        .isSelectable = strictBool(json.value(u"is_selectable"), true),
        .disabledReason = textOf(json, u"disabled_reason"),
        .notes = textOf(json, u"notes"),
    };
    if (isPresent(json, u"legacy_lamination_color"))
        option.legacyLaminationColor = laminationColorOfRecord(textOf(json, u"legacy_lamination_color"));
    if (isPresent(json, u"legacy_lamination_type"))
        option.legacyLaminationType = laminationTypeNamed(textOf(json, u"legacy_lamination_type"));
    return option;
}

LaminationColorOption parseLaminationColorOption(const QJsonObject& json)
{
    const LaminationColorOption defaults;
    return {
        .code = textOr(json.value(u"code"), defaults.code),
        .label = textOr(json.value(u"label"), defaults.label),
        .swatch = parseSwatchColor(json.value(u"swatch_hex")).value_or(defaults.swatch),
    };
}

std::optional<quint32> parseSwatchColor(const QJsonValue& value)
{
    if (value.isDouble())
        return quint32(value.toInteger());
    QString digits = textOf(value).trimmed();
    if (digits.startsWith(u'#'))
        digits.remove(0, 1);
    if (digits.size() == 6)
        digits.prepend("FF"_L1);
    bool isHexadecimal = false;
    const quint32 color = digits.toUInt(&isHexadecimal, 16);
    return isHexadecimal ? std::optional(color) : std::nullopt;
}

const ProfileFinishOption& builtInProfileFinishOption()
{
    static const ProfileFinishOption white{
        .colorLabel = u"Белый ПВХ"_s,
        .swatch = 0xFFF2F0EA,
        .legacyLaminationColor = LaminationColor::none,
        .legacyLaminationType = LaminationType::none,
        .priceBasis = u"white_profile"_s,
    };
    return white;
}

bool isLegacyLaminationColorOption(const LaminationColorOption& color)
{
    return laminationColorOfRecord(color.code) != LaminationColor::none;
}

QList<ProfileFinishOption> legacyFinishOptions(const LaminationColorOption& color)
{
    QList<ProfileFinishOption> options;
    for (const LaminationType side : {LaminationType::outside, LaminationType::inside, LaminationType::both})
        options.append({
            .code = u"legacy_%1_%2"_s.arg(color.code, nameOf(side)),
            .label = color.label + u' ' + sideWords(side),
            .finishType = ProfileFinishType::filmLamination,
            .side = side,
            .colorCode = color.code,
            .colorLabel = color.label,
            .swatch = color.swatch,
            .legacyLaminationColor = laminationColorOfRecord(color.code),
            .legacyLaminationType = side,
            .priceBasis = u"colored_profile"_s,
        });
    return options;
}

ProfileFinish profileFinishFromOption(const ProfileFinishOption& option)
{
    return {
        .code = option.code,
        .label = option.label,
        .finishType = option.finishType,
        .applicationSource = option.applicationSource,
        .side = option.side,
        .colorCode = option.colorCode,
        .colorLabel = option.colorLabel,
        .priceBasis = option.priceBasis,
        .supplierArticlePattern = option.supplierArticlePattern,
    };
}

std::optional<ProfileFinishOption> findLegacyFilmFinish(
    const QList<ProfileFinishOption>& options, LaminationColor color, LaminationType side)
{
    const auto found = std::ranges::find_if(
        options, [color, side](const ProfileFinishOption& option) { return storesFilm(option, color, side); });
    return found == options.end() ? std::nullopt : std::optional(*found);
}
