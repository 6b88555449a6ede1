#pragma once

#include "core/task.h"

#include <QPixmap>

struct UiColors;

// The bytes of "data:image/png;base64,..."; empty for anything else.
QByteArray bytesOfDataUrl(const QString& url);
QString pictureKey(const QByteArray& bytes); // the same for the same picture

// A PNG, JPEG or SVG in the size that fits into the box, with its proportions. Kept and shared under the key. Null when
// it is no picture.
QPixmap decodedPicture(const QByteArray& bytes, const QString& key, QSize box, qreal pixelRatio);
// The same, made on another thread: a technical drawing takes longer than a frame. What is kept is there at once.
Task<QPixmap> decodePicture(QByteArray bytes, QString key, QSize box, qreal pixelRatio);

// Some part of a picture, in shares of the whole, in as many pixels. For another thread, too.
QImage drawnPart(const QByteArray& bytes, const QRectF& part, QSize pixels);

// Technical drawings have dark lines: they need a light sheet under them in every theme.
QColor pictureSheet(const UiColors& colors);
