#include "catalogs/settings/link_assignments.h"
#include "catalogs/settings/settings_problem.h"
#include "catalogs/settings/settings_writes.h"

#include <gtest/gtest.h>

namespace profile_settings_test {

using namespace Qt::StringLiterals;
using enum ProfileSetting;

namespace {

QJsonObject elementEntry(const QString& id, const QString& role, bool isEnabled = true, QJsonObject element = {})
{
    element.insert(u"role"_s, role);
    element.insert(u"name"_s, u" Элемент "_s + id);
    return {{u"element_id"_s, id}, {u"element"_s, element}, {u"is_enabled"_s, isEnabled}, {u"is_default"_s, false},
        {u"price_per_meter"_s, 310}, {u"notes"_s, u"Со склада"_s}};
}

QJsonObject beadEntry(const QString& id, const QJsonArray& thicknesses)
{
    return elementEntry(id, u"glazing_bead"_s, !thicknesses.isEmpty(), {{u"glass_unit_thicknesses_mm"_s, thicknesses}});
}

// Of a component, unless the id of the target begins with "R".
QJsonObject linkEntry(const QString& id, const QString& sourceId, const QString& targetId, bool isEnabled = true,
    const QJsonValue& applicability = {})
{
    const auto element = [](const QString& ofId) {
        return QJsonObject{
            {u"name"_s, u"Элемент "_s + ofId}, {u"role"_s, ofId.startsWith(u'M') ? u"mullion"_s : u"frame"_s}};
    };
    const QJsonObject link{{u"source_element_id"_s, sourceId}, {u"target_element_id"_s, targetId},
        {u"source_element"_s, element(sourceId)}, {u"target_element"_s, element(targetId)},
        {u"link_type"_s, targetId.startsWith(u'R') ? u"reinforcement"_s : u"component"_s},
        {u"applicability"_s, applicability}, {u"quantity"_s, 2}, {u"unit"_s, u"шт"_s}};
    return {{u"profile_element_link_id"_s, id}, {u"link"_s, link}, {u"is_enabled"_s, isEnabled}};
}

// A system without any fault; its frame F1 and its component K1 are in use.
ProfileSettings sampleSettings()
{
    ProfileSettings settings;
    settings.entry = {{u"profile_system_id"_s, u"system-1"_s}, {u"notes"_s, u"Хлысты 6500 мм"_s}};
    settings.elements = readProductionElements(
        {elementEntry(u"F1"_s, u"frame"_s), elementEntry(u"F2"_s, u"frame"_s), elementEntry(u"M1"_s, u"mullion"_s),
            beadEntry(u"B24"_s, {24, u"32"_s, 24, 0}), beadEntry(u"B32"_s, {32}), beadEntry(u"B40"_s, {40}),
            beadEntry(u"B"_s, {}), elementEntry(u"R1"_s, u"reinforcement"_s), elementEntry(u"K1"_s, u"component"_s),
            elementEntry(u"K2"_s, u"component"_s, false), elementEntry(u"X"_s, u"Frame"_s), QJsonObject()});
    settings.links = readProductionLinks({linkEntry(u"F1-K1"_s, u"F1"_s, u"K1"_s),
        linkEntry(u"F1-K2"_s, u"F1"_s, u"K2"_s), linkEntry(u"M1-K1"_s, u"M1"_s, u"K1"_s),
        linkEntry(u"F1-R1"_s, u"F1"_s, u"R1"_s, false), linkEntry({}, u"F1"_s, u"K1"_s)});
    return settings;
}

QString defaultsOf(const ProfileSettings& settings)
{
    QStringList ids;
    for (const ProductionElement& element : settings.elements)
        if (asSet(settings, element).isDefault)
            ids.append(element.id);
    for (const ProductionLink& link : settings.links)
        if (asSet(settings, link).isDefault)
            ids.append(link.id);
    return ids.join(u' ');
}

QJsonArray rowsOf(const QString& nameOfKey, const QString& key, const QJsonValue& value)
{
    return {
        QJsonObject{{nameOfKey, key}, {u"value"_s, value}}, QJsonObject{{nameOfKey, key}, {u"value"_s, u"later"_s}}};
}

QJsonObject overrideRow(ProfileSetting setting, const QString& value)
{
    return {{u"setting_key"_s, keyOf(setting).word}, {u"value"_s, value}};
}

} // namespace

TEST(ProfileSettings, aValueIsTheSystemsElseTheProductionsElseTheUsualOne)
{
    const struct {
        ProfileSetting setting;
        QJsonValue ofSystem, ofProduction;
        QString text;
    } cases[]{
        {glazingGap, {}, u"7"_s, u"5"_s},
        {glazingGap, u" 8 "_s, {}, u"8"_s},
        {glazingGap, u"  "_s, {}, u"5"_s},
        {systemMinAngle, {}, {}, u"10"_s},
        {systemMinAngle, u""_s, u"12,5"_s, u"12,5"_s},
        {systemMinAngle, {}, u""_s, {}},
        {sashMinAngle, 20, u"25"_s, u"20"_s},
        {bendingRadius, {}, {}, {}},
        {bendingRadius, u"-3"_s, u"250"_s, {}},
        {bendingRadius, u"12,50"_s, {}, u"12.5"_s},
        {validationMode, u"warn "_s, {}, u"warn"_s},
        {validationMode, {}, u"Warn"_s, u"block"_s},
        {hardwareWarning, {}, u" OFF "_s, u"false"_s},
        {hardwareWarning, u"maybe"_s, {}, u"true"_s},
        {archReinforcement, u"true"_s, {}, u"false"_s}, // not without legs
        {horizontalMullions, u"silicone"_s, {}, u"with_plug"_s},
        {horizontalMullions, {}, u"silicone"_s, u"silicone"_s},
    };
    for (const auto& one : cases) {
        const QString key = keyOf(one.setting).word;
        ProfileSettings settings;
        settings.overrides = rowsOf(u"setting_key"_s, key, one.ofSystem);
        settings.production = {{one.setting == horizontalMullions ? u"profiles"_s : u"nonstandard"_s,
            rowsOf(u"key"_s, key, one.ofProduction)}};
        EXPECT_EQ(settingText(settings, one.setting), one.text) << qPrintable(key);
    }
}

TEST(ProfileSettings, lengthsAndAllowancesComeFromTheEntry)
{
    const struct {
        ProfileSetting setting;
        QJsonValue stored;
        QString text;
    } cases[]{{stockLength, 7000, u"7000"_s}, {stockLength, u"7000"_s, u"7000"_s}, {stockLength, 7000.5, u"6500"_s},
        {stockLength, -5, u"6500"_s}, {reinforcementStockLength, u"-"_s, u"6000"_s}, {weldAllowance, {}, {}},
        {weldAllowance, 0, u"0"_s}, {weldAllowance, u"2,50"_s, u"2.5"_s}, {mullionAllowance, 9.999, u"10"_s},
        {mullionAllowance, u"-"_s, {}}};
    for (const auto& one : cases) {
        ProfileSettings settings;
        settings.entry.insert(keyOf(one.setting).word, one.stored);
        EXPECT_EQ(settingText(settings, one.setting), one.text) << qPrintable(textOf(one.stored));
    }
}

TEST(ProfileSettings, onlyAnArchWithLegsIsReinforced)
{
    ProfileSettings settings = withSetting(sampleSettings(), archFabrication, u"continuous_with_legs"_s);
    settings = withSetting(settings, archReinforcement, true);
    EXPECT_TRUE(isSettingOn(settings, archReinforcement));
    settings = withSetting(settings, archFabrication, u"separate_segment"_s);
    settings = withSetting(settings, archFabrication, u"continuous_with_legs"_s);
    EXPECT_FALSE(isSettingOn(settings, archReinforcement));
}

TEST(ProfileSettings, oneElementOfARoleAndThicknessIsTheDefault)
{
    ProfileSettings settings = sampleSettings();
    for (const auto& id : {u"F1"_s, u"B40"_s, u"B32"_s, u"R1"_s, u"B"_s})
        settings = withElementDefault(settings, id, true);
    EXPECT_EQ(defaultsOf(settings), u"F1 B32 B40"_s);
    settings = withElementDefault(withElementDefault(settings, u"F2"_s, true), u"B24"_s, true);
    EXPECT_EQ(defaultsOf(settings), u"F2 B24 B40"_s);
    settings = withElementEnabled(withElementEnabled(settings, u"F2"_s, false), u"F2"_s, true);
    EXPECT_EQ(defaultsOf(settings), u"B24 B40"_s);
    EXPECT_FALSE(isElementEnabled(withElementEnabled(settings, u"B"_s, true), u"B"_s)) << "no thickness";
    settings = withElementDefault(withElementEnabled(settings, u"F2"_s, false), u"F2"_s, true);
    EXPECT_TRUE(isElementEnabled(settings, u"F2"_s));
    EXPECT_EQ(elementsOfRole(settings, std::nullopt).size(), 1); // X: "Frame" is no role
}

TEST(ProfileSettings, linksCompeteForTheSamePlace)
{
    const auto orientation = [](const QJsonValue& value) { return QJsonObject{{u"mullion_orientation"_s, value}}; };
    const auto slot = [](const QString& name, const QString& more) {
        return QJsonObject{{u"component_selection_slot"_s, name}, {u"more"_s, more}};
    };
    const struct {
        QJsonValue one, other;
        bool doCompete;
    } cases[]{
        {{}, QJsonObject(), true},
        {orientation(QJsonArray{u"horizontal"_s, u"vertical"_s}),
            orientation(QJsonArray{u"vertical"_s, u" Horizontal"_s}), true},
        {orientation(QJsonArray{u"horizontal"_s, u"vertical"_s}), orientation(u"vertical"_s), false},
        {orientation(QJsonArray{u"vertical"_s, u"vertical"_s}), orientation(QJsonArray{u"vertical"_s}), false},
        {orientation(QJsonArray{u"vertical"_s}), orientation(u" Vertical"_s), true},
        {orientation(1), orientation(u"1"_s), false},
        {slot(u"Frame "_s, u"a"_s), slot(u"frame"_s, u"b"_s), true},
        {slot(u"frame"_s, u"a"_s), slot(u"sash"_s, u"a"_s), false},
    };
    for (const auto& one : cases) {
        ProfileSettings settings = sampleSettings();
        settings.links = readProductionLinks({linkEntry(u"1"_s, u"F1"_s, u"K1"_s, true, one.one),
            linkEntry(u"2"_s, u"F1"_s, u"K2"_s, false, one.other), linkEntry(u"3"_s, u"F2"_s, u"K1"_s, true, one.one)});
        settings = withLinkDefault(withLinkDefault(settings, u"3"_s, true), u"1"_s, true);
        settings = withLinkDefault(settings, u"2"_s, true);
        EXPECT_EQ(defaultsOf(settings), one.doCompete ? u"2 3"_s : u"1 2 3"_s) << encodeJson(one.one).constData();
        EXPECT_TRUE(asSet(settings, settings.links[1]).isEnabled);
        EXPECT_TRUE(asSet(settings, settings.links[0]).isEnabled) << "the switch of the other one stays";
        EXPECT_EQ(defaultsOf(withLinkEnabled(settings, u"2"_s, false)).contains(u'2'), false);
    }
}

TEST(ProfileSettings, linksAreGroupedByTheProfileTheyBelongTo)
{
    ProfileSettings settings = sampleSettings();
    LinkAssignments components =
        linkAssignments(settings, ProfileElementLinkType::component, ProfileSystemElementRole::mullion);
    ASSERT_EQ(components.groups.size(), 1);
    EXPECT_EQ(components.groups[0].key, u"component:F1"_s);
    EXPECT_EQ(components.groups[0].links.size(), 1);
    EXPECT_EQ(components.hiddenCount, 1);
    EXPECT_EQ(componentsOfMullion(settings, u"M1"_s).size(), 1);

    const auto notice = [&] { return inactiveLinkNotice(settings, settings.links[1]).section(u'.', 0, 0); };
    EXPECT_EQ(notice(), u"Назначаемый артикул выключен"_s);
    settings = withElementEnabled(settings, u"K2"_s, true);
    EXPECT_EQ(notice(), QString());
    settings = withElementEnabled(settings, u"F1"_s, false);
    EXPECT_EQ(notice(), u"Профиль-источник выключен"_s);
    settings.elements.removeIf([](const ProductionElement& element) { return element.id == u"K2"_s; });
    EXPECT_EQ(notice(), u"Назначаемый артикул отсутствует среди активных элементов каталога"_s);
}

TEST(ProfileSettings, tellWhereALinkApplies)
{
    const QJsonObject applicability{{u"component_selection_slot"_s, u"frame"_s},
        {u"mullion_horizontal_mounting"_s, u"silicone"_s},
        {u"mullion_orientation"_s, QJsonArray{u" Vertical"_s, u""_s, u"angled"_s}}, {u"wall_kind"_s, u"Brick"_s},
        {u"nothing"_s, QJsonValue()}};
    const QList<ProductionLink> links =
        readProductionLinks({linkEntry(u"1"_s, u"M1"_s, u"K1"_s, true, applicability), linkEntry(u"2"_s, {}, {})});
    EXPECT_EQ(linkApplicabilitySummary(links[0]),
        u"Импост: вертикальный, наклонный · Монтаж: на силикон · wall kind: brick"_s);
    EXPECT_EQ(linkApplicabilitySummary(links[1]), QString());
    EXPECT_EQ(assignmentGroupKey(links[1].type, links[1].source.id), QString());
}

TEST(ProfileSettings, whatIsWrongIsToldWithItsPlace)
{
    using Section = ProfileProductionSection;
    const struct {
        ProfileSetting setting;
        QString typed, message;
        Section section = Section::nonstandard;
    } cases[]{
        {glazingGap, u"5,5"_s, u"Укажите зазор на стеклопакет целым числом."_s, Section::general},
        {glazingGap, u"-1"_s, u"Зазор на стеклопакет не может быть отрицательным."_s, Section::general},
        {glazingGap, u"21"_s, u"Зазор на стеклопакет слишком большой."_s, Section::general},
        {stockLength, u""_s, u"Укажите длину хлыста целым числом."_s, Section::general},
        {stockLength, u"999"_s, u"Длина хлыста слишком маленькая."_s, Section::general},
        {reinforcementStockLength, u"20001"_s, u"Длина армирования слишком большая."_s, Section::reinforcement},
        {weldAllowance, u"2,345"_s, u"Припуск на сварочный шов: укажите число с точностью до 0,01 мм."_s,
            Section::frames},
        {weldAllowance, u"20,01"_s, u"Припуск на сварочный шов должен быть от 0 до 20 мм."_s, Section::frames},
        {mullionAllowance, u"-1"_s, u"Припуск на обработку импоста: укажите число с точностью до 0,01 мм."_s,
            Section::mullions},
        {sashMinAngle, u" "_s, u"Заполните минимальные углы числом в градусах."_s},
        {systemMinAngle, u"9,9"_s, u"Системный минимум не может быть меньше 10°."_s},
        {mullionMinAngle, u"9"_s, u"Угол импоста не может быть острее системного минимума."_s},
        {sashMinAngle, u"9"_s, u"Угол створки не может быть острее системного минимума."_s},
        {bendingRadius, u"12,345"_s, u"Минимальный радиус гибки укажите числом с точностью до 0,01 мм."_s},
    };
    EXPECT_FALSE(problemOf(sampleSettings()));
    for (const auto& one : cases) {
        const auto problem = problemOf(withSetting(sampleSettings(), one.setting, one.typed));
        ASSERT_TRUE(problem) << qPrintable(one.message);
        EXPECT_EQ(problem->message, one.message);
        EXPECT_EQ(problem->section, one.section) << qPrintable(one.message);
        EXPECT_EQ(problem->setting, one.setting) << qPrintable(one.message);
    }
    for (const auto& [setting, typed] : {std::pair(glazingGap, u" 20 "_s), {weldAllowance, u" "_s},
             {weldAllowance, u"20,00"_s}, {stockLength, u"20000"_s}, {bendingRadius, u""_s}, {bendingRadius, u"0"_s}})
        EXPECT_FALSE(problemOf(withSetting(sampleSettings(), setting, typed))) << qPrintable(typed);
}

TEST(ProfileSettings, aComponentThatTakesEffectHasAQuantityAndAUnit)
{
    const QString of = u" для комплектующего «Элемент K1»."_s;
    const QString wrongUnit = u"Для комплектующего «Элемент K1» выберите единицу: шт, пара, м или компл."_s;
    const struct {
        QString quantity, unit, message;
    } cases[]{
        {{}, {}, {}},
        {u"2,5"_s, u" м "_s, {}},
        {u"0001234567,1230"_s, {}, {}},
        {u"1.2.3"_s, {}, u"Введите количество числом"_s + of},
        {u"12345678"_s, {}, u"Укажите не более 7 знаков до запятой"_s + of},
        {u"1,2345"_s, {}, u"Укажите не более 3 знаков после запятой"_s + of},
        {u"0,000"_s, {}, u"Количество для связи «Элемент K1» должно быть больше нуля."_s},
        {{}, u"кг"_s, wrongUnit},
    };
    for (const auto& one : cases) {
        ProfileSettings settings = withLinkQuantity(sampleSettings(), u"F1-K1"_s, one.quantity);
        const auto problem = problemOf(withLinkUnit(settings, u"F1-K1"_s, one.unit));
        EXPECT_EQ(problem ? problem->message : QString(), one.message);
        EXPECT_EQ(problem ? problem->linkGroup : u"component:F1"_s, u"component:F1"_s);
    }
    ProfileSettings settings = sampleSettings();
    for (ProductionLink& link : settings.links)
        link.catalogQuantity.clear();
    EXPECT_EQ(problemOf(settings)->message, u"Укажите количество"_s + of);
    EXPECT_EQ(problemOf(settings)->view, ProfileProductionCategoryView::assignments);
    settings = withLinkQuantity(settings, u"F1-K1"_s, u"1"_s);
    EXPECT_EQ(problemOf(settings)->section, ProfileProductionSection::mullions);
    EXPECT_EQ(problemOf(settings)->linkId, u"M1-K1"_s);
    settings = withElementEnabled(settings, u"K1"_s, false);
    EXPECT_FALSE(problemOf(settings)) << "none takes effect any more; steels need no quantity";
}

TEST(ProfileSettings, strikePlatesAreChosenWhereSeveralFit)
{
    const auto setting = [](const QString& key, const QStringList& codes, const QJsonValue& selected) {
        QJsonArray choices;
        for (const QString& code : codes)
            choices.append(QJsonObject{{u"code"_s, code}, {u"label"_s, code}});
        return QJsonObject{
            {u"key"_s, key}, {u"label"_s, key}, {u"choices"_s, choices}, {u"selected_choice_code"_s, selected}};
    };
    const auto system = [](const QString& status, const QJsonValue& settings) {
        return QJsonObject{{u"hardware_system_id"_s, u"h"_s}, {u"brand"_s, u"Accado"_s}, {u"series"_s, u" ACCADO "_s},
            {u"status"_s, status}, {u"settings"_s, settings}};
    };
    const QJsonArray plates{setting(u"none"_s, {}, {}), setting(u"one"_s, {u"a"_s}, u"a"_s),
        setting(u"unconfirmed"_s, {u"a"_s}, {}), setting(u"several"_s, {u"a"_s, u"b"_s}, u"a"_s)};
    ProfileSettings settings = sampleSettings();
    settings.strikePlates.value = readProfileStrikePlateSettings(
        {{u"hardware_systems"_s, QJsonArray{system(u"configurable"_s, plates), system(u"Configurable"_s, {})}}});
    const auto& systems = settings.strikePlates.value.hardwareSystems;
    EXPECT_FALSE(strikeHardwareNeedsData(systems[0]));
    EXPECT_TRUE(strikeHardwareNeedsData(systems[1]));
    EXPECT_EQ(pendingStrikeChoices(settings, systems[0]), 1);
    EXPECT_EQ(problemOf(settings)->message, u"Выберите вариант «unconfirmed» для Accado."_s);
    EXPECT_EQ(problemOf(settings)->strikeSelection, u"h::unconfirmed"_s);
    settings = withStrikeChoice(settings, u"h::unconfirmed"_s, u"a"_s);
    EXPECT_FALSE(problemOf(settings));
    const QJsonArray selections = writesOf(settings).strikePlateSelections;
    EXPECT_EQ(selections,
        (QJsonArray{QJsonObject{
            {u"hardware_system_id"_s, u"h"_s}, {u"setting_key"_s, u"unconfirmed"_s}, {u"choice_code"_s, u"a"_s}}}));
    for (const QJsonValue& list : {QJsonValue(5), QJsonValue(QJsonArray{5})})
        EXPECT_THROW(
            readProfileStrikePlateSettings({{u"hardware_systems"_s, QJsonArray{system({}, list)}}}), FormatError);
}

TEST(ProfileSettings, onlyWhatChangedIsWritten)
{
    ProfileSettings settings = sampleSettings();
    EXPECT_EQ(writesOf(settings).system[u"stock_length_mm"_s], 6500) << "nobody has stored what is shown";
    settings.entry.insert(u"stock_length_mm"_s, 6500);
    settings.entry.insert(u"reinforcement_stock_length_mm"_s, 6000);
    settings.entry.insert(u"weld_allowance_per_end_mm"_s, 2.345);
    settings.entry.insert(
        u"profile_system"_s, QJsonObject{{u"brand"_s, u"VEKA "_s}, {u"series"_s, u"74 Softline MD"_s}});
    settings.overrides = {overrideRow(glazingGap, u"3"_s), overrideRow(sashMinAngle, u" "_s)};
    ProfileSettingsWrites writes = writesOf(settings);
    EXPECT_TRUE(writes.system.isEmpty() && writes.overrides.isEmpty() && writes.production.isEmpty());
    EXPECT_TRUE(writes.strikePlateSelections.isEmpty() && writes.elements.isEmpty() && writes.links.isEmpty());
    EXPECT_FALSE(hasUnsavedChanges(settings));

    writes = writesOf(withSetting(settings, reinforcementStockLength, u"7000"_s));
    EXPECT_EQ(writes.system,
        (QJsonObject{{u"stock_length_mm"_s, 6500}, {u"reinforcement_stock_length_mm"_s, 7000},
            {u"weld_allowance_per_end_mm"_s, 2.345}, {u"mullion_machining_allowance_per_end_mm"_s, QJsonValue()},
            {u"notes"_s, u"Хлысты 6500 мм"_s}}));
    EXPECT_TRUE(writes.overrides.isEmpty());

    for (const auto& [setting, typed] : {std::pair(weldAllowance, u""_s), {mullionAllowance, u"2,50"_s},
             {bendingRadius, u"12,50"_s}, {systemMinAngle, u" 12,50 "_s}})
        settings = withSetting(settings, setting, typed);
    settings = withElementEnabled(settings, u"F2"_s, false);
    writes = writesOf(settings);
    EXPECT_TRUE(hasUnsavedChanges(settings));
    EXPECT_EQ(writes.system[u"weld_allowance_per_end_mm"_s], QJsonValue());
    EXPECT_EQ(writes.system[u"mullion_machining_allowance_per_end_mm"_s], 2.5);
    EXPECT_EQ(writes.overrides,
        (QJsonArray{overrideRow(glazingGap, u"3"_s), overrideRow(systemMinAngle, u"12.50"_s),
            overrideRow(bendingRadius, u"12.5"_s)}))
        << "what is inherited stays so";
    const QJsonObject element{{u"is_enabled"_s, false}, {u"is_default"_s, false}, {u"price_per_meter"_s, 310},
        {u"price_per_meter_colored"_s, QJsonValue()}, {u"notes"_s, u"Со склада"_s}};
    EXPECT_EQ(writes.elements, ProfileSettingsWrites::Changed({{u"F2"_s, element}}));
    settings = withElementEnabled(settings, u"F2"_s, true);
    EXPECT_TRUE(writesOf(settings).elements.isEmpty());
    settings.mayBeStored = true;
    EXPECT_EQ(writesOf(settings).elements.size(), 1);
}

TEST(ProfileSettings, whatEqualsTheCatalogFollowsTheCatalog)
{
    const struct {
        QString quantity, unit, notes;
        QJsonValue sentQuantity, sentUnit, sentNotes;
    } cases[]{
        {u"2,0"_s, u" шт "_s, u"Герметик"_s, {}, {}, u"Герметик"_s},
        {u"3"_s, u"м"_s, u"  "_s, 3, u"м"_s, {}},
    };
    for (const auto& one : cases) {
        ProfileSettings settings = withLinkQuantity(sampleSettings(), u"F1-K1"_s, one.quantity);
        settings = withLinkNotes(withLinkUnit(settings, u"F1-K1"_s, one.unit), u"F1-K1"_s, one.notes);
        const auto sent = [&](bool isEnabled, const QJsonValue& quantity, const QJsonValue& unit) {
            return ProfileSettingsWrites::Changed({{u"F1-K1"_s,
                {{u"is_enabled"_s, isEnabled}, {u"is_default"_s, false}, {u"quantity"_s, quantity}, {u"unit"_s, unit},
                    {u"notes"_s, one.sentNotes}}}});
        };
        EXPECT_EQ(writesOf(settings).links, sent(true, one.sentQuantity, one.sentUnit));
        EXPECT_EQ(writesOf(withLinkEnabled(settings, u"F1-K1"_s, false)).links, sent(false, {}, {}));
        EXPECT_TRUE(writesOf(withElementEnabled(settings, u"K1"_s, false)).links.isEmpty()) << "it takes no effect";
    }
}

} // namespace profile_settings_test
