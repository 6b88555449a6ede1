#include "assistant/assistant_controller.h"
#include "assistant/order_actions/draft_orders.h"
#include "core/clock.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"
#include "ui/fields/text_field.h"

#include <QLineEdit>
#include <QTest>

#include <gtest/gtest.h>

#include <random>

// Somebody who presses whatever there is, while the service answers as it likes: what the company has afterwards is
// what he was told, once.
namespace order_once_test {

using namespace Qt::StringLiterals;

const QString actions = u"/api/ai/product-drafts/workspace/actions/"_s;
const QString cardActions = u"/api/ai/product-drafts/create-order/"_s;

enum class Way { newOrder, position, card };

struct Member {
    DemoService service;
    SignedInClient client{service, u"owner@rivton.test"_s};
    AnsweredDialogs dialogs;
    AiAssistantController assistant{client, dialogs, dialogs};
    QWidget* page = new QWidget;
    TestWindow window{page};
    DraftOrders orders{client, assistant, *page};
    DemoOrders& made = service.data<DemoOrders>();
    std::mt19937 dice;
    Way way;
    QStringList diary;
    QList<std::shared_ptr<HeldAnswer>> held;
    QSet<QString> itemsBefore, told;
    qsizetype clientsBefore = 0, ordersBefore = 0;
    int warnings = 0; // that something may exist, taken
    QString wrong;

    Member(int seed, Way by) : dice(seed), way(by)
    {
        assistant.setCanChat(true);
        service.data<DemoCatalogs>().productions.removeIf(
            [](const QJsonObject& one) { return textOf(one, u"id") != demoMainProduction; });
        describe();
        made.orders.erase(made.orders.begin() + 8, made.orders.end());
        for (DemoOrder& order : made.orders)
            made.open(order);
        itemsBefore = items();
        clientsBefore = made.clients.size();
        ordersBefore = made.orders.size();
    }

