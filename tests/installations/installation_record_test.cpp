#include "installations/records/installation_display.h"
#include "installations/records/technical_assignment.h"

#include <gtest/gtest.h>

namespace installation_record_test {

using namespace Qt::StringLiterals;

static QJsonObject json(const char* text)
{
    return decodeJson(text).toObject();
}

// One text for each field that has several sources.
TEST(InstallationRecord, takesEachValueFromTheFirstPlaceThatHasIt)
{
    const struct {
        const char* json;
        QString expected;
    } cases[] = {
        {R"({"client_name":"Анна","order":{"id":"7","client_name":"Борис"},"order_id":"8"})",
            u"Борис|8|Без номера|Адрес не указан"_s},
        {R"({"order":{"id":7,"order_number":12,"address":"Лесная, 1"},"address":" "})",
            u"Клиент не указан|7|12|Лесная, 1"_s},
        {R"({"order_number":"null","effective_address":"Морская, 2","address":"Лесная, 1"})",
            u"Клиент не указан||Без номера|Морская, 2"_s},
    };
    for (const auto& [text, expected] : cases) {
        const InstallationSummary read = parseInstallationSummary(json(text));
        EXPECT_EQ(QStringList({read.clientName, read.orderId, read.orderNumber, read.address}).join(u'|'), expected)
            << text;
    }
}

// An emptied field shows what counts then, not what was in it.
TEST(InstallationRecord, knowsWhatTheOrderSaysOfTheSite)
{
    const struct {
        const char* json;
        QString expected;
    } cases[] = {
        {R"({"effective_address":"Лесная, 1","effective_floor":4,"effective_contact_phone":"+7 1",
             "order":{"client_phone":"+7 2"}})",
            u"Лесная, 1|4|+7 1"_s},
        {R"({"address_override":"Морская, 2","effective_address":"Морская, 2","floor_override":9,"effective_floor":9,
             "contact_phone_override":"+7 3","effective_contact_phone":"+7 3",
             "order":{"address":"Лесная, 1","floor":4,"client_phone":"+7 2"}})",
            u"Лесная, 1|4|+7 2"_s},
        {R"({"address_override":"Морская, 2","effective_address":"Морская, 2","floor_override":9,"effective_floor":9})",
            u"||"_s},
    };
    for (const auto& [text, expected] : cases) {
        const SiteOfOrder site = siteOfOrder(parseInstallation(json(text)));
        const QString floor = site.floor ? QString::number(*site.floor) : QString();
        EXPECT_EQ(QStringList({site.address, floor, site.phone}).join(u'|'), expected) << text;
    }
}

TEST(InstallationRecord, readsSumsWhereverTheyStand)
{
    const InstallationSummary read = parseInstallationSummary(
        json(R"({"total_cost":"600,5","financials":{"total_sale_amount":2500},"totals":{"total_sale_amount":9}})"));
    EXPECT_EQ(read.totalSale, 2500);
    EXPECT_EQ(read.totalCost, 600.5);
}

TEST(InstallationRecord, knowsTheRevisionOfItsOrderOnly)
{
    const auto revisionOf = [](const char* text) { return parseInstallationSummary(json(text)).orderRevision; };
    EXPECT_EQ(revisionOf(R"({"revision":40})"), std::nullopt);
    EXPECT_EQ(revisionOf(R"({"revision":40,"order_revision":"11"})"), 11);
    EXPECT_EQ(revisionOf(R"({"order_revision":11,"order":{"revision":12,"order_number":"5"}})"), 12);
}

