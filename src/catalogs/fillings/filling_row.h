#pragma once

#include "ui/lists/table_cells.h"

#include <QJsonObject>

// A filling as a row of its catalog.

namespace FillingAction { // what the buttons of a row are named
inline const QString edit = QStringLiteral("edit"), showUsage = QStringLiteral("usage"),
                     remove = QStringLiteral("delete");
}

QList<TableColumn> glassCatalogColumns();
TableRow buildGlassCatalogRow(const QJsonObject& filling, bool isBusy);
