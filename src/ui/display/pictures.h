#pragma once

#include <QPixmap>

// The bytes of "data:image/png;base64,..."; empty for anything else.
QByteArray bytesOfDataUrl(const QString& url);

// A PNG, JPEG or SVG in the size that fits into the box (or fills it), with its proportions. Kept and shared under the
// key. Null when it is no picture.
QPixmap decodedPicture(const QByteArray& bytes, const QString& key, QSize box, bool fillsBox, qreal pixelRatio);