TEST(InstallationRecord, readsDaysAndHoursWithoutTimeZones)
{
    const QByteArray zone = qgetenv("TZ");
    qputenv("TZ", "Europe/Samara");
    const struct {
        const char* json;
        QString expected;
    } cases[] = {
        {R"({"scheduled_start_date":"2026-03-12","start_time":"9:05"})", u"12.03.2026, 09:05"_s},
        {R"({"scheduled_at":"2026-03-12T21:00:00Z","scheduled_start_time":"09:30:00","end_time":"24:00"})",
            u"13.03.2026, 09:30–24:00"_s},
        {R"({"scheduled_date":"2026-03-30","end_date":"2026-04-02","start_time":"9.05"})",
            u"30.03.2026 — 02.04.2026"_s},
        {R"({"scheduled_start_date":"","scheduled_date":"2026-03-12"})", u"Дата не назначена"_s},
        {R"({"scheduled_start_date":"2026-03-12","scheduled_end_date":"2026-03-12"})", u"12.03.2026"_s},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(installationDateText(parseInstallationSummary(json(text))), expected) << text;
    qputenv("TZ", zone);
}

TEST(InstallationRecord, isTheSameWrappedOrNot)
{
    const InstallationRecord read = parseInstallation(json(
        R"({"notes":"outer","data":{"id":"1"},"installation":{"id":"5","notes":"inner","lines":[{"name":"Монтаж"},7]}})"));
    EXPECT_EQ(read.summary.id, u"5");
    EXPECT_EQ(read.notes, u"inner");
    EXPECT_EQ(read.lines.size(), 1);
    EXPECT_EQ(read.technicalAssignment, json(R"({"version":1})"));
}

TEST(InstallationRecord, worksOutOnlyTheSumsThatTheServerLeavesOut)
{
    const InstallationLine counted = parseInstallationLine(json(R"({"quantity":"2,5","price":"100"})"));
    EXPECT_EQ(counted.saleAmount, 250);
    EXPECT_EQ(counted.costAmount, std::nullopt);
    EXPECT_EQ(parseInstallationLine(json(R"({"price":100,"sale_amount":0})")).saleAmount, 0);
}

TEST(InstallationRecord, sendsPricesOfWorksOnly)
{
    InstallationLine line = parseInstallationLine(
        json(R"({"id":"3","kind":"Material ","name":" Пена ","unit_sale_price":5,"description":" ","sort_order":9})"));
    EXPECT_EQ(installationLineToJson(line, 0),
        json(R"({"id":"3","item_type":"material","name":"Пена","unit":"шт.","quantity":1,"sort_order":0})"));
    line.kind = InstallationLineKind::work;
    const InstallationLine delivery = parseInstallationLine(json(R"({"kind":"delivery"})")); // a newer server's
    EXPECT_EQ(installationLineToJson(delivery, 0).value("item_type"_L1), u"delivery"_s);
    for (const QString& id : {u"3"_s, QString()}) { // a new one, too
        line.id = id;
        EXPECT_EQ(installationLineToJson(line, 2).value("unit_sale_price"_L1), 5);
    }
}

TEST(TechnicalAssignment, keepsWhatItDoesNotKnowAndDropsFormerNames)
{
    const struct {
        const char* stored;
        const char* saved;
    } cases[] = {
        {R"({"version":1})", R"({"version":1})"},
        {R"({"summary":" Окна ","safety":"Каска","checklist":[{"label":"Ключи"}],"own":{"a":1}})",
            R"({"version":1,"work_scope":"Окна","additional_notes":"Каска","checklist":[{"label":"Ключи"}],"own":{"a":1}})"},
        {R"({"version":3,"work_scope":"","summary":"Старое","access_conditions":["a"]})",
            R"({"version":1,"access_conditions":["a"]})"},
    };
    for (const auto& [stored, saved] : cases)
        EXPECT_EQ(technicalAssignmentToJson(json(stored)), json(saved)) << stored;
}

TEST(InstallationTone, tellsWhatIsLate)
{
    using enum InstallationCalendarTone;
    const QDate today(2026, 3, 12);
    const struct {
        QString status;
        QDate start, end;
        InstallationCalendarTone tone;
        QString label;
    } cases[] = {
        {u"planned"_s, today.addDays(-1), {}, overdue, u"Просрочен"_s},
        {u"Confirmed"_s, today.addDays(-3), today, planned, u"Подтверждён"_s},
        {u"planned"_s, {}, {}, planned, u"Запланирован"_s},
        {u" Started"_s, today.addDays(-9), {}, inProgress, u"В работе"_s},
        {u"Done"_s, today.addDays(-9), {}, muted, u"Завершён"_s},
        {u"archived"_s, today, {}, muted, u"archived"_s},
        {u" "_s, today, {}, muted, u"Статус не указан"_s},
    };
    for (const auto& [status, start, end, tone, label] : cases) {
        const InstallationSummary installation{.schedule = {.startDate = start, .endDate = end}, .status = status};
        EXPECT_EQ(calendarToneOf(installation, today), tone) << status.toStdString();
        EXPECT_EQ(toneStatusLabel(installation, tone), label);
    }
}

TEST(InstallerChoices, alwaysHoldThePresentOne)
{
    const QList<InstallationAssignee> known{{.id = u"1"_s, .name = u"Анна"_s}};
    EXPECT_EQ(installerChoices(known, {.id = u"1"_s}), known);
    EXPECT_EQ(installerChoices(known, {}), known);
    EXPECT_EQ(installerChoices(known, {.id = u"2"_s, .kind = u"external"_s}).last().kind, u"external");
}

} // namespace installation_record_test
