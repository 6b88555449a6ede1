/*
 * Checks what the installation requests put on the wire and what they make of the answers. Answers
 * are laid ready in a demo service, a signed-in client runs the request to its end through
 * finished, and the recorded requests are then read back. The order revisions that the client
 * remembers are the shared state: answers feed them and later writes send them as If-Match, so the
 * steps within a test can't change places. The last test repeats a refused write after a question.
 */
#include "installations/records/installation_requests.h"

#include "installations/records/catalog_requests.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace installation_requests_test {

using namespace Qt::StringLiterals;

static const QString list = u"/api/installations"_s, one = u"/api/installations/5"_s;

class InstallationRequests : public testing::Test {
protected:
    // An absent write gives "none", which no test expects, so it can't pass for a write without
    // the header.
    QByteArray revisionOfLastWrite(const QByteArray& method = "PATCH") const
    {
        const QList<DemoRequest> writes = service.requests(method, one);
        return writes.isEmpty() ? "none" : writes.last().headers.value("if-match");
    }
    // The installation's own revision stays at 90 while the order's varies, so a write that picks
    // the wrong one shows up as "90".
    void answerWrite(int orderRevision)
    {
        service.answer("PATCH", one, 200,
            QJsonObject{{u"id"_s, 5}, {u"order_id"_s, 7}, {u"revision"_s, 90}, {u"order_revision"_s, orderRevision}});
    }

    DemoService service;
    SignedInClient api{service};
};

// The installation's own revision would let the server refuse every write.
TEST_F(InstallationRequests, writeUnderTheRevisionOfTheOrder)
{
    service.answer("GET", list, 200,
        QJsonArray{QJsonObject{{u"id"_s, 5}, {u"order_id"_s, 7}, {u"revision"_s, 90}, {u"order_revision"_s, 3}}});
    // A search of one blank counts as no search and adds no query.
    finished(fetchInstallations(api, {.search = u" "_s}));
    EXPECT_TRUE(service.requests("GET", list).last().query.isEmpty());

    answerWrite(4);
    finished(updateInstallation(api, u"5"_s, {u"7"_s}, {}));
    EXPECT_EQ(revisionOfLastWrite(), "3");

    // An open card names what it shows; what the member has saved himself since then is no news to him.
    answerWrite(5);
    // The card still names 3, but 4 came from this client's own write, so 4 is sent.
    finished(updateInstallation(api, u"5"_s, {u"7"_s, 3}, {}));
    EXPECT_EQ(revisionOfLastWrite(), "4");
    // A 9 learnt other than by an own write must not replace the 5 that the card names, since
    // sending 9 would hide from the server that the member has seen only 5.
    api.revisions().remember(u"7"_s, 9);
    answerWrite(10);
    finished(updateInstallation(api, u"5"_s, {u"7"_s, 5}, {}));
    EXPECT_EQ(revisionOfLastWrite(), "5");
}

TEST_F(InstallationRequests, readAnUnchangedListOnce)
{
    const auto namesOf = [this](const QString& search) {
        QStringList names;
        for (const InstallationSummary& one : finished(fetchInstallations(api, {.search = search})))
            names << one.id;
        return names;
    };
    QJsonArray installations{QJsonObject{{u"id"_s, u"5"_s}}};
    // The reply is made from installations on each request, so the later append changes what the
    // server says.
    service.on("GET", list, [&](const DemoRequest&) { return DemoReply{.json = installations}; });
    EXPECT_EQ(namesOf({}), QStringList(u"5"_s));
    EXPECT_EQ(namesOf({}), QStringList(u"5"_s));
    EXPECT_FALSE(service.requests("GET", list).last().headers.value("if-none-match").isEmpty());
    namesOf(u"Анна"_s); // another question
    EXPECT_TRUE(service.requests("GET", list).last().headers.value("if-none-match").isEmpty());
    installations.append(QJsonObject{{u"id"_s, u"6"_s}});
    EXPECT_EQ(namesOf({}), QStringList({u"5"_s, u"6"_s}));
}

