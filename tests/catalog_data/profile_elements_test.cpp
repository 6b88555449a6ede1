#include "catalog_data/constructor_requests.h"
#include "catalog_data/profile_drawings.h"
#include "catalog_data/profile_elements.h"
#include "core/clock.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

#include <QScopeGuard>

namespace profile_elements_test {

using namespace Qt::StringLiterals;

namespace {

const QString path = u"/api/constructor/profile-systems/s/elements"_s;

class ProfileElementsTest : public testing::Test {
protected:
    ProfileElementsTest()
    {
        service.data<DemoCatalogs>().profileSystems = {{{u"id"_s, u"s"_s}}};
        callIt(u"Рама"_s);
    }
    void callIt(const QString& name)
    {
        service.data<DemoCatalogs>().elements = {{{u"id"_s, u"e"_s}, {u"system_id"_s, u"s"_s}, {u"name"_s, name}}};
    }
    Task<QList<ProfileCatalogElement>> read(bool networkFirst = false)
    {
        return fetchProfileSystemElements(api, u"s"_s, networkFirst, u"p"_s);
    }
    static QString nameIn(const Task<QList<ProfileCatalogElement>>& reading) { return finished(reading).first().name; }
    qsizetype requests() const { return service.requests("GET", path).size(); }

    DemoService service;
    SignedInClient api{service};
};

} // namespace

TEST_F(ProfileElementsTest, staysKnownForFiveMinutes)
{
    const auto restore = qScopeGuard([] { currentTime = &QDateTime::currentDateTimeUtc; });
    const QDateTime start = QDateTime::currentDateTimeUtc();
    currentTime = [start] { return start; };
    finished(read());
    currentTime = [start] { return start.addSecs(299); };
    finished(read());
    EXPECT_EQ(requests(), 1);
    EXPECT_EQ(service.requests("GET", path).first().query.queryItemValue(u"production_id"_s), "p");
    currentTime = [start] { return start.addSecs(301); };
    finished(read());
    EXPECT_EQ(requests(), 2);
}

TEST_F(ProfileElementsTest, anOlderAnswerDoesNotReplaceANewerOne)
{
    const auto held = service.hold("GET", path);
    const auto early = read();
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    callIt(u"Рама 2"_s);
    EXPECT_EQ(nameIn(read(true)), u"Рама 2"_s);
    held->letGo();
    EXPECT_EQ(nameIn(early), u"Рама"_s);
    EXPECT_EQ(nameIn(read()), u"Рама 2"_s);
    EXPECT_EQ(requests(), 2);
}

TEST_F(ProfileElementsTest, aReadThatBeganBeforeAChangeOfTheCatalogIsNotKept)
{
    const auto held = service.hold("GET", path);
    const auto early = read();
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    finished(invalidateProfileCatalogCache(api));
    held->letGo();
    finished(early);
    finished(read());
    EXPECT_EQ(requests(), 2);
}

TEST_F(ProfileElementsTest, aFailedReadIsRepeated)
{
    service.answer("GET", path, 503, QJsonObject{{u"detail"_s, u"Занято"_s}});
    EXPECT_THROW(finished(read()), ApiException);
    service.answer("GET", path, 200, QJsonArray{QJsonObject{{u"id"_s, u"e"_s}}});
    EXPECT_THROW(finished(read()), FormatError);
    EXPECT_EQ(nameIn(read()), u"Рама"_s);
}

TEST_F(ProfileElementsTest, aDrawingIsReadOnce)
{
    const QString place = u"/api/drawings/1"_s;
    service.on("GET", place, [](const DemoRequest&) -> DemoReply {
        return {.raw = "<svg/>", .headers = {{"Content-Type", "Image/SVG+XML; charset=utf-8"}}};
    });
    const ProfileCatalogElement element{.drawingRef = place + u"?size=2"_s, .drawingVersion = u"1"_s};
    const auto first = fetchProfileDrawing(api, element);
    EXPECT_EQ(finished(fetchProfileDrawing(api, element)), u"data:image/svg+xml;base64,PHN2Zy8+"_s);
    finished(first);
    ASSERT_EQ(service.requests("GET", place).size(), 1);
    EXPECT_EQ(service.requests("GET", place).first().query.toString(), "size=2");

    ProfileCatalogElement newer = element;
    newer.drawingVersion = u"2"_s;
    service.answer("GET", place, 200, QJsonObject());
    EXPECT_THROW(finished(fetchProfileDrawing(api, newer)), FormatError) << "no picture";
    finished(fetchProfileDrawing(api, newer));

    newer.drawingDataUrl = u" data:image/png;base64,AA== "_s;
    EXPECT_EQ(finished(fetchProfileDrawing(api, newer)), u"data:image/png;base64,AA=="_s);
    EXPECT_EQ(finished(fetchProfileDrawing(api, {})), "");
}

TEST_F(ProfileElementsTest, anotherHostLearnsNothingAboutTheSession)
{
    DemoService elsewhere;
    elsewhere.onPublic("GET", u"/a.svg"_s, [](const DemoRequest&) -> DemoReply {
        return {.raw = "<svg/>", .headers = {{"Content-Type", "image/svg+xml"}, {"X-Rivton-Access-Token", "stolen"}}};
    });
    const QString token = api.accessToken();
    EXPECT_TRUE(finished(fetchProfileDrawing(api, {.drawingRef = elsewhere.url() + u"/a.svg"_s})).startsWith(u"data:"));
    const DemoRequest request = elsewhere.requests().first();
    for (const QByteArray& header : {"authorization", "x-rivton-device-name", "x-rivton-auth-context-generation"})
        EXPECT_FALSE(request.headers.contains(header)) << header.constData();
    elsewhere.answer("GET", u"/b.svg"_s, 401, QJsonObject());
    EXPECT_THROW(finished(fetchProfileDrawing(api, {.drawingRef = elsewhere.url() + u"/b.svg"_s})), ApiException);
    EXPECT_EQ(api.accessToken(), token);
    EXPECT_THROW(finished(fetchProfileDrawing(api, {.drawingRef = u"file:///etc/hosts"_s})), FormatError);
}

} // namespace profile_elements_test
