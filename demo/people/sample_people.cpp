#include "demo/people/people.h"

using namespace Qt::StringLiterals;

const QString demoCompany = u"c0000000-0000-0000-0000-000000000001"_s;
const QString demoNewCompany = u"c0000000-0000-0000-0000-000000000002"_s;
const QString demoLargeCompany = u"c0000000-0000-0000-0000-000000000003"_s;
const QString demoOwnerlessCompany = u"c0000000-0000-0000-0000-000000000004"_s;
const QString demoWaitingCompany = u"c0000000-0000-0000-0000-000000000005"_s;

namespace {

DemoMember account(int number, const QString& email, const QString& name, const QString& about)
{
    const QString userId = u"a0000000-0000-0000-0000-%1"_s.arg(number, 12, 10, QChar(u'0'));
    return {.email = email,
        .password = u"rivton"_s,
        .about = about,
        .me = {{u"id"_s, userId}, {u"email"_s, email}, {u"full_name"_s, name}}};
}

DemoMember member(int number, const QString& role, const QString& email, const QString& name, const QString& about,
    const QString& company = demoCompany)
{
    DemoMember made = account(number, email, name, about);
    const QString membershipId = u"b0000000-0000-0000-0000-%1"_s.arg(number, 12, 10, QChar(u'0'));
    made.companyId = company;
    made.me.insert("role"_L1, role);
    made.me.insert("company_id"_L1, company);
    made.me.insert("membership_id"_L1, membershipId);
    made.membership = {{u"id"_s, membershipId}, {u"user_id"_s, made.me.value(u"id")}, {u"full_name"_s, name},
        {u"email"_s, email}, {u"role"_s, role}, {u"status"_s, u"active"_s}};
    return made;
}

DemoMember staff(int number, const QString& email, const QString& name, const QString& about, const QStringList& rights)
{
    DemoMember made = account(number, email, name, about);
    made.me.insert("platform_capabilities"_L1, QJsonArray::fromStringList(rights));
    return made;
}

// One of the large company, with what sets him apart there.
DemoMember colleague(int number, const QString& role, const QString& email, const QString& name, const QString& about,
    const QJsonObject& details = {})
{
    DemoMember made = member(number, role, email + u"@rivton.test"_s, name, about, demoLargeCompany);
    for (auto detail = details.begin(); detail != details.end(); ++detail)
        made.membership.insert(detail.key(), detail.value());
    return made;
}

QList<DemoMember> peopleOfLargeCompany()
{
    const auto withStatus = [](const QString& status) { return QJsonObject{{u"status"_s, status}}; };
    const auto withRights = [](const QJsonArray& names) { return QJsonObject{{u"capabilities"_s, names}}; };
    QList<DemoMember> people{
        colleague(30, u"company_owner"_s, u"kama"_s, u"Галина Сергеевна Рябова"_s, u"руководитель большой команды"_s),
        colleague(31, u"company_owner"_s, u"partner"_s, u"Константин Рябов"_s, u"второй руководитель"_s),
        colleague(32, u"senior_manager"_s, u"team"_s, u"Алина Хасанова"_s, u"старший менеджер, ведёт команду"_s,
            withRights({u"company.team.manage"_s, u"issue_ready_orders"_s})),
        colleague(33, u"manager"_s, u"konstantinopolskaya.aleksandra"_s,
            u"Александра Константиновна Константинопольская-Преображенская"_s, u"менеджер с длинным именем"_s,
            withRights({u"issue_ready_orders"_s})),
        colleague(
            34, u"measurer"_s, u"paused"_s, u"Роман Ежов"_s, u"доступ приостановлен"_s, withStatus(u"suspended"_s)),
        colleague(35, u"installer"_s, u"blocked"_s, u"Виктор Лапин"_s, u"заблокирован"_s, withStatus(u"blocked"_s)),
        colleague(36, u"installer"_s, u"former"_s, u"Денис Шилов"_s, u"удалён из команды"_s, withStatus(u"removed"_s)),
        colleague(37, u"manager"_s, u"off"_s, u"Юлия Белкина"_s, u"учётная запись отключена"_s),
        colleague(38, u"warehouse_keeper"_s, u"stock"_s, u"Зоя Мирошникова"_s, u"кладовщик"_s),
        colleague(39, u"production_head"_s, u"duty"_s, u"Дежурный инженер"_s, u"служебный доступ в компании"_s,
            {{u"is_service_access"_s, true}}),
    };
    people[7].isActive = false;
    return people;
}

QJsonObject company(const QString& id, const QString& name, const QString& slug, bool isReady)
{
    return {{u"id"_s, id}, {u"name"_s, name}, {u"slug"_s, slug},
        {u"feature_flags"_s, QJsonObject{{u"production_ready"_s, isReady}}},
        {u"manager_order_access_mode"_s, u"company_read"_s}};
}

// `status`: "pending" and "expired" follow the days.
DemoInvitation invitation(const QString& company, const QString& token, const QString& email, const QString& name,
    const QString& role, int days, const QString& status = {})
{
    const QString expires = QDateTime::currentDateTimeUtc().addDays(days).toString(Qt::ISODate);
    const QString byTime = days > 0 ? u"pending"_s : u"expired"_s;
    return {.token = token,
        .companyId = company,
        .json = {{u"id"_s, newDemoId()}, {u"email"_s, email}, {u"full_name"_s, name}, {u"role"_s, role},
            {u"status"_s, status.isEmpty() ? byTime : status}, {u"expires_at"_s, expires}}};
}

} // namespace

