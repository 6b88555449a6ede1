#include "catalogs/profiles/element_schema.h"

#include "core/codes.h"
#include "core/strict_json.h"

#include <QFile>
#include <QJsonDocument>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<ElementFieldEditor> fieldEditors[] = {
    {ElementFieldEditor::integer, "integer"_L1},
    {ElementFieldEditor::textarea, "textarea"_L1},
    {ElementFieldEditor::roleSelect, "role_select"_L1},
    {ElementFieldEditor::boolean, "boolean"_L1},
};
static_assert(isComplete(fieldEditors));

QStringList readTexts(const QJsonValue& value)
{
    QStringList texts;
    for (const QJsonValue& text : strictList(value)) {
        if (!text.isString())
            throw FormatError(u"Список содержит не только тексты"_s);
        texts.append(text.toString());
    }
    return texts;
}

CatalogElementFieldSchema parseElementSchemaField(const QJsonObject& json)
{
    return {.name = strictText(json["name"_L1]),
        .label = strictText(json["label"_L1]),
        .editor = memberOf(fieldEditors, strictText(json["editor"_L1])),
        .isRequired = json["required"_L1] == true,
        .hint = strictText(json["hint"_L1])};
}

CatalogElementRoleSchema parseElementSchemaRole(const QJsonObject& json)
{
    CatalogElementRoleSchema role{.role = strictText(json["role"_L1]),
        .label = strictText(json["label"_L1]),
        .pluralLabel = strictText(valueOf(json, u"plural_label", u"label")),
        .folder = strictText(json["folder"_L1]),
        .supportsDrawing = json["supports_drawing"_L1] == true,
        .supportsReinforcementLinks = json["supports_reinforcement_links"_L1] == true,
        .requiredSourceFields = readTexts(json["required_source_fields"_L1])};
    for (const QJsonObject& field : strictObjects(strictList(json["fields"_L1])))
        role.fields.append(parseElementSchemaField(field));
    return role;
}

Task<CatalogElementSchema> readCatalogElementSchema()
{
    QFile asset(u":/assets/catalog/catalog_element_schema.json"_s);
    if (!asset.open(QIODevice::ReadOnly))
        throw FormatError(u"Описание элементов каталога не найдено"_s);
    const QJsonDocument document = QJsonDocument::fromJson(asset.readAll());
    if (!document.isObject())
        throw FormatError(u"Описание элементов каталога не читается"_s);
    co_return parseCatalogElementSchema(document.object());
}

} // namespace

CatalogElementSchema parseCatalogElementSchema(const QJsonObject& json)
{
    CatalogElementSchema schema{.appliesToRoleOptions = readTexts(json["applies_to_role_options"_L1]),
        .version = strictWholeNumber(json["version"_L1])};
    for (const QJsonObject& role : strictObjects(strictList(json["roles"_L1])))
        schema.roles.append(parseElementSchemaRole(role));
    return schema;
}

Task<CatalogElementSchema> loadCatalogElementSchema()
{
    static const auto load = readCatalogElementSchema();
    return load;
}
