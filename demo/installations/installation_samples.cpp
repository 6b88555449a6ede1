#include "demo/dice.h"
#include "demo/installations/installation_operations.h"
#include "demo/people/people.h"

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
    const QDateTime start(one.schedule.startDate, QTime(9, 0));
    const auto add = [&](const QString& type, const QDateTime& time, const QString& actor,
                         const QJsonObject& payload = {}) {
        one.events.append({{u"id"_s, newDemoId()}, {u"event_type"_s, type}, {u"actor_name"_s, actor},
            {u"created_at"_s, std::min(time, QDateTime::currentDateTime()).toUTC().toString(Qt::ISODate)},
            {u"payload"_s, payload}});
    };
    const QDateTime yesterday(QDate::currentDate().addDays(-1), QTime(9, 0));
    const QDateTime planned = std::min(start.addDays(-6), yesterday).addSecs(2100);
    add(u"created"_s, planned, u"Мария Кузнецова"_s);
    if (one.status == "cancelled"_L1)
        add(u"cancelled"_s, planned.addSecs(18000), u"Сергей Ильин"_s, {{u"reason"_s, u"Клиент уехал до весны"_s}});
    if (isDone || one.status == "in_progress"_L1)
        add(u"started"_s, start.addSecs(720), one.schedule.installer.name);
    if (isDone)
        add(u"completed"_s, QDateTime(one.schedule.endDate, QTime(17, 40)), one.schedule.installer.name,
            {{u"completion_notes"_s, u"Замечаний нет"_s}});
}
