/*
 * Tests the state behind an installation's card: how it loads, changes, saves and acts, and what
 * it makes of refusals, lost answers and colleagues. The fixture turns the demo service into a
 * small server that merges writes into one JSON object and raises the order's revision with each.
 * A colleague is played by editing that object and the revision by hand, a bad connection by
 * planting an answer, breaking one off or holding a request. Tests then compare the stored object,
 * the requests that were sent, the draft and the texts told to the user. The rules for valid
 * fields are tested at the end without a server.
 */
#include "installations/card/installation_card_state.h"

#include "installations/card/card_actions.h"
#include "installations/records/installation_requests.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/noted_outlet.h"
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
        // Serves all four writing routes. The if-match header must carry the current revision, so
        // a card that knows 3 while the order is at 9 gets a 409 and changes nothing; a missing
        // header reads as 0 and is refused as well. Otherwise the members sent replace those of
        // the same name, the rest stays, and the revision goes up by one.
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
        service.on("POST", u"/api/installations"_s, write);
        // The order reports an installation only once a POST has been recorded, whether or not
        // that POST was accepted. This is how a card that makes a new one can find out what became
        // of it.
        service.on("GET", u"/api/orders/:id"_s, [this](const DemoRequest&) {
            return DemoReply{
                .json = QJsonObject{{u"id"_s, u"7"_s}, {u"revision"_s, orderRevision},
                    {u"installation_state"_s, service.requests("POST").isEmpty() ? QJsonValue() : stored}}};
        });
        finished(card.loadInstallationCard());
    }
    // The revision is put in at the moment of answering, so tests may edit stored and
    // orderRevision separately.
    DemoReply answer() const
    {
        QJsonObject installation = stored;
        installation.insert("order_revision"_L1, orderRevision);
        return {.json = installation};
    }
    // Changes the notes and saves; tells whether the save succeeded. Other changes in the draft go
    // along.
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
    // Knows only the id; the rest comes from the load at the end of the constructor. It has to
    // stand below api and dialogs, which it uses.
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
    // The card still holds 3, so its first write is refused. It has to learn of 9, see that the
    // installation itself is as it was, and write again without a word to the user.
    orderRevision = 9;
    EXPECT_TRUE(saves(u"Собака"_s));
    EXPECT_EQ(textOf(stored, u"notes"), u"Собака");
}

TEST_F(InstallationCard, savesBesideAColleagueWhoChangedSomethingElse)
{
    orderRevision = 9;
    stored.insert("address_override"_L1, u"Лесная, 2"_s);
    // The client now knows revision 9 although the card has not seen the new address. A 409 can
    // therefore not be counted on to reveal the colleague's change.
    api.revisions().remember(u"7"_s, orderRevision); // the calendar behind the card has been read anew
    EXPECT_TRUE(saves(u"Собака"_s));
    EXPECT_EQ(textOf(stored, u"address_override"), u"Лесная, 2");
    EXPECT_EQ(textOf(stored, u"notes"), u"Собака");
    EXPECT_EQ(card.draft().address, u"Лесная, 2");

    // Both times are fine for themselves, and not together.
    card.change([](InstallationDraft& draft) { draft.schedule.endTime = u"12:00"_s; });
    // The draft's end of 12:00 is after the 09:00 it knew, but before the colleague's 15:00. The
    // merged times are checked again, and the save is refused.
    stored.insert("scheduled_start_time"_L1, u"15:00"_s);
    ++orderRevision;
    EXPECT_FALSE(finished(card.saveInstallationCard()));
    EXPECT_EQ(dialogs.told.last(), u"Не удалось сохранить монтаж: время окончания должно быть позже времени начала");
}

