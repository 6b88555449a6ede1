#include "construction/edits/filling_edits.h"
#include "construction/edits/module_edits.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_requests.h"
#include "order_data/position_save_requests.h"
#include "samples/sample_parts.h"
#include "specification/status/step_bar_model.h"
#include "tests/positions/position_saving_fixture.h"

namespace position_saving_test {

TEST_F(PositionSavingTest, anUnchangedPositionStaysTheSame)
{
    QJsonObject configuration = objectOf(item(), u"configuration");
    configuration.insert("fromTheFuture"_L1, QJsonObject{{u"x"_s, 7}});
    item().insert("configuration"_L1, configuration);
    item().insert("quantity"_L1, 5);
    item().insert("notes"_L1, u"гостиная"_s);
    item().insert("extras"_L1, QJsonArray{QJsonObject{{u"name"_s, u"Подоконник"_s}}});
    const QJsonObject before = item();
    Editor editor(service, first());
    editor.save();
    ASSERT_TRUE(editor.isSaved) << qPrintable(editor.dialogs.told.join(u'\n'));
    for (const QString& key : {u"configuration"_s, u"quantity"_s, u"notes"_s, u"extras"_s, u"width_mm"_s})
        EXPECT_EQ(item().value(key), before.value(key)) << qPrintable(key);
    EXPECT_TRUE(textOf(item(), u"constructor_preview_data_url").startsWith(u"data:image/png;base64,"_s));
    EXPECT_EQ(editor.savedRevision, order.revision);
}

// The canvas answers so for a size in its field: a refused one keeps the window from being saved without it.
TEST_F(PositionSavingTest, whatIsStillBeingTypedIsSavedOrStopsTheSave)
{
    Editor editor(service, first());
    const double before = editor.store().construction().width;
    bool isRefused = true;
    editor.state->position().takeTyped = [&] {
        if (!isRefused)
            editor.widen(180);
        return !isRefused;
    };
    editor.save();
    EXPECT_FALSE(editor.isSaved);
    isRefused = false;
    editor.save();
    EXPECT_TRUE(editor.isSaved);
    EXPECT_EQ(widthOf(item()), before + 180);
}

TEST_F(PositionSavingTest, whatCouldNotBeReadIsAskedForAgainByEachSave)
{
    for (int time = 0; time < 2; ++time) // when it is opened and when it is saved
        service.answer("GET", u"/api/settings/production"_s, 503, QJsonObject{{u"detail"_s, u"Склад закрыт"_s}});
    Editor editor(service, {.orderId = orderId});
    editor.store().edit(u"Открывание"_s, [](Construction window) {
        window.rootSection.openingType = OpeningType::turn;
        return window;
    });
    finished(editor.state->savePositionFlow());
    EXPECT_FALSE(editor.isSaved);
    EXPECT_EQ(editor.dialogs.told,
        QStringList(
            u"Не удалось загрузить настройки производства: Склад закрыт. Позиция не сохранена: нажмите «Повторить "
            u"подбор» и сохраните её ещё раз."_s));
    finished(editor.state->savePositionFlow());
    EXPECT_TRUE(editor.isSaved);
}

TEST_F(PositionSavingTest, whatIsRefusedForGoodStopsNoSave)
{
    for (const QString& path : {u"/api/settings/production"_s, u"/api/productions/:id/hardware-systems"_s})
        service.on("GET", path, [](const DemoRequest&) { return DemoReply::failure(403, u"Недостаточно прав"_s); });
    Editor editor(service, {.orderId = orderId});
    editor.store().edit(u"Открывание"_s, [](Construction window) {
        window.rootSection.openingType = OpeningType::turn;
        return window;
    });
    editor.save();
    EXPECT_TRUE(editor.isSaved);
}

TEST_F(PositionSavingTest, aFillingThatWasPutOffDoesNotComeBack)
{
    Editor first(service, this->first());
    const ConstructorCatalogItem filling = first.state->facts().production.catalogs.glassTypes.first();
    first.store().edit(u"Заполнение"_s, [&](Construction window) { return applyFillingChoice(window, filling); });
    first.save();
    Editor second(service, this->first());
    ASSERT_TRUE(second.store().construction().glassSnapshot);
    second.store().edit(u"Заполнение"_s,
        [](Construction window) { return applyFillingMode(window, GlassSelectionMode::deferSelection); });
    second.save();
    ASSERT_TRUE(second.isSaved);
    Editor third(service, this->first());
    EXPECT_FALSE(third.store().construction().glassSnapshot);
}

TEST_F(PositionSavingTest, aRefusalIsToldInWordsAndTheNextSaveWorks)
{
    const struct {
        int status;
        QJsonValue detail;
        QString told;
    } cases[] = {
        {422, QJsonObject{{u"code"_s, u"profile_supplier_assortment_blocked"_s}}, u"В позиции сохранён профиль"_s},
        {422,
            QJsonObject{{u"code"_s, u"nonstandard_geometry_blocked"_s},
                {u"issues"_s, QJsonArray{QJsonObject{{u"message"_s, u"Слишком острый угол"_s}}}}},
            u"Слишком острый угол"_s},
        {422,
            QJsonArray{QJsonObject{
                {u"input"_s, u"shtulp"_s}, {u"loc"_s, QJsonArray{u"body"_s, u"sashes"_s, 0, u"opening_type"_s}}}},
            u"Штульповая створка"_s},
        {409, u"Заказ в работе"_s, u"Ошибка 409: Заказ в работе. Позиция не сохранена, изменения остались"_s},
        {409, {}, u"Ошибка сервера (409). Позиция не сохранена, изменения остались"_s},
        {500, {},
            u"Ошибка сервера (500). Возможно, позиция ещё сохраняется. Сохраните её ещё раз: второй такой "
            u"же не появится. Если сохранение недоступно, сначала нажмите «Повторить подбор»."_s},
    };
    service.on("POST", u"/api/orders/:id/items/preview-position-status"_s,
        [](const DemoRequest&) { return DemoReply::failure(502, {}); });
    Editor editor(service, first());
    editor.widen();
    for (const auto& one : cases) {
        service.answer("PUT", itemsPath + itemId(), one.status, QJsonObject{{u"detail"_s, one.detail}});
        editor.save();
        EXPECT_TRUE(editor.dialogs.told.value(editor.dialogs.told.size() - 1).startsWith(one.told))
            << qPrintable(editor.dialogs.told.join(u'\n'));
        EXPECT_FALSE(editor.isSaved);
        EXPECT_FALSE(editor.state->isSaving());
    }
    editor.save();
    EXPECT_TRUE(editor.isSaved);
    EXPECT_EQ(widthOf(item()), editor.store().construction().width);
}

TEST_F(PositionSavingTest, aLostAnswerMakesNoSecondPosition)
{
    const qsizetype before = order.items.size();
    Editor editor(service, {.orderId = orderId});
    service.breakOff("POST", itemsPath);
    editor.save();
    EXPECT_TRUE(editor.isSaved);
    EXPECT_EQ(order.items.size(), before + 1);
    EXPECT_EQ(editor.savedRevision, order.revision);

    // It never arrived.
    Editor other(service, {.orderId = orderId});
    service.answer("POST", itemsPath, 502, {});
    other.save();
    EXPECT_FALSE(other.isSaved);
    EXPECT_EQ(order.items.size(), before + 1);
    other.save();
    EXPECT_TRUE(other.isSaved);
    EXPECT_EQ(order.items.size(), before + 2);
}

// A gateway gives up on a save while the server is still at work.
TEST_F(PositionSavingTest, aSaveThatArrivesLateMakesNoSecondPosition)
{
    const QString wholeOrder = u"/api/orders/%1/full"_s.arg(orderId);
    for (const bool isAssembly : {false, true})
        for (const bool isSeenAtOnce : {true, false}) { // by the next save, or only when the server refuses that one
            SCOPED_TRACE(std::string(isAssembly ? "assembly" : "window") + (isSeenAtOnce ? "" : ", between two looks"));
            const qsizetype items = order.items.size(), groups = order.groups.size();
            const QString path = isAssembly ? groupsPath : itemsPath;
            Editor editor(service, {.orderId = orderId});
            if (isAssembly)
                editor.join();
            service.answer("POST", path, 504, {});
            editor.save();
            EXPECT_FALSE(editor.isSaved);
            if (!isSeenAtOnce)
                service.answer("GET", wholeOrder, 200, finished(fetchOrderFull(editor.api, orderId)));
            SignedInClient late(service);
            const QJsonObject body = service.requests("POST", path).last().json();
            finished(isAssembly ? postAssemblyGroup(late, orderId, body, order.revision)
                                : postItem(late, orderId, body, order.revision));
            editor.widen();
            editor.save();
            EXPECT_TRUE(editor.isSaved) << qPrintable(editor.dialogs.told.join(u'\n'));
            EXPECT_TRUE(editor.dialogs.asked.isEmpty());
            EXPECT_EQ(order.items.size() - items, isAssembly ? 2 : 1);
            EXPECT_EQ(order.groups.size() - groups, isAssembly ? 1 : 0);
            EXPECT_EQ(widthOf(order.items.last()), editor.store().construction().width);
        }
}

// A colleague has worked on what came late: it is there once, with what both made of it, and nobody is asked about his
// own save.
TEST_F(PositionSavingTest, aSaveThatArrivesLateIsNoColleagues)
{
    const auto saveLate = [&](Editor& boris, const char* method, const QString& path, auto send) {
        service.answer(method, path, 504, {});
        boris.save();
        EXPECT_FALSE(boris.isSaved);
        SignedInClient late(service);
        finished(send(late, service.requests(method, path).last().json()));
    };
    const auto goOn = [&](Editor& boris) {
        const double width = boris.store().construction().width + 40;
        boris.widen(40);
        boris.save();
        EXPECT_TRUE(boris.isSaved && boris.dialogs.asked.isEmpty()) << qPrintable(boris.state->colleaguesText());
        return width;
    };

    Editor boris(service, first());
    boris.widen();
    saveLate(boris, "PUT", itemsPath + itemId(), [&](ApiClient& api, const QJsonObject& body) {
        return updateOrderItem(api, orderId, itemId(), body, order.revision);
    });
    Editor anna(service, first(), u"owner@rivton.test"_s);
    anna.state->setQuantity(5);
    anna.save();
    EXPECT_EQ(goOn(boris), widthOf(item()));
    EXPECT_EQ(integerOf(item(), u"quantity"), 5);

    // A new assembled position, which she takes apart, or to which she joins a third window.
    const qsizetype before = order.items.size();
    for (const bool isTakenApart : {true, false}) {
        order.items.resize(before);
        Editor maker(service, {.orderId = orderId});
        maker.join();
        saveLate(maker, "POST", groupsPath, [&](ApiClient& api, const QJsonObject& body) {
            return postAssemblyGroup(api, orderId, body, order.revision);
        });
        Editor dora(service, {.orderId = orderId, .assemblyGroupId = textOf(order.groups.first(), u"id")},
            u"owner@rivton.test"_s);
        dora.store().activate(2);
        if (isTakenApart)
            dora.store().editDraft(
                u"Удаление ветки сборки"_s, [](const PositionDraft& draft) { return deleteAssemblyBranch(draft, 2); });
        else
            dora.join();
        dora.save();
        maker.store().activate(1);
        goOn(maker);
        EXPECT_EQ(order.groups.size(), isTakenApart ? 0 : 1);
        EXPECT_EQ(order.items.size(), before + (isTakenApart ? 1 : 3));
    }
    const PositionRequest request{.orderId = orderId, .assemblyGroupId = textOf(order.groups.first(), u"id")};

    // A window that the member joined to a stored one.
    Editor carl(service, request);
    carl.store().activate(3);
    carl.join();
    saveLate(carl, "PUT", groupsPath + request.assemblyGroupId, [&](ApiClient& api, const QJsonObject& body) {
        return putAssemblyGroup(api, orderId, request.assemblyGroupId, body, order.revision);
    });
    Editor emma(service, request, u"owner@rivton.test"_s);
    emma.state->setQuantity(6);
    emma.save();
    EXPECT_EQ(goOn(carl), widthOf(order.items.last()));
    EXPECT_EQ(order.items.size(), before + 4);
    EXPECT_EQ(integerOf(order.groups.first(), u"quantity"), 6);
}

// A line that sends a request twice answers with the refusal of the second one.
TEST_F(PositionSavingTest, aNewPositionThatArrivedTwiceIsThereOnce)
{
    Editor boris(service, {.orderId = orderId});
    boris.widen();
    service.answer("POST", itemsPath, 422, {});
    boris.save();
    const qsizetype before = order.items.size();
    SignedInClient line(service);
    finished(postItem(line, orderId, service.requests("POST", itemsPath).last().json(), order.revision));
    boris.save();
    EXPECT_TRUE(boris.isSaved);
    EXPECT_EQ(order.items.size(), before + 1);
}

// It never arrived, and a colleague has joined a window at the same place.
TEST_F(PositionSavingTest, aColleaguesWindowIsNotTakenForOneThatNeverArrived)
{
    Editor boris(service, first());
    boris.join();
    boris.widen(40);
    service.answer("POST", groupsPath, 504, {});
    boris.save();
    Editor anna(service, first(), u"owner@rivton.test"_s);
    anna.join();
    anna.widen(90);
    anna.save();
    ASSERT_TRUE(anna.isSaved);
    boris.save();
    EXPECT_FALSE(boris.isSaved);
    EXPECT_EQ(boris.state->colleaguesText(), u"Позиция 2, ширина: 990 мм, у вас 940 мм"_s);
}

// Copies of a position have the same panes.
TEST_F(PositionSavingTest, aCopyIsNotTakenForWhatNeverArrived)
{
    Editor editor(service, first());
    finished(postItemDuplicate(editor.api, orderId, itemId(), order.revision));
    const qsizetype withCopy = order.items.size();
    order.items.removeFirst(); // by a colleague
    editor.save();
    EXPECT_TRUE(editor.state->isDeleted());
    service.answer("POST", itemsPath, 502, {});
    editor.save();
    EXPECT_FALSE(editor.isSaved);
    editor.save();
    EXPECT_TRUE(editor.isSaved);
    EXPECT_EQ(order.items.size(), withCopy);

    // Nor a copy that stands in an assembled position.
    const QString original = itemId();
    finished(postItemDuplicate(editor.api, orderId, original, order.revision));
    Editor joinsCopy(service, {.orderId = orderId, .itemId = textOf(order.items.last(), u"id")});
    joinsCopy.join();
    joinsCopy.save();
    ASSERT_EQ(order.groups.size(), 1);
    Editor joinsOriginal(service, {.orderId = orderId, .itemId = original});
    joinsOriginal.join();
    service.answer("POST", groupsPath, 502, {});
    joinsOriginal.save();
    EXPECT_FALSE(joinsOriginal.isSaved);
    joinsOriginal.save();
    EXPECT_TRUE(joinsOriginal.isSaved);
    EXPECT_EQ(order.groups.size(), 2);
}

TEST_F(PositionSavingTest, whileTheServerIsSilentTheNextSaveLooksFirst)
{
    const qsizetype before = order.items.size();
    Editor editor(service, {.orderId = orderId});
    service.breakOff("POST", itemsPath);
    service.answer("GET", u"/api/orders/%1/full"_s.arg(orderId), 503, {});
    editor.save();
    EXPECT_FALSE(editor.isSaved);
    editor.widen();
    editor.save();
    EXPECT_TRUE(editor.isSaved);
    EXPECT_EQ(order.items.size(), before + 1);
    EXPECT_EQ(widthOf(order.items.last()), editor.store().construction().width);
}

TEST_F(PositionSavingTest, anAssemblyTakesInTheWindowThatArrivedUnnoticed)
{
    const qsizetype before = order.items.size();
    Editor editor(service, {.orderId = orderId});
    service.breakOff("POST", itemsPath);
    service.answer("GET", u"/api/orders/%1/full"_s.arg(orderId), 503, {});
    editor.save();
    EXPECT_FALSE(editor.isSaved);
    editor.join();
    editor.save();
    EXPECT_TRUE(editor.isSaved);
    EXPECT_EQ(order.groups.size(), 1);
    EXPECT_EQ(order.items.size(), before + 2);
}

TEST_F(PositionSavingTest, modulesThatArrivedUnnoticedStayThePositionsThatTheyAre)
{
    Editor editor(service, first());
    editor.join();
    service.breakOff("POST", groupsPath);
    service.answer("GET", u"/api/orders/%1/full"_s.arg(orderId), 503, {});
    editor.save();
    ASSERT_EQ(order.groups.size(), 1);
    const QStringList modules{itemId(), textOf(order.items.last(), u"id")};
    order.items.last().insert("comment_of_production"_L1, u"срочно"_s);
    editor.widen();
    editor.save();
    EXPECT_TRUE(editor.isSaved);
    EXPECT_EQ((QStringList{itemId(), textOf(order.items.last(), u"id")}), modules);
    EXPECT_EQ(textOf(order.items.last(), u"comment_of_production"), u"срочно"_s);
}

TEST_F(PositionSavingTest, anAssemblyThatArrivedUnnoticedIsTakenApart)
{
    const qsizetype before = order.items.size();
    Editor editor(service, {.orderId = orderId});
    editor.join();
    service.breakOff("POST", groupsPath);
    service.answer("GET", u"/api/orders/%1/full"_s.arg(orderId), 503, {});
    editor.save();
    ASSERT_EQ(order.groups.size(), 1);
    editor.store().undoEdit();
    editor.save();
    EXPECT_TRUE(editor.isSaved);
    EXPECT_TRUE(order.groups.isEmpty());
    EXPECT_EQ(order.items.size(), before + 1);
}

// As when a colleague's drawing is taken. The threshold follows from the production: nobody has changed it.
TEST_F(PositionSavingTest, aDoorThatStandsAsItWasOpenedIsNoUnsavedWork)
{
    Construction door = officeDoor(900, 2100, doorLeaf(u"A"_s));
    door.doorThreshold = DoorThreshold::aluminum();
    door.profileSnapshot->id = u"system-70"_s;
    door.profileSnapshot->frameElement = ProfileElementSnapshot{.id = u"element-F-70R"_s};
    item().insert("configuration"_L1, door.toJson());
    Editor editor(service, first());
    editor.widen();
    EXPECT_TRUE(editor.state->hasUnsavedWork());
    editor.store().editDraft(u"Загрузка из заказа"_s, [&](const PositionDraft&) { return editor.store().opened(); });
    EXPECT_EQ(editor.store().construction().doorThreshold.thresholdHeightMm, 24);
    EXPECT_FALSE(editor.state->hasUnsavedWork());
}

// His drawing stays in sight: he may have to draw it elsewhere.
TEST_F(PositionSavingTest, noLossOfRightsTakesTheDrawing)
{
    const QJsonObject gone{{u"detail"_s, u"Заказ не найден"_s}};
    SignedInClient colleague(service, u"owner@rivton.test"_s);
    const struct {
        const char* name;
        std::function<void()> happen;
        QString told;
    } cases[] = {
        {"read only",
            [&] {
                service.answer("PUT", itemsPath + itemId(), 403,
                    QJsonObject{{u"detail"_s, QJsonObject{{u"code"_s, u"order_read_only"_s}}}});
            },
            u"Права изменились: конструкция доступна только для просмотра"_s},
        {"moved on to another stage",
            [&] {
                QJsonObject moved = finished(fetchOrder(colleague, orderId));
                moved.insert("revision"_L1, ++order.revision);
                moved.insert("access"_L1, QJsonObject{{u"can_edit"_s, false}});
                service.answer("GET", u"/api/orders/"_s + orderId, 200, moved);
            },
            u"Права изменились: конструкция доступна только для просмотра"_s},
        {"order gone",
            [&] {
                service.answer("PUT", itemsPath + itemId(), 404, gone);
                service.answer("GET", u"/api/orders/%1/full"_s.arg(orderId), 404, gone);
            },
            u"Заказ больше недоступен"_s},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.name);
        Editor editor(service, first());
        editor.widen();
        const Construction drawn = editor.store().construction();
        one.happen();
        editor.save();
        EXPECT_EQ(editor.dialogs.told, QStringList{one.told});
        EXPECT_EQ(editor.store().construction(), drawn);
        EXPECT_TRUE(editor.state->isViewOnly() && editor.state->hasUnsavedWork());
        EXPECT_FALSE(editor.isOrderGone);

        EXPECT_TRUE(buildSaveUnavailableBanner(editor.state->facts()).canSave);
        editor.save(); // it was a mistake, and has been taken back
        EXPECT_TRUE(editor.isSaved);
        EXPECT_EQ(widthOf(item()), drawn.width);
    }
}

