#include "orders/cards/order_row_menu.h"

#include "core/json.h"
#include "orders/cards/order_card_texts.h"
#include "orders/orders_rights.h"

#include <gtest/gtest.h>

namespace order_row_menu_test {

using namespace Qt::StringLiterals;

static SessionState memberWith(const QString& role)
{
    return {.isAuthenticated = true, .me = {{u"company_id"_s, u"c1"_s}, {u"role"_s, role}}};
}

TEST(OrderRowMenu, offersWhatTheOrderAndTheMemberAllow)
{
    const SessionState owner = memberWith(u"company_owner"_s), manager = memberWith(u"manager"_s);
    const auto ready = [](const QString& rest) { return u"{\"status\": \"ready\""_s + rest + u'}'; };
    const QString usual = u"Редактировать, Изменить статус, Удалить"_s;
    const struct {
        QString order;
        SessionState member;
        QString offered;
    } cases[] = {
        {u"{\"status\": \"in_work\"}"_s, manager, u"Изменить подстатус, "_s + usual},
        {ready({}), manager, u"Выбрать сценарий, "_s + usual},
        {ready(u", \"installation_required\": false"_s), manager, u"Выбрать сценарий, "_s + usual},
        {ready(u", \"installation_required\": false"_s), owner, u"Выдать заказ, Выбрать сценарий, "_s + usual},
        {ready(u", \"installation_required\": true"_s), manager, u"Запланировать монтаж, Выбрать сценарий, "_s + usual},
        {ready(u", \"installation_required\": true, \"installation_state\": {\"status\": \"cancelled\"}"_s), manager,
            u"Запланировать монтаж, Выбрать сценарий, "_s + usual},
        {ready(u", \"installation_required\": true, \"installation_state\": {}"_s), manager,
            u"Изменить дату монтажа, Открыть монтаж, "_s + usual},
        {ready(u", \"installation_required\": true, \"installation_state\": {\"status\": \"in_progress\"}"_s), manager,
            u"Открыть монтаж, "_s + usual},
        {ready(u", \"installation_required\": false, \"installation_state\": {}"_s), manager, usual},
        {u"{\"status\": \"on_installation\", \"installation_state\": {}}"_s, owner, u"Открыть монтаж, Редактировать"_s},
        {u"{\"status\": \"on_installation\", \"installation_state\": {}}"_s, memberWith(u"measurer"_s),
            u"Редактировать"_s}, // he may not see it there
        {u"{\"status\": \"completed\", \"released_at\": \"2026-03-12\"}"_s, owner,
            u"Отменить выдачу, Редактировать, Удалить"_s},
        {u"{\"status\": \"completed\", \"released_at\": \"2026-03-12\"}"_s, manager, u"Редактировать, Удалить"_s},
        {u"{\"status\": \"cancelled\"}"_s, manager, u"Редактировать, Вернуть в работу"_s},
        {u"{\"status\": \"in_work\", \"access\": {}, \"installation_state\": {}}"_s, owner,
            u"Открыть монтаж, Только просмотр"_s},
        {u"{\"status\": \"in_work\", \"access\": {\"can_change_status\": true}}"_s, manager,
            u"Изменить статус, Только просмотр"_s},
    };
    OrderStatusCatalog catalog;
    catalog.substatuses = {{.id = u"1"_s, .systemStatus = u"in_work"_s, .label = u"Ждёт стекло"_s}};
    for (const auto& [order, member, offered] : cases) {
        QStringList texts;
        for (const auto& entry : orderRowMenuOf(decodeJson(order.toUtf8()).toObject(), catalog, member)) {
            texts << entry.row.text;
            EXPECT_EQ(entry.row.isEnabled, entry.value != OrderRowAction::none);
            EXPECT_EQ(entry.row.isDestructive, entry.value == OrderRowAction::cancel);
        }
        EXPECT_EQ(texts.join(u", "_s), offered) << qPrintable(order);
    }
}

TEST(OrdersRights, followRoleAndSupportSession)
{
    SessionState manager = memberWith(u"manager"_s);
    EXPECT_TRUE(showsOrdersScopeToggle(manager)); // the company's record may still be missing
    manager.company = CompanyContext{.company = {.managerOrderAccessMode = ManagerOrderAccessMode::ownOnly}};
    EXPECT_FALSE(showsOrdersScopeToggle(manager));
    EXPECT_FALSE(canManageOrders(manager));
    EXPECT_FALSE(canDeleteFromArchive(manager));

    SessionState owner = memberWith(u"company_owner"_s);
    EXPECT_FALSE(showsOrdersScopeToggle(owner));
    EXPECT_TRUE(canManageOrders(owner) && canIssueReadyOrders(owner) && canDeleteFromArchive(owner));
    SessionState service = owner;
    service.me.insert("is_service_access"_L1, true);
    EXPECT_FALSE(canDeleteFromArchive(service)) << "nothing is deleted for good from outside the company";

    owner.me.insert("session_kind"_L1, u"platform_support"_s);
    EXPECT_FALSE(canManageOrders(owner) || canIssueReadyOrders(owner) || canDeleteFromArchive(owner));
    owner.me.insert("company_capabilities"_L1, QJsonArray{u"orders.manage"_s});
    EXPECT_TRUE(canManageOrders(owner));
}

TEST(OrdersRights, nobodyMakesAnOrderThatHeCannotTouch)
{
    const auto support = [](const QJsonArray& rights) {
        SessionState session = memberWith(u"company_owner"_s);
        session.me.insert("session_kind"_L1, u"platform_support"_s);
        session.me.insert("company_id"_L1, u"7"_s);
        session.me.insert("company_capabilities"_L1, rights);
        return session;
    };
    SessionState manager = memberWith(u"manager"_s), storeman = memberWith(u"warehouse_keeper"_s);
    for (SessionState* member : {&manager, &storeman})
        member->me.insert("company_id"_L1, u"7"_s);
    EXPECT_TRUE(canCreateOrders(manager));
    EXPECT_FALSE(canCreateOrders(storeman));
    EXPECT_FALSE(canCreateOrders(support({u"orders.read"_s})));
    EXPECT_TRUE(canCreateOrders(support({u"orders.read"_s, u"orders.manage"_s})));
}

TEST(OrderCardTexts, readWellAlsoWithoutValues)
{
    const auto summary = [](const QJsonValue& count, const QJsonValue& price) {
        return orderItemsSummaryText({{u"items_count"_s, count}, {u"total_price"_s, price}});
    };
    EXPECT_EQ(summary(21, {}), u"21 позиция"_s);
    EXPECT_EQ(summary(u"12"_s, u"много"_s), u"12 позиций"_s);
    EXPECT_EQ(summary(3, u"128400.49"_s), u"3 позиции · 128\u00a0400\u00a0₽"_s);

    EXPECT_EQ(orderStatusDetailText({{u"status"_s, u"ready"_s},
                  {u"substatus"_s, QJsonObject{{u"label"_s, u" Ждёт стекло "_s}}}, {u"installation_required"_s, true}}),
        u"Ждёт стекло · С монтажом"_s);
    EXPECT_EQ(orderStatusDetailText({{u"status"_s, u"in_work"_s}}), QString());
    EXPECT_EQ(responsibleManagerLabel({}), u"Не назначен"_s);
    EXPECT_EQ(formatOrderListDate({{u"created_at"_s, u"вчера"_s}}), u"—"_s);

    EXPECT_EQ(orderInstallationDateText({}), u"Дата не назначена"_s);
    EXPECT_EQ(orderInstallationDateText(
                  {{u"scheduled_start_date"_s, u"2026-03-12"_s}, {u"scheduled_start_time"_s, u"09:30:00"_s}}),
        u"12.03.26 · 09:30"_s);
    EXPECT_EQ(orderInstallationDateText({{u"scheduled_date"_s, u"2026-03-12"_s}, {u"start_time"_s, u"09:30"_s}}),
        u"12.03.26 · 09:30"_s)
        << "as the installation itself is read";
}

} // namespace order_row_menu_test
