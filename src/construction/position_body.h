#pragma once

#include "construction/construction.h"

// What the server gets of a position: to save it, and for all previews. Nothing beyond these keys goes out, the server
// merges. From the stored item come the quantity, the extras, and what its configuration holds beyond the
// construction; an empty object stands for a new position.
QJsonObject positionBody(const QJsonObject& storedItem, const Construction& construction);

// By the catalogue of the profile system's maker: the one way to check a construction against wind.
inline const QString staticsMethodology = QStringLiteral("catalog_system_provider");

QString constructionTypeCode(const Construction& construction); // "double_sash"
QJsonArray buildSashList(const SectionNode& root); // each sash and fixed pane; a shtulp leaf is two
