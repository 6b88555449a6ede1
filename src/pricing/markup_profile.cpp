#include "pricing/markup_profile.h"

#include "core/json.h"
#include "core/replaced_words.h"
#include "pricing/markup_rules.h"
#include "pricing/price_breakdown.h" // formatPercentText

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

const QString profileSource = u"profile.default_markup_percent"_s;

// With a rule for every group in both categories.
QJsonObject completeCategoryRules(QJsonObject categoryRules, double basePercent)
{
    for (const MarkupCode& category : productCategories) {
        QJsonObject json = categoryRules.value(category.code).toObject();
        QJsonObject rules = objectOf(json, u"rules");
        for (const MarkupCode& group : priceGroups)
            if (firstOf(rules, {group.code}).isUndefined())
                rules.insert(group.code,
                    QJsonObject{{u"group_key"_s, group.code}, {u"use_default"_s, true},
                        {u"markup_percent"_s, QJsonValue::Null}, {u"effective_markup_percent"_s, basePercent},
                        {u"source"_s, profileSource}});
        json.insert("rules"_L1, rules);
        categoryRules.insert(category.code, json);
    }
    return categoryRules;
}

QJsonObject rulesOfProfile(const QJsonObject& profile)
{
    const QJsonObject markups = objectOf(profile, u"markup_terms");
    return completeCategoryRules(
        objectOf(markups, u"category_rules"), parseNumericText(markups.value("default_markup_percent"_L1)).value_or(0));
}

void writeGroupMarkup(QJsonObject& categoryRules, const MarkupProfileForm::Key& key, const GroupMarkup& markup,
    std::optional<double> base)
{
    QJsonObject category = objectOf(categoryRules, key.first);
    QJsonObject rules = objectOf(category, u"rules");
    QJsonObject rule = objectOf(rules, key.second);
    rule.insert("use_default"_L1, markup.followsProfile);
    rule.insert("markup_percent"_L1, markup.followsProfile ? QJsonValue() : numberOrNull(markup.own));
    rule.insert("effective_markup_percent"_L1, numberOrNull(markup.followsProfile ? base : markup.own));
    rules.insert(key.second, rule);
    category.insert("rules"_L1, rules);
    categoryRules.insert(key.first, category);
}

QString groupMarkupText(const GroupMarkup& markup)
{
    return markup.followsProfile ? u"по профилю"_s : formatPercentText(markup.own);
}

} // namespace

QString profileScopeLabel(const QString& scope)
{
    return scope == "shared"_L1 ? u"Общий"_s : u"Мой"_s;
}

bool compareMarkupProfiles(const QJsonObject& a, const QJsonObject& b)
{
    const auto place = [](const QJsonObject& profile) {
        return std::pair(textOf(profile, u"scope"), textOf(profile, u"name"));
    };
    return place(a) < place(b);
}

void upsertMarkupProfile(QList<QJsonObject>& profiles, const QJsonObject& profile)
{
    const QString id = textOf(profile, u"id");
    const auto known = std::ranges::find_if(profiles, [&](const QJsonObject& one) { return textOf(one, u"id") == id; });
    if (known == profiles.end())
        profiles.append(profile);
    else
        *known = profile;
    std::ranges::sort(profiles, compareMarkupProfiles);
}

MarkupProfileForm MarkupProfileForm::of(const QJsonObject& profile)
{
    MarkupProfileForm form{.name = trimmedOrNull(profile, u"name").value_or(u"Профиль"_s),
        .basePercent = parseNumericText(objectOf(profile, u"markup_terms").value("default_markup_percent"_L1))};
    const QJsonObject categoryRules = rulesOfProfile(profile);
    for (const MarkupCode& category : productCategories) {
        const QJsonObject rules = objectOf(categoryRules.value(category.code).toObject(), u"rules");
        for (auto entry = rules.begin(); entry != rules.end(); ++entry) {
            if (entry.key() == categoryDefault || !entry->isObject())
                continue;
            const QJsonObject rule = entry->toObject();
            const bool follows = followsDefaultMarkup(rule);
            form.groups.insert({category.code, entry.key()},
                {.followsProfile = follows,
                    .own = follows ? parseNumericText(rule.value("markup_percent"_L1)) : ownMarkupOf(rule)});
        }
    }
    return form;
}

QJsonObject MarkupProfileForm::requestBody(const QJsonObject& profile, const MarkupProfileForm& shown) const
{
    const QJsonObject stored = objectOf(profile, u"markup_terms");
    const bool hasNewBase = basePercent && basePercent != shown.basePercent;
    const double base = hasNewBase ? *basePercent : of(profile).basePercent.value_or(0);
    QJsonObject categoryRules = rulesOfProfile(profile);
    for (auto group = groups.begin(); group != groups.end(); ++group)
        if (*group != shown.groups.value(group.key()))
            writeGroupMarkup(categoryRules, group.key(), *group, base);
    return {{u"name"_s, name == shown.name ? of(profile).name : name}, {u"default_markup_percent"_s, base},
        {u"category_rules"_s, hasNewBase ? rulesInForce(categoryRules, base, profileSource) : categoryRules}};
}

QString MarkupProfileForm::replacedIn(const QJsonObject& profile, const MarkupProfileForm& shown) const
{
    const MarkupProfileForm now = of(profile);
    const auto isReplaced = [](const auto& his, const auto& mine, const auto& before) {
        return his != before && mine != before && his != mine;
    };
    QStringList lines;
    if (isReplaced(now.name, name, shown.name))
        lines << replacedText(u"Название профиля"_s, now.name, name);
    if (isReplaced(now.basePercent, basePercent, shown.basePercent))
        lines << replacedText(
            u"Базовая наценка профиля"_s, formatPercentText(now.basePercent), formatPercentText(basePercent));
    for (const MarkupCode& category : productCategories)
        for (const QString& group : priceGroupsOf(*this, category.code)) {
            const Key key(category.code, group);
            const GroupMarkup his = now.groups.value(key);
            if (isReplaced(his, groups.value(key), shown.groups.value(key)))
                lines << replacedText(category.label.toString() + u", "_s + priceGroupLabel(group),
                    groupMarkupText(his), groupMarkupText(groups.value(key)));
        }
    return lines.join(u'\n');
}

QString priceGroupLabel(const QString& group)
{
    const auto known = std::ranges::find(priceGroups, group, &MarkupCode::code);
    return known == std::end(priceGroups) ? group : known->label.toString();
}

QStringList priceGroupsOf(const MarkupProfileForm& profile, const QString& category)
{
    QStringList known, others;
    for (const MarkupCode& group : priceGroups)
        if (profile.groups.contains({category, group.code}))
            known << group.code;
    for (const auto& [ofCategory, group] : profile.groups.keys())
        if (ofCategory == category && !known.contains(group))
            others << group;
    return known + others;
}