// The server knows today's names only: what came under the former ones would be lost.
TEST_F(InstallationCard, sendsOlderTextsUnderTodaysNames)
{
    // The text is under summary, while work_scope is there but null: a null must not hide the
    // older text.
    const QJsonObject assignment{{u"version"_s, 2}, {u"summary"_s, u" Два окна "_s}, {u"work_scope"_s, QJsonValue()}};
    stored.insert("technical_assignment"_L1, assignment);
    stored.insert("lines"_L1, QJsonArray{QJsonObject{{u"id"_s, u"1"_s}, {u"item_type"_s, u"material"_s}}});
    finished(card.loadInstallationCard());
    EXPECT_EQ(textOf(card.draft().assignment, u"work_scope"), u" Два окна ");
    EXPECT_TRUE(saves(u"Собака"_s));
    // The draft keeps the spaces around the text as they came; they are cut off only in what is
    // sent.
    EXPECT_EQ(service.requests("PATCH", one).last().json()["technical_assignment"_L1].toObject(),
        (QJsonObject{{u"version"_s, 1}, {u"work_scope"_s, u"Два окна"_s}}));
    // The stored line has little more than an id. What reading fills in must not count as a
    // change, or each save would write the lines, too.
    EXPECT_TRUE(service.requests("PUT", one + u"/lines"_s).isEmpty());
}

TEST_F(InstallationCard, tellsWhenTheInstallerCouldNotBeAssigned)
{
    card.change([](InstallationDraft& draft) { draft.schedule.assignee.id = u"left"_s; }); // nobody is stored
    // Made from stored, which has no assignee, and sent in place of the real write: the save is
    // accepted, but the installer is missing in the answer.
    service.answer("PATCH", one, answer());
    EXPECT_TRUE(finished(card.saveInstallationCard()));
    EXPECT_TRUE(dialogs.told.last().startsWith(u"Карточка сохранена, но без монтажника"_s));
}

TEST_F(InstallationCard, namesWhatOfAColleaguesTheNextSaveReplaces)
{
    orderRevision = 9;
    stored.insert("notes"_L1, u"Кот"_s);
    stored.insert("scheduled_start_date"_L1, u"2026-03-20"_s);
    card.change([](InstallationDraft& draft) { draft.schedule.startDate = QDate(2026, 3, 13); });
    // Both sides changed the same two fields, so the first save writes nothing and lists them, the
    // colleague's value before one's own.
    EXPECT_FALSE(saves(u"Собака"_s));
    EXPECT_EQ(card.colleaguesText(), u"Дата или период: 20.03.2026, у вас 13.03.2026\nПримечания: Кот, у вас Собака");
    EXPECT_FALSE(finished(card.ensureInstallationCardSaved())) << "another button decides nothing";
    EXPECT_EQ(textOf(stored, u"notes"), u"Кот");
    // Saving again after the list was shown is the decision: now his own values replace the
    // colleague's.
    EXPECT_TRUE(saves(u"Собака"_s));
    EXPECT_EQ(card.colleaguesText(), QString());
    EXPECT_EQ(textOf(stored, u"notes"), u"Собака");
}

// The server was still at work when it was asked what became of the save.
TEST_F(InstallationCard, takesALateSaveOfItsOwnForNobodyElses)
{
    // Two ways to go on after the lost save: with another text, or back to the empty one. The
    // second is the harder case, because the draft then equals what was loaded last and "Собака"
    // would stay on the server if nothing were sent.
    for (const QString& next : {u"Кот"_s, QString()}) {
        stored.insert("notes"_L1, QString());
        finished(card.loadInstallationCard());
        // Replaces the write, so nothing is stored yet and the card rightly takes the save for
        // failed.
        service.answer("PATCH", one, 504, {});
        EXPECT_FALSE(saves(u"Собака"_s));
        stored.insert("notes"_L1, u"Собака"_s); // it arrives
        ++orderRevision;
        // The server's notes went from empty to "Собака", which looks like a colleague's change
        // but is the card's own earlier text. It must not be listed as a conflict.
        EXPECT_TRUE(saves(next));
        EXPECT_EQ(textOf(stored, u"notes"), next);
    }
}

