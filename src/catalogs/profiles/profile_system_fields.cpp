#include "catalogs/profiles/profile_system_fields.h"

#include "core/json.h"

using namespace Qt::StringLiterals;

static QJsonValue storedGrooveAxis(const QJsonObject& system)
{
    return firstOf(system, {"hardware_groove_axis_mm"_L1, "hardwareGrooveAxisMm"_L1});
}

ProfileSystemFields ProfileSystemFields::of(const QJsonObject& system)
{
    ProfileSystemFields fields{.brand = textOf(system, u"brand"),
        .series = textOf(system, u"series"),
        .notes = textOf(system, u"notes"),
        .sealThickness =
            textOf(firstOf(system, {"profile_strike_seal_thickness_mm"_L1, "profileStrikeSealThicknessMm"_L1})),
        .isActive = boolOf(system, u"is_active", true)};
    fields.type = textOr(system.value("system_type"_L1), fields.type);
    if (const auto axis = parseLooseInt(storedGrooveAxis(system)); axis == 9 || axis == 13)
        fields.grooveAxis = QString::number(*axis);
    return fields;
}

QJsonObject ProfileSystemFields::record(const QJsonObject& before) const
{
    const ProfileSystemFields shown = of(before);
    QJsonValue axis = grooveAxis.isEmpty() ? QJsonValue() : QJsonValue(grooveAxis.toInt());
    if (const QJsonValue stored = storedGrooveAxis(before);
        grooveAxis.isEmpty() && shown.grooveAxis.isEmpty() && !stored.isUndefined())
        axis = stored; // one of 10 mm, say, which the form cannot show
    QJsonObject record{{u"brand"_s, brand.trimmed()}, {u"series"_s, series.trimmed()}, {u"system_type"_s, type},
        {u"hardware_groove_axis_mm"_s, axis},
        {u"profile_strike_seal_thickness_mm"_s, numberOrNull(parseNumericText(QStringView(sealThickness)))},
        {u"is_active"_s, isActive}};
    if (const QString text = notes.trimmed(); !text.isEmpty() || !shown.notes.trimmed().isEmpty())
        record.insert("notes"_L1, textOrNull(text)); // null empties them
    return record;
}

QString missingTextProblem(const QString& typed)
{
    return typed.trimmed().isEmpty() ? u"Обязательное поле"_s : QString();
}

QString sealThicknessProblem(const QString& typed)
{
    if (typed.trimmed().isEmpty())
        return {};
    const std::optional<double> thickness = parseNumericText(QStringView(typed));
    if (!thickness)
        return u"Введите число"_s;
    constexpr double most = 20;
    return *thickness > 0 && *thickness <= most ? QString() : u"Допустимо от 0 до 20 мм"_s;
}
