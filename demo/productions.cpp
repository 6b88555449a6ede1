#include "demo/order_operations.h"

using namespace Qt::StringLiterals;

void addProductionOperations(DemoService& service)
{
    service.on("GET", u"/api/productions/"_s, [](const DemoRequest&) -> DemoReply {
        return {.json = QJsonArray{QJsonObject{{u"id"_s, u"f0000000-0000-0000-0000-000000000002"_s},
                                       {u"code"_s, u"doors"_s}, {u"name"_s, u"Дверной цех"_s}, {u"is_active"_s, true}},
                    QJsonObject{{u"id"_s, u"f0000000-0000-0000-0000-000000000001"_s}, {u"code"_s, u"main"_s},
                        {u"name"_s, u"Основное производство"_s}, {u"is_active"_s, true}}}};
    });
}
