#include "api/access_token_store.h"
#include "api/page_load.h"
#include "demo/demo_service.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>
#include <QTest>

namespace api_client_test {

using namespace Qt::StringLiterals;

namespace {

// What one call ended with.
struct Outcome {
    bool isDone = false;
    QJsonObject json;
    int status = 0;
    QString message;
    bool isConnectionError = false;
};

Task<> run(Task<QJsonObject> call, Outcome* outcome)
{
    try {
        outcome->json = co_await call;
    } catch (const ApiException& failure) {
        outcome->status = failure.statusCode;
        outcome->message = failure.message;
    } catch (const ConnectionError&) {
        outcome->isConnectionError = true;
    }
    outcome->isDone = true;
}

class ApiClientTest : public testing::Test {
protected:
    Outcome finished(Task<QJsonObject> call)
    {
        Outcome outcome;
        run(call, &outcome);
        EXPECT_TRUE(waitFor([&] { return outcome.isDone; }));
        return outcome;
    }
    QString signIn()
    {
        const Outcome outcome = finished(api.post(
            u"/auth/login"_s, QJsonObject{{u"email"_s, u"owner@rivton.test"_s}, {u"password"_s, u"rivton"_s}}));
        api.beginSession(textOf(outcome.json, u"access_token"));
        return api.accessToken();
    }

