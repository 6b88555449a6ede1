/*
 * Answers GET and PUT requests about how one production has set up one hardware system. A request
 * is matched to a catalog entry by its two ids, the entry's system code picks a maker's function
 * from a table, and onboarding adds "is_enabled" and "status" to what that function returns. A PUT
 * first applies the changes to catalogs.decidedHardware and then answers through the same
 * onboarding, so both methods reply in one form. For accado-v1 the decisions also go into
 * catalogs.settings, and accadoOnboarding reads them back from there.
 */
#include "demo/catalogs/commissioning.h"

#include "demo/people/people.h"

using namespace Qt::StringLiterals;

namespace {

struct Maker {
    QLatin1StringView systemCode;
    QJsonObject (*onboarding)(const DemoCatalogs&, const QString& productionId, const QJsonObject& decided);
    // Reported only when the system is enabled and something has been saved for it; until then
    // onboarding picks another status.
    QString statusOnceDecided;
};

// Looks up the maker by "system_code" inside the entry's "hardware_system" object. A code outside
// the table gives nullptr, which the callers turn into a 404. The result points into a static
// table, so it stays valid after the call.
const Maker* makerOf(const QJsonObject& entry)
{
    static const Maker makers[] = {
        {"accado-v1"_L1, &accadoOnboarding, u"configured_for_production"_s},
        {"futuruss-v1"_L1, &futurussOnboarding, u"configured_for_production"_s},
        {"maco-multi-matic-v1"_L1, &macoOnboarding, u"configured_for_production"_s},
        {"roto-nx-pvc-v1"_L1, &rotoOnboarding, u"configured_for_production"_s},
        {"winkhaus-activpilot-concept-v1"_L1, &winkhausOnboarding, u"configured_for_preview"_s},
    };
    const QString code = textOf(objectOf(entry, u"hardware_system"), u"system_code");
    const auto* const maker = std::ranges::find(makers, code, &Maker::systemCode);
    return maker == std::end(makers) ? nullptr : maker;
}

// Both ids have to match: the first in the path is the production, the second the hardware system.
// The pointer leads into catalogs.hardwareSystems and holds only as long as that list is
// unchanged.
const QJsonObject* entryOf(const DemoCatalogs& catalogs, const DemoRequest& request)
{
    for (const QJsonObject& entry : catalogs.hardwareSystems)
        if (textOf(entry, u"production_id") == request.id() && textOf(entry, u"hardware_system_id") == request.id(1))
            return &entry;
    return nullptr;
}

DemoReply onboarding(const DemoCatalogs& catalogs, const DemoRequest& request)
{
    const QJsonObject* entry = entryOf(catalogs, request);
    const Maker* maker = entry ? makerOf(*entry) : nullptr;
    if (!maker)
        return DemoReply::failure(404, u"Для этой фурнитуры нет настроек производства"_s);
    // Decisions are kept under "production|system". Reading with value() gives an empty object
    // when nothing was saved and adds no entry to the hash.
    const QJsonObject decided = catalogs.decidedHardware.value(request.id(0) + u'|' + request.id(1));
    QJsonObject json = maker->onboarding(catalogs, request.id(), decided);
    const bool isEnabled = isTrue(*entry, u"is_enabled");
    // Inserted after the maker's function has run, so these two fields replace whatever the saved
    // decisions hold under the same names.
    json.insert("is_enabled"_L1, isEnabled);
    // Being switched off outweighs saved decisions: a disabled system with decisions is still
    // "not_enabled", and the decisions show again once it is enabled.
    json.insert("status"_L1,
        !isEnabled              ? u"not_enabled"_s
            : decided.isEmpty() ? u"enabled_unconfigured"_s
                                : maker->statusOnceDecided);
    return {.json = json};
}

// Rebuilds the "hardware" list without the key and appends the new value at the end, which leaves
// one entry for the key even if there were several.
void setHardwareSetting(QJsonObject& settings, const QString& key, const QString& value)
{
    QJsonArray hardware;
    for (const QJsonValue& setting : listOf(settings, u"hardware"))
        if (setting["key"_L1] != key)
            hardware.append(setting);
    hardware.append(QJsonObject{{u"key"_s, key}, {u"value"_s, value}});
    settings.insert("hardware"_L1, hardware);
}

// The constructor reads what concerns every window from the production's settings.
void shareWithConstructor(QJsonObject& settings, const QJsonObject& decided)
{
    setHardwareSetting(settings, u"hardware_accado_handle_modes_enabled"_s,
        textsOf(listOf(decided, u"handle_modes_enabled")).join(u','));
    setHardwareSetting(settings, u"hardware_accado_default_handle_mode"_s, textOf(decided, u"default_handle_mode"));
    const QJsonObject finishes = objectOf(decided, u"hinge_cover_finishes");
    // Writes just the finishes present in the decisions; a setting for another key keeps its
    // value. An empty array is stored as empty text, which accadoOnboarding then leaves out of its
    // answer.
    for (auto finish = finishes.begin(); finish != finishes.end(); ++finish)
        setHardwareSetting(
            settings, u"hardware_accado_hinge_cover_finish_"_s + finish.key(), textsOf(finish->toArray()).join(u','));
}

DemoReply decide(DemoCatalogs& catalogs, const DemoRequest& request)
{
    if (!mayManageProduction(*request.member))
        return DemoReply::failure(403, u"Производство настраивает руководитель компании"_s);
    const QJsonObject* entry = entryOf(catalogs, request);
    // An unknown system must not reach operator[] below, which would create an entry for it.
    // onboarding fails the same lookup and supplies the 404.
    if (!entry || !makerOf(*entry))
        return onboarding(catalogs, request);
    QJsonObject& decided = catalogs.decidedHardware[request.id(0) + u'|' + request.id(1)];
    applyChanges(decided, request.json());
    // Has to come before the answer is built, because accadoOnboarding takes handle modes and
    // finishes from the settings and not from the decisions.
    if (makerOf(*entry)->systemCode == "accado-v1"_L1)
        shareWithConstructor(catalogs.settings, decided);
    return onboarding(catalogs, request);
}

// A key that is absent and a key with an empty value both give an empty string.
QString hardwareSetting(const DemoCatalogs& catalogs, const QString& key)
{
    for (const QJsonObject& setting : objectsOf(listOf(catalogs.settings, u"hardware")))
        if (textOf(setting, u"key") == key)
            return textOf(setting, u"value");
    return {};
}

} // namespace

