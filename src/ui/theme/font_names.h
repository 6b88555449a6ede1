#pragma once

#include <QByteArray>

// A TrueType font under another family name of the same length, with the checksums that belong to it: Windows may
// refuse a font whose sums are wrong.
QByteArray renamedFont(QByteArray font, const QByteArray& family, const QByteArray& ownName);

// The sum of a part of a font file, as its own tables count it.
quint32 fontChecksum(QByteArrayView bytes);
