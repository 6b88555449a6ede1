#include "api/created_record.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// A server whose line is bad: what arrives may be seen only later, and nobody hears of it.
struct SlowServer {
    QList<QJsonObject> there, onTheirWay;
    bool isAnswering = false, canBeRead = true;
    int writes = 0;

    static Task<QJsonObject> create(SlowServer* server, QJsonObject record)
    {
        ++server->writes;
        if (!server->onTheirWay.isEmpty()) { // the earlier one is done by now, and stands in the way
            server->arrive();
            throw ApiException(409, u"Заказ изменился"_s, {});
        }
        record.insert("id"_L1, QString::number(server->writes));
        (server->isAnswering ? server->there : server->onTheirWay).append(record);
        if (!server->isAnswering)
            throw ApiException(504, {}, {});
        co_return record;
    }
    static Task<QJsonObject> update(SlowServer* server, QString id, QJsonObject record)
    {
        record.insert("id"_L1, id);
        server->there = {record};
        co_return record;
    }
    static Task<QList<QJsonObject>> read(SlowServer* server)
    {
        if (!server->canBeRead)
            throw ConnectionError(u"none"_s);
        co_return server->there;
    }
    void arrive() { there += std::exchange(onTheirWay, {}); }
};

class CreatedRecord : public testing::Test {
protected:
    // Whether the press ended well.
    bool press(const QString& width = u"30.5"_s)
    {
        try {
            finished(createOnce(api, creation, {{u"width"_s, width}}));
            return true;
        } catch (const std::exception&) {
            return false;
        }
    }

    ApiClient api{u"http://127.0.0.1:1"_s};
    SlowServer server;
    std::shared_ptr<RecordCreation> creation = std::make_shared<RecordCreation>(
        RecordCreation{.create = [this](const QJsonObject& record) { return SlowServer::create(&server, record); },
            .update = [this](const QString& id,
                          const QJsonObject& record) { return SlowServer::update(&server, id, record); },
            .read = [this] { return SlowServer::read(&server); }});
};

} // namespace

TEST_F(CreatedRecord, isFoundByTheNextPressWhenItArrivesLate)
{
    EXPECT_FALSE(press());
    server.arrive();
    server.canBeRead = false;
    EXPECT_FALSE(press()) << "nobody can look, so nothing is sent";
    server.canBeRead = true;
    server.there.first().insert("width"_L1, "30.50"); // the server's way to write it
    EXPECT_TRUE(press());
    EXPECT_EQ(server.writes, 1);
}

TEST_F(CreatedRecord, isLookedForWhenTheNextAttemptIsRefused)
{
    EXPECT_FALSE(press());
    EXPECT_TRUE(press()) << "the first one arrived in between";
    EXPECT_EQ(server.there.size(), 1);
}

TEST_F(CreatedRecord, isFoundWhicheverAttemptHasMadeIt)
{
    EXPECT_FALSE(press());
    const QList<QJsonObject> first = std::exchange(server.onTheirWay, {});
    EXPECT_FALSE(press(u"40"_s));
    server.onTheirWay.clear(); // this one never arrives
    server.there = first;
    EXPECT_TRUE(press(u"40"_s));
    EXPECT_EQ(server.writes, 2);
    ASSERT_EQ(server.there.size(), 1);
    EXPECT_EQ(textOf(server.there.first(), u"width"), u"40");
}

TEST_F(CreatedRecord, takesWhatWasTypedSince)
{
    EXPECT_FALSE(press());
    server.arrive();
    EXPECT_TRUE(press(u"40"_s));
    ASSERT_EQ(server.there.size(), 1);
    EXPECT_EQ(textOf(server.there.first(), u"width"), u"40");
}