    DemoService service;
    ApiClient api{service.url()};
};

} // namespace

TEST_F(ApiClientTest, aRefusedTokenEndsTheSessionBeforeTheCallerHears)
{
    signIn();
    int expirations = 0;
    api.onUnauthorized = [&] { ++expirations; };
    service.answer("GET", u"/auth/me"_s, 401, QJsonObject{{u"detail"_s, u"Нет"_s}});
    const Outcome outcome = finished(api.get(u"/auth/me"_s));
    EXPECT_EQ(outcome.status, 401);
    EXPECT_EQ(outcome.message, u"Нет"_s);
    EXPECT_EQ(expirations, 1);
    EXPECT_FALSE(api.hasToken());
    EXPECT_EQ(finished(api.get(u"/auth/me"_s)).status, 401);
    EXPECT_EQ(expirations, 1) << "without a token there is no session to end";
}

// Qt knows some of these by itself, and would answer them without asking.
TEST_F(ApiClientTest, aRefusalMayAskForAnotherWayToSignIn)
{
    for (const QByteArray& way : {"Bearer", "Basic realm=\"rivton\"", "Digest realm=\"rivton\", nonce=\"7\""}) {
        for (const QByteArray& method : {"GET", "POST"}) {
            signIn();
            const QJsonObject answer{{u"detail"_s, u"Нет"_s}};
            service.answer(
                method, u"/auth/me"_s, {.status = 401, .json = answer, .headers = {{"WWW-Authenticate", way}}});
            const auto before = service.requests(method, u"/auth/me"_s).size();
            const Outcome outcome =
                finished(method == "GET" ? api.get(u"/auth/me"_s) : api.post(u"/auth/me"_s, QJsonObject{{u"a"_s, 1}}));
            EXPECT_EQ(outcome.status, 401) << way.constData() << method.constData();
            EXPECT_EQ(outcome.message, u"Нет"_s) << way.constData() << method.constData();
            EXPECT_FALSE(api.hasToken());
            EXPECT_EQ(service.requests(method, u"/auth/me"_s).size(), before + 1);
        }
    }
}

TEST_F(ApiClientTest, anAnswerForAnOlderSessionReachesNobody)
{
    signIn();
    const auto held = service.hold("GET", u"/auth/me"_s);
    Outcome outcome;
    run(api.get(u"/auth/me"_s), &outcome);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    signIn();
    held->letGo();
    QTest::qWait(50);
    EXPECT_FALSE(outcome.isDone);
}

TEST_F(ApiClientTest, aWriteWhoseAnswerIsLostIsNotRepeated)
{
    signIn();
    service.breakOff("POST", u"/auth/logout"_s);
    EXPECT_TRUE(finished(api.post(u"/auth/logout"_s)).isConnectionError);
    EXPECT_EQ(service.requests("POST", u"/auth/logout"_s).size(), 1);
    EXPECT_EQ(api.writesUnderWay(), 0);
}

// A gateway leads to its own page, and that one can be read.
TEST_F(ApiClientTest, aChangeThatIsLedElsewhereIsNotDone)
{
    signIn();
    for (const int status : {301, 302, 307}) {
        service.answer("PUT", u"/api/company"_s, {.status = status, .headers = {{"Location", "/auth/me"}}});
        EXPECT_EQ(finished(api.put(u"/api/company"_s, QJsonObject())).status, status);
        EXPECT_TRUE(mayHaveArrived(ApiException(status, {}, {}))) << "whoever repeats it looks first";
    }
}

TEST_F(ApiClientTest, aReadThatIsLedToAnotherServerTakesNoTokenThere)
{
    signIn();
    DemoService other;
    const QByteArray elsewhere = (other.url() + u"/auth/me"_s).toUtf8();
    service.answer("GET", u"/auth/me"_s, {.status = 302, .headers = {{"Location", elsewhere}}});
    finished(api.get(u"/auth/me"_s));
    EXPECT_TRUE(other.requests().isEmpty());
}

// A line that drops one answer in ten would fail every second check of a window that is being drawn.
TEST_F(ApiClientTest, aCalculationWhoseAnswerIsLostIsAskedForAgain)
{
    signIn();
    const QString path = u"/api/calculations"_s;
    service.breakOff("POST", path);
    service.answer("POST", path, 200, QJsonObject{{u"price"_s, 7}});
    const QJsonObject question{{u"width"_s, 1300}};
    EXPECT_EQ(finished(api.calculate(path, question)).json.value("price"_L1), 7);
    ASSERT_EQ(service.requests("POST", path).size(), 2);
    EXPECT_EQ(service.requests("POST", path).last().json(), question);
}

TEST_F(ApiClientTest, anUploadWhoseAnswerIsLostIsNotRepeated)
{
    signIn();
    service.breakOff("POST", u"/api/imports"_s);
    EXPECT_TRUE(finished(api.upload(u"/api/imports"_s,
                             {{.name = u"production_id"_s, .value = "7"},
                                 {.name = u"file"_s, .value = "1;2", .fileName = u"цены \"1\".csv"_s}}))
                    .isConnectionError);
    const auto requests = service.requests("POST", u"/api/imports"_s);
    EXPECT_EQ(requests.size(), 1);
    QByteArray body = requests.first().body;
    const QByteArray boundary = requests.first().headers.value("content-type").split('=').last();
    EXPECT_EQ(body.replace(boundary, "B"),
        "--B\r\nContent-Disposition: form-data; name=\"production_id\"\r\n\r\n7\r\n"
        "--B\r\nContent-Disposition: form-data; name=\"file\"; filename=\"цены %221%22.csv\"\r\n"
        "Content-Type: application/octet-stream\r\n\r\n1;2\r\n--B--\r\n");
}

TEST_F(ApiClientTest, aWriteCarriesTheHighestRevisionSeen)
{
    signIn();
    api.revisions().remember(u"order"_s, 10);
    api.revisions().remember(u"order"_s, 8);
    service.answer("PATCH", u"/api/orders/order"_s, {.json = QJsonObject{}, .headers = {{"ETag", "\"11\""}}});
    const Outcome outcome = finished(api.write("PATCH", u"/api/orders/order"_s, {u"order"_s}, QJsonObject{}));
    EXPECT_EQ(service.requests("PATCH").first().headers.value("if-match"), "10");
    EXPECT_EQ(outcome.json.value(u"revision"), 11);
    EXPECT_EQ(api.revisions().of(u"order"_s), 11);
}

namespace {

struct ShownList : PageState {
    explicit ShownList(ApiClient& client) : api(client) { }
    Task<> read() override
    {
        const int load = co_await load_.begin(api);
        if (load_.end(load, {}))
            ++shown;
    }