QJsonObject branchStatus(const QString& label, const QString& status)
{
    return {{u"label"_s, label}, {u"status"_s, status}, {u"notes"_s, QJsonValue()}};
}

// Starts from the decisions and overwrites three fields with what the settings hold, undoing the
// joining done by shareWithConstructor: "a,b" becomes ["a", "b"] again.
QJsonObject accadoOnboarding(const DemoCatalogs& catalogs, const QString& /*productionId*/, const QJsonObject& decided)
{
    QJsonObject json = decided;
    json.insert("handle_modes_enabled"_L1,
        QJsonArray::fromStringList(hardwareSetting(catalogs, u"hardware_accado_handle_modes_enabled"_s).split(u',')));
    json.insert("default_handle_mode"_L1, hardwareSetting(catalogs, u"hardware_accado_default_handle_mode"_s));
    QJsonObject finishes;
    // A finish saved under a key outside this list reaches the settings but is not reported in
    // "hinge_cover_finishes".
    for (const QString& lamination : {u"none"_s, u"white"_s, u"anthracite"_s, u"golden_oak"_s, u"mahogany"_s})
        if (const QString codes = hardwareSetting(catalogs, u"hardware_accado_hinge_cover_finish_"_s + lamination);
            !codes.isEmpty())
            finishes.insert(lamination, QJsonArray::fromStringList(codes.split(u',')));
    json.insert("hinge_cover_finishes"_L1, finishes);
    return json;
}

QJsonObject winkhausOnboarding(
    const DemoCatalogs& /*catalogs*/, const QString& /*productionId*/, const QJsonObject& decided)
{
    // The first two branches move from unconfigured to ready with the first saved decision,
    // whatever it is; the last two keep their fixed status.
    const QString ready = decided.isEmpty() ? u"enabled_unconfigured"_s : u"configured_for_production"_s;
    QJsonObject json = decided;
    json.insert("branch_statuses"_L1,
        QJsonArray{branchStatus(u"Поворотно-откидная створка"_s, ready),
            branchStatus(u"Базовый штульп standard"_s, ready),
            branchStatus(u"Скрытые петли standard turn-tilt"_s, u"source_gap"_s),
            branchStatus(u"Dornmass 25 и двери"_s, u"deferred"_s)});
    return json;
}

void addCommissioning(DemoService& service)
{
    // The first :id is read as request.id() or id(0), the second as id(1). The handlers keep a
    // reference to the service, so it must outlive them.
    const QString path = u"/api/productions/:id/hardware-systems/:id/onboarding"_s;
    service.on("GET", path,
        [&service](const DemoRequest& request) { return onboarding(service.data<DemoCatalogs>(), request); });
    service.on(
        "PUT", path, [&service](const DemoRequest& request) { return decide(service.data<DemoCatalogs>(), request); });
}
