#include "construction/assembly.h"
#include "construction/position_record.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_requests.h"
#include "order_data/position_save_requests.h"
#include "order_data/statics_settings.h"
#include "samples/sample_assemblies.h"
#include "samples/sample_constructions.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace position_save_requests_test {

using namespace Qt::StringLiterals;

namespace {

const QString orderId = sampleOrderId(SampleOrder::empty);

QJsonObject payloadOf(const QString& sample)
{
    return positionPayloadWithConstruction({}, sampleConstruction(sample));
}

QJsonObject groupOf(const QString& name, bool isComplete = true)
{
    for (const SampleAssembly& sample : sampleAssemblies())
        if (sample.name == name)
            return sample.group.toJson(isComplete, {});
    return {};
}

QString statusIn(const QJsonObject& item)
{
    return textOf(objectOf(item, u"position_status"), u"status");
}

class PositionSaveRequestsTest : public testing::Test {
protected:
    QJsonObject order() { return finished(fetchOrderFull(api, orderId)); }

    DemoService service;
    SignedInClient api{service};
};

} // namespace

TEST_F(PositionSaveRequestsTest, aSavedPositionFollowsItsConstruction)
{
    order();
    const QJsonObject saved = finished(postItem(api, orderId, payloadOf(u"fixed"_s), {}));
    EXPECT_EQ(statusIn(saved), "ready");
    const QJsonObject changed =
        finished(updateOrderItem(api, orderId, textOf(saved, u"id"), payloadOf(u"two-parts"_s), {}));
    EXPECT_GT(numberOf(changed, u"unit_price"), numberOf(saved, u"unit_price"));
    EXPECT_EQ(integerOf(changed, u"width_mm"), 1300);
    EXPECT_EQ(order().value("total_price"_L1), changed.value("unit_price"_L1));

    QJsonObject steep = payloadOf(u"trapezoid-steep"_s);
    QJsonObject configuration = objectOf(steep, u"configuration");
    configuration.insert("width"_L1, 350);
    steep.insert("configuration"_L1, configuration);
    EXPECT_THROW(finished(postItem(api, orderId, steep, {})), ApiException);
}

TEST_F(PositionSaveRequestsTest, anAssemblyComesAndGoesWithItsModules)
{
    order();
    const QJsonObject group = finished(postAssemblyGroup(api, orderId, groupOf(u"bay-window"_s), {}));
    const AssemblyGroup read =
        AssemblyGroup::fromJson(finished(fetchAssemblyGroupRecord(api, orderId, textOf(group, u"id"))));
    ASSERT_EQ(read.modules.size(), 3);
    EXPECT_EQ(read.connections.first().connectorName, u"Соединитель 70 мм"_s);
    EXPECT_EQ(read.connections.first().lengthMm, 1800);
    EXPECT_EQ(listOf(order(), u"items").size(), 3);

    AssemblyGroup smaller = read;
    smaller.modules.removeLast();
    smaller.connections.removeLast();
    finished(putAssemblyGroup(api, orderId, textOf(group, u"id"), smaller.toJson(true, {}), {}));
    EXPECT_EQ(listOf(order(), u"items").size(), 2);

    const QJsonObject kept =
        finished(dissolveAssemblyGroup(api, orderId, textOf(group, u"id"), payloadOf(u"two-parts"_s), 1, {}));
    EXPECT_EQ(kept.value("id"_L1), read.modules.first().orderItemId);
    const QJsonObject after = order();
    EXPECT_EQ(listOf(after, u"items").size(), 1);
    EXPECT_TRUE(listOf(after, u"assembly_groups").isEmpty());
}

TEST_F(PositionSaveRequestsTest, anAssemblyWithoutAConnectorIsNotComplete)
{
    order();
    QJsonObject group = groupOf(u"balcony-block"_s);
    EXPECT_TRUE(listOf(finished(previewAssemblyGroup(api, orderId, group)), u"blockers").isEmpty());
    QJsonObject connection = listOf(group, u"connections").first().toObject();
    connection.remove("profile_system_element_id"_L1);
    group.insert("connections"_L1, QJsonArray{connection});
    EXPECT_FALSE(listOf(finished(previewAssemblyGroup(api, orderId, group)), u"blockers").isEmpty());
    EXPECT_THROW(finished(postAssemblyGroup(api, orderId, group, {})), ApiException);
    group.insert("save_mode"_L1, u"draft"_s);
    EXPECT_EQ(textOf(finished(postAssemblyGroup(api, orderId, group, {})), u"completion_status"), "draft");
}