    int roll(int sides) { return int(dice() % unsigned(sides)); }
    QSet<QString> items() const
    {
        QSet<QString> ids;
        for (const DemoOrder& order : made.orders)
            for (const auto& item : order.items)
                ids.insert(textOf(item, u"id"));
        return ids;
    }
    void describe()
    {
        if (!assistant.activeProductDraftTab())
            finished(assistant.openNewDraftTab());
        finished(assistant.routeAssistantMessage(
            u"окно 1300 на 1400, глухое, белое, профиль VEKA Softline 70, стеклопакет 4М1-16-4М1"_s));
    }
    void begin()
    {
        AiProductDraftTab* tab = assistant.activeProductDraftTab();
        if (!tab || !tab->draft())
            return describe();
        if (way == Way::newOrder)
            assistant.createOrderFromDraft();
        else if (way == Way::position)
            assistant.addDraftToOrder();
        else if (tab->calculationCard())
            orders.prepareOrderActionFromCalculation(*tab->calculationCard());
        else
            assistant.calculateDraft();
    }
    bool tap(const QString& name)
    {
        QWidget* found = findShown(window, name);
        if (!found || !found->isEnabled())
            return false;
        diary << u"tap "_s + name;
        const QPoint place = found->mapTo(found->window(), found->rect().center());
        clickAt(window, place);
        if (roll(4) == 0)
            clickAt(window, place);
        return true;
    }
    void write(const QString& field, const QString& text)
    {
        if (auto* shown = dynamic_cast<TextField*>(findShown(window, field)))
            qobject_cast<QLineEdit*>(shown->editor())->setText(text);
    }
    void misbehave()
    {
        const QString path = (way == Way::card ? cardActions : actions) + (roll(3) ? u"confirm"_s : u"prepare"_s);
        // What a confirm that was done is never answered with when it comes again stands at the end.
        static constexpr int statuses[] = {403, 404, 429, 500, 502, 503, 400, 409, 422};
        switch (roll(7)) {
        case 0:
        case 1: {
            const int status = statuses[roll(path.endsWith(u"confirm"_s) ? 6 : 9)];
            diary << u"%1 for %2"_s.arg(status).arg(path.last(7));
            return service.answer("POST", path, status, QJsonObject{{u"message"_s, u"Нельзя"_s}});
        }
        case 2:
            diary << u"a page for "_s + path.last(7);
            return service.answer("POST", path, {.status = roll(2) ? 200 : 502, .raw = "<html>Nothing here</html>"});
        case 3:
            diary << u"nonsense for "_s + path.last(7);
            return service.answer("POST", path, 200, QJsonObject{{u"status"_s, u"created"_s}});
        case 4:
        case 5:
            diary << u"lost "_s + path.last(7);
            return service.breakOff("POST", path);
        default:
            diary << u"late "_s + path.last(7);
            held << service.hold("POST", path);
        }
    }
    void act()
    {
        switch (roll(22)) {
        case 0:
            diary << u"Escape"_s;
            return press(window, Qt::Key_Escape);
        case 1:
            diary << u"Enter"_s;
            return press(window, Qt::Key_Return);
        case 2:
            tap(u"Отменить"_s);
            return;
        case 3:
            if (findShown(window, u"мог"_s) && tap(u"Закрыть"_s))
                ++warnings;
            return;
        case 4:
            tap(u"Вернуться"_s);
            return;
        case 5:
        case 6:
        case 7:
            return misbehave();
        case 8:
            if (!held.isEmpty()) {
                diary << u"comes"_s;
                held.takeFirst()->letGo();
            }
            return;
        case 9:
            if (AiProductDraftTab* tab = assistant.activeProductDraftTab(); tab && tab->draft() && roll(3) == 0) {
                diary << u"edit"_s;
                tab->construction().position().store().edit(u"Ширина"_s, [this](Construction edited) {
                    edited.width = 1200 + 100 * roll(4);
                    return edited;
                });
            }
            return;
        case 10:
            if (roll(4) == 0 && assistant.activeProductDraftTab()) {
                diary << u"closed"_s;
                assistant.closeWorkspaceTab(assistant.activeProductDraftTab()->id());
            }
            return;
        case 11:
            if (roll(3) == 0) {
                diary << u"words"_s;
                assistant.routeAssistantMessage(u"ширина %1"_s.arg(1200 + 50 * roll(9)));
            }
            return;
        case 12:
            if (roll(3) == 0) {
                diary << u"signed in again"_s;
                client.beginSession(client.accessToken());
            }
            return;
        case 13:
            diary << u"clock"_s;
            currentTime =
                roll(2) ? &QDateTime::currentDateTimeUtc : +[] { return QDateTime::currentDateTimeUtc().addSecs(900); };
            return;
        case 14:
            tap(u"ai-order-back"_s);
            return;
        default:
            goOn();
        }
    }
    void goOn()
    {
        if (tap(u"Остаться"_s) || tap(u"Вернуться"_s))
            return;
        const QWidget* prepare = findShown(window, u"ai-order-prepare"_s);
        if (prepare && prepare->isEnabled()) {
            write(u"ai-order-customer-name"_s, u"Anna %1"_s.arg(roll(3)));
            write(u"ai-order-customer-phone"_s, u"+7 900 000"_s);
            tap(u"ai-order-prepare"_s);
            return;
        }
        for (const DemoOrder& order : std::as_const(made.orders))
            if (findShown(window, u"ai-workspace-order-"_s + order.id)) {
                tap(u"ai-workspace-order-"_s + order.id);
                return;
            }
        for (const QString& name : {u"ai-order-confirm"_s, u"ai-workspace-add-confirm"_s,
                 u"ai-workspace-add-reprepare"_s, u"ai-order-back"_s, u"Вернуться"_s})
            if (tap(name))
                return;
        if (!findShown(window, u"Отменить"_s))
            begin();
    }
    void look()
    {
        for (const AiConversationMessage& message : assistant.conversation().messages())
            for (const auto& block : message.blocks) {
                if (const auto* result = block.template as<AiOrderActionResultBlock>())
                    told.insert(result->result.orderItemId);
                if (const auto* result = block.template as<AiOrderCreatedBlock>())
                    for (const auto& item : made.find(result->result.orderId)->items)
                        told.insert(textOf(item, u"id"));
            }
        if (const AiProductDraftTab* tab = assistant.activeProductDraftTab())
            if (const auto result = tab->orderResult())
                told.insert(result->orderItemId);
        if ((items() - itemsBefore - told).isEmpty() || warnings > 0)
            return;
        for (const QString& lie : {u"Ничего не создано"_s, u"Заказ не изменён"_s, u"Ничего не изменено"_s,
                 u"Ничего не рассчитано и не сохранено"_s, u"не добавлен в заказ"_s})
            if (findShown(window, lie))
                wrong = u"reads «%1» while something exists"_s.arg(lie);
        if (!assistant.activeTabMessages().isEmpty())
            if (const auto* text = assistant.activeTabMessages().last().blocks.first().as<AiTextBlock>())
                if (text->text.contains(u"не сохранено"_s))
                    wrong = u"the chat says "_s + text->text;
    }
    void run(int steps)
    {
        for (int step = 0; step < steps && wrong.isEmpty(); ++step) {
            act();
            QTest::qWait(roll(25));
            look();
        }
        diary << u"--- the end"_s;
        currentTime = &QDateTime::currentDateTimeUtc;
        // Whatever is open now is brought to its end by somebody patient.
        for (int i = 0; i < 60 && wrong.isEmpty() && !(items() - itemsBefore - told).isEmpty(); ++i) {
            for (const auto& answer : std::exchange(held, {}))
                answer->letGo();
            goOn();
            QTest::qWait(20);
            look();
        }
        const QSet<QString> added = items() - itemsBefore;
        if (wrong.isEmpty() && (added - told).size() > warnings)
            wrong = u"%1 made, %2 told"_s.arg(added.size()).arg(told.size());
        if (wrong.isEmpty() && way != Way::position && made.clients.size() - clientsBefore != added.size())
            wrong = u"%1 clients for %2 orders"_s.arg(made.clients.size() - clientsBefore).arg(added.size());
    }
};

TEST(OrderOnceTest, whatExistsIsWhatTheMemberWasTold)
{
    const int runs = std::max(1, qEnvironmentVariableIntValue("RUNS")); // more, and others, by hand
    const int first = std::max(1, qEnvironmentVariableIntValue("SEED"));
    for (int seed = first; seed < first + runs; ++seed)
        for (const Way way : {Way::newOrder, Way::position, Way::card}) {
            Member member(seed, way);
            member.run(60);
            EXPECT_TRUE(member.wrong.isEmpty())
                << "seed " << seed << ", way " << int(way) << ": " << member.wrong.toStdString() << "\n"
                << member.diary.join(u"; "_s).toStdString();
        }
}

} // namespace order_once_test
