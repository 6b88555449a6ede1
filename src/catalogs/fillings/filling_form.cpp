/*
 * Carries a filling from its stored record into the editor's form, checks the form and turns it
 * back into a record. The problem methods answer a message to show or an empty text, and record()
 * does not call them, so the caller has to check first. The type code decides throughout whether
 * characteristics or a colour count. The tag helpers take a list and return the changed copy,
 * comparing without letter case.
 */
#include "catalogs/fillings/filling_form.h"

#include "catalogs/fillings/filling_record.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

QString FillingForm::formulaProblem() const
{
    if (!formula.trimmed().isEmpty())
        return {};
    return isGlassUnit() ? u"Укажите формулу"_s : u"Укажите название"_s;
}

// Unreadable text counts as 0 and fails the first check. A fraction passes the second one only
// while the text is exactly as opened: a form opened with "5.5" can be saved untouched, but
// changing it to "6.5" asks for a whole number.
QString FillingForm::thicknessProblem(const FillingForm& opened) const
{
    if (parseNumericText(QStringView(thickness)).value_or(0) <= 0)
        return u"Укажите толщину больше 0"_s;
    return parseInteger(thickness) || thickness == opened.thickness ? QString() : u"Укажите толщину целым числом"_s;
}

QString FillingForm::colorProblem() const
{
    const bool isMissing = !isGlassUnit() && hasColorOfCatalog(colorMode) && colorId.isEmpty();
    return isMissing ? u"Выберите цвет заполнения"_s : QString();
}

// Whatever does not belong to the type is dropped here, not when the type changes: a glass unit is
// written with colour mode "none" and a null colour, any other filling with an empty tag list.
QJsonObject FillingForm::record() const
{
    const QStringList features = isGlassUnit() ? tags : QStringList();
    // A colour id left over from an earlier mode is written as null once the mode is "none" or
    // "white".
    const bool hasColor = !isGlassUnit() && hasColorOfCatalog(colorMode);
    return withFeatureFlags({{u"filling_type_id"_s, textOrNull(typeId)}, {u"formula"_s, formula.trimmed()},
        {u"thickness_mm"_s, numberOrNull(parseNumericText(QStringView(thickness)))},
        {u"filling_color_mode"_s, isGlassUnit() ? u"none"_s : colorMode},
        {u"filling_color_id"_s, hasColor ? textOrNull(colorId) : QJsonValue()},
        {u"feature_tags"_s, QJsonArray::fromStringList(features)}, {u"notes"_s, textOrNull(notes.trimmed())}});
}

// The flags are worked out from feature_tags and replace any that the record had, so the tags must
// be in place before the call. Without tags all three become false.
QJsonObject withFeatureFlags(QJsonObject record)
{
    const QStringList features = textsOf(listOf(record, u"feature_tags"));
    record.insert("is_energy_saving"_L1, containsIgnoringCase(features, u"Энергосберегающий"_s));
    record.insert("is_multifunctional"_L1, containsIgnoringCase(features, u"Мультифункциональный"_s));
    record.insert("is_tinted"_L1, containsIgnoringCase(features, u"Тонированный"_s));
    return record;
}

// The filling's own values win, then those of the type, then the form's defaults. With neither
// code known, the form stays a glass unit.
FillingForm initFillingEditorFields(const QJsonObject& filling, const QJsonObject& type)
{
    FillingForm form;
    form.typeId = textOr(filling.value("filling_type_id"_L1), textOf(type, u"id"));
    form.typeCode = trimmedOrNull(filling, u"filling_type_system_code")
                        .value_or(trimmedOrNull(type, u"system_code").value_or(form.typeCode));
    form.formula = textOf(filling, u"formula");
    form.thickness = textOf(filling, u"thickness_mm");
    form.notes = textOf(filling, u"notes");
    form.tags = glassFeatureTags(filling);
    form.colorMode = textOr(filling.value("filling_color_mode"_L1), form.colorMode);
    form.colorId = textOf(filling, u"filling_color_id");
    return form;
}

bool hasColorOfCatalog(const QString& colorMode)
{
    return colorMode == "one_sided"_L1 || colorMode == "two_sided"_L1;
}

// Trims the ends and joins inner runs of spaces, so "  Тёплая   рамка " becomes "Тёплая рамка".
QString normalizeFeatureTag(const QString& typed)
{
    return typed.simplified();
}

// Blank text and a tag already there in another letter case leave the list as it was.
QStringList addFeatureTag(QStringList tags, const QString& typed)
{
    const QString tag = normalizeFeatureTag(typed);
    if (!tag.isEmpty() && !containsIgnoringCase(tags, tag))
        tags.append(tag);
    return tags;
}

QStringList removeFeatureTag(QStringList tags, const QString& tag)
{
    tags.removeIf([&tag](const QString& one) { return one.toLower() == tag.toLower(); });
    return tags;
}

QStringList customFeatureTags(const QStringList& tags)
{
    QStringList custom;
    for (const QString& tag : tags)
        if (!containsIgnoringCase(standardGlassFeatureTags, tag))
            custom.append(tag);
    return custom;
}

FormulaFeatures FormulaFeatures::fromJson(const QJsonObject& answer)
{
    return {.tags = normalizeGlassFeatureTags(listOf(answer, u"feature_tags")),
        .thicknessMm = parseSuggestedThickness(answer.value("thickness_mm"_L1))};
}

// Zero, negative and unreadable values all become "no suggestion", so they cannot pass for a
// thickness that was found.
std::optional<qint64> parseSuggestedThickness(const QJsonValue& value)
{
    const std::optional<qint64> thicknessMm = parseLooseInt(value);
    return thicknessMm.value_or(0) >= 1 ? thicknessMm : std::nullopt;
}
