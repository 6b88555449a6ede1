#pragma once

#include "construction/edits/module_edits.h"
#include "demo/orders/orders.h"
#include "positions/position_editor_state.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace position_saving_test {

using namespace Qt::StringLiterals;

inline const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
inline const QString itemsPath = u"/api/orders/%1/items/"_s.arg(orderId);
inline const QString groupsPath = u"/api/orders/%1/assembly-groups/"_s.arg(orderId);

inline const ConnectorProfileOption connector{
    .id = u"connector-20"_s, .name = u"Соединитель"_s, .jointGapMm = 20, .isSelectable = true};

// Somebody with a position open.
class Editor {
public:
    Editor(const DemoService& service, PositionRequest request, const QString& email = u"manager@rivton.test"_s)
        : api(service, email), state(std::make_unique<PositionEditorState>(api, dialogs, dialogs, std::move(request)))
    {
        finished(state->loadConstructorBootstrap());
        waitForProfile();
        QObject::connect(state.get(), &PositionEditorState::saved, [this](const PositionEditorResult& result) {
            savedRevision = result.revision;
            isSaved = true;
        });
        QObject::connect(state.get(), &PositionEditorState::orderGone, [this] { isOrderGone = true; });
    }
    ConstructorStore& store() { return state->position().store(); }
    void widen(double byMm = 50)
    {
        store().edit(u"Ширина"_s, [byMm](Construction window) {
            window.width += byMm;
            return window;
        });
    }
    void join() // a copy to the right
    {
        store().editDraft(u"Добавление позиции"_s, [](const PositionDraft& draft) {
            return addAssemblyModule(
                draft, AdditionalProfileSide::right, connector, AssemblyModuleSeedMode::mirroredCopy);
        });
    }
    void waitForProfile() // a new position gets its system with the catalogs
    {
        EXPECT_TRUE(waitFor(
            [&] { return !state->facts().draft.activeModule().profileSystemId.isEmpty() && state->isProfileReady(); }));
    }
    void save()
    {
        waitForProfile();
        finished(state->savePositionFlow());
    }

    SignedInClient api;
    AnsweredDialogs dialogs;
    std::unique_ptr<PositionEditorState> state;
    std::optional<int> savedRevision;
    bool isSaved = false;
    bool isOrderGone = false;
};

class PositionSavingTest : public testing::Test {
protected:
    QJsonObject& item(int place = 0) { return order.items[place]; }
    QString itemId(int place = 0) { return textOf(item(place), u"id"); }
    PositionRequest first() { return {.orderId = orderId, .itemId = itemId()}; }

    DemoService service;
    DemoOrder& order = *service.data<DemoOrders>().find(orderId);
};

inline double widthOf(const QJsonObject& item)
{
    return numberOf(objectOf(item, u"configuration"), u"width");
}

} // namespace position_saving_test