    ApiClient& api;
    int shown = 0;
};

} // namespace

TEST_F(ApiClientTest, aPageWaitsForChangesButNotLongAndReadsAgainAfterASlowOne)
{
    signIn();
    const QString path = u"/api/catalog/1"_s;
    const struct {
        ApiRequest request;
        bool isAwaited;
    } cases[] = {
        {{.method = "POST", .path = path, .storesNothing = true}, false},
        {{.method = "POST", .path = path}, true},
        {{.method = "DELETE", .path = path}, true},
    };
    for (const auto& [request, isAwaited] : cases) {
        ShownList quick(api), slow(api), next(api);
        const auto held = service.hold(request.method, path);
        const Task<ApiReply> write = api.send(request);
        ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
        quick.readAgain();
        EXPECT_EQ(quick.shown, isAwaited ? 0 : 1);
        EXPECT_EQ(api.writesUnderWay(), isAwaited ? 1 : 0);
        slow.readAgain();
        EXPECT_TRUE(waitFor([&] { return slow.shown == 1; }));
        next.readAgain();
        EXPECT_EQ(next.shown, 1) << "one change holds up one page";
        held->letGo();
        EXPECT_TRUE(waitFor([&] { return write.isReady() && next.shown == (isAwaited ? 2 : 1); }));
        EXPECT_EQ(slow.shown, next.shown);
    }
}

TEST_F(ApiClientTest, aLargeAnswerIsReadWhileTheWindowGoesOn)
{
    signIn();
    const QJsonObject large{{u"text"_s, QString(5'000'000, u'я')}};
    const ApiReply reply{.status = 200,
        .headers = {{"content-type", "application/json"}},
        .body = encodeJson(large),
        .authContextGeneration = api.authContextGeneration()};
    const Task<QJsonValue> reading = api.readAnswer(reply);
    EXPECT_FALSE(reading.isReady());
    EXPECT_EQ(::finished(reading), large);

    ApiReply damaged = reply;
    damaged.body.chop(1);
    EXPECT_THROW(::finished(api.readAnswer(damaged)), FormatError);
    const Task<QJsonValue> late = api.readAnswer(reply);
    api.beginSession(u"another"_s); // at once: a quick computer has read it before somebody has signed in
    EXPECT_THROW(::finished(late), AuthContextChangedError);
}

TEST_F(ApiClientTest, aRequestIsBrokenOffWhenNobodyWantsItsAnswer)
{
    signIn();
    const auto held = service.hold("POST", u"/auth/logout"_s);
    auto asker = std::make_unique<QObject>();
    const Task<ApiReply> asked = api.send({.method = "POST", .path = u"/auth/logout"_s, .asker = asker.get()});
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    asker.reset();
    EXPECT_THROW(::finished(asked), ConnectionError);
}

TEST_F(ApiClientTest, deletingTheClientDuringARequestIsSafe)
{
    Outcome outcome;
    {
        ApiClient dying(service.url());
        run(dying.get(u"/auth/me"_s), &outcome);
    }
    QTest::qWait(50);
    EXPECT_FALSE(outcome.isDone);
}

TEST(ApiClientAddress, keepsWhatIsAskedFor)
{
    const ApiClient api(u"http://server"_s);
    const QUrl url = api.urlOf(u"/api/orders"_s, {{u"search"_s, u"+7 900 & Ко"_s}, {u"skip"_s, u"0"_s}});
    EXPECT_EQ(
        url.toString(QUrl::FullyEncoded), u"http://server/api/orders?search=%2B7%20900%20%26%20%D0%9A%D0%BE&skip=0"_s);
}

TEST(ApiReply, findsTheServersWords)
{
    const QString otherwise = {};
    const struct {
        QByteArray body;
        QString message;
    } cases[] = {
        {R"({"detail": {"message": " Занято ", "code": "x"}})", u"Занято"_s},
        {R"({"detail": "Нельзя"})", u"Нельзя"_s},
        {R"({"detail": [{"loc": ["body", "email"], "msg": "value is not a valid email address"}]})", otherwise},
        {R"({"detail": {"code": "x"}})", otherwise},
        {R"({"error": "x"})", otherwise},
        {R"({"error": "Склад закрыт"})", u"Склад закрыт"_s},
        {R"({"error": {"message": "Склад закрыт"}})", u"Склад закрыт"_s},
        {R"({"detail": null, "message": "Склад закрыт"})", u"Склад закрыт"_s},
        {R"({"detail": "Bad Request", "message": "Склад закрыт"})", u"Склад закрыт"_s},
        {R"({"detail": [{"loc": ["body", "name"], "msg": "x"}], "message": "Ошибка проверки"})", otherwise},
        {"<html><head><title>502 Bad Gateway</title>", otherwise},
        {"Internal Server Error", otherwise},
        {R"({"detail": "Not Found"})", otherwise},
        {QByteArray(4'000'000, 'x'), otherwise},
        {R"({"detail": ")" + QByteArray(4'000'000, 'x') + "\"}", otherwise},
        {"Идут работы до 12:00", u"Идут работы до 12:00"_s},
        {"", otherwise},
    };
    for (const auto& [body, message] : cases) {
        const ApiReply reply{.status = 502, .headers = {{"content-type", "application/json"}}, .body = body};
        EXPECT_EQ(apiErrorMessage(reply), message);
    }
    EXPECT_EQ(ApiException(502, otherwise, {}).message, u"Ошибка сервера (502)"_s);
}

