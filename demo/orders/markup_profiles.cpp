#include "demo/orders/order_operations.h"
#include "demo/orders/order_prices.h"
#include "demo/records.h"

using namespace Qt::StringLiterals;

// Markups under a name. Shared ones are the company owner's; everybody has personal ones beside them.

namespace {

struct DemoMarkupProfiles {
    QHash<QString, QList<QJsonObject>> ofCompany; // with "owner_id", "production_id" and "is_deleted"
};

QJsonObject sampleProfile(const QString& id, const QString& name, const QString& ownerId, const QJsonObject& markups)
{
    return {{u"id"_s, id}, {u"name"_s, name}, {u"scope"_s, ownerId.isEmpty() ? u"shared"_s : u"personal"_s},
        {u"owner_id"_s, ownerId}, {u"markup_terms"_s, markups}};
}

QJsonObject fittersMarkups()
{
    QJsonObject markups = evenMarkups(42.5);
    QJsonObject categories = objectOf(markups, u"category_rules");
    QJsonObject category = objectOf(categories, u"standard_windows");
    QJsonObject rules = objectOf(category, u"rules");
    for (const auto& [group, percent] : {std::pair(u"glass_units"_s, 33.3333), std::pair(u"window_hardware"_s, 25.0)})
        rules.insert(group,
            QJsonObject{{u"group_key"_s, group}, {u"use_default"_s, false}, {u"markup_percent"_s, percent},
                {u"effective_markup_percent"_s, percent}, {u"source"_s, u"profile.category_rules"_s}});
    category.insert("rules"_L1, rules);
    categories.insert("standard_windows"_L1, category);
    markups.insert("category_rules"_L1, categories);
    return markups;
}

QList<QJsonObject>& profilesOf(DemoService& service, const QString& companyId)
{
    QList<QJsonObject>& profiles = service.data<DemoMarkupProfiles>().ofCompany[companyId];
    if (profiles.isEmpty()) {
        const DemoMember* manager = service.data<DemoPeople>().withEmail(u"manager@rivton.test"_s);
        profiles = {sampleProfile(u"f4000000-0000-0000-0000-000000000002"_s, u"Дилеры"_s, {}, evenMarkups(30)),
            sampleProfile(retailProfileId, u"Розница"_s, {}, evenMarkups(56.25)),
            sampleProfile(u"f4000000-0000-0000-0000-000000000003"_s, u"Монтажные бригады"_s, textOf(manager->me, u"id"),
                fittersMarkups())};
    }
    return profiles;
}

bool mayShareMarkups(const DemoMember& member)
{
    return textOf(member.membership, u"role") == "company_owner"_L1;
}

bool isOwn(const QJsonObject& profile, const DemoMember& member)
{
    return profile.value("owner_id"_L1) == member.me.value("id"_L1);
}

bool isShared(const QJsonObject& profile)
{
    return profile.value("scope"_L1) == "shared"_L1;
}

bool isSeenBy(const QJsonObject& profile, const DemoMember& member)
{
    return !isTrue(profile, u"is_deleted") && (isShared(profile) || isOwn(profile, member));
}

QJsonObject profileAnswer(QJsonObject profile, const DemoMember& reader)
{
    profile.insert("can_edit"_L1, isShared(profile) ? mayShareMarkups(reader) : isOwn(profile, reader));
    profile.remove("owner_id"_L1);
    return profile;
}

DemoReply listProfiles(DemoService& service, const DemoRequest& request)
{
    const QString productionId = request.query.queryItemValue(u"production_id"_s);
    QList<QJsonObject> all = profilesOf(service, request.member->companyId);
    std::ranges::sort(all, {}, [](const QJsonObject& profile) { return textOf(profile, u"name"); });
    QJsonArray profiles;
    for (const QJsonObject& profile : std::as_const(all)) {
        const QString only = textOf(profile, u"production_id"); // none: the profile is for all
        if (isSeenBy(profile, *request.member) && (only.isEmpty() || only == productionId))
            profiles.append(profileAnswer(profile, *request.member));
    }
    return {.json = QJsonObject{{u"profiles"_s, profiles}, {u"can_create_shared"_s, mayShareMarkups(*request.member)}}};
}

// Takes over name and markups, or says what is wrong with them.
std::optional<DemoReply> writeProfile(DemoService& service, const DemoRequest& request, QJsonObject& profile)
{
    const QJsonObject body = request.json();
    const QString name = trimmedTextOf(body, u"name");
    if (name.isEmpty())
        return DemoReply::failure(422, u"Укажите название профиля"_s);
    for (const QJsonObject& other : profilesOf(service, request.member->companyId))
        if (isSeenBy(other, *request.member) && textOf(other, u"name") == name
            && other.value("id"_L1) != profile.value("id"_L1))
            return DemoReply::failure(422, u"Профиль «%1» уже есть"_s.arg(name));
    profile.insert("name"_L1, name);
    profile.insert("markup_terms"_L1,
        QJsonObject{{u"default_markup_percent"_s, body.value("default_markup_percent"_L1)},
            {u"category_rules"_s, body.value("category_rules"_L1)}});
    return std::nullopt;
}

DemoReply createProfile(DemoService& service, const DemoRequest& request)
{
    const QJsonObject body = request.json();
    const bool isForAll = isShared(body);
    if (isForAll && !mayShareMarkups(*request.member))
        return DemoReply::failure(403, u"Общие профили создаёт только руководитель компании"_s);
    QJsonObject profile{{u"id"_s, newDemoId()}, {u"scope"_s, isForAll ? u"shared"_s : u"personal"_s},
        {u"owner_id"_s, isForAll ? QJsonValue(QString()) : request.member->me.value("id"_L1)},
        {u"production_id"_s, body.value("production_id"_L1)}};
    if (const auto refusal = writeProfile(service, request, profile))
        return *refusal;
    profilesOf(service, request.member->companyId).append(profile);
    return {.status = 201, .json = profileAnswer(profile, *request.member)};
}

DemoReply changeProfile(
    DemoService& service, const DemoRequest& request, const std::function<std::optional<DemoReply>(QJsonObject&)>& work)
{
    QJsonObject* profile = withId(profilesOf(service, request.member->companyId), request.id());
    if (!profile || !isSeenBy(*profile, *request.member))
        return DemoReply::failure(404, u"Профиль наценок не найден"_s);
    if (!isTrue(profileAnswer(*profile, *request.member), u"can_edit"))
        return DemoReply::failure(403, u"Этот профиль меняет только руководитель компании"_s);
    if (const auto answer = work(*profile))
        return *answer;
    return {.json = profileAnswer(*profile, *request.member)};
}

} // namespace

QJsonObject markupProfileOf(DemoService& service, const QString& companyId, const QJsonValue& id)
{
    const QJsonObject* profile = withId(profilesOf(service, companyId), textOf(id));
    return {{u"id"_s, id}, {u"name"_s, profile ? profile->value("name"_L1) : QJsonValue()}};
}

void addMarkupProfiles(DemoService& service)
{
    const QString path = u"/api/order-pricing-profiles"_s;
    service.on("GET", path, [&service](const DemoRequest& request) { return listProfiles(service, request); });
    service.on("POST", path, [&service](const DemoRequest& request) { return createProfile(service, request); });
    service.on("PUT", path + u"/:id"_s, [&service](const DemoRequest& request) {
        return changeProfile(
            service, request, [&](QJsonObject& profile) { return writeProfile(service, request, profile); });
    });
    service.on("DELETE", path + u"/:id"_s, [&service](const DemoRequest& request) {
        return changeProfile(service, request, [](QJsonObject& profile) {
            profile.insert("is_deleted"_L1, true); // orders go on naming it
            return std::optional(DemoReply{.status = 204});
        });
    });
}
