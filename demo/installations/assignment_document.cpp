#include "core/numbers.h"
#include "core/text.h"
#include "demo/documents/documents.h"
#include "demo/installations/installation_operations.h"

using namespace Qt::StringLiterals;

// What the installer takes along, on paper.

namespace {

QString periodOf(const DemoSchedule& schedule)
{
    const auto day = [](QDate date) { return date.toString(u"dd.MM.yyyy"_s); };
    if (!schedule.startDate.isValid())
        return u"Не назначена"_s;
    QString text = day(schedule.startDate);
    if (schedule.endDate.isValid() && schedule.endDate != schedule.startDate)
        text += u" — "_s + day(schedule.endDate);
    if (!schedule.startTime.isEmpty())
        text += u", "_s + schedule.startTime;
    return schedule.endTime.isEmpty() ? text : text + u'–' + schedule.endTime;
}

void addAssignment(DemoPaper& paper, const QJsonObject& assignment)
{
    const std::pair<QString, QString> sections[] = {{u"work_scope"_s, u"Состав работ"_s},
        {u"access_conditions"_s, u"Подготовка объекта"_s}, {u"special_requirements"_s, u"Требования к монтажу"_s},
        {u"additional_notes"_s, u"Указания и безопасность"_s}, {u"acceptance_requirements"_s, u"Приёмка"_s}};
    QList<QStringList> rows{{u"Техническое задание"_s, {}}};
    for (const auto& [key, label] : sections)
        if (const QString text = trimmedTextOf(assignment, key); !text.isEmpty())
            rows.append({label, text});
    if (rows.size() > 1)
        paper.table(rows, {30, 70});
    QList<QStringList> checks{{u"Проверить"_s, u"Выполнено"_s}};
    for (const QJsonObject& item : objectsOf(listOf(assignment, u"checklist")))
        checks.append({textOf(item, u"label"), isTrue(item, u"is_done") ? u"да"_s : u"________"_s});
    if (checks.size() > 1)
        paper.table(checks, {80, 20}, {1});
}

DemoReply assignmentDocument(DemoService& service, const DemoRequest& request)
{
    const DemoInstallation* one = installationFor(service, request);
    if (!one)
        return DemoReply::failure(404, u"Монтаж не найден"_s);
    const InstallationAnswers answers(service);
    const QJsonObject record = answers.recordOf(*one);
    DemoPrintedOrder printed = printedOrder(service, *answers.orderOf(*one));
    printed.order.address = textOf(record, u"effective_address");
    DemoPaper paper = beginDocument(printed, u"Монтажное задание"_s, {});
    paper.facts({{u"Дата монтажа"_s, periodOf(one->schedule)}, {u"Монтажник"_s, one->schedule.installer.name},
        {u"Этаж"_s, textOf(record, u"effective_floor")},
        {u"Телефон на объекте"_s, textOf(record, u"effective_contact_phone")}});
    addAssignment(paper, objectOf(record, u"technical_assignment"));
    if (const QString notes = trimmedTextOf(record, u"notes"); !notes.isEmpty())
        paper.text(notes);

    QList<QStringList> rows{{u"Работы и материалы"_s, u"Количество"_s}};
    for (const QJsonObject& line : one->lines)
        rows.append({textOf(line, u"name_snapshot"),
            formatNumber(numberOf(line, u"quantity"), 0, 2) + u' ' + textOf(line, u"unit_snapshot")});
    if (rows.size() > 1)
        paper.table(rows, {75, 25}, {1});

    paper.section(u"Изделия"_s);
    for (const QJsonObject& position : positionsOf(printed.order)) {
        DemoPaperCard card = cardOf(position, {});
        card.figures = {{u"Количество"_s, u"%1 шт."_s.arg(integerOf(position, u"quantity", 1))}};
        paper.card(card);
    }
    const QString name = u"Монтажное задание %1.pdf"_s.arg(printed.order.displayNumber());
    return DemoReply::file(paper.finish(), "application/pdf", name.toUtf8());
}

} // namespace

void addAssignmentDocument(DemoService& service)
{
    const auto answer = [&service](const DemoRequest& request) { return assignmentDocument(service, request); };
    onInstallations(service, "GET", u"/:id/assignment.pdf"_s, InstallationRight::read, answer);
    service.on("GET", u"/api/installations/my/:id/assignment.pdf"_s, answer);
}