TEST(ApiReply, tellsWhichFieldsWereRefused)
{
    const FieldLabels labels{
        {u"name"_s, u"Наименование"_s}, {u"lines"_s, u"Работы"_s}, {u"kind"_s, {}}, {u"quantity"_s, u"Количество"_s}};
    const QString unexplained = u"Сервер не принял данные, проверьте поля"_s;
    const struct {
        QByteArray detail;
        QString message, named;
    } cases[] = {
        {R"([{"loc": ["body", "name"], "msg": "Value error, Склад закрыт"}])", u"Склад закрыт"_s, u"Склад закрыт"_s},
        {R"([{"loc": ["body", "name"], "msg": "Field required"}])", unexplained,
            u"Сервер не принял данные, проверьте: «Наименование»"_s},
        {R"([{"loc": ["body", "lines", 0, "kind"], "msg": "x"}, {"loc": ["body", "name"], "msg": "y"}])", unexplained,
            u"Сервер не принял данные, проверьте: «Работы», «Наименование»"_s},
        {R"([{"loc": ["body", "lines", 2, "quantity"], "msg": "x"}, {"loc": ["body", "name"], "msg": "Занято"}])",
            u"Занято"_s, u"Занято; проверьте: «Количество» (строка 3)"_s},
        {R"(["Склад закрыт"])", u"Склад закрыт"_s, u"Склад закрыт"_s},
        {R"([{"loc": ["body", "company_id"], "msg": "Extra inputs are not permitted"}])", unexplained, unexplained},
        {R"("Нельзя")", u"Нельзя"_s, u"Нельзя"_s},
    };
    for (const auto& [detail, message, named] : cases) {
        const ApiReply answer{
            .status = 422, .headers = {{"content-type", "application/json"}}, .body = R"({"detail": )" + detail + '}'};
        const ApiException refusal(422, apiErrorMessage(answer), apiErrorDetail(answer));
        EXPECT_EQ(refusal.message, message);
        EXPECT_EQ(refusal.naming(labels).message, named);
    }
}

TEST(ApiReply, isReadInTheEncodingThatItNames)
{
    const struct {
        QByteArray contentType;
        QByteArray body;
        std::optional<QString> text;
    } cases[] = {
        {"application/json", "\"ж\"", u"ж"_s},
        {"application/json; charset=\"UTF-8\"", "\"ж\"", u"ж"_s},
        {"application/json; charset=iso-8859-1", "\"\xe9\"", u"é"_s},
        {"", "\"\xe9\"", u"é"_s},
        {"application/json", "\"\xe9\"", std::nullopt},
    };
    for (const auto& [contentType, body, text] : cases) {
        const ApiReply reply{.status = 200, .headers = {{"content-type", contentType}}, .body = body};
        if (text)
            EXPECT_EQ(responseJson(reply), QJsonValue(*text)) << contentType.constData();
        else
            EXPECT_THROW(responseJson(reply), FormatError);
    }
}

TEST(ApiReply, namesADownloadedFile)
{
    const struct {
        QByteArray header;
        QString name;
    } cases[] = {
        {"attachment; filename=\"Счёт 7.pdf\"", u"Счёт 7.pdf"_s},
        {"attachment; filename=a.pdf", u"КП.pdf"_s},
        {"", u"КП.pdf"_s},
        {R"(attachment; filename="..\..\a/b.pdf")", u".._.._a_b.pdf"_s},
        {"attachment; filename=\"..\"", u"КП.pdf"_s},
    };
    for (const auto& [header, name] : cases)
        EXPECT_EQ(fileNameFromContentDisposition(header, u"КП.pdf"_s), name);
}

} // namespace api_client_test