TEST_F(PositionSavingTest, aLostOrderAndLostRights)
{
    Editor editor(service, first());
    const QString path = u"/api/orders/"_s + orderId;
    const QJsonObject gone{{u"detail"_s, u"Заказ не найден"_s}};
    service.answer("PUT", itemsPath + itemId(), 404, gone);
    service.answer("GET", path + u"/full"_s, 404, gone);
    editor.save();
    EXPECT_TRUE(editor.isOrderGone);

    service.answer(
        "PUT", itemsPath + itemId(), 403, QJsonObject{{u"detail"_s, QJsonObject{{u"code"_s, u"order_read_only"_s}}}});
    editor.save();
    EXPECT_EQ(editor.dialogs.told.last(), u"Права изменились: конструкция доступна только для просмотра"_s);
}

TEST_F(PositionSavingTest, aSaveEndsAlthoughThePageHasGone)
{
    for (const bool hasBegun : {false, true}) { // to send it: before that the picture is made
        Editor editor(service, first());
        editor.widen();
        ASSERT_TRUE(finished(editor.state->position().becomeSettled(std::chrono::seconds(5))));
        const double width = editor.store().construction().width;
        const auto answer = service.hold("PUT", itemsPath + itemId());
        editor.state->savePositionFlow();
        EXPECT_GT(editor.api.writesUnderWay(), 0) << "the program waits for it";
        if (hasBegun)
            ASSERT_TRUE(waitFor([&] { return answer->hasArrived(); }));
        editor.state.reset();
        answer->letGo();
        EXPECT_TRUE(waitFor([&] { return editor.api.writesUnderWay() == 0; }));
        EXPECT_EQ(widthOf(item()), width);
    }
}

