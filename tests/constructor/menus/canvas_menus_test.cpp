#include "constructor/menus/canvas_menus.h"

#include "constructor/menus/extender_dialogs.h"
#include "demo/catalogs/catalogs.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace canvas_menus_test {

using namespace Qt::StringLiterals;

namespace {

// An editor around the menus: it keeps what they select, and notes what else they ask for.
struct Editor {
    DemoService service;
    SignedInClient api{service};
    EditedPosition position{api};
    AnsweredDialogs notices;
    QSet<DivisionKey> selection;
    QStringList asked;
    QWidget* canvas = new QWidget;
    TestWindow window{canvas};

    explicit Editor(const Construction& construction)
    {
        position.open(singlePositionDraft(construction));
        window.show();
    }

    CanvasMenuContext context()
    {
        return {.position = position,
            .notices = notices,
            .selection = selection,
            .select = [this](const QSet<DivisionKey>& divisions) { selection = divisions; },
            .startMullionAlignPick = [this](const DivisionKey&) { asked << u"align"_s; },
            .openAreaFillingDialog = [this](const AreaTarget& area) { asked << area.leafId; },
            .startAssembly = [this](AdditionalProfileSide side) { asked << sideName(side); }};
    }
    const Construction& construction() { return position.store().construction(); }
    QString lastStep() { return position.store().undoLabel(); }
};

using DivisionMenu = Task<> (*)(QWidget&, CanvasMenuContext, CanvasHit, QPoint);

void choose(Editor& editor, DivisionMenu menu, const CanvasHit& hit, const QString& entry)
{
    const Task<> task = menu(*editor.canvas, editor.context(), hit, {300, 100});
    click(editor.window, entry);
    finished(task);
}

ProfileElements samplesElements()
{
    ProfileElements elements;
    const DemoCatalogs catalogs;
    for (const QJsonObject& element : catalogs.elements)
        if (textOf(element, u"system_id") == "system-70"_L1)
            elements.append(parseProfileCatalogElement(element));
    return elements;
}

} // namespace

TEST(CanvasMenus, anAreaIsDividedAndOpened)
{
    Editor editor(sampleConstruction(u"fixed"));
    const CanvasHit pane{.kind = CanvasHitKind::glassCell, .area = {.leafId = u"A"_s, .cellPath = u"0"_s}};
    choose(editor, openAreaMenu, pane, u"|  Вертикально"_s);
    EXPECT_EQ(editor.construction().rootSection.splitRatios, QList<double>{0.5});
    EXPECT_EQ(editor.lastStep(), u"Добавление импоста"_s);

    CanvasHit right = pane;
    right.area.leafId = editor.construction().rootSection.children[1].paneId;
    ASSERT_TRUE(waitFor([&] { return editor.position.facts().construction() == editor.construction(); }));
    choose(editor, openAreaMenu, right, u"Поворотно-откидное"_s);
    EXPECT_EQ(editor.construction().rootSection.children[1].openingType, OpeningType::turnTilt);
    choose(editor, openAreaMenu, right, u"Выбор заполнения"_s);
    EXPECT_EQ(editor.asked, QStringList{right.area.leafId});
}

TEST(CanvasMenus, aMullionMenuActsOnTheSelection)
{
    Editor editor(sampleConstruction(u"three-parts"));
    const QString root = editor.construction().rootSection.paneId;
    const DivisionKey first{.nodeId = root}, second{.nodeId = root, .index = 1};
    editor.selection = {second};
    const Task<> menu = openSectionMullionMenu(
        *editor.canvas, editor.context(), {.kind = CanvasHitKind::division, .division = first}, {300, 100});
    EXPECT_TRUE(shows(editor.window, u"Равное по стёклам"_s));
    EXPECT_EQ(editor.selection, QSet{first}) << "what was pressed, not what was selected before";
    press(editor.window, Qt::Key_Escape);
    finished(menu);
    EXPECT_TRUE(editor.selection.isEmpty());
    EXPECT_FALSE(editor.position.store().canUndo());

    editor.selection = {first, second};
    choose(editor, openSectionMullionMenu, {.division = first}, u"Равное по оси"_s);
    EXPECT_NEAR(editor.construction().rootSection.splitRatios[1], 2 / 3.0, 1e-9);

    const Task<> correction = openSectionMullionMenu(*editor.canvas, editor.context(), {.division = first}, {300, 100});
    click(editor.window, u"Корректировка длины реза"_s);
    type(editor.window, u"Поправка к расчётной длине, мм"_s, u"51"_s);
    click(editor.window, u"Применить"_s);
    EXPECT_TRUE(shows(editor.window, u"Введите целое число от −50 до +50 мм."_s));
    type(editor.window, u"Поправка к расчётной длине, мм"_s, u"-12"_s);
    click(editor.window, u"Применить"_s);
    finished(correction);
    EXPECT_EQ(editor.construction().rootSection.mullionCutLengthAdjustmentsMm, (QList<int>{-12, 0}));
}

