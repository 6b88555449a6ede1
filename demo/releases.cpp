/*
 * Serves the demo's answers about the program itself: its newest release, the notes on what
 * changed, and which of them a member has read. addReleaseOperations registers handlers that share
 * one DemoReleases taken from the service, so marking a note read in one request drops it from the
 * unread list in the next. Read marks are kept per member, under the member's id.
 */
#include "demo/releases.h"

#include "demo/people/people.h"

using namespace Qt::StringLiterals;

namespace {

QJsonObject item(const QString& title, const QString& detail = {})
{
    return {{u"title"_s, title}, {u"detail"_s, detail}};
}

QJsonObject note(int number, const QString& title, const QString& summary, const QJsonArray& items)
{
    return {{u"id"_s, u"update-%1"_s.arg(number)}, {u"sequence_number"_s, number}, {u"title"_s, title},
        {u"summary"_s, summary}, {u"items"_s, items}};
}

// Keeps the order of notes and stops adding at the limit. A limit that is absent or not a number
// turns into 0, which gives an empty list; a member with no read marks yet gets an empty set.
DemoReply unreadNotes(const DemoReleases& releases, const DemoRequest& request)
{
    const QSet<QString> read = releases.readBy.value(textOf(request.member->me, u"id"));
    const int limit = request.query.queryItemValue(u"limit"_s).toInt();
    QJsonArray unread;
    for (const QJsonValue& one : releases.notes)
        if (!read.contains(textOf(one.toObject(), u"id")) && unread.size() < limit)
            unread.append(one);
    return {.json = unread};
}

} // namespace

DemoReleases::DemoReleases()
{
    newest = {{u"latest_version"_s, u"0.1.0"_s}, {u"latest_build"_s, 0}, {u"minimum_supported_version"_s, u"0.0.0"_s},
        {u"minimum_supported_build"_s, 0}, {u"url"_s, u"https://download.rivton.example/rivton-setup.exe"_s},
        {u"description"_s, u"Первый выпуск программы для Windows."_s}};
}

// Newest first: unreadNotes takes from the front, so out of this list a limit of 1 gives update-2.
QJsonArray sampleUpdateNotes()
{
    return {note(2, u"Шпросы сразу по всему заказу"_s,
                u"Одна раскладка ложится на все позиции, линии соседних окон совпадают."_s,
                {item(u"Общая высота"_s, u"Горизонтальные шпросы соседних изделий встают на один уровень."_s),
                    item(u"Точная настройка"_s, u"Каждое окно можно доработать вручную до миллиметра."_s)}),
        note(1, u"Печать стала удобнее"_s, {},
            {item(u"Документ можно собрать из выбранных позиций"_s), item(u"Настройки печати остаются с заказом"_s)})};
}

void addReleaseOperations(DemoService& service)
{
    auto& releases = service.data<DemoReleases>();
    service.onPublic("GET", u"/api/client-releases/windows"_s,
        [&releases](const DemoRequest&) { return DemoReply{.json = releases.newest}; });
    service.on("GET", u"/api/software-updates/unread"_s,
        [&releases](const DemoRequest& request) { return unreadNotes(releases, request); });
    service.on("POST", u"/api/software-updates/:id/read"_s, [&releases](const DemoRequest& request) {
        // The [] makes an empty set at a member's first mark, and marking the same note twice
        // changes nothing.
        releases.readBy[textOf(request.member->me, u"id")].insert(request.id());
        return DemoReply{.status = 204};
    });
    service.on(
        "POST", u"/api/client-diagnostics/events"_s, [](const DemoRequest&) { return DemoReply{.status = 204}; });
}
