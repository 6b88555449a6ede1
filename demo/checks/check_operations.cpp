#include "construction/position_record.h"
#include "demo/checks/checks.h"
#include "demo/orders/order_operations.h"

using namespace Qt::StringLiterals;

QJsonObject hardwarePreview(const DemoCatalogs& catalogs, const QString& productionId, const Construction& construction)
{
    QJsonObject preview = hardwarePreview(construction);
    const QString assortment = productionId + u"|hardware-"_s + textOf(preview, u"system_code");
    if (catalogs.assortments.contains(assortment))
        leaveDeliveredArticles(preview, catalogs.assortments[assortment].delivered);
    return preview;
}

// What the constructor asks while a window is drawn. The body is the position as it would be saved.
void addCheckOperations(DemoService& service)
{
    service.on("POST", u"/api/constructor/hardware-preview"_s, [&service](const DemoRequest& request) -> DemoReply {
        const DemoCatalogs& catalogs = service.data<DemoCatalogs>();
        return {.json = hardwarePreview(
                    catalogs, productionOf(catalogs, request), constructionFromPositionRecord(request.json()))};
    });
    service.on(
        "POST", u"/api/constructor/opening-applicability"_s, [&service](const DemoRequest& request) -> DemoReply {
            const auto& catalogs = service.data<DemoCatalogs>();
            return {.json = openingApplicability(
                        catalogs, productionOf(catalogs, request), constructionFromPositionRecord(request.json()))};
        });
    service.on("POST", u"/api/orders/:id/items/preview-position-status"_s,
        [&service](const DemoRequest& request) -> DemoReply {
            const DemoOrder* order = orderFor(service, request);
            if (!order)
                return DemoReply::failure(404, u"Заказ не найден"_s);
            const Construction construction = constructionFromPositionRecord(request.json());
            const auto& catalogs = service.data<DemoCatalogs>();
            QJsonObject status = positionStatus(catalogs, construction, productionOf(catalogs, *order));
            status.insert("statics_analysis"_L1, staticsAnalysis(construction, staticsSettingsOf(*order)));
            return {.json = status};
        });
}