TEST_F(PositionSavingTest, aSaveThatIsRefusedAfterItsPageHasGoneIsToldByTheWindow)
{
    Editor editor(service, first());
    QStringList lost;
    QObject::connect(&editor.api, &ApiClient::workLost, [&](const QString& message) { lost << message; });
    editor.widen();
    ASSERT_TRUE(finished(editor.state->position().becomeSettled(std::chrono::seconds(5))));
    service.on("PUT", u"/api/orders/:id/items/:id"_s,
        [](const DemoRequest&) { return DemoReply::failure(422, u"Профильная система не найдена"_s); });
    const auto answer = service.hold("PUT", itemsPath + itemId());
    editor.state->savePositionFlow();
    ASSERT_TRUE(waitFor([&] { return answer->hasArrived(); }));
    editor.state.reset();
    answer->letGo();
    ASSERT_TRUE(waitFor([&] { return !lost.isEmpty(); }));
    EXPECT_TRUE(lost.first().startsWith(u"Не удалось сохранить позицию в заказе "_s)) << lost.first().toStdString();
}

TEST_F(PositionSavingTest, anUnreadableDrawingIsReplacedOnlyWhenTheMemberSaysSo)
{
    const QJsonObject unreadable{{u"width"_s, u"?"_s}};
    item().insert("configuration"_L1, unreadable);
    Editor editor(service, first());
    editor.save();
    EXPECT_EQ(editor.dialogs.asked, QStringList{u"Заменить сохранённый чертёж?"_s});
    EXPECT_EQ(objectOf(item(), u"configuration"), unreadable);
    editor.dialogs.answers << true;
    editor.save();
    EXPECT_TRUE(editor.isSaved);
    EXPECT_NO_THROW(Construction::fromJson(objectOf(item(), u"configuration")));
}

