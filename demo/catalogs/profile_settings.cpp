/*
 * Answers requests for production settings and keeps what is chosen in the service's shared data.
 * Strike plate choices sit in DemoProfileSettings, while profile overrides and general settings
 * belong to DemoCatalogs. Paths are registered as a reader and a writer together, and a writer
 * runs after mayManageProduction has agreed. The writers for strike plates and overrides finish by
 * calling their reader, so the client gets the stored state back, whereas the writer for general
 * settings echoes the updates and may add a warning header. The handlers dereference
 * request.member for rights and company, so a member has to be present.
 */
#include "demo/catalogs/catalogs.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

// The company's rules for production, what a profile system does otherwise, and the strike plates that go with it.

namespace {

// One plate question and its answers. The list of choices must not be empty, because
// selectedChoice and strikeSettingJson call first() on it without asking.
struct StrikeSetting {
    QString key;
    QString label;
    QStringList choices; // "article — name"; the first one is the catalog's
};

// The defaults let an entry name only what differs: futuruss-v1 gives a status alone and so has
// neither message nor settings.
struct StrikeHardware {
    QString status;
    QString message = {};
    QList<StrikeSetting> settings = {};
};

// Where several plates fit, the production chooses; some systems are not described well enough yet.
StrikeHardware strikeHardwareOf(const QString& systemCode)
{
    const QList<StrikeSetting> plates{
        {u"sash_strike"_s, u"Ответная планка створки"_s,
            {u"SP-13 — стандартная"_s, u"SP-13R — усиленная"_s, u"SP-13V — с проветриванием"_s}},
        {u"tilt_strike"_s, u"Откидная планка"_s, {u"TP-10 — литая"_s, u"TP-12 — стальная"_s}},
        {u"corner_strike"_s, u"Планка углового переключателя"_s, {u"CP-9 — единая"_s}}};
    // Filled once, on the first call. The plates above are built on each call, because the
    // fallback below needs the last of them even for a code the table does not know.
    static const QHash<QString, StrikeHardware> known{
        {u"maco-multi-matic-v1"_s, {.status = u"configurable"_s, .settings = plates}},
        {u"roto-nx-pvc-v1"_s,
            {.status = u"geometry_missing"_s,
                .message = u"Поставщик ещё не подтвердил паз этого профиля. Планки подбираются по общей таблице."_s}},
        {u"futuruss-v1"_s, {.status = u"catalog_missing"_s}},
        {u"winkhaus-activpilot-concept-v1"_s,
            {.status = u"supplier_review"_s, .message = u"Поставщик проверяет артикулы планок."_s}},
    };
    // An unknown code gets the corner plate alone. It has a single choice, so selectedChoice
    // settles on CP-9 without anybody choosing.
    return known.value(systemCode, {.status = u"automatic"_s, .settings = {plates.last()}});
}

// Holds bare codes such as "SP-13R", not the full labels, since chooseStrikePlates stores the
// choice_code it receives.
struct DemoProfileSettings {
    QHash<QString, QString> strikeChoices; // by `choiceKey`
};

QString choiceKey(const DemoRequest& request, const QString& hardwareId, const QString& setting)
{
    // Reader and writer must build the same key, or a stored choice is never found again. The
    // order is production, profile system, hardware system, setting, so one production can choose
    // differently for two profiles.
    return QStringList{request.id(), request.id(1), hardwareId, setting}.join(u'|');
}

QString codeOfChoice(const QString& choice)
{
    // Takes the text before the first space: "SP-13R — усиленная" gives "SP-13R". A code must
    // therefore contain no space itself.
    return choice.section(u' ', 0, 0);
}

// The system of the samples is in use, so somebody has chosen for it.
QJsonValue selectedChoice(const DemoProfileSettings& settings, const DemoRequest& request, const QString& hardwareId,
    const StrikeSetting& setting)
{
    // A stored choice wins over this default. Without one, a lone plate or any plate of system-70
    // counts as chosen, and everything else passes an empty text on, so that the client can tell
    // an open question from a settled one.
    const bool isSettled = setting.choices.size() == 1 || request.id(1) == "system-70"_L1;
    return textOrNull(settings.strikeChoices.value(
        choiceKey(request, hardwareId, setting.key), isSettled ? codeOfChoice(setting.choices.first()) : QString()));
}

QJsonObject strikeSettingJson(const StrikeSetting& setting, const QJsonValue& selected)
{
    QJsonArray choices;
    // The flag is_catalog_default reads choices.isEmpty() before the row is appended, so it is
    // true for the first row and false for the rest. Filling the array beforehand would lose the
    // mark.
    for (const QString& choice : setting.choices)
        choices.append(QJsonObject{
            {u"code"_s, codeOfChoice(choice)}, {u"label"_s, choice}, {u"is_catalog_default"_s, choices.isEmpty()}});
    return {{u"key"_s, setting.key}, {u"label"_s, setting.label}, {u"selected_choice_code"_s, selected},
        {u"default_choice_code"_s, codeOfChoice(setting.choices.first())}, {u"choices"_s, choices}};
}

DemoReply strikePlates(DemoService& service, const DemoRequest& request)
{
    const auto& settings = service.data<DemoProfileSettings>();
    QJsonArray systems;
    for (const QJsonObject& entry : hardwareOf(service.data<DemoCatalogs>(), request.id())) {
        const QJsonObject system = objectOf(entry, u"hardware_system");
        // Hardware that is switched off or not meant for windows is left out of the answer
        // altogether, not listed with a status.
        if (!isTrue(entry, u"is_enabled") || textOf(system, u"application_scope") != "window"_L1)
            continue;
        const QString id = textOf(system, u"id");
        const StrikeHardware hardware = strikeHardwareOf(textOf(system, u"system_code"));
        QJsonArray plates;
        for (const StrikeSetting& setting : hardware.settings)
            plates.append(strikeSettingJson(setting, selectedChoice(settings, request, id, setting)));
        systems.append(QJsonObject{{u"hardware_system_id"_s, id}, {u"brand"_s, system["brand"_L1]},
            {u"series"_s, system["series"_L1]}, {u"system_code"_s, system["system_code"_L1]},
            {u"status"_s, hardware.status}, {u"message"_s, textOrNull(hardware.message)}, {u"settings"_s, plates}});
    }
    return {.json = QJsonObject{{u"production_id"_s, request.id()}, {u"profile_system_id"_s, request.id(1)},
                {u"hardware_systems"_s, systems}}};
}

DemoReply chooseStrikePlates(DemoService& service, const DemoRequest& request)
{
    // Settings the request does not mention keep their earlier code. If one setting comes twice,
    // the later selection replaces the earlier.
    for (const QJsonObject& selection : objectsOf(listOf(request.json(), u"selections")))
        service.data<DemoProfileSettings>().strikeChoices.insert(
            choiceKey(request, textOf(selection, u"hardware_system_id"), textOf(selection, u"setting_key")),
            textOf(selection, u"choice_code"));
    return strikePlates(service, request);
}

QJsonObject& overridesFor(DemoService& service, const DemoRequest& request)
{
    // The [] operator creates an empty object for a new pair of company and id, which is why a
    // reference can be returned and a reader needs no check for a missing entry.
    return service.data<DemoCatalogs>().profileOverrides[request.member->companyId + u'|' + request.id()];
}

DemoReply profileOverrides(DemoService& service, const DemoRequest& request)
{
    QJsonArray rows;
    const QJsonObject overrides = overridesFor(service, request);
    for (auto row = overrides.begin(); row != overrides.end(); ++row)
        rows.append(QJsonObject{{u"setting_key"_s, row.key()}, {u"value"_s, *row}});
    return {.json = rows};
}

DemoReply changeProfileOverrides(DemoService& service, const DemoRequest& request)
{
    QJsonObject& overrides = overridesFor(service, request);
    // A row without a value removes its override, because QJsonObject::insert drops the key when
    // given an undefined value; an explicit null is stored. A body that is not an array yields no
    // rows and changes nothing.
    for (const QJsonObject& row : objectsOf(decodeJson(request.body).toArray()))
        overrides.insert(textOf(row, u"setting_key"), row["value"_L1]);
    return profileOverrides(service, request);
}

QString sectionOf(const QString& key)
{
    // Only the "profile_" prefix maps to a plural; other keys use the text before their first
    // underscore, and a key without one names its own section.
    return key.startsWith("profile_"_L1) ? u"profiles"_s : key.section(u'_', 0, 0); // "hardware", "nonstandard"
}

void changeSetting(QJsonObject& settings, const QJsonObject& update)
{
    const QString section = sectionOf(textOf(update, u"key"));
    QJsonArray rows;
    // The section is rebuilt without the old row of this key, which keeps one row per key. The
    // changed row moves to the end.
    for (const QJsonValue& row : listOf(settings, section))
        if (row["key"_L1] != update["key"_L1])
            rows.append(row);
    rows.append(update);
    settings.insert(section, rows);
}

// Headers hold Latin letters only.
QByteArray escaped(const QString& text)
{
    QByteArray written;
    for (const QChar letter : text)
        written += letter.unicode() < 128 ? QByteArray(1, char(letter.unicode()))
                                          : "\\u" + QByteArray::number(letter.unicode(), 16).rightJustified(4, '0');
    return written;
}

DemoReply changeProductionSettings(DemoService& service, const DemoRequest& request)
{
    const QJsonArray updates = listOf(request.json(), u"updates");
    DemoReply reply{.json = updates};
    for (const QJsonObject& update : objectsOf(updates)) {
        changeSetting(service.data<DemoCatalogs>().settings, update);
        // The update is stored either way; the header only tells the client about a side effect of
        // this value.
        if (update["value"_L1] == "silicone"_L1)
            reply.headers.append({"x-orvanta-warning",
                escaped(u"Заглушки горизонтальных импостов больше не попадут в новые спецификации."_s)});
    }
    return reply;
}

} // namespace

void addProfileSettings(DemoService& service)
{
    using Answer = DemoReply (*)(DemoService&, const DemoRequest&);
    // The function pointers are captured by value because they are parameters of this helper and
    // are gone once it returns. The service is captured by reference and must outlive its
    // handlers.
    const auto on = [&service](const QString& path, Answer read, Answer write) {
        service.on("GET", path, [&service, read](const DemoRequest& request) { return read(service, request); });
        service.on("PUT", path, [&service, write](const DemoRequest& request) {
            return mayManageProduction(*request.member)
                ? write(service, request)
                : DemoReply::failure(403, u"Производство настраивает руководитель компании"_s);
        });
    };
    on(u"/api/productions/:id/profile-systems/:id/strike-plates"_s, strikePlates, chooseStrikePlates);
    on(u"/api/settings/profile-overrides/:id"_s, profileOverrides, changeProfileOverrides);
    // The lambda captures nothing, which lets it convert to the plain function pointer that Answer
    // asks for.
    on(
        u"/api/settings/production"_s,
        [](DemoService& service, const DemoRequest&) -> DemoReply {
            return {.json = service.data<DemoCatalogs>().settings};
        },
        changeProductionSettings);
}
