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
    for (const bool isAssembly : {false, true}) {
        for (const int added : {0, 1}) {
            DemoService service;
            SignedInClient member(service), colleague(service, u"owner@rivton.test"_s);
            const QString orderId = sampleOrderId(SampleOrder::assemblies);
            const QJsonObject order = finished(fetchOrderFull(member, orderId));
            QJsonObject body = isAssembly ? assemblyGroupsOf(order).first() : orderItemsOf(order).first();
            const QString id = textOf(body, u"id");
            body.insert("quantity"_L1, integerOf(body, u"quantity") + added);
            finished(putOrder(colleague, orderId, {{u"notes"_s, u"Позвонить"_s}}, readRevision(order)));
            service.answer("PUT", orderPath(orderId, (isAssembly ? u"/assembly-groups/"_s : u"/items/"_s) + id),
                DemoReply{.status = 502, .raw = "<html>"});
            const PositionWrite write{.orderId = orderId,
                .itemId = isAssembly ? QString() : id,
                .assemblyGroupId = isAssembly ? id : QString(),
                .isAssembly = isAssembly,
                .body = body,
                .revision = readRevision(order)};
            if (added == 0)
                EXPECT_NO_THROW(finished(writePosition(member, write))) << "all of it stands there";
            else
                EXPECT_ANY_THROW(finished(writePosition(member, write)));
        }
    }
}

} // namespace position_writes_test