TEST_F(PositionSavingTest, glazingBarsThatNoLongerFitGoWithThePermissionOfTheMember)
{
    QJsonObject configuration = objectOf(item(), u"configuration");
    configuration.insert("decorativeBars"_L1, QJsonObject{{u"panes"_s, QJsonObject()}, {u"color"_s, u"white"_s}});
    configuration.insert("frameWidth"_L1, 61); // before it changed in the catalog
    configuration.insert("rootSection"_L1, SectionNode{.openingType = OpeningType::turn}.toJson());
    item().insert("configuration"_L1, configuration);
    Editor joined(service, first());
    joined.join(); // the copy brings them along
    finished(joined.state->saveAssemblyFlow(true));
    EXPECT_TRUE(joined.dialogs.asked.isEmpty());

    Editor painter(service, first());
    painter.store().edit(u"Цвет"_s, [](Construction window) {
        window.lamination = LaminationColor::mahogany;
        window.laminationType = LaminationType::both;
        return window;
    });
    painter.store().edit(u"Петли"_s, [](Construction window) {
        window.rootSection.openingType = OpeningType::turnTilt;
        window.rootSection.handleSide = u"right"_s;
        return window;
    });
    painter.store().edit(u"Заполнение"_s, [](Construction window) { // the same, for this pane
        window.fillingOverrides.insert(u"section:"_s + window.rootSection.paneId, *window.glassSnapshot);
        return window;
    });
    painter.save(); // neither a colour nor the hinges move any glass
    EXPECT_TRUE(painter.isSaved && painter.dialogs.asked.isEmpty());

    Editor editor(service, first());
    editor.widen();
    editor.save();
    EXPECT_EQ(editor.dialogs.asked, QStringList{u"Удалить раскладку шпросов?"_s});
    EXPECT_FALSE(editor.isSaved);
    editor.dialogs.answers << true;
    service.answer("PUT", itemsPath + itemId(), 500, {});
    editor.save();
    editor.save(); // does not ask again
    EXPECT_TRUE(editor.isSaved);
    EXPECT_EQ(editor.dialogs.asked.size(), 2);
    EXPECT_FALSE(objectOf(item(), u"configuration").contains("decorativeBars"_L1));
}

