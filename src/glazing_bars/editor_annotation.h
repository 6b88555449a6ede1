#pragma once

#include "construction/geometry/glazing_bar_measurement.h"

#include <QJsonObject>

enum class SprossEditorAnnotationOwnerKind { orderItem, assemblyGroup };
QString codeOf(SprossEditorAnnotationOwnerKind kind); // "order_item"

// The pinned dimensions of one position, single or assembled, as the server keeps them beside its layout.
struct GlazingBarEditorAnnotation {
    SprossEditorAnnotationOwnerKind ownerKind = SprossEditorAnnotationOwnerKind::orderItem;
    QString ownerId;
    int revision = 0; // of its own; the order's does not count
    QList<GlazingBarMeasurement> measurements;

    static GlazingBarEditorAnnotation fromJson(const QJsonValue& value); // throws FormatError
    QString targetKey() const; // of the target that it belongs to
};
