#pragma once

#include <QString>

// A name under which every system can keep the file: no folders, no forbidden letters or words, at most 180 letters,
// with its extension intact. "КП: окна?.pdf" gives "КП_ окна_.pdf".
QString safeFileName(const QString& name);

QString fileExtensionOf(const QString& name); // with its dot: ".pdf"; empty for ".pdf" alone
