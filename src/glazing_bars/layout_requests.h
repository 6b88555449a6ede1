#pragma once

#include "api/api_client.h"
#include "glazing_bars/editor_annotation.h"
#include "glazing_bars/layout_result.h"

// What the server can do with the glazing bars of an order. Writes name the revision of the order that is shown.

Task<LayoutResult> postLayoutPreview(ApiClient& api, QString orderId, QJsonObject request);
Task<QJsonObject> putGlazingBarLayouts(
    ApiClient& api, QString orderId, QJsonObject request, std::optional<int> revision);
Task<QJsonObject> sendDeleteGlazingBarLayouts(
    ApiClient& api, QString orderId, QStringList itemIds, std::optional<int> revision);

// Another bar in the places of the stored ones. The preview answers the new `decorativeBars` by item.
Task<QHash<QString, QJsonObject>> postGlazingBarVariantPreview(
    ApiClient& api, QString orderId, QStringList itemIds, QString barId);
Task<QJsonObject> patchGlazingBarLayoutVariant(
    ApiClient& api, QString orderId, QStringList itemIds, QString barId, std::optional<int> revision);

// Pinned dimensions. `expectedRevision` is that of the record itself; 0 makes a new one.
Task<QList<GlazingBarEditorAnnotation>> fetchEditorAnnotations(ApiClient& api, QString orderId);
Task<GlazingBarEditorAnnotation> putGlazingBarEditorAnnotation(ApiClient& api, QString orderId,
    SprossEditorAnnotationOwnerKind kind, QString ownerId, int expectedRevision,
    QList<GlazingBarMeasurement> measurements);