TEST_F(PositionSaveRequestsTest, theWindFollowsTheAddress)
{
    order();
    const QJsonObject settings = finished(fetchStaticsSettings(api, orderId));
    EXPECT_EQ(textOf(settings, u"wind_region_selection"), "auto");
    const int before = *api.revisions().of(orderId);
    const QJsonObject manual{{u"enabled"_s, true}, {u"wind_region_override"_s, true}, {u"wind_region"_s, u"V"_s},
        {u"installation_height_m"_s, 12.5}, {u"terrain_category"_s, u"A"_s}, {u"control_policy"_s, u"warning"_s}};
    EXPECT_EQ(numberOf(finished(putOrderStaticsSettings(api, orderId, manual, {})), u"w0_kpa"), 0.6);
    EXPECT_EQ(api.revisions().of(orderId), before + 1);
}

TEST_F(PositionSaveRequestsTest, aRefusalIsToldAndChangesNothing)
{
    order();
    const QString path = u"/api/orders/%1/"_s.arg(orderId);
    const QString groupId = textOf(finished(postAssemblyGroup(api, orderId, groupOf(u"balcony-block"_s), {})), u"id");
    const QJsonObject before = order();
    const struct {
        QByteArray method;
        QString path;
        std::function<void()> call;
    } cases[] = {
        {"POST", u"items/"_s, [&] { finished(postItem(api, orderId, payloadOf(u"fixed"_s), {})); }},
        {"POST", u"assembly-groups/"_s, [&] { finished(postAssemblyGroup(api, orderId, {}, {})); }},
        {"PUT", u"assembly-groups/"_s + groupId, [&] { finished(putAssemblyGroup(api, orderId, groupId, {}, {})); }},
        {"POST", u"assembly-groups/%1/dissolve"_s.arg(groupId),
            [&] { finished(dissolveAssemblyGroup(api, orderId, groupId, {}, 1, {})); }},
        {"PUT", u"statics-settings"_s, [&] { finished(putOrderStaticsSettings(api, orderId, {}, {})); }},
        {"GET", u"statics-settings"_s, [&] { finished(fetchStaticsSettings(api, orderId)); }},
        {"GET", u"assembly-groups/connector-options"_s, [&] { finished(fetchConnectorOptions(api, orderId, {})); }},
        {"POST", u"assembly-groups/preview"_s, [&] { finished(previewAssemblyGroup(api, orderId, {})); }},
    };
    for (const auto& one : cases) {
        service.answer(one.method, path + one.path, 409, QJsonObject{{u"detail"_s, u"Нельзя"_s}});
        EXPECT_THROW(one.call(), ApiException) << qPrintable(one.path);
    }
    EXPECT_EQ(order(), before);
}

TEST_F(PositionSaveRequestsTest, onlyTheCheckOfAnAssemblyIsRepeatedWhenItsAnswerIsLost)
{
    order();
    const QString path = u"/api/orders/%1/assembly-groups/"_s.arg(orderId);
    service.breakOff("POST", path + u"preview"_s);
    finished(previewAssemblyGroup(api, orderId, groupOf(u"balcony-block"_s)));
    EXPECT_EQ(service.requests("POST", path + u"preview"_s).size(), 2);
    service.breakOff("POST", path);
    EXPECT_THROW(finished(postAssemblyGroup(api, orderId, groupOf(u"balcony-block"_s), {})), ConnectionError);
    EXPECT_EQ(service.requests("POST", path).size(), 1);
}

TEST_F(PositionSaveRequestsTest, connectorsFitTheSystemAndItsFinish)
{
    const auto options = [&](const QString& finish) {
        return finished(fetchConnectorOptions(api, orderId, {u"system-70"_s, u"right"_s, finish}));
    };
    EXPECT_EQ(options(u"white"_s).size(), 5);
    EXPECT_EQ(textOf(options(u"white"_s).first(), u"id"), "connector-20");
    EXPECT_FALSE(isTrue(options(u"matching_frame"_s)[2], u"is_selectable"));
}

} // namespace position_save_requests_test
