#include "documents/document_operations.h"

#include "documents/pdf_requests.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/noted_outlet.h"
#include "tests/support/page_services.h"

#include <gtest/gtest.h>

namespace document_operations_test {

using namespace Qt::StringLiterals;

class DocumentOperationsTest : public testing::Test {
protected:
    // What the member is told after one press of the button.
    QStringList pressed(DocumentAction action = DocumentAction::save)
    {
        notices.told.clear();
        finished(actions.run(
            action, [this] { return fetchPdf(member.api, path, QJsonObject{}, u"offer.pdf"_s); }, u"Готово"_s));
        EXPECT_EQ(actions.running(), std::nullopt);
        return notices.told;
    }
    void answerPdf() { service.answer("POST", path, DemoReply::file("%PDF-1.4", "application/pdf", "КП 7.pdf")); }

    const QString path = u"/api/orders/7/offer"_s;
    DemoService service;
    PageServices member{service};
    AnsweredDialogs notices;
    NotedOutlet outlet;
    DocumentOperations actions{outlet, notices};
};

TEST_F(DocumentOperationsTest, EveryFailureIsToldWithItsReasonAndTheNextAttemptWorks)
{
    const QString start = u"Не удалось подготовить PDF: "_s;
    service.answer("POST", path, DemoReply::failure(422, u"В заказе нет цен"_s));
    EXPECT_EQ(pressed(), QStringList{start + u"В заказе нет цен"_s});

    service.answer("POST", path, DemoReply{.raw = "<html>Sign in to the network</html>"});
    EXPECT_EQ(pressed(), QStringList{start + u"сервер прислал повреждённый ответ, повторите позже"_s});

    service.breakOff("POST", path);
    EXPECT_EQ(pressed(), QStringList{start + u"нет соединения с сервером"_s});

    answerPdf();
    outlet.failure = u"на диске не хватает места"_s;
    EXPECT_EQ(pressed(), QStringList{start + u"на диске не хватает места"_s});
    answerPdf();
    outlet.failure = u"принтер не принял документ"_s;
    EXPECT_EQ(pressed(DocumentAction::print), QStringList{u"Не удалось напечатать: принтер не принял документ"_s});

    EXPECT_EQ(outlet.names, QStringList());
    answerPdf();
    EXPECT_EQ(pressed(), QStringList{u"Готово"_s});
    EXPECT_EQ(outlet.names, QStringList{u"КП 7.pdf"_s});
}

TEST_F(DocumentOperationsTest, ACancelledDocumentIsNotToldAsDone)
{
    answerPdf();
    outlet.isCancelled = true;
    EXPECT_EQ(pressed(DocumentAction::print), QStringList());
}

TEST_F(DocumentOperationsTest, ASecondPressWhileOneRunsAsksForNothing)
{
    service.on(
        "POST", path, [](const DemoRequest&) { return DemoReply::file("%PDF-1.4", "application/pdf", "7.pdf"); });
    const auto held = service.hold("POST", path);
    const auto fetch = [this] { return fetchPdf(member.api, path, QJsonObject{}, u"offer.pdf"_s); };
    const auto first = actions.run(DocumentAction::save, fetch, {});
    EXPECT_EQ(actions.running(), DocumentAction::save);
    finished(actions.run(DocumentAction::print, fetch, {}));
    EXPECT_EQ(actions.running(), DocumentAction::save);
    held->letGo();
    finished(first);
    EXPECT_EQ(service.requests("POST", path).size(), 1);
}

} // namespace document_operations_test