TEST_F(InstallationCard, asksWhatBecameOfAnActionWhoseAnswerGotLost)
{
    // The last function given to the action decides from a fresh reading whether it took effect;
    // the card needs it when no usable answer came.
    const auto start = [this] {
        return finished(card.runInstallationCardAction(
            u"Монтаж начат"_s,
            [this](Guard order) {
                return postInstallationAction(api, u"5"_s, order, u"start"_s, {{u"status"_s, u"in_progress"_s}});
            },
            [](const InstallationSummary& now) { return now.status == "in_progress"_L1; }));
    };
    service.answer("POST", one + u"/start"_s, DemoReply::failure(502, u"Нет связи"_s)); // this one did not arrive
    EXPECT_FALSE(start());
    // Here the write is carried out and only its answer is lost. The status read afterwards is
    // in_progress, so the action counts as done and is not sent a third time.
    service.breakOff("POST", one + u"/start"_s);
    EXPECT_TRUE(start());
    EXPECT_EQ(dialogs.told, (QStringList{u"Нет связи"_s, u"Монтаж начат"_s}));
    EXPECT_EQ(service.requests("POST", one + u"/start"_s).size(), 2);
    EXPECT_TRUE(card.wasChanged());
}

TEST_F(InstallationCard, goesOnWithWhatTheFirstWriteMade)
{
    const auto addLine = [this] {
        card.change([](InstallationDraft& draft) { draft.lines.append({.name = u"Уборка"_s}); });
    };
    // A save writes the installation first and its lines second. Only the second write fails here,
    // so the notes are already stored when the user is told about the lines.
    service.answer("PUT", one + u"/lines"_s, DemoReply::failure(422, u"Нет такой работы"_s));
    addLine();
    EXPECT_FALSE(saves(u"Собака"_s));
    EXPECT_EQ(dialogs.told.last(), u"Не удалось сохранить работы и материалы: Нет такой работы");
    // The first write has raised the revision; the next save has to go on from there instead of
    // taking its own notes for somebody else's.
    EXPECT_TRUE(saves(u"Собака"_s));
    addLine();
    service.breakOff("PUT", one + u"/lines"_s); // it has arrived all the same
    EXPECT_TRUE(saves(u"Кот"_s));
    EXPECT_FALSE(card.hasUnsavedChanges());
}

TEST_F(InstallationCard, asksBeforeAnInstallerIsAtTwoPlaces)
{
    const DemoReply overlap = DemoReply::failure(409, u"Рустам уже занят"_s, u"installation_schedule_conflict"_s);
    service.answer("PATCH", one, overlap);
    // No answer is queued, which counts as a no. That is his choice and not a failure, so nothing
    // is told and the change stays unsaved.
    EXPECT_FALSE(saves(u"Собака"_s)); // he thinks better of it
    EXPECT_EQ(dialogs.asked, QStringList(u"Пересечение в расписании"_s));
    EXPECT_TRUE(dialogs.told.isEmpty());
    EXPECT_TRUE(card.hasUnsavedChanges());

    // One yes for each of the two saves that follow. After the first, the same write goes out
    // again with allow_conflict.
    dialogs.answers << true << true;
    service.answer("PATCH", one, overlap);
    EXPECT_TRUE(saves(u"Собака"_s));
    EXPECT_TRUE(service.requests("PATCH").last().json()["allow_conflict"_L1].toBool());

    service.answer("PATCH", one, overlap);
    service.answer("PATCH", one, overlap);
    // The second refusal comes after he has already agreed. It is reported as an error, which
    // makes three questions in the whole test and not four.
    EXPECT_FALSE(saves(u"Кот"_s)); // asked once, not for ever
    EXPECT_EQ(dialogs.asked.size(), 3);
    EXPECT_EQ(dialogs.told.last(), u"Не удалось сохранить монтаж: Рустам уже занят"_s);
}

