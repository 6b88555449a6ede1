#include "installations/card/installation_card_state.h"

#include "installations/records/installation_requests.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace installation_card_state_test {

using namespace Qt::StringLiterals;

static const QString one = u"/api/installations/5"_s;

// The server has one installation, 5 of order 7, and keeps what is written.
class InstallationCard : public testing::Test {
protected:
    InstallationCard()
    {
        const auto write = [this](const DemoRequest& request) {
            if (request.headers.value("if-match").toInt() != orderRevision)
                return DemoReply::failure(409, u"Заказ изменился"_s, u"order_revision_conflict"_s);
            const QJsonObject changes = request.json();
            for (auto change = changes.begin(); change != changes.end(); ++change)
                stored.insert(change.key(), *change);
            ++orderRevision;
            return answer();
        };
        service.on("GET", u"/api/installations/:id"_s, [this](const DemoRequest&) { return answer(); });
        service.on("PATCH", u"/api/installations/:id"_s, write);
        service.on("PUT", u"/api/installations/:id/lines"_s, write);
        service.on("POST", u"/api/installations/:id/start"_s, write);
        finished(card.loadInstallationCard());
    }
    DemoReply answer() const
    {
        QJsonObject installation = stored;
        installation.insert("order_revision"_L1, orderRevision);
        return {.json = installation};
    }
    bool saves(const QString& notes)
    {
        card.change([=](InstallationDraft& draft) { draft.notes = notes; });
        return finished(card.saveInstallationCard());
    }

    DemoService service;
    QJsonObject stored{{u"id"_s, u"5"_s}, {u"order_id"_s, u"7"_s}, {u"scheduled_start_date"_s, u"2026-03-12"_s},
        {u"start_time"_s, u"09:00"_s}};
    int orderRevision = 3;
    SignedInClient api{service};
    AnsweredDialogs dialogs;
    InstallationCardState card{api, dialogs, dialogs, {.id = u"5"_s}, {}};
};

TEST_F(InstallationCard, savesAndKnowsWhenNothingIsLeftToSave)
{
    EXPECT_FALSE(card.hasUnsavedChanges());
    EXPECT_TRUE(saves(u"Собака"_s));
    EXPECT_FALSE(card.hasUnsavedChanges());
    EXPECT_TRUE(card.wasChanged());
    EXPECT_EQ(textOf(stored, u"notes"), u"Собака");
    EXPECT_EQ(dialogs.told, QStringList(u"Карточка монтажа сохранена"_s));
}

// A price or a position of the order changed: that is no reason to trouble whoever plans its installation.
TEST_F(InstallationCard, sendsAgainWhenOnlyItsOrderHasMovedOn)
{
    orderRevision = 9;
    EXPECT_TRUE(saves(u"Собака"_s));
    EXPECT_EQ(textOf(stored, u"notes"), u"Собака");
}

TEST_F(InstallationCard, showsAColleaguesChangesBeforeItSaves)
{
    orderRevision = 9;
    stored.insert("address_override"_L1, u"Лесная, 2"_s);
    EXPECT_FALSE(saves(u"Собака"_s));
    EXPECT_EQ(dialogs.told, QStringList(u"Не удалось сохранить монтаж: Заказ изменился"_s));
    EXPECT_EQ(card.draft().address, u"Лесная, 2");
    EXPECT_EQ(card.draft().notes, u"Собака");
    EXPECT_TRUE(saves(u"Собака"_s));
}

TEST_F(InstallationCard, goesOnWithWhatTheFirstWriteMade)
{
    service.answer("PUT", one + u"/lines"_s, DemoReply::failure(422, u"Нет такой работы"_s));
    EXPECT_FALSE(saves(u"Собака"_s));
    EXPECT_TRUE(saves(u"Собака"_s));
    service.breakOff("PUT", one + u"/lines"_s);
    EXPECT_FALSE(saves(u"Кот"_s));
    EXPECT_TRUE(saves(u"Кот"_s));
    EXPECT_FALSE(card.hasUnsavedChanges());
}

TEST_F(InstallationCard, savesBeforeAnActionAndKeepsWhatIsTypedMeanwhile)
{
    card.change([](InstallationDraft& draft) { draft.notes = u"Собака"_s; });
    const auto held = service.hold("POST", one + u"/start"_s);
    const auto start = card.runInstallationCardAction(u"Монтаж начат"_s, [this](Guard order) {
        return postInstallationAction(api, u"5"_s, order, u"start"_s, {{u"status"_s, u"in_progress"_s}});
    });
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    EXPECT_TRUE(card.isCardLocked());
    EXPECT_EQ(card.runningAction(), u"Монтаж начат");
    card.change([](InstallationDraft& draft) { draft.phone = u"+7 900"_s; });
    held->letGo();
    finished(start);
    EXPECT_EQ(card.summary().status, u"in_progress");
    EXPECT_EQ(card.draft().phone, u"+7 900");
    EXPECT_TRUE(card.hasUnsavedChanges());
    EXPECT_EQ(textOf(stored, u"notes"), u"Собака");
}

TEST(InstallationCardRules, nameTheFirstThatIsBroken)
{
    const QDate day(2026, 3, 12);
    const struct {
        QString order;
        ScheduleChoice schedule;
        QString reason;
    } cases[] = {
        {{}, {}, u"Выберите заказ"_s},
        {u"7"_s, {}, u"Выберите дату монтажа"_s},
        {u"7"_s, {.startDate = day}, u"Выберите время начала"_s},
        {u"7"_s, {day, day.addDays(-1), u"09:00"_s}, u"Дата окончания не может быть раньше даты начала"_s},
        {u"7"_s, {day, day, u"10:00"_s, u"10:00"_s}, u"Время окончания должно быть позже времени начала"_s},
        {u"7"_s, {day, day.addDays(1), u"10:00"_s, u"10:00"_s}, {}},
        {u"7"_s, {day, {}, u"10:00"_s}, {}},
    };
    for (const auto& [order, schedule, reason] : cases)
        EXPECT_EQ(validateInstallationCard({.orderId = order, .schedule = schedule}), reason);
}

} // namespace installation_card_state_test
