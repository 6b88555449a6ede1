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
    // Whether it belongs to something that is neither, as only newer clients know. Nothing here shows or writes it.
    static bool isOfOtherOwner(const QJsonObject& json);
    QString targetKey() const; // of the target that it belongs to
};

// What a write of dimensions carries: the member's changes on top of what stands there now. Nobody's dimension is lost.
// Each editor counts its ids anew, so those of two members may be the same; then both stay, as does what both changed.
QList<GlazingBarMeasurement> mergedMeasurements(const QList<GlazingBarMeasurement>& opened,
    const QList<GlazingBarMeasurement>& mine, const QList<GlazingBarMeasurement>& now);
