#pragma once

#include <QString>

// Why an action has its place on an order's page but does nothing yet. Whoever builds such a part removes its line here
// and finds every place that waits for it.
inline const QString comesWithGlazingBars = QStringLiteral("Появится вместе с раскладкой шпросов");
