#include "construction/hardware/hardware_settings.h"

#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// The values of a key in the "hardware" section, in order.
QList<QJsonValue> hardwareValues(const QJsonObject& settings, QLatin1StringView key)
{
    QList<QJsonValue> values;
    for (const QJsonValue& setting : listOf(settings, u"hardware"))
        if (textOf(setting.toObject(), u"key") == key)
            values.append(setting["value"_L1]);
    return values;
}

QStringList piecesOf(QString list)
{
    QStringList pieces;
    for (const QString& piece : list.replace(u';', u',').split(u','))
        pieces.append(piece.trimmed());
    return pieces;
}

std::optional<HardwareHandleMode> parseHandleMode(const QString& text)
{
    const QString name = text.trimmed().toUpper();
    if (name == "KYO"_L1)
        return HardwareHandleMode::kyo;
    return name == "KYS"_L1 ? std::optional(HardwareHandleMode::kys) : std::nullopt;
}

QList<HardwareHandleMode> parseHandleModeList(const QString& text)
{
    QList<HardwareHandleMode> modes;
    for (const QString& piece : piecesOf(text))
        if (const auto mode = parseHandleMode(piece); mode && !modes.contains(*mode))
            modes.append(*mode);
    return modes.isEmpty() ? QList{HardwareHandleMode::kyo} : modes;
}

bool isKnownFinish(const QString& code)
{
    const QList<HingeCoverFinish>& catalog = hingeCoverFinishCatalog();
    return std::any_of(
        catalog.begin(), catalog.end(), [&](const HingeCoverFinish& known) { return known.code == code; });
}

// Two at most; the defaults when the text names none that is known.
QStringList parseHingeCoverFinishList(const QString& text, const QStringList& defaults)
{
    QStringList codes;
    for (const QString& code : piecesOf(text))
        if (isKnownFinish(code) && !codes.contains(code) && codes.size() < 2)
            codes.append(code);
    return codes.isEmpty() ? defaults : codes;
}

} // namespace

HandleModeSettings parseHandleModeSettings(const QJsonObject& settings)
{
    HandleModeSettings result;
    const QList<QJsonValue> allowed = hardwareValues(settings, "hardware_accado_handle_modes_enabled"_L1);
    const QList<QJsonValue> preferred = hardwareValues(settings, "hardware_accado_default_handle_mode"_L1);
    if (const QJsonValue modes = allowed.value(allowed.size() - 1); !modes.isNull() && !modes.isUndefined())
        result.allowedModes = parseHandleModeList(textOf(modes));
    result.defaultMode =
        parseHandleMode(textOf(preferred.value(preferred.size() - 1))).value_or(HardwareHandleMode::kyo);
    if (!result.allowedModes.contains(result.defaultMode))
        result.defaultMode = result.allowedModes.first();
    return result;
}

const QList<HingeCoverFinish>& hingeCoverFinishCatalog()
{
    static const QList<HingeCoverFinish> catalog{
        {u"white"_s, u"Белые"_s, u"1"_s},
        {u"silver"_s, u"Серебро"_s, u"2"_s},
        {u"champagne"_s, u"Шампань"_s, u"3"_s},
        {u"gold"_s, u"Золото"_s, u"4"_s},
        {u"bronze"_s, u"Бронза"_s, u"5"_s},
        {u"dark_brown"_s, u"Тёмно-коричневые"_s, u"6"_s},
    };
    return catalog;
}

HingeCoverFinishSettings hingeCoverFinishTable()
{
    return {
        {LaminationColor::none, {u"white"_s}},
        {LaminationColor::white, {u"white"_s}},
        {LaminationColor::anthracite, {u"champagne"_s}},
        {LaminationColor::goldenOak, {u"gold"_s, u"dark_brown"_s}},
        {LaminationColor::mahogany, {u"dark_brown"_s}},
    };
}

HingeCoverFinishSettings hingeCoverFinishesByLamination(const QJsonObject& settings)
{
    constexpr std::pair<LaminationColor, QLatin1StringView> keys[] = {
        {LaminationColor::none, "hardware_accado_hinge_cover_finish_none"_L1},
        {LaminationColor::white, "hardware_accado_hinge_cover_finish_white"_L1},
        {LaminationColor::anthracite, "hardware_accado_hinge_cover_finish_anthracite"_L1},
        {LaminationColor::goldenOak, "hardware_accado_hinge_cover_finish_golden_oak"_L1},
        {LaminationColor::mahogany, "hardware_accado_hinge_cover_finish_mahogany"_L1},
    };
    HingeCoverFinishSettings result = hingeCoverFinishTable();
    for (const auto& [color, key] : keys)
        result[color] = parseHingeCoverFinishList(textOf(hardwareValues(settings, key).value(0)), result[color]);
    return result;
}

QList<HingeCoverFinish> allowedHingeCoverFinishes(const HingeCoverFinishSettings& settings, LaminationColor color)
{
    QList<HingeCoverFinish> finishes;
    for (const QString& code : settings.value(color))
        for (const HingeCoverFinish& finish : hingeCoverFinishCatalog())
            if (finish.code == code)
                finishes.append(finish);
    return finishes.isEmpty() ? QList{hingeCoverFinishCatalog().first()} : finishes;
}

HingeCoverFinish defaultHingeCoverFinish(const HingeCoverFinishSettings& settings, LaminationColor color)
{
    return allowedHingeCoverFinishes(settings, color).first();
}

bool isHingeCoverFinishAllowed(const HingeCoverFinishSettings& settings, LaminationColor color, const QString& code)
{
    const QList<HingeCoverFinish> finishes = allowedHingeCoverFinishes(settings, color);
    return std::ranges::find(finishes, code, &HingeCoverFinish::code) != finishes.end();
}
