#include "positions/position_writes.h"

#include "demo/orders/orders.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace position_writes_test {

using namespace Qt::StringLiterals;

// A colleague has saved something else in the order, so that its revision doesn't tell.
TEST(PositionWrites, aNumberThatNeverArrivedIsNotToldAsSaved)
{
    struct Kind {
        bool isAssembly = false;
        bool isNew = false; // and what stands there was there before
    };
    for (const auto& [isAssembly, isNew] : {Kind{}, Kind{.isNew = true}, Kind{.isAssembly = true}}) {
        for (const int added : {0, 1}) {
            DemoService service;
            SignedInClient member(service), colleague(service, u"owner@rivton.test"_s);
            const QString orderId = sampleOrderId(SampleOrder::assemblies);
            const QJsonObject order = finished(fetchOrderFull(member, orderId));
            QJsonObject body = isAssembly ? assemblyGroupsOf(order).first() : orderItemsOf(order).first();
            const QString id = textOf(body, u"id");
            body.insert("quantity"_L1, integerOf(body, u"quantity") + added);
            finished(putOrder(colleague, orderId, {{u"notes"_s, u"Позвонить"_s}}, readRevision(order)));
            service.answer(isNew ? "POST" : "PUT",
                orderPath(orderId, (isAssembly ? u"/assembly-groups/"_s : u"/items/"_s) + (isNew ? QString() : id)),
                DemoReply{.status = 502, .raw = "<html>"});
            PositionWrite write{.orderId = orderId,
                .itemId = isAssembly || isNew ? QString() : id,
                .assemblyGroupId = isAssembly ? id : QString(),
                .isAssembly = isAssembly,
                .body = body,
                .revision = readRevision(order)};
            if (isNew)
                for (const QJsonObject& item : orderItemsOf(order))
                    write.formerIds << textOf(item, u"id");
            if (added == 0 && !isNew)
                EXPECT_NO_THROW(finished(writePosition(member, write))) << "all of it stands there";
            else
                EXPECT_ANY_THROW(finished(writePosition(member, write)));
        }
    }
}

} // namespace position_writes_test
