#include "api/client_diagnostics.h"
#include "api/error_stack.h"
#include "api/session_controller.h"
#include "demo/demo_service.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>

namespace client_diagnostics_test {

using namespace Qt::StringLiterals;

namespace {

const QString path = u"/api/client-diagnostics/events"_s;

Task<> fail(QString text)
{
    throw std::runtime_error(text.toStdString());
    co_return;
}

class ClientDiagnosticsTest : public testing::Test {
protected:
    ClientDiagnosticsTest()
    {
        service.on("POST", path, [](const DemoRequest&) { return DemoReply{.status = 204}; });
    }
    bool sent(int count)
    {
        return waitFor([&] { return service.requests("POST", path).size() == count; });
    }

    DemoService service;
    ApiClient api{service.url()};
    SessionController session{api};
    ClientDiagnostics diagnostics{api, session};
};

} // namespace

TEST_F(ClientDiagnosticsTest, whatNobodyCaughtIsReportedAfterTheSignInWithoutItsText)
{
    for (int i = 0; i < 21; ++i)
        fail(u"anna@rivton.test"_s);
    EXPECT_EQ(diagnostics.waiting().size(), 20);
    service.answer("POST", path, 500, {});
    finished(session.signIn(u"owner@rivton.test"_s, u"rivton"_s));
    ASSERT_TRUE(sent(1));
    ASSERT_TRUE(waitFor([&] { return api.writesUnderWay() == 0; }));
    EXPECT_EQ(diagnostics.waiting().size(), 20) << "a failure stops the sending";

    fail(u"another"_s);
    ASSERT_TRUE(sent(21));
    EXPECT_TRUE(waitFor([&] { return diagnostics.waiting().isEmpty(); }));
    const DemoRequest request = service.requests("POST", path).last();
    EXPECT_EQ(textOf(request.json(), u"error_class"), u"stdruntime_error"_s);
    EXPECT_FALSE(listOf(request.json(), u"stack_frames").isEmpty());
    EXPECT_FALSE(request.body.contains("another"));
}

static void readNothing()
{
    throw std::runtime_error("nothing there");
}

static void askNobody()
{
    throw std::logic_error("nobody there");
}

TEST(ErrorStack, tellsTheFaultsOfTwoHandlersApart)
{
    QList<QStringList> stacks;
    for (const auto handler : {readNothing, askNobody}) {
        try {
            handler();
        } catch (const std::exception&) {
            stacks.append(stackOf(std::current_exception()));
        }
    }
    EXPECT_GT(stacks[0].size(), 3);
    EXPECT_NE(stacks[0], stacks[1]);
}

TEST(RedactStackLine, removesWhatPointsToAPerson)
{
    const struct {
        QString line;
        QString redacted;
    } cases[] = {
        {uR"(at c:\users\Анна Иванова\a.cpp C:\Users\b\c)"_s, uR"(at c:\users\<user>\a.cpp C:\Users\<user>\c)"_s},
        {u"/Users/anna/a.cpp /home/anna/b"_s, u"/Users/<user>/a.cpp /home/<user>/b"_s},
        {u"for ANNA.I@RIVTON.TEST, BEARER  abc.d-e=="_s, u"for <email>, Bearer <redacted>"_s},
        {u" https://rivton.test/orders?client=anna#1"_s, u"https://rivton.test/orders"_s},
        {QString(300, u'a'), QString(256, u'a')},
    };
    for (const auto& [line, redacted] : cases)
        EXPECT_EQ(redactStackLine(line), redacted);
    EXPECT_EQ(cleanDiagnosticName(u"QList<Order, int>"_s, u"Error"_s), u"QListOrderint"_s);
    EXPECT_EQ(cleanDiagnosticName(u" <> "_s, u"Error"_s), u"Error"_s);
}

} // namespace client_diagnostics_test
