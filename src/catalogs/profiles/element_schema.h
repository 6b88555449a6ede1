#pragma once

#include "core/task.h"

#include <QJsonObject>

// What the elements of a profile system are described by, for each role. The program brings it along.

enum class ElementFieldEditor { integer, textarea, roleSelect, boolean };

struct CatalogElementFieldSchema {
    QString name; // as the element's record has it
    QString label;
    std::optional<ElementFieldEditor> editor; // none: a line of text
    bool isRequired = false;
    QString hint;
};

struct CatalogElementRoleSchema {
    QString role;
    QString label;
    QString pluralLabel;
    QString folder; // of its drawings
    bool supportsDrawing = false;
    bool supportsReinforcementLinks = false;
    QList<CatalogElementFieldSchema> fields;
    QStringList requiredSourceFields;
};

struct CatalogElementSchema {
    QList<CatalogElementRoleSchema> roles;
    QStringList appliesToRoleOptions;
    std::optional<int> version;
};

CatalogElementSchema parseCatalogElementSchema(const QJsonObject& json); // throws FormatError
Task<CatalogElementSchema> loadCatalogElementSchema(); // read once in a run