TEST_F(PositionSavingTest, aWindowBecomesAnAssemblyAndAWindowAgain)
{
    item().insert("quantity"_L1, 4);
    item().insert("notes"_L1, u"кухня"_s);
    const QString id = itemId();
    Editor editor(service, first());
    editor.join();
    editor.state->setNotes(u"зал"_s);
    service.breakOff("POST", groupsPath);
    editor.save();
    ASSERT_TRUE(editor.isSaved) << qPrintable(editor.dialogs.told.join(u'\n'));
    ASSERT_EQ(order.groups.size(), 1);
    const DemoRequest check = service.requests("POST", groupsPath + u"preview"_s).last();
    EXPECT_FALSE(check.body.contains("data:image")) << "the check reads no pictures";
    EXPECT_EQ(check.json().keys(), service.requests("POST", groupsPath).last().json().keys());
    EXPECT_EQ(order.groups.first().value("quantity"_L1), 4);
    EXPECT_EQ(order.items.last().value("quantity"_L1), 4); // the order counts what is made
    EXPECT_EQ(textOf(order.groups.first(), u"name"), u"зал"_s);
    EXPECT_EQ(textOf(item(), u"notes"), u"зал"_s) << "the order shows it with the window, and not the name";

    finished(putItemComment(editor.api, orderId, id, u"Ручка белая"_s, editor.api.revisions().of(orderId)));
    const QString groupId = textOf(order.groups.first(), u"id");
    Editor again(service, {.orderId = orderId, .assemblyGroupId = groupId});
    ASSERT_EQ(again.store().draft().modules.size(), 2);
    again.widen();
    EXPECT_EQ(again.state->title(), u"Сборная позиция — редактирование"_s);
    again.store().editDraft(
        u"Удаление ветки сборки"_s, [](const PositionDraft& draft) { return deleteAssemblyBranch(draft, 2); });
    EXPECT_TRUE(waitFor([&] { return again.state->title() == u"Позиция — редактирование"_s; }));
    again.save();
    ASSERT_TRUE(again.isSaved) << qPrintable(again.dialogs.told.join(u'\n'));
    EXPECT_EQ(again.dialogs.told.last(),
        u"Сборная позиция преобразована в обычную. Примечание: зал. Ручка белая"_s); // the field has shown the name
    EXPECT_TRUE(order.groups.isEmpty());
    const QJsonObject kept = finished(fetchOrderItemRecord(again.api, orderId, id));
    EXPECT_EQ(integerOf(kept, u"quantity"), 4);
    EXPECT_EQ(textOf(kept, u"notes"), u"зал. Ручка белая"_s);
}