TEST(CanvasMenus, impostsOfASashAreSelectedAndDeletedTogether)
{
    Editor editor(sampleConstruction(u"three-parts"));
    const DivisionKey mullion{.nodeId = editor.construction().rootSection.paneId};
    const CanvasHit glass{.kind = CanvasHitKind::glassCell, .area = {.leafId = u"A"_s, .cellPath = u"0"_s}};
    choose(editor, openAreaMenu, glass, u"─  Горизонтальный"_s);
    const QString node = findNode(editor.construction().rootSection, u"A")->innerLayout->paneId;
    const DivisionKey impost{.kind = DivisionKind::impost, .leafId = u"A"_s, .nodeId = node};
    editor.selection = {mullion};
    choose(editor, openSashMullionMenu, {.division = impost}, u"Поставить по середине"_s);
    EXPECT_EQ(editor.selection, QSet{impost}) << "never together with a mullion";
    EXPECT_EQ(editor.lastStep(), u"Импост в створке"_s) << "it stood there already";
    choose(editor, openSashMullionMenu, {.division = impost}, u"Удалить"_s);
    EXPECT_FALSE(findNode(editor.construction().rootSection, u"A")->innerLayout);
    EXPECT_EQ(editor.lastStep(), u"Удаление импоста из створки"_s);
}

TEST(CanvasMenus, anExtenderIsPutTogetherFromTheCatalog)
{
    Editor editor(sampleConstruction(u"fixed"));
    const auto pick =
        showExtenderPicker(*editor.canvas, samplesElements(), editor.construction(), AdditionalProfileSide::left);
    ASSERT_TRUE(shows(editor.window, u"Добавить"_s));
    EXPECT_FALSE(findShown(editor.window, u"Добавить"_s)->isEnabled());
    const ProfileElements expanders = offeredExpanderElements(samplesElements());
    ASSERT_FALSE(expanders.isEmpty());
    click(editor.window, expanders.first().article + u" • "_s + expanders.first().name);
    click(editor.window, u"Добавить"_s);
    const auto item = finished(pick);
    ASSERT_TRUE(item);
    EXPECT_EQ(item->elementId, expanders.first().id);
    EXPECT_EQ(item->side, AdditionalProfileSide::left);
}

TEST(CanvasMenus, aStackIsReorderedAndItsCornersJoined)
{
    using enum AdditionalProfileSide;
    Construction window = sampleConstruction(u"fixed");
    AdditionalProfileItem wide = extender(left, 1, 60);
    wide.elementId = u"wide"_s;
    window = withExtenders(window, left, {extender(left, 0, 40), wide});
    window = withExtenders(window, top, {extender(top, 0, 40)});
    Editor editor(window);
    const Task<> stack = showSideFrameMenu(*editor.canvas, editor.context(), left, {300, 100});
    click(editor.window, u"Управлять стеком"_s);
    click(editor.window, u"Действия с профилем"_s);
    click(editor.window, u"Дальше от рамы"_s);
    click(editor.window, u"Готово"_s);
    finished(stack);
    EXPECT_EQ(additionalProfilesOnSide(editor.construction().additionalProfiles, left).first().elementId, u"wide"_s);
    EXPECT_EQ(editor.lastStep(), u"изменён стек расширителей слева"_s);

    const Task<> corner = changeCornerJoint(*editor.canvas, editor.context(), AdditionalProfileCorner::topLeft);
    click(editor.window, u"Продлить вертикальный профиль"_s);
    click(editor.window, u"Применить"_s);
    finished(corner);
    EXPECT_EQ(editor.construction().additionalProfiles.cornerJoints.topLeft,
        AdditionalProfileCornerJointPolicy::verticalExtends);
    EXPECT_EQ(editor.lastStep(), u"изменён стык: Верхний левый угол"_s);
}

} // namespace canvas_menus_test
