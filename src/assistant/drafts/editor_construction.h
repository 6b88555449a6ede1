#pragma once

#include "assistant/contracts/product_draft.h"
#include "assistant/contracts/workspace_configuration.h"
#include "construction/construction.h"
#include "construction/constructor_catalogs.h"

// What the constructor gets of a draft. The service draws a window and names what was chosen for it; the constructor
// wants both in one construction.

// Both throw FormatError when the construction cannot be read. The draft must have a drawing.
Construction editorConstructionOf(const AiProductDraft& draft, const ConstructorCatalogs& catalogs);
Construction editorConstructionOf(const AiWorkspaceConfiguration& confirmed);

// With hardware of that system, unless the construction has its own or takes none.
Construction prepareEditorConstruction(Construction construction, const QString& systemCode, bool isMicrovent);

// The entry of an enabled system for windows; empty when there is none with this id.
QJsonObject findProductionHardwareSystem(const ConstructorCatalogs& catalogs, const QString& systemId);
QString productionHardwareSystemCode(const ConstructorCatalogs& catalogs, const QString& systemId); // or empty