TEST_F(PositionSavingTest, aCommentThatGoesOnFromTheNameComesOutOfTheAssemblyOnce)
{
    const struct {
        QString name, comment, kept;
    } cases[] = {
        {u"кухня"_s, u"кухня, ручка белая"_s, u"кухня, ручка белая"_s},
        {u"1"_s, u"10 этаж"_s, u"1. 10 этаж"_s},
    };
    for (const auto& one : cases) {
        item().insert("notes"_L1, one.name);
        Editor editor(service, first());
        editor.join();
        editor.save();
        finished(putItemComment(editor.api, orderId, itemId(), one.comment, order.revision));
        Editor again(service, {.orderId = orderId, .assemblyGroupId = textOf(order.groups.first(), u"id")});
        again.store().editDraft(
            u"Удаление ветки сборки"_s, [](const PositionDraft& draft) { return deleteAssemblyBranch(draft, 2); });
        again.save();
        EXPECT_EQ(textOf(item(), u"notes"), one.kept);
    }
}

TEST_F(PositionSavingTest, onlyAWholeAssemblyIsCompleted)
{
    Editor editor(service, first());
    editor.join();
    const QJsonObject blocked{{u"blockers"_s,
        QJsonArray{QJsonObject{{u"modules"_s,
                                   QJsonArray{QJsonObject{{u"moduleIndex"_s, 2},
                                       {u"completionReasons"_s, QJsonArray{u"нет фурнитуры"_s, u" "_s}}}}},
            {u"messages"_s, QJsonArray{u"нет цены"_s}}}}}};
    service.answer("POST", groupsPath + u"preview"_s, 200, blocked);
    finished(editor.state->saveAssemblyFlow(true));
    EXPECT_EQ(editor.dialogs.told, QStringList{u"Нельзя завершить сборку. Позиция 2: нет фурнитуры; нет цены"_s});
    EXPECT_TRUE(order.groups.isEmpty());

    service.answer("POST", groupsPath + u"preview"_s, 200, blocked);
    finished(editor.state->saveAssemblyFlow(false));
    EXPECT_EQ(order.groups.size(), 1);
}

TEST_F(PositionSavingTest, anAssemblyHasOneColour)
{
    Editor editor(service, first());
    editor.join();
    editor.store().edit(u"Цвет"_s, [](Construction window) {
        window.lamination = LaminationColor::mahogany;
        window.laminationType = LaminationType::both;
        return window;
    });
    editor.dialogs.answers << true;
    editor.save();
    EXPECT_EQ(editor.dialogs.told, QStringList{u"Система применена ко всей сборке. Выберите соединители заново."_s});
    EXPECT_TRUE(hasSingleSystemAndFinish(editor.store().draft()));
    EXPECT_FALSE(editor.isSaved);
    editor.store().undoEdit();
    EXPECT_FALSE(hasSingleSystemAndFinish(editor.store().draft()));
}

} // namespace position_saving_test
