#include "pricing/markup_profile.h"

#include "core/json.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace markup_profile_test {

namespace {

const QJsonObject dealers = decodeJson(R"({"id": "7", "name": "Дилеры", "scope": "shared", "markup_terms": {
    "default_markup_percent": 30.12345, "category_rules": {"standard_windows": {"note": "own", "rules": {
        "profiles": {"use_default": false, "markup_percent": 12.3456},
        "glass_units": {"use_default": false, "markup_percent": null, "effective_markup_percent": 15},
        "reinforcements": {"markup_percent": 21},
        "sills": {"use_default": false, "markup_percent": 8}}}}}})")
                                .toObject();

QJsonObject ruleIn(const QJsonObject& body, QStringView category, QStringView group)
{
    return objectOf(objectOf(objectOf(objectOf(body, u"category_rules"), category), u"rules"), group);
}

QJsonObject written(const QJsonObject& profile, const MarkupProfileForm& form)
{
    QJsonObject now = profile;
    now.insert("name"_L1, form.name);
    now.insert("markup_terms"_L1, form.requestBody(profile, MarkupProfileForm::of(profile)));
    return now;
}

} // namespace

TEST(MarkupProfile, WhatNobodyTouchedGoesBackExactly)
{
    const MarkupProfileForm form = MarkupProfileForm::of(dealers);
    const QJsonObject body = form.requestBody(dealers, form);
    EXPECT_EQ(body.value("name"_L1), u"Дилеры"_s);
    EXPECT_EQ(body.value("default_markup_percent"_L1), 30.12345);
    EXPECT_EQ(ruleIn(body, u"standard_windows", u"profiles").value("markup_percent"_L1), 12.3456);
    for (const QStringView group : {u"glass_units", u"reinforcements", u"sills"})
        EXPECT_EQ(ruleIn(body, u"standard_windows", group),
            ruleIn(objectOf(dealers, u"markup_terms"), u"standard_windows", group));
    EXPECT_EQ(ruleIn(body, u"nonstandard_windows", u"door_hardware"),
        decodeJson(R"({"group_key": "door_hardware", "use_default": true, "markup_percent": null,
            "effective_markup_percent": 30.12345, "source": "profile.default_markup_percent"})")
            .toObject());
}

TEST(MarkupProfile, GroupsStandInTheirOrderAndUnknownOnesAfterThem)
{
    const QStringList groups = priceGroupsOf(MarkupProfileForm::of(dealers), u"standard_windows"_s);
    EXPECT_EQ(groups.size(), 9);
    EXPECT_EQ(groups.first(), u"profiles"_s);
    EXPECT_EQ(groups.last(), u"sills"_s);
    EXPECT_EQ(priceGroupLabel(u"sills"_s), u"sills"_s);
}

TEST(MarkupProfile, AColleaguesChangesStayUnderTheMembersOwn)
{
    const MarkupProfileForm shown = MarkupProfileForm::of(dealers);
    const MarkupProfileForm::Key profiles(u"standard_windows"_s, u"profiles"_s),
        sills(u"standard_windows"_s, u"sills"_s);
    MarkupProfileForm his = shown, mine = shown;
    his.basePercent = 35;
    his.groups[profiles] = {.followsProfile = true};
    his.groups[sills].own = 9;
    mine.name = u"Партнёры"_s;
    mine.groups[profiles].own = 20;
    const QJsonObject now = written(dealers, his);

    EXPECT_EQ(mine.replacedIn(dealers, shown), QString());
    EXPECT_EQ(mine.replacedIn(now, shown), u"Стандартные окна, Профили: по профилю, у вас 20%"_s);
    const QJsonObject body = mine.requestBody(now, shown);
    EXPECT_EQ(body.value("name"_L1), u"Партнёры"_s);
    EXPECT_EQ(body.value("default_markup_percent"_L1), 35);
    EXPECT_EQ(ruleIn(body, u"standard_windows", u"profiles").value("effective_markup_percent"_L1), 20);
    EXPECT_EQ(ruleIn(body, u"standard_windows", u"sills").value("markup_percent"_L1), 9);
}

TEST(MarkupProfile, ANewOneTakesItsPlaceByScopeAndName)
{
    QList<QJsonObject> profiles{dealers, {{u"id"_s, 3}, {u"name"_s, u"Акция"_s}, {u"scope"_s, u"shared"_s}}};
    upsertMarkupProfile(profiles, {{u"id"_s, u"5"_s}, {u"name"_s, u"Я"_s}, {u"scope"_s, u"personal"_s}});
    upsertMarkupProfile(profiles, {{u"id"_s, u"3"_s}, {u"name"_s, u"Сезон"_s}, {u"scope"_s, u"shared"_s}});
    QStringList names;
    for (const QJsonObject& profile : profiles)
        names << textOf(profile, u"name");
    EXPECT_EQ(names, QStringList({u"Я"_s, u"Дилеры"_s, u"Сезон"_s}));
}

} // namespace markup_profile_test
