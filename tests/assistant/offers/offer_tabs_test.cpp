/*
 * Opens offers of a demo order as tabs of the assistant and checks what the tabs, the dialogs and
 * the chat then show. Issued offers and previews are both asked for at openPath; the pages of a
 * preview then come from exportPath, those of an issued offer by a GET request. A test bends an
 * answer through the service, runs the opening to its end with finished and waits in isLoaded for
 * the pages, which may come later than the tab. The helpers look at whichever tab is active, so an
 * id, version or PDF that is compared later has to be taken before the next opening.
 */
#include "demo/assistant/commercial_artifact.h"
#include "tests/assistant/assistant_fixture.h"

namespace offer_tabs_test {

using namespace Qt::StringLiterals;

const QString openPath = u"/api/ai/commercial-artifacts/open"_s;
const QString versionsPath = u"/api/ai/commercial-artifacts/versions"_s;
const QString exportPath = u"/api/ai/commercial-artifacts/current-preview/export-pdf"_s;
// Both ways of opening work for this order: it has an issued offer and also positions to preview.
// Tests that need a refusal bend the answer or take another order.
const QString order = sampleOrderId(SampleOrder::changedSinceOffer);
const QString failedText = u"Не удалось загрузить PDF. Предыдущие вкладки не изменены."_s;

struct OfferTabsTest : AssistantFixture {
    AiCommercialArtifactTab* tab() const { return assistant.activeArtifactTab(); }
    QString title() const { return tab() ? tab()->title() : QString(); }
    // Waits for the end of loading, not for success: a tab whose loading failed has no pages and
    // gives false. If no tab appears in time, the && stops before tab() is dereferenced.
    bool isLoaded() const
    {
        return waitFor([&] { return tab() && !tab()->isLoading(); }) && !tab()->pdf().isEmpty();
    }
    QString messagesText() const
    {
        QStringList texts;
        for (const AiConversationMessage& message : assistant.activeTabMessages())
            texts << textOfMessage(message);
        return texts.join(u'\n');
    }
    // Titles come in the order of the tab snapshot, so comparing the whole list proves both which
    // tabs exist and that a refused opening added none.
    QStringList titles() const
    {
        QStringList titles;
        for (const AiWorkspaceTab* one : assistant.tabs().workspaceTabsSnapshot())
            titles << one->title();
        return titles;
    }
};

// Opening the same issued offer twice does not lead back to its first tab. The preview in between
// takes no number, so the second issued tab is number 2 although it stands third.
TEST_F(OfferTabsTest, eachOfferOpensInATabOfItsOwn)
{
    finished(assistant.openFrozenCommercialArtifact(order));
    ASSERT_TRUE(isLoaded());
    finished(assistant.openCurrentCommercialPreview(order));
    ASSERT_TRUE(isLoaded());
    EXPECT_TRUE(tab()->isPreview());
    finished(assistant.openFrozenCommercialArtifact(order));
    EXPECT_EQ(titles(), (QStringList{u"КП 1"_s, u"Предпросмотр КП"_s, u"КП 2"_s}));
}

TEST_F(OfferTabsTest, anEarlierIssueIsListedAndOpened)
{
    finished(assistant.openFrozenCommercialArtifact(order));
    // The number is copied now because opening the earlier version makes another tab active, and
    // tab()->artifact() would then describe that one.
    const int current = tab()->artifact().offerVersion;
    const auto versions = finished(assistant.loadCommercialOfferVersions());
    ASSERT_GT(versions.value().items.size(), 1);
    // The last item of the list is an older version than the one just opened, which the comparison
    // at the end confirms. With a single item it would be the current offer itself, hence the
    // demand for more than one.
    const AiCommercialOfferVersion& first = versions->items.last();
    finished(assistant.openCommercialOfferVersion(first.offerId, versions->orderId));
    ASSERT_TRUE(isLoaded());
    EXPECT_EQ(tab()->artifact().offerVersion, first.version);
    EXPECT_LT(first.version, current);
}

// Six openings fail in six ways and leave six messages in the same order: no issued offer, no
// positions, 403, 404, a broken connection and an unusable answer. The last two share failedText.
// No tab may appear for any of them.
TEST_F(OfferTabsTest, whatDoesNotOpenIsToldAndChangesNothing)
{
    const QString none = sampleOrderId(SampleOrder::empty);
    finished(assistant.openFrozenCommercialArtifact(none));
    finished(assistant.openCurrentCommercialPreview(none));
    service.answer("POST", openPath, 403, {});
    finished(assistant.openFrozenCommercialArtifact(order));
    service.answer("POST", openPath, 404, {});
    finished(assistant.openFrozenCommercialArtifact(order));
    service.breakOff("POST", openPath);
    finished(assistant.openFrozenCommercialArtifact(order));
    // Success by its HTTP status alone: the body says ready but carries no artifact, so there is
    // nothing to show and it has to end like a failed loading.
    service.answer("POST", openPath, 200, QJsonObject{{u"status"_s, u"ready"_s}});
    finished(assistant.openFrozenCommercialArtifact(order));
    EXPECT_EQ(dialogs.told,
        (QStringList{u"У заказа нет доступного выданного КП."_s, u"В заказе ФП-14273 пока нет позиций для КП."_s,
            u"Недостаточно прав для просмотра КП."_s, u"КП больше недоступно."_s, failedText, failedText}));
    EXPECT_TRUE(titles().isEmpty());
}

TEST_F(OfferTabsTest, anOfferThatIsOnItsWayIsAskedForOnce)
{
    // The hold must be in place before the opening starts, or the answer could come before the
    // test looks at the state in between.
    const auto held = service.hold("POST", openPath);
    auto opening = assistant.openFrozenCommercialArtifact(order);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    ASSERT_TRUE(assistant.openingOffer());
    EXPECT_EQ(assistant.openingOffer()->orderId, order);
    // This second call comes while the first is still held. It ends without a request of its own,
    // so one request and one tab remain, and that tab is the issued offer, not the preview.
    finished(assistant.openCurrentCommercialPreview(order));
    held->letGo();
    finished(std::move(opening));
    EXPECT_FALSE(assistant.openingOffer());
    EXPECT_EQ(service.requests("POST", openPath).size(), 1);
    EXPECT_EQ(titles(), QStringList{u"КП 1"_s});
}

// Answers that are well formed but belong to another order must not be shown. The artifact and the
// version list are each refused with failedText, and the tab that was already open stays the only
// one.
TEST_F(OfferTabsTest, offersOfAnotherOrderAreRefused)
{
    finished(assistant.openFrozenCommercialArtifact(order));
    ASSERT_TRUE(isLoaded());
    const DemoOrder* other = service.data<DemoOrders>().find(sampleOrderId(SampleOrder::expiredOffer));
    // Builds a handler for either path around one value that differs. It copies conversation_id
    // and request_id from the question, so that the answer fits its request and the foreign order
    // is what is left to refuse.
    const auto answerWith = [&](const QString& path, const QString& key, auto makeValue) {
        service.on("POST", path, [=](const DemoRequest& request) -> DemoReply {
            const QJsonObject question = request.json();
            QJsonObject answer{{u"contract_version"_s, u"1"_s}, {key, makeValue(question)}};
            for (const auto echoed : {"conversation_id"_L1, "request_id"_L1})
                answer.insert(echoed, question.value(echoed));
            // openPath gets a status and versionsPath an order number; the word ready serves for
            // both.
            answer.insert(path == openPath ? u"status"_s : u"order_number_display"_s, u"ready"_s);
            if (path == versionsPath)
                answer.insert("order_revision"_L1, 1);
            return {.json = answer};
        });
    };
    answerWith(openPath, u"artifact"_s,
        [=](const QJsonObject& question) { return issuedOfferArtifact(question, *other, other->offers.last()); });
    answerWith(versionsPath, u"order_id"_s, [=](const QJsonObject&) { return other->id; });
    finished(assistant.openFrozenCommercialArtifact(order));
    EXPECT_FALSE(finished(assistant.loadCommercialOfferVersions()));
    EXPECT_EQ(dialogs.told, (QStringList{failedText, failedText}));
    EXPECT_EQ(titles(), QStringList{u"КП 1"_s});
}

TEST_F(OfferTabsTest, aDamagedDocumentCanBeAskedForAgain)
{
    // The file starts like a PDF and then breaks off. The tab opens all the same and keeps the
    // error, which gives the user a place to try again from. The bent answer serves one request,
    // so the second try gets the usual document.
    service.answer("POST", exportPath, DemoReply::file("%PDF-1.4 and no more", "application/pdf", "offer.pdf"));
    finished(assistant.openCurrentCommercialPreview(order));
    EXPECT_FALSE(isLoaded());
    EXPECT_EQ(tab()->errorText(), failedText);
    finished(tab()->loadCommercialArtifactPdf(true));
    EXPECT_TRUE(isLoaded());
}

TEST_F(OfferTabsTest, theOrderOfAResultCardMayHaveChangedSince)
{
    const int revision = service.data<DemoOrders>().find(order)->revision;
    // The card names a revision one behind the order. The preview still opens, and it shows the
    // present revision instead of the one on the card.
    finished(assistant.openResultCommercialPreview({.orderId = order, .orderRevision = revision - 1}));
    ASSERT_TRUE(isLoaded());
    EXPECT_EQ(tab()->artifact().orderRevision, revision);
}

TEST_F(OfferTabsTest, aPreviewThatAColleagueHasOvertakenSaysSoWhenItIsSeenAgain)
{
    finished(assistant.openCurrentCommercialPreview(order));
    ASSERT_TRUE(isLoaded());
    // Being seen again while the revision is unchanged must not mark the preview. Only after the
    // demo order moves on by one does the same call make it stale, and that takes a moment, hence
    // the wait.
    assistant.welcomeActiveTab();
    EXPECT_FALSE(tab()->isStale());
    ++service.data<DemoOrders>().find(order)->revision;
    assistant.welcomeActiveTab();
    EXPECT_TRUE(waitFor([&] { return tab()->isStale(); }));
}

TEST_F(OfferTabsTest, anOfferSaysThatAnotherOneWasIssuedWhenItIsSeenAgain)
{
    finished(assistant.openFrozenCommercialArtifact(order));
    ASSERT_TRUE(isLoaded());
    EXPECT_NE(tab()->artifact().status, u"superseded"_s);
    auto& offers = service.data<DemoOrders>().find(order)->offers;
    // The new offer is a copy of the last one under an id of its own. Without the new id the two
    // could not be told apart, and the open tab would still hold the latest offer.
    offers.append(offers.last());
    offers.last().id = newDemoId();
    assistant.welcomeActiveTab();
    EXPECT_TRUE(waitFor([&] { return tab()->artifact().status == "superseded"_L1; }));
}

TEST_F(OfferTabsTest, aPreviewOfAnOlderStateSaysSo)
{
    // A 409 on the export means that the order has moved on, which is told apart from a failed
    // loading: the tab becomes stale and advises a new preview instead of showing failedText.
    service.answer("POST", exportPath, 409, {});
    finished(assistant.openCurrentCommercialPreview(order));
    EXPECT_FALSE(isLoaded());
    EXPECT_TRUE(tab()->isStale());
    EXPECT_EQ(tab()->errorText(), u"Состояние заказа изменилось. Откройте новый предпросмотр."_s);
}

TEST_F(OfferTabsTest, anotherTryKeepsThePagesInSight)
{
    finished(assistant.openFrozenCommercialArtifact(order));
    ASSERT_TRUE(isLoaded());
    const QByteArray pdf = tab()->pdf();
    // The address of the pages is read from the request that has just fetched them, so the test
    // need not know how it is built.
    const QString path = service.requests("GET").last().path;
    service.answer("GET", path, 500, {}); // a broken connection would be tried again
    finished(tab()->loadCommercialArtifactPdf(true));
    EXPECT_EQ(tab()->errorText(), failedText);
    EXPECT_EQ(tab()->pdf(), pdf);
    // The first try failed and left the old pages beside an error. This one succeeds and has to
    // take the error away too.
    finished(tab()->loadCommercialArtifactPdf(true));
    EXPECT_TRUE(tab()->errorText().isEmpty());
}

TEST_F(OfferTabsTest, pagesArriveAlsoWhileAnotherTabIsInFront)
{
    finished(assistant.openFrozenCommercialArtifact(order));
    const QString first = tab()->id();
    ASSERT_TRUE(isLoaded());
    // Holding the export lets the opening finish with a tab that is still loading. Coming back to
    // that tab must not start a second export, which the count of one at the end proves.
    const auto held = service.hold("POST", exportPath);
    finished(assistant.openCurrentCommercialPreview(order));
    const QString preview = tab()->id();
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    assistant.activateWorkspaceTab(first);
    held->letGo();
    assistant.activateWorkspaceTab(preview);
    EXPECT_TRUE(isLoaded());
    EXPECT_EQ(service.requests("POST", exportPath).size(), 1);
}

TEST_F(OfferTabsTest, whoHasTurnedToAnotherTabIsNotCalledAway)
{
    finished(assistant.openFrozenCommercialArtifact(order));
    finished(assistant.openCurrentCommercialPreview(order));
    const QString first = assistant.tabs().workspaceTabsSnapshot().first()->id();
    const auto held = service.hold("POST", openPath);
    // A third opening is under way when the user goes to the first tab. Its late answer neither
    // moves the user away nor adds a tab, so two remain.
    auto opening = assistant.openCurrentCommercialPreview(order);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    assistant.activateWorkspaceTab(first);
    held->letGo();
    finished(std::move(opening));
    EXPECT_EQ(assistant.tabs().activeTabId(), first);
    EXPECT_EQ(titles().size(), 2);
}

TEST_F(OfferTabsTest, aNinthOfferIsNotEvenAskedFor)
{
    for (int i = 0; i < AiWorkspaceTabs::mostTabs; ++i)
        finished(assistant.openCurrentCommercialPreview(order));
    // The previews that filled the tabs were also asked for at openPath, so their requests are
    // cleared before counting. The limit is checked before anything is sent, and the refusal is
    // told in the chat; the expected text names 8 outright, not through mostTabs.
    service.forgetRequests();
    finished(assistant.openFrozenCommercialArtifact(order));
    EXPECT_TRUE(service.requests("POST", openPath).isEmpty());
    EXPECT_TRUE(messagesText().endsWith(u"Можно открыть не более 8 рабочих вкладок. Закройте одну из них."_s));
}

TEST_F(OfferTabsTest, theChatOpensAnOfferAndIsToldWhichOneAQuestionIsAbout)
{
    say(u"КП заказа 14278"_s);
    ASSERT_TRUE(isLoaded());
    EXPECT_EQ(title(), u"КП 1"_s);
    say(u"что в нём дорогого?"_s);
    // The question itself names no offer. What ties it to one is the offer id of the active tab,
    // sent along with the last chat request.
    const QJsonObject context =
        objectOf(service.requests("POST", u"/api/ai/chat"_s).last().json(), u"active_artifact_context");
    EXPECT_EQ(textOf(context, u"offer_id"), tab()->artifact().offerId);
    EXPECT_FALSE(messagesText().contains(u"недоступен"_s)) << messagesText().toStdString();
    EXPECT_TRUE(assistant.conversation().supervisorChatHistory().isEmpty()); // what is said of offers is not repeated
}

} // namespace offer_tabs_test
