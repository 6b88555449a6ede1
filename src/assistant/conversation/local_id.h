#pragma once

#include <QString>

// An id of the client's own making, unlike any other: "message-1767225600000000-12".
QString makeLocalId(QStringView prefix);
