#include "glazing_bars/layout_requests.h"

#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

static QJsonObject variantBody(QStringList itemIds, const QString& barId)
{
    itemIds.sort();
    return {{u"item_ids"_s, QJsonArray::fromStringList(itemIds)}, {u"decorative_bar_id"_s, barId}};
}

Task<LayoutResult> postLayoutPreview(ApiClient& api, QString orderId, QJsonObject request)
{
    const QJsonObject answer = co_await api.calculate(orderPath(orderId, u"/decorative-bars/preview"_s), request);
    co_return LayoutResult::fromJson(requiredAnswer(answer)); // else nothing would seem to fit anywhere
}

Task<QJsonObject> putGlazingBarLayouts(
    ApiClient& api, QString orderId, QJsonObject request, std::optional<int> revision)
{
    return api.write("PUT", orderPath(orderId, u"/decorative-bars/layouts"_s), {orderId, revision}, request);
}

Task<QJsonObject> sendDeleteGlazingBarLayouts(
    ApiClient& api, QString orderId, QStringList itemIds, std::optional<int> revision)
{
    return api.write("DELETE", orderPath(orderId, u"/decorative-bars/layouts"_s), {orderId, revision},
        QJsonObject{{u"item_ids"_s, QJsonArray::fromStringList(itemIds)}});
}

Task<QHash<QString, QJsonObject>> postGlazingBarVariantPreview(
    ApiClient& api, QString orderId, QStringList itemIds, QString barId)
{
    const QString path = orderPath(orderId, u"/decorative-bars/layouts/variant-preview"_s);
    const QJsonObject answer = co_await api.calculate(path, variantBody(itemIds, barId));
    QHash<QString, QJsonObject> layouts;
    for (const QJsonObject& item : objectsOf(listOf(answer, u"items")))
        if (const QString id = textOf(item, u"item_id"); !id.isEmpty() && item.value("decorative_bars"_L1).isObject())
            layouts.insert(id, objectOf(item, u"decorative_bars"));
    co_return layouts;
}

Task<QJsonObject> patchGlazingBarLayoutVariant(
    ApiClient& api, QString orderId, QStringList itemIds, QString barId, std::optional<int> revision)
{
    return api.write("PATCH", orderPath(orderId, u"/decorative-bars/layouts/variant"_s), {orderId, revision},
        variantBody(itemIds, barId));
}

Task<QList<GlazingBarEditorAnnotation>> fetchEditorAnnotations(ApiClient& api, QString orderId)
{
    QList<GlazingBarEditorAnnotation> annotations;
    for (const QJsonValue& json : co_await api.getList(orderPath(orderId, u"/decorative-bars/editor-annotations"_s)))
        if (!GlazingBarEditorAnnotation::isOfOtherOwner(json.toObject()))
            annotations.append(GlazingBarEditorAnnotation::fromJson(json));
    co_return annotations;
}

Task<GlazingBarEditorAnnotation> putGlazingBarEditorAnnotation(ApiClient& api, QString orderId,
    SprossEditorAnnotationOwnerKind kind, QString ownerId, int expectedRevision,
    QList<GlazingBarMeasurement> measurements)
{
    const QString path = orderPath(orderId, u"/decorative-bars/editor-annotations/"_s) + codeOf(kind) + u'/'
        + encodeUriComponent(ownerId);
    const QJsonObject payload{{u"schemaVersion"_s, 1}, {u"measurements"_s, pinnedMeasurementsToJson(measurements)}};
    co_return GlazingBarEditorAnnotation::fromJson(
        co_await api.put(path, QJsonObject{{u"expectedRevision"_s, expectedRevision}, {u"payload"_s, payload}}));
}
