#include "catalogs/hardware/door_component_form.h"

#include "construction/hardware/door_component_kinds.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

namespace {

QString numberFieldText(const QJsonValue& value)
{
    return textOf(numberOrNull(parseNumericText(value)));
}

std::optional<double> parseDecimalField(const QString& typed)
{
    return parseNumericText(QStringView(typed));
}

bool isMissing(const QJsonObject& component, QStringView key)
{
    const QJsonValue value = component.value(key);
    return value.isUndefined() || value.isNull();
}

} // namespace

DoorComponentForm initDoorComponentEditor(const QJsonObject& component, const QList<QJsonObject>& systems)
{
    DoorComponentForm form;
    form.systemId = textOr(component.value("system_id"_L1), textOf(systems.value(0), u"id"));
    if (!component.isEmpty()) {
        const QString group = textOf(component, u"component_group"), kind = textOf(component, u"component_kind");
        form.group = doorComponentGroup(group) ? group : u"custom"_s; // the catalog lists it there, too
        const QStringList kinds = doorKindsOf(form.group);
        form.kind = kinds.contains(kind) ? kind : kinds.first();
    }
    form.name = textOf(component, u"name");
    form.article = textOf(component, u"article");
    form.manufacturer = textOf(component, u"manufacturer");
    form.supplier = textOf(component, u"supplier_name");
    if (!isMissing(component, u"quantity_per_door"))
        form.quantity = numberFieldText(component.value("quantity_per_door"_L1));
    form.unit = textOr(component.value("unit"_L1), form.unit);
    form.backset = numberFieldText(component.value("backset_mm"_L1));
    form.sortOrder = textOr(component.value("sort_order"_L1), form.sortOrder);
    form.notes = textOf(component, u"notes");
    form.isActive = boolOf(component, u"is_active", true);
    return form;
}

QJsonObject doorComponentFormToJson(const DoorComponentForm& form, const QJsonObject& before)
{
    const auto trimmedOr = [](const QString& text, const QString& fallback) {
        return text.trimmed().isEmpty() ? fallback : text.trimmed();
    };
    QJsonObject record{{u"component_group"_s, form.group}, {u"component_kind"_s, form.kind},
        {u"name"_s, form.name.trimmed()}, {u"article"_s, form.article.trimmed()},
        {u"manufacturer"_s, textOrNull(form.manufacturer.trimmed())},
        {u"supplier_name"_s, textOrNull(form.supplier.trimmed())},
        {u"quantity_per_door"_s, parseDecimalField(form.quantity).value_or(1)},
        {u"unit"_s, trimmedOr(form.unit, u"шт"_s)}, {u"backset_mm"_s, numberOrNull(parseDecimalField(form.backset))},
        {u"notes"_s, textOrNull(form.notes.trimmed())}, {u"is_active"_s, form.isActive},
        {u"sort_order"_s, parseInteger(form.sortOrder.trimmed()).value_or(100)}};
    insertIfSet(record, u"system_id", form.systemId);
    const DoorComponentForm shown = initDoorComponentEditor(before, {});
    if (!before.isEmpty() && form.group == shown.group && form.kind == shown.kind)
        for (const auto key : {"component_group"_L1, "component_kind"_L1})
            if (const QJsonValue stored = firstOf(before, {key}); !stored.isUndefined())
                record.insert(key, stored); // one that the form cannot show
    return record;
}

QString doorSystemLabel(const QJsonObject& system)
{
    QStringList words{trimmedTextOf(system, u"brand"), trimmedTextOf(system, u"series")};
    words.removeAll(QString());
    return words.isEmpty() ? u"Дверная система"_s : words.join(u' ');
}

QStringList doorKindsOf(const QString& group)
{
    QStringList kinds;
    for (const DoorComponentKind& kind : doorComponentKinds())
        if (kind.group == group)
            kinds.append(kind.code);
    return kinds;
}