TEST_F(InstallationCard, keepsWhatIsTypedDuringASave)
{
    card.change([](InstallationDraft& draft) { draft.notes = u"Собака"_s; });
    const auto held = service.hold("PATCH", one);
    const auto save = card.saveInstallationCard();
    // Once the request has arrived its content is fixed, so what is typed from here on cannot be
    // part of it.
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    card.change([](InstallationDraft& draft) { draft.notes = u"Собака и кот"_s; });
    held->letGo();
    EXPECT_TRUE(finished(save));
    EXPECT_EQ(textOf(stored, u"notes"), u"Собака");
    EXPECT_EQ(card.draft().notes, u"Собака и кот");
    // After the save the draft is compared with what was sent, not simply marked as saved;
    // otherwise the longer text would be lost.
    EXPECT_TRUE(card.hasUnsavedChanges());
}

// Whichever of its two writes goes wrong, and however.
TEST_F(InstallationCard, makesANewInstallationOnce)
{
    const DemoReply refusal = DemoReply::failure(422, u"Нет такой работы"_s);
    const std::function<void()> faults[] = {
        [&] { service.breakOff("POST", u"/api/installations"_s); },
        [&] { service.breakOff("PUT", one + u"/lines"_s); },
        [&] { service.answer("PUT", one + u"/lines"_s, refusal); },
    };
    for (const auto& fail : faults) {
        // Also makes the order report no installation again, since that depends on the recorded
        // POSTs, and lets each round count its own.
        service.forgetRequests();
        stored.remove("lines"_L1);
        InstallationCardState made(api, dialogs, dialogs, {}, {});
        finished(made.loadInstallationCard());
        finished(made.chooseOrder({.id = u"7"_s, .orderNumber = u"ФП-7"_s}));
        EXPECT_EQ(made.summary().orderNumber, u"ФП-7");
        made.change([](InstallationDraft& draft) {
            draft.schedule = {.startDate = QDate(2026, 3, 12), .startTime = u"10:00"_s};
            draft.lines = {{.name = u"Уборка"_s}};
        });
        // Planted only now, so that loading and choosing the order go well and the save alone
        // meets the fault.
        fail();
        if (!finished(made.saveInstallationCard())) {
            // A card whose save failed is corrected and saved again. The installation already
            // exists by then, so only its lines may be written and the POST count below stays at
            // one.
            made.change([](InstallationDraft& draft) { draft.lines[0].quantity = 2; });
            EXPECT_TRUE(finished(made.saveInstallationCard()));
        }
        EXPECT_EQ(service.requests("POST", u"/api/installations"_s).size(), 1);
        EXPECT_EQ(made.summary().id, u"5");
        EXPECT_EQ(listOf(stored, u"lines").size(), 1);
        EXPECT_FALSE(made.hasUnsavedChanges());
    }
}

// The order has changed since it was chosen. What was done there before is no plan of a colleague's.
TEST_F(InstallationCard, plansASecondVisitBesideTheOneThatIsDone)
{
    stored.insert("status"_L1, u"completed"_s);
    // The chosen order is at a revision the card does not know, so the first POST is refused. From
    // then on the order reports the completed installation.
    ++orderRevision;
    InstallationCardState second(api, dialogs, dialogs, {}, {});
    finished(second.loadInstallationCard());
    finished(second.chooseOrder({.id = u"7"_s}));
    second.change(
        [](InstallationDraft& draft) { draft.schedule = {.startDate = QDate(2026, 4, 2), .startTime = u"10:00"_s}; });
    EXPECT_TRUE(finished(second.saveInstallationCard()));
    // The refused one and its repetition. Had the card taken the completed visit for its own,
    // there would be a PATCH to it instead.
    EXPECT_EQ(service.requests("POST", u"/api/installations"_s).size(), 2);
    EXPECT_TRUE(service.requests("PATCH").isEmpty());
}

