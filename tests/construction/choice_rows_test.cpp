#include "construction/profiles/choice_rows.h"

#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/element_lists.h"
#include "construction/settled_construction.h"
#include "samples/sample_parts.h"
#include "tests/construction/small_production.h"

#include <gtest/gtest.h>

namespace choice_rows_test {

using namespace Qt::StringLiterals;

namespace {

QStringList linesOf(const PositionDraft& draft, const ProductionData& production)
{
    QStringList lines;
    for (const ProfileChoiceRow& row : buildProfileChoiceRows(draft, production))
        lines.append(
            row.title + u": "_s + (row.element ? row.element->id : row.value) + (row.isTappable ? u"*"_s : u""_s));
    return lines;
}

QStringList linesOf(const Construction& construction, const ProductionData& production)
{
    return linesOf(singlePositionDraft(construction), production);
}

Construction settledWindow(const SectionNode& root, const ProductionData& production)
{
    return settledConstruction({.glassSnapshot = doubleGlazing(), .rootSection = root}, {.production = production});
}

} // namespace

TEST(ProfileElements, areListedByTheirArticles)
{
    QList<ProfileCatalogElement> elements;
    for (const QString& article : {u""_s, u"1.10"_s, u"2.1"_s, u" 1.9"_s, u"2"_s, u"A.1"_s})
        elements.append({.name = u"x"_s, .article = article});
    sortElementsByCode(elements);
    QStringList articles;
    for (const ProfileCatalogElement& element : elements)
        articles.append(element.article.trimmed());
    EXPECT_EQ(articles, (QStringList{u"A.1"_s, u"1.9"_s, u"1.10"_s, u"2"_s, u"2.1"_s, u""_s}));
}

TEST(ProfileChoiceRows, showWhatTheConstructionIsMadeOf)
{
    const ProductionData production = productionWith();
    const SectionNode root = columns({0.5}, {sash(u"A"_s, OpeningType::turn), fixedPane(u"B"_s)});
    Construction window = settledWindow(root, production);
    EXPECT_EQ(linesOf(window, production),
        (QStringList{u"Рама: f-light*"_s, u"Импост: m*"_s, u"Створка: s*"_s, u"Штапик 32 мм: b32*"_s}));

    window.fillingOverrides.insert(u"section:B"_s, {.id = u"g24"_s, .thicknessMm = 24});
    window = settledConstruction(window, {.production = production});
    window.profileSnapshot->glazingBeadElementsByThickness[24] = snapshotOf(*production.element(u"b32"_s));
    EXPECT_EQ(linesOf(window, production).last(), u"Штапик 24 мм: b32*"_s) << "One bead that holds both has one row";

    window.glassApplicability = ConfigApplicability::notApplicable;
    EXPECT_EQ(linesOf(window, production).last(), u"Штапик: Без штапика*"_s);
    EXPECT_EQ(linesOf(settledWindow(shtulpPair(u"A"_s, u"left"_s), production), production).mid(0, 3),
        (QStringList{u"Рама: f-light*"_s, u"Створка: s*"_s, u"Штульп: t*"_s}));
}

TEST(ProfileChoiceRows, sayWhyAProfileIsMissing)
{
    ProductionData production = productionWith();
    Construction window = settledWindow(shtulpPair(u"A"_s, u"left"_s), production);
    window.profileSnapshot->frameElement = {.id = u"gone"_s, .article = u"F-OLD"_s};
    EXPECT_EQ(linesOf(window, production).first(), u"Рама: F-OLD*"_s);
    const auto areOffered = [&] {
        QList<bool> all;
        for (const ProfileChoiceRow& row : buildProfileChoiceRows(singlePositionDraft(window), production))
            all.append(row.isOffered);
        return all;
    };
    EXPECT_EQ(areOffered(), (QList{false, true, true, true}));
    for (ProfileCatalogElement& element : *production.elements.get())
        element.isEnabledForProduction = element.id != "s"_L1;
    EXPECT_EQ(areOffered(), (QList{false, false, true, true})) << "listed, but switched off";
    window.profileSnapshot->stulpElement.reset();
    window.profileSnapshot->stulpArticle.clear();
    EXPECT_EQ(linesOf(window, production)[2], u"Штульп: Выберите профиль"_s);
    production.elements.get()->removeIf([](const ProfileCatalogElement& it) { return it.id == "t"_L1; });
    EXPECT_EQ(linesOf(window, production)[2], u"Штульп: Не найден"_s);
    production.elements.expect();
    EXPECT_EQ(linesOf(window, production)[2], u"Штульп: Загружаем..."_s);
    production.elements.fail(u"Нет связи"_s);
    EXPECT_EQ(linesOf(window, production)[2], u"Штульп: Недоступно"_s);
    EXPECT_EQ(linesOf(window, production).first(), u"Рама: F-OLD"_s);
}

TEST(ProfileChoiceRows, nameEachConnectorOnce)
{
    ProductionData production = productionWith();
    production.elements.get()->append(catalogElement(u"c"_s, ProfileSystemElementRole::additional, 20));
    PositionDraft draft = singlePositionDraft(settledWindow(fixedPane(u"A"_s), production));
    draft.isAssembly = true;
    draft.connections = {{.profileSystemElementId = u"c"_s}, {.profileSystemElementId = u"c"_s},
        {.connectorName = u"Труба"_s}, {.profileSystemElementId = u"gone"_s}, {}};
    EXPECT_EQ(linesOf(draft, production).mid(1, 3),
        (QStringList{u"Соединитель: c"_s, u"Соединитель: Труба"_s, u"Соединитель: Соединитель выбран"_s}));
    EXPECT_EQ(linesOf(draft, production).size(), 5);
}

} // namespace choice_rows_test
