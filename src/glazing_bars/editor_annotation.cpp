#include "glazing_bars/editor_annotation.h"

#include "core/codes.h"
#include "core/strict_json.h"
#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<SprossEditorAnnotationOwnerKind> ownerKinds[] = {
    {SprossEditorAnnotationOwnerKind::orderItem, "order_item"_L1},
    {SprossEditorAnnotationOwnerKind::orderItem, "orderItem"_L1},
    {SprossEditorAnnotationOwnerKind::assemblyGroup, "assembly_group"_L1},
    {SprossEditorAnnotationOwnerKind::assemblyGroup, "assemblyGroup"_L1},
};
static_assert(isComplete(ownerKinds));

bool isDateOrNothing(const QJsonValue& value)
{
    const QString text = textOf(value).trimmed();
    return text.isEmpty() || tryParseDateTime(text);
}

[[noreturn]] void refuse(const QString& why)
{
    throw FormatError(why);
}

QList<GlazingBarMeasurement> measurementsIn(const QJsonValue& payload)
{
    if (!payload.isObject())
        refuse(u"Размеры шпросов без содержания"_s);
    const QJsonObject json = payload.toObject();
    if (parseInteger(valueOf(json, u"schemaVersion", u"schema_version")).value_or(0) < 1)
        refuse(u"Неизвестная версия размеров шпросов"_s);
    return parseMeasurementList(json.value("measurements"_L1));
}

} // namespace

QString codeOf(SprossEditorAnnotationOwnerKind kind)
{
    return codeOf(ownerKinds, kind);
}

static std::optional<SprossEditorAnnotationOwnerKind> ownerKindOf(const QJsonObject& json)
{
    return memberOf(ownerKinds, textOf(valueOf(json, u"ownerKind", u"owner_kind")));
}

bool GlazingBarEditorAnnotation::isOfOtherOwner(const QJsonObject& json)
{
    return !ownerKindOf(json);
}

GlazingBarEditorAnnotation GlazingBarEditorAnnotation::fromJson(const QJsonValue& value)
{
    const QJsonObject json = value.toObject();
    const auto kind = ownerKindOf(json);
    const QString ownerId = textOf(valueOf(json, u"ownerId", u"owner_id")).trimmed();
    const auto revision = parseInteger(json.value("revision"_L1));
    const bool isComplete = trimmedOrNull(json, u"id") && trimmedOrNull(valueOf(json, u"orderId", u"order_id"))
        && parseInteger(valueOf(json, u"schemaVersion", u"schema_version")).value_or(0) >= 1;
    if (!kind || ownerId.isEmpty() || !isComplete || revision.value_or(-1) < 0 || *revision > INT_MAX)
        refuse(u"Запись размеров шпросов не читается"_s);
    const QList<GlazingBarMeasurement> measurements = measurementsIn(json.value("payload"_L1));
    if (!isDateOrNothing(valueOf(json, u"createdAt", u"created_at"))
        || !isDateOrNothing(valueOf(json, u"updatedAt", u"updated_at")))
        refuse(u"Дата размеров шпросов не читается"_s);
    return {*kind, ownerId, int(*revision), measurements};
}

QString GlazingBarEditorAnnotation::targetKey() const
{
    return ownerKind == SprossEditorAnnotationOwnerKind::assemblyGroup ? u"group:"_s + ownerId : ownerId;
}

QList<GlazingBarMeasurement> mergedMeasurements(const QList<GlazingBarMeasurement>& opened,
    const QList<GlazingBarMeasurement>& mine, const QList<GlazingBarMeasurement>& now)
{
    using Measurements = QList<GlazingBarMeasurement>;
    const auto withId = [](const Measurements& list, const QString& id) {
        const auto found = std::ranges::find(list, id, &GlazingBarMeasurement::id);
        return found == list.end() ? nullptr : &*found;
    };
    Measurements merged;
    for (const GlazingBarMeasurement& theirs : now) {
        const GlazingBarMeasurement* before = withId(opened, theirs.id);
        const GlazingBarMeasurement* own = withId(mine, theirs.id);
        if (!before || *before != theirs)
            merged << theirs;
        else if (own)
            merged << *own;
    }
    for (GlazingBarMeasurement own : mine) {
        const GlazingBarMeasurement* before = withId(opened, own.id);
        const auto isSame = [&](GlazingBarMeasurement other) {
            other.id = own.id;
            return other == own;
        };
        if ((before && *before == own) || std::ranges::any_of(merged, isSame))
            continue;
        for (int number = 0; withId(merged, own.id); ++number)
            own.id = u"measurement-"_s + QString::number(number);
        merged << own;
    }
    return merged;
}