// Nobody could tell him that his new line had arrived: he corrects it, and there is still only one.
TEST_F(InstallationCard, doesNotDoubleALineThatWasChangedAfterALostAnswer)
{
    card.change([](InstallationDraft& draft) { draft.lines = {{.name = u"Уборка"_s}}; });
    service.breakOff("PUT", one + u"/lines"_s);
    // The check after the lost answer fails as well, so the card cannot know that its line is on
    // the server.
    service.answer("GET", one, DemoReply::failure(503, u"Нет связи"_s));
    EXPECT_FALSE(finished(card.saveInstallationCard()));
    QJsonObject line = listOf(stored, u"lines").first().toObject();
    // A real server gives a new line an id, which this one does not do by itself.
    line.insert("id"_L1, u"9"_s);
    stored.insert("lines"_L1, QJsonArray{line});
    card.change([](InstallationDraft& draft) { draft.lines[0].quantity = 2; });
    EXPECT_TRUE(finished(card.saveInstallationCard()));
    // The stored line has an id and quantity 1, the draft's has none and 2. Merged as strangers
    // they would make two lines.
    ASSERT_EQ(listOf(stored, u"lines").size(), 1);
    EXPECT_EQ(listOf(stored, u"lines").first()["quantity"_L1].toDouble(), 2);
}

TEST_F(InstallationCard, writesItsLinesAlsoWhenItWasClosedMeanwhile)
{
    // On the heap, so that the state can be destroyed while its save is still under way.
    auto closing = std::make_unique<InstallationCardState>(
        api, dialogs, dialogs, InstallationSummary{.id = u"5"_s}, QList<InstallationAssignee>());
    finished(closing->loadInstallationCard());
    closing->change([](InstallationDraft& draft) { draft.lines = {{.name = u"Уборка"_s}}; });
    const auto held = service.hold("PATCH", one);
    closing->saveInstallationCard();
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    // The first write is waiting and the lines have not been sent. They must follow although the
    // state is gone, so the save may not depend on it any longer.
    closing.reset();
    held->letGo();
    EXPECT_TRUE(waitFor([&] { return listOf(stored, u"lines").size() == 1; }));
}

TEST_F(InstallationCard, refusesAFloorThatNoHouseHas)
{
    // The limits from both sides: −10 and 300 pass, −11 and 301 do not. A lone minus is no number,
    // spaces around one do no harm, and a blank floor is simply not given.
    const struct {
        QString floor;
        bool isFine;
    } cases[] = {{u"-"_s, false}, {u"-11"_s, false}, {u"-10"_s, true}, {u"0"_s, true}, {u" 300 "_s, true},
        {u"301"_s, false}, {u" "_s, true}};
    for (const auto& [floor, isFine] : cases) {
        card.change([=](InstallationDraft& draft) { draft.floor = floor; });
        EXPECT_EQ(finished(card.saveInstallationCard()), isFine) << floor.toStdString();
        // One card goes through all cases, so a problem also has to disappear once the floor is
        // right again.
        EXPECT_EQ(card.problems().floor, isFine ? QString() : u"От −10 до 300"_s);
    }
}

TEST_F(InstallationCard, savesBeforeAnActionAndKeepsWhatIsTypedMeanwhile)
{
    card.change([](InstallationDraft& draft) { draft.notes = u"Собака"_s; });
    const auto held = service.hold("POST", one + u"/start"_s);
    const auto start = card.runInstallationCardAction(u"Монтаж начат"_s, [this](Guard order) {
        return postInstallationAction(api, u"5"_s, order, u"start"_s, {{u"status"_s, u"in_progress"_s}});
    });
    // The action has reached the server, and the notes were saved before it. The card is locked,
    // yet its draft still takes changes.
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    EXPECT_TRUE(card.isCardLocked());
    EXPECT_EQ(card.runningAction(), u"Монтаж начат");
    card.change([](InstallationDraft& draft) { draft.phone = u"+7 900"_s; });
    held->letGo();
    finished(start);
    EXPECT_EQ(card.summary().status, u"in_progress");
    // The answer to the action brings a new state of the installation, which must not wipe out the
    // phone typed meanwhile.
    EXPECT_EQ(card.draft().phone, u"+7 900");
    EXPECT_TRUE(card.hasUnsavedChanges());
    EXPECT_EQ(textOf(stored, u"notes"), u"Собака");
}