DemoPeople::DemoPeople()
{
    members = {
        member(1, u"company_owner"_s, u"owner@rivton.test"_s, u"Ольга Петровна Воронцова"_s, u"руководитель"_s),
        member(2, u"senior_manager"_s, u"senior@rivton.test"_s, u"Сергей Ильин"_s, u"старший менеджер"_s),
        member(3, u"manager"_s, u"manager@rivton.test"_s, u"Мария Кузнецова"_s, u"менеджер"_s),
        member(4, u"measurer"_s, u"measurer@rivton.test"_s, u"Павел Зорин"_s, u"замерщик"_s),
        member(
            5, u"production_head"_s, u"production@rivton.test"_s, u"Андрей Мельников"_s, u"начальник производства"_s),
        member(6, u"warehouse_keeper"_s, u"warehouse@rivton.test"_s, u"Нина Лебедева"_s, u"кладовщик"_s),
        member(7, u"installer"_s, u"installer@rivton.test"_s, u"Рустам Галиев"_s, u"монтажник"_s),
        member(8, u"manager"_s, u"new@rivton.test"_s, u"Илья Громов"_s, u"менеджер с временным паролем"_s),
        member(9, u"company_owner"_s, u"start@rivton.test"_s, u"Вера Соколова"_s,
            u"руководитель новой компании, каталоги не настроены"_s, demoNewCompany),
        member(10, u"production_head"_s, u"technologist@rivton.test"_s, u"Тимур Сафин"_s,
            u"начальник производства, ведёт и мастер-каталог"_s),
        member(11, u"installer"_s, u"fitter@rivton.test"_s, u"Константин Жаров"_s, u"монтажник"_s),
        member(12, u"installer"_s, u"young@rivton.test"_s, u"Данила Ушаков"_s, u"монтажник"_s),
        staff(20, u"operator@rivton.test"_s, u"Дмитрий Орлов"_s, u"оператор платформы, может войти в компанию"_s,
            {u"platform.companies.read"_s, u"platform.companies.manage"_s, u"platform.support.enter"_s,
                u"platform.company_invitations.manage"_s, u"platform.company_members.manage"_s,
                u"platform.users.manage"_s}),
        staff(21, u"catalog@rivton.test"_s, u"Елена Белова"_s, u"разработчик мастер-каталога"_s,
            {u"master_catalog.manage"_s}),
        staff(22, u"observer@rivton.test"_s, u"Ирина Котова"_s, u"оператор платформы, только смотрит"_s,
            {u"platform.companies.read"_s}),
        account(23, u"free@rivton.test"_s, u"Егор Савин"_s, u"приглашён, ещё без компании; пароль rivton-2027"_s),
    };
    members.last().password = u"rivton-2027"_s; // an invitation asks for eight characters
    members += peopleOfLargeCompany();
    withEmail(u"installer@rivton.test"_s)->membership.insert("phone"_L1, u"+7 927 611-08-45"_s);
    withEmail(u"new@rivton.test"_s)->me.insert("must_change_password"_L1, true);
    withEmail(u"technologist@rivton.test"_s)
        ->me.insert("platform_capabilities"_L1, QJsonArray{u"master_catalog.manage"_s});
    for (const QJsonObject& one : {company(demoCompany, u"Окна Поволжья"_s, u"okna-povolzhya"_s, true),
             company(demoNewCompany, u"Светлый дом"_s, u"svetly-dom"_s, false),
             company(demoLargeCompany,
                 u"Производственно-коммерческая фирма «Камские светопрозрачные конструкции и фасады»"_s,
                 u"kamskie-konstrukcii"_s, true),
             company(demoOwnerlessCompany, u"Балконы и лоджии"_s, u"balkony"_s, false),
             company(demoWaitingCompany, u"Окна Урала"_s, u"okna-urala"_s, false)})
        companies.insert(textOf(one, u"id"), one);
    invitations = {
        invitation(demoCompany, u"demo-invitation"_s, u"guest@rivton.test"_s, u"Анна Тихонова"_s, u"manager"_s, 7),
        invitation(demoCompany, u"demo-invitation-staff"_s, u"free@rivton.test"_s, {}, u"measurer"_s, 7),
        invitation(demoCompany, u"demo-invitation-late"_s, u"late@rivton.test"_s, u"Олег Фомин"_s, u"installer"_s, -1),
        invitation(
            demoLargeCompany, u"demo-invitation-large"_s, u"next@rivton.test"_s, u"Эльвира Нуриева"_s, u"manager"_s, 5),
        invitation(demoLargeCompany, u"demo-invitation-partner"_s, u"third@rivton.test"_s, u"Марк Рябов"_s,
            u"company_owner"_s, 5),
        invitation(demoLargeCompany, u"demo-invitation-old"_s, u"old@rivton.test"_s, {}, u"installer"_s, -20),
        invitation(demoLargeCompany, u"demo-invitation-revoked"_s, u"wrong@rivton.test"_s, u"Пётр Ким"_s, u"measurer"_s,
            3, u"revoked"_s),
        invitation(demoLargeCompany, u"demo-invitation-cancelled"_s, u"double@rivton.test"_s, u"Пётр Ким"_s,
            u"measurer"_s, 3, u"cancelled"_s),
        invitation(demoWaitingCompany, u"demo-invitation-owner"_s, u"ural@rivton.test"_s, u"Борис Уткин"_s,
            u"company_owner"_s, 7),
    };
}