TEST_F(InstallationRequests, reportNoErrorWhenTheMemberSignsOutMeanwhile)
{
    int reports = 0;
    // The hook outlives this test while reports doesn't, so it is cleared again before the end.
    onUnhandledError = [&reports](const std::exception_ptr&) { ++reports; };
    const auto works = service.hold("GET", u"/api/installations/catalog-items"_s);
    service.answer("GET", u"/api/catalog/installation-materials"_s, 502, {});
    const auto choices = loadInstallationCatalogChoices(api, u"1"_s);
    EXPECT_TRUE(waitFor([&] { return works->hasArrived(); }));
    finished(fetchInstallations(api, {})); // the failure has come by now
    api.beginSession({});
    works->letGo();
    EXPECT_TRUE(waitFor([&] { return choices.isReady(); }));
    onUnhandledError = {};
    EXPECT_EQ(reports, 0);
}

TEST_F(InstallationRequests, askForTheOrderWhoseRevisionNobodyKnows)
{
    service.answer("GET", u"/api/orders/7"_s, 200, QJsonObject{{u"id"_s, 7}, {u"revision"_s, 6}});
    // The body lacks order_revision, so the new one has to come from the ETag: "8" in quotes
    // becomes 8, in the record and among the remembered revisions.
    service.answer("PATCH", one,
        {.json = QJsonObject{{u"id"_s, 5}, {u"order_id"_s, 7}, {u"revision"_s, 90}}, .headers = {{"ETag", "\"8\""}}});
    const InstallationRecord saved = finished(updateInstallation(api, u"5"_s, {u"7"_s}, {}));
    EXPECT_EQ(revisionOfLastWrite(), "6");
    EXPECT_EQ(saved.summary.orderRevision, 8);
    EXPECT_EQ(api.revisions().of(u"7"_s), 8);
}

TEST_F(InstallationRequests, leaveOutAnEndThatTheServerDecides)
{
    api.revisions().remember(u"7"_s, 1);
    service.answer("POST", one + u"/reschedule"_s, 200, QJsonObject{{u"id"_s, 5}});
    finished(rescheduleInstallation(
        api, u"5"_s, {u"7"_s}, {.startDate = QDate(2026, 3, 12), .startTime = u"09:00"_s}, false));
    // No end date or end time goes out, not even as null, whereas the missing assignee does go out
    // as null.
    EXPECT_EQ(QJsonValue(service.requests("POST").last().json()),
        decodeJson(R"({"scheduled_start_date":"2026-03-12","scheduled_start_time":"09:00","assignee":null,
            "allow_conflict":false})"));
}

TEST_F(InstallationRequests, askOnceBeforeTwoInstallationsOverlap)
{
    const auto refusal = [](const QString& code) {
        return QJsonObject{{u"detail"_s, QJsonObject{{u"message"_s, u"Рустам занят"_s}, {u"code"_s, code}}}};
    };
    const struct {
        QString code;
        QList<std::any> answers;
        QList<bool> sent; // whether each attempt allowed the overlap
        QString asked;
    } cases[] = {
        {u"installation_schedule_conflict"_s, {true}, {false, true}, u"Пересечение"_s},
        {u"anything"_s, {false}, {false}, u"Пересечение"_s},
        {u"order_revision_conflict"_s, {}, {false}, {}},
    };
    for (const auto& [code, answers, sent, asked] : cases) {
        service.forgetRequests();
        api.revisions().remember(u"7"_s, 1);
        // Answers are used up in turn: the first attempt meets the 409 and a repeated one the 200.
        service.answer("PATCH", one, 409, refusal(code));
        answerWrite(1);
        AnsweredDialogs dialogs;
        dialogs.answers.append(answers);
        const auto saved = sendSchedule(api, dialogs, {.title = u"Пересечение"_s}, [this](bool allowConflict) {
            return updateInstallation(api, u"5"_s, {u"7"_s}, {{u"allow_conflict"_s, allowConflict}});
        });
        // An outdated order revision is no question for the member, so its error comes through;
        // otherwise a value comes back only if the second attempt was made.
        if (asked.isEmpty())
            EXPECT_THROW(finished(saved), ApiException);
        else
            EXPECT_EQ(finished(saved).has_value(), sent.size() == 2) << code.toStdString();
        EXPECT_EQ(dialogs.asked.join(u','), asked);
        QList<bool> attempts;
        for (const DemoRequest& request : service.requests("PATCH", one))
            attempts << isTrue(request.json(), u"allow_conflict");
        EXPECT_EQ(attempts, sent);
        if (sent.size() == 1) // the second answer is still waiting
            finished(updateInstallation(api, u"5"_s, {u"7"_s}, {}));
    }
}

} // namespace installation_requests_test