TEST_F(InstallationCard, confirmsNothingThatAColleagueHasJustChanged)
{
    card.change([](InstallationDraft& draft) { draft.notes = u"Собака"_s; });
    stored.insert("address_override"_L1, u"Лесная, 2"_s);
    ++orderRevision;
    // Enough yeses for the questions, so a start that does not happen is not due to the user's
    // refusal.
    dialogs.answers << true << true << true;
    finished(startInstallation(card));
    // Saving his notes also brings in the colleague's address. He agreed to start before seeing
    // it, so the start is dropped and he has to look again.
    EXPECT_EQ(dialogs.told.last(), u"Монтаж изменился. Проверьте его и повторите.");
    EXPECT_TRUE(service.requests("POST", one + u"/start"_s).isEmpty());
    stored.insert("address_override"_L1, u"Лесная, 3"_s);
    ++orderRevision;
    dialogs.told.clear();
    finished(startInstallation(card)); // with nothing of his own to save
    EXPECT_EQ(dialogs.told, QStringList(u"Монтаж изменился. Проверьте его и повторите."_s));
    // Nothing has moved since the last attempt, so this one goes through.
    finished(startInstallation(card));
    EXPECT_EQ(dialogs.told.last(), u"Монтаж начат");
}

TEST_F(InstallationCard, printsWhatItShowsAndNothingButAPdf)
{
    const QString path = one + u"/assignment.pdf"_s;
    // The outlet is shared by all calls of print, so its names add up over the test.
    const auto print = [this, outlet = std::make_shared<NotedOutlet>()] {
        finished(openInstallationAssignmentPdf(card, *outlet, DocumentAction::save));
        return outlet->names;
    };
    card.change([](InstallationDraft& draft) { draft.notes = u"Собака"_s; });
    // A page of some network in between can arrive as a good answer. It must not be handed on as a
    // document, though the notes were saved before the request.
    service.answer("GET", path, DemoReply::file("<html>Гостевая сеть</html>", "text/html", "assignment.pdf"));
    EXPECT_TRUE(print().isEmpty());
    EXPECT_EQ(textOf(stored, u"notes"), u"Собака");
    EXPECT_TRUE(dialogs.told.last().startsWith(u"Не удалось получить PDF: "));
    service.answer("GET", path, DemoReply::file("%PDF-1.7", "application/pdf", "assignment.bat"));
    // The name comes from the server and gets .pdf appended, so a file called .bat does not keep
    // that ending.
    EXPECT_EQ(print(), QStringList(u"assignment.bat.pdf"_s));

    card.change([](InstallationDraft& draft) { draft.floor = u"-"_s; }); // cannot be saved
    // Still the one name from before: an unsaved card is not printed, and no third request is
    // sent.
    EXPECT_EQ(print().size(), 1);
    EXPECT_EQ(service.requests("GET", path).size(), 2);
}

TEST(InstallationCardRules, nameEachFieldThatIsWrong)
{
    const QDate day(2026, 3, 12);
    // An end of 10:00 after a start of 10:00 is wrong within one day but fine when the last day is
    // the next one. Without a last day the installation takes one day, and a missing end time is
    // no problem.
    const struct {
        QString order;
        ScheduleChoice schedule;
        CardProblems problems;
    } cases[] = {
        {{}, {},
            {.order = u"Выберите заказ"_s,
                .period = u"Выберите дату монтажа"_s,
                .startTime = u"Выберите время начала"_s}},
        {u"7"_s, {day, day.addDays(-1), u"09:00"_s}, {.period = u"Дата окончания не может быть раньше даты начала"_s}},
        {u"7"_s, {day, day, u"10:00"_s, u"10:00"_s},
            {.endTime = u"Время окончания должно быть позже времени начала"_s}},
        {u"7"_s, {day, day.addDays(1), u"10:00"_s, u"10:00"_s}, {}},
        {u"7"_s, {day, {}, u"10:00"_s}, {}},
    };
    // The whole set of problems is compared, so a message too many fails just like a missing one.
    for (const auto& [order, schedule, problems] : cases)
        EXPECT_EQ(validateInstallationCard({.orderId = order, .schedule = schedule}), problems)
            << qPrintable(problems.first());
}

} // namespace installation_card_state_test
