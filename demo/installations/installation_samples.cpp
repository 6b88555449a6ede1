#include "demo/dice.h"
#include "demo/installations/installation_operations.h"
#include "demo/orders/order_operations.h"

using namespace Qt::StringLiterals;

// What an installation gets when somebody first looks at it: its assignment and its history.

namespace {

QJsonObject checklistItem(int number, const QString& label, bool isRequired, bool isDone)
{
    return {
        {u"id"_s, u"item_%1"_s.arg(number)}, {u"label"_s, label}, {u"required"_s, isRequired}, {u"is_done"_s, isDone}};
}

QJsonObject sampleAssignment(bool isDone, Dice& dice)
{
    const QStringList access{u"Ключи у консьержа. Мебель у окон отодвинет клиент."_s,
        u"Грузовой лифт заказать за день. Парковка только со двора, шлагбаум открывает охрана."_s, u"Звонить за час"_s};
    const QStringList special{u"Старые рамы вывезти, подоконники оставить"_s,
        u"Стены из газобетона: анкеры 10 × 132, пластины не использовать"_s, {}};
    QJsonObject assignment{{u"version"_s, 1}, {u"work_scope"_s, u"Демонтаж, монтаж, подоконники и отливы"_s},
        {u"access_conditions"_s, dice.oneOf(access)},
        {u"acceptance_requirements"_s, u"Створки отрегулированы, плёнка снята, акт подписан"_s}};
    insertIfSet(assignment, u"special_requirements", dice.oneOf(special));
    assignment.insert("checklist"_L1,
        QJsonArray{checklistItem(1, u"Проёмы совпадают с размерами изделий"_s, true, isDone),
            checklistItem(2, u"Крепёж через 700 мм, не дальше 150 мм от углов"_s, true, isDone),
            checklistItem(3, u"Клиенту показано, как ухаживать за фурнитурой"_s, false, isDone)});
    return assignment;
}

} // namespace

void openSample(DemoInstallation& one)
{
    Dice dice{quint32(qChecksum(one.id.toUtf8()))};
    const bool isDone = one.status == "completed"_L1;
    one.facts.insert("technical_assignment"_L1, sampleAssignment(isDone, dice));
    one.facts.insert("notes"_L1, textOrNull(dice.isLucky(30) ? u"Клиент просит начать не раньше десяти"_s : QString()));
    if (dice.isLucky(20))
        one.facts.insert("contact_phone_override"_L1, u"+7 937 640-11-25"_s);
    for (qsizetype place = 0; place < one.lines.size(); ++place)
        one.lines[place].insert("id"_L1, u"%1-%2"_s.arg(one.id).arg(place + 1));
    const QJsonObject manager{
        {u"user_id"_s, u"a0000000-0000-0000-0000-000000000003"_s}, {u"display_name"_s, u"Мария Кузнецова"_s}};
    const auto add = [&](const QString& type, const QDateTime& time, const QJsonObject& payload = {}) {
        one.events.append({{u"id"_s, newDemoId()}, {u"event_type"_s, type},
            {u"actor_name"_s, manager["display_name"_L1]}, {u"actor"_s, manager},
            {u"created_at"_s, time.toUTC().toString(Qt::ISODateWithMs)}, {u"payload"_s, payload}});
    };
    const auto work = [&](const QString& type, QDate day, const QString& time, const QString& before,
                          const QString& after, const QJsonObject& payload = {}) {
        const QDateTime happened = QDateTime(day, QTime::fromString(time, u"HH:mm"_s).addSecs(720)).toUTC();
        add(type, happened, payload);
        QJsonObject entry =
            historyEntry(happened, {.action = u"status_changed"_s, .changes = {changeOf(u"Статус"_s, before, after)}});
        entry.insert("actor"_L1, manager);
        one.orderHistory.prepend(entry);
    };
    const DemoSchedule& schedule = one.schedule;
    const QDate yesterday = QDate::currentDate().addDays(-1);
    const QDateTime planned(std::min(schedule.startDate.addDays(-6), yesterday), QTime(9, 35));
    add(u"created"_s, planned);
    if (one.status == "cancelled"_L1)
        add(u"cancelled"_s, planned.addSecs(18000), {{u"reason"_s, u"Клиент уехал до весны"_s}});
    if (isDone || one.status == "in_progress"_L1)
        work(u"started"_s, schedule.startDate, schedule.startTime, u"Готовность"_s, u"На монтаже"_s);
    if (isDone)
        work(u"completed"_s, schedule.endDate, schedule.endTime, u"На монтаже"_s, u"Завершено"_s,
            {{u"completion_notes"_s, u"Замечаний нет"_s}});
}
