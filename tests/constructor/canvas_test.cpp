#include "catalog_data/constructor_requests.h"
#include "construction/edits/divisions.h"
#include "constructor/canvas/canvas_targets.h"
#include "constructor/canvas/constructor_canvas.h"
#include "constructor/constructor_editor.h"
#include "demo/catalogs/catalogs.h"
#include "samples/sample_assemblies.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"
#include "ui/layouts.h"

#include <gtest/gtest.h>
#include <QContextMenuEvent>
#include <QPushButton>
#include <QTest>

#include <numbers>

namespace canvas_test {

using namespace Qt::StringLiterals;

namespace {

// The editor in a window, under a real pointer.
class Drawing {
public:
    explicit Drawing(const PositionDraft& draft, QSize size = {1280, 800})
    {
        position.open(draft);
        editor = new ConstructorEditor(position);
        window = std::make_unique<TestWindow>(editor, size);
        settle();
    }
    explicit Drawing(const Construction& construction) : Drawing(singlePositionDraft(construction)) { }

    ConstructorCanvas& canvas() const { return *editor->canvas(); }
    const Construction& construction() const { return position.store().construction(); }

    static void settle() // each of the states tells the next one from the event loop
    {
        for (int round = 0; round < 8; ++round)
            QCoreApplication::processEvents();
    }

    void moveTo(QPointF place, Qt::MouseButtons buttons = Qt::NoButton, Qt::KeyboardModifiers keys = {}) const
    {
        QMouseEvent event(QEvent::MouseMove, place, canvas().mapToGlobal(place), Qt::NoButton, buttons, keys);
        QApplication::sendEvent(&canvas(), &event);
        settle();
    }
    void press(QPointF place, Qt::KeyboardModifiers keys = {}) const
    {
        QTest::mousePress(&canvas(), Qt::LeftButton, keys, place.toPoint());
        settle();
    }
    void release(QPointF place) const
    {
        QTest::mouseRelease(&canvas(), Qt::LeftButton, {}, place.toPoint());
        settle();
    }
    void click(QPointF place, Qt::KeyboardModifiers keys = {}) const
    {
        moveTo(place, Qt::NoButton, keys);
        press(place, keys);
        release(place);
    }

    QList<CanvasHit> stops(CanvasHitKind kind) const
    {
        QList<CanvasHit> found = keyboardStops(canvas().view());
        found.removeIf([&](const CanvasHit& stop) { return stop.kind != kind; });
        return found;
    }
    DivisionKey lineKey(qsizetype index) const { return stops(CanvasHitKind::division)[index].division; }
    QPointF line(qsizetype index = 0) const { return stops(CanvasHitKind::division)[index].rect.center(); }
    QPointF size(DimensionKind kind, int index = 0) const
    {
        for (const CanvasHit& stop : stops(CanvasHitKind::dimension))
            if (stop.dimension.kind == kind && index-- == 0)
                return stop.rect.center();
        ADD_FAILURE() << "There is no such size";
        return {};
    }
    // Chooses from the menu of what lies at the place.
    void choose(QPointF place, const QString& entry) const
    {
        QContextMenuEvent event(QContextMenuEvent::Mouse, place.toPoint(), canvas().mapToGlobal(place.toPoint()));
        QApplication::sendEvent(&canvas(), &event);
        ::click(*window, entry);
        EXPECT_TRUE(waitFor([&] { return !canvas().state().asked(); }));
        settle();
    }
    QPointF pane(const QString& number) const
    {
        for (const LeafArea& leaf : canvas().view().layout.panes.leaves)
            if (leaf.number == number)
                return leaf.rect.center() + canvas().view().layout.origin;
        ADD_FAILURE() << "There is no pane " << number.toStdString();
        return {};
    }
    void typeSize(DimensionKind kind, int index, const QString& text) const
    {
        click(size(kind, index));
        typeKeys(*window, text);
        ::press(*window, Qt::Key_Return);
        settle();
    }

    ApiClient api{u"http://127.0.0.1:1"_s};
    EditedPosition position{api};
    ConstructorEditor* editor;
    std::unique_ptr<TestWindow> window;
};

Construction threeParts()
{
    return window(1800, 1400, columns({0.3, 0.6}, {fixedPane(u"A"_s), fixedPane(u"B"_s), fixedPane(u"C"_s)}));
}

double cutMm(const Construction& construction, int index = 0)
{
    return placeOf(construction, {.nodeId = construction.rootSection.paneId, .index = index})->positionMm();
}

} // namespace

TEST(ConstructorCanvas, aRightClickBesideAMenuOpensTheNextOne)
{
    const Drawing drawing(threeParts());
    const auto rightClick = [&](QPointF place) {
        clickAt(*drawing.window, drawing.canvas().mapTo(drawing.window.get(), place.toPoint()), Qt::RightButton);
    };
    rightClick(drawing.pane(u"3"_s));
    EXPECT_TRUE(shows(*drawing.window, u"Разделить секцию"_s));
    rightClick(drawing.line());
    EXPECT_TRUE(shows(*drawing.window, u"Удалить деление"_s));
    EXPECT_TRUE(hides(*drawing.window, u"Разделить секцию"_s));
    rightClick(drawing.line(1) - QPointF(0, 120)); // beside the menu of the first one
    EXPECT_TRUE(waitFor([&] { return drawing.canvas().state().selection() == QSet{drawing.lineKey(1)}; }))
        << "the first menu drops its own selection only";
    EXPECT_TRUE(shows(*drawing.window, u"Удалить деление"_s));
}

TEST(ConstructorCanvas, aLongPressOpensTheMenuInANarrowEditor)
{
    const Drawing drawing(singlePositionDraft(threeParts()), {640, 700});
    const QPointF pane = drawing.pane(u"2"_s);
    drawing.press(pane);
    EXPECT_TRUE(shows(*drawing.window, u"Разделить секцию"_s));
    drawing.release(pane);
    click(*drawing.window, u"Поворотное"_s);
    EXPECT_TRUE(
        waitFor([&] { return drawing.construction().rootSection.children[1].openingType == OpeningType::turn; }));
    drawing.click(pane);
    QTest::qWait(2 * QApplication::startDragTime());
    EXPECT_FALSE(findShown(*drawing.window, u"Разделить секцию"_s));
}

TEST(ConstructorCanvas, aMullionFollowsThePointerFromWhereItStood)
{
    const Drawing drawing(threeParts());
    const double before = cutMm(drawing.construction());
    const double scale = drawing.canvas().view().layout.scale();
    const QPointF grabbed = drawing.line() + QPointF(5, 40); // beside its middle
    drawing.moveTo(grabbed);
    EXPECT_EQ(drawing.canvas().cursor().shape(), Qt::SplitHCursor);
    drawing.press(grabbed);
    drawing.moveTo(grabbed + QPointF(4, 0), Qt::LeftButton);
    EXPECT_EQ(cutMm(drawing.construction()), before) << "A hand that clicks is not quite still";
    drawing.moveTo(grabbed + QPointF(6, 0), Qt::LeftButton);
    EXPECT_NEAR(cutMm(drawing.construction()), before + 6 / scale, 7) << "the first movement counts, too";
    const QPointF end = grabbed + QPointF(100 * scale, 0);
    drawing.moveTo(end, Qt::LeftButton);
    EXPECT_NEAR(cutMm(drawing.construction()), before + 100, 5);
    drawing.release(end);
    EXPECT_EQ(drawing.position.store().undoLabel(), u"Перемещение импоста"_s);

    press(*drawing.window, Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(cutMm(drawing.construction()), before);
    EXPECT_FALSE(drawing.position.store().canUndo());
}

TEST(ConstructorCanvas, theSearchForALineToAlignWithEndsWithTheLine)
{
    Drawing drawing(sampleConstruction(u"six-sashes"));
    const DivisionKey upper = drawing.stops(CanvasHitKind::division).last().division;
    drawing.canvas().state().startMullionAlignPick(upper);
    drawing.settle();
    EXPECT_TRUE(drawing.canvas().state().doing<CanvasState::PickingLine>());
    drawing.position.store().edit(
        u"Удаление"_s, [&](const Construction& window) { return deleteDivisions(window, {upper}); });
    drawing.settle();
    EXPECT_FALSE(drawing.canvas().state().doing<CanvasState::PickingLine>());
}

TEST(ConstructorCanvas, aWindowIsDrawnByHand)
{
    const Construction empty = window(1300, 1400, fixedPane(u"A"_s));
    Drawing drawing(empty);
    drawing.typeSize(DimensionKind::width, 0, u"2100"_s);
    drawing.choose(drawing.pane(u"1"_s), u"─  Горизонтально"_s);
    drawing.choose(drawing.pane(u"2"_s), u"|  Вертикально"_s);
    drawing.choose(drawing.pane(u"2.2"_s), u"|  Вертикально"_s);
    for (const QString& pane : {u"2.1"_s, u"2.2"_s, u"2.3"_s})
        drawing.choose(drawing.pane(pane), u"Поворотно-откидное"_s);
    drawing.typeSize(DimensionKind::rows, 0, u"420"_s);

    const Construction& drawn = drawing.construction();
    EXPECT_NEAR(cutMm(drawn), 420, 1e-6);
    const SectionNode& sashes = drawn.rootSection.children[1];
    EXPECT_EQ(sashes.children.size(), 3);
    EXPECT_TRUE(std::ranges::all_of(sashes.children, isOpeningLeaf));

    int steps = 0;
    while (drawing.position.store().undoEdit())
        ++steps;
    EXPECT_EQ(steps, 8) << "One for each thing that was done";
    EXPECT_EQ(drawing.construction().rootSection, empty.rootSection);
    EXPECT_EQ(drawing.construction().width, empty.width);
}

TEST(ConstructorCanvas, escapeTakesADragBack)
{
    const Drawing drawing(threeParts());
    const double before = cutMm(drawing.construction());
    drawing.press(drawing.line());
    drawing.moveTo(drawing.line() + QPointF(10, 0), Qt::LeftButton);
    drawing.moveTo(drawing.line() + QPointF(90, 0), Qt::LeftButton);
    EXPECT_NE(cutMm(drawing.construction()), before);
    press(*drawing.window, Qt::Key_Escape);
    EXPECT_EQ(cutMm(drawing.construction()), before);
    EXPECT_FALSE(drawing.position.store().canUndo());
}

TEST(ConstructorCanvas, aTypedSizeLandsOnTheMillimetre)
{
    const Drawing drawing(threeParts());
    drawing.typeSize(DimensionKind::columns, 1, u"433"_s);
    EXPECT_NEAR(cutMm(drawing.construction(), 1) - cutMm(drawing.construction(), 0), 433, 1e-6);
    drawing.typeSize(DimensionKind::columns, 2, u"777"_s);
    EXPECT_NEAR(cutMm(drawing.construction(), 1), 1800 - 777, 1e-6);
    drawing.typeSize(DimensionKind::width, 0, u"1650"_s);
    EXPECT_EQ(drawing.construction().width, 1650);
    EXPECT_EQ(drawing.position.store().undoLabel(), u"Изменение ширины"_s);

    // The same number again is no change; one that no window has stays in the field.
    const int revision = drawing.position.store().revision();
    drawing.typeSize(DimensionKind::width, 0, u"1650"_s);
    drawing.typeSize(DimensionKind::width, 0, u"12"_s);
    EXPECT_TRUE(shows(*drawing.window, u"От 300 до 3000 мм"_s));
    EXPECT_EQ(drawing.position.store().revision(), revision);
    typeKeys(*drawing.window, u"1200"_s);
    press(*drawing.window, Qt::Key_Return);
    EXPECT_EQ(drawing.construction().width, 1200);
}

// Who measures a window says width, height, width, height …
TEST(ConstructorCanvas, tabTakesATypedSizeAndGoesOn)
{
    const Drawing drawing(threeParts());
    drawing.click(drawing.size(DimensionKind::width));
    typeKeys(*drawing.window, u"1500"_s);
    press(*drawing.window, Qt::Key_Tab);
    drawing.settle();
    typeKeys(*drawing.window, u"1300"_s);
    press(*drawing.window, Qt::Key_Backtab);
    drawing.settle();
    EXPECT_EQ(QSizeF(drawing.construction().width, drawing.construction().height), QSizeF(1500, 1300));
    const auto* typing = drawing.canvas().state().doing<CanvasState::TypingSize>();
    ASSERT_TRUE(typing);
    EXPECT_EQ(typing->shownMm, 1500);

    press(*drawing.window, Qt::Key_Escape);
    drawing.click(drawing.size(DimensionKind::columns));
    typeKeys(*drawing.window, u"400"_s);
    const double secondCut = cutMm(drawing.construction(), 1);
    press(*drawing.window, Qt::Key_Tab);
    drawing.settle();
    typing = drawing.canvas().state().doing<CanvasState::TypingSize>();
    ASSERT_TRUE(typing);
    EXPECT_EQ(typing->shownMm, std::lround(secondCut - 400)) << "not as wide as before";

    press(*drawing.window, Qt::Key_Escape);
    drawing.click(drawing.size(DimensionKind::width));
    typeKeys(*drawing.window, u"12"_s); // no window is that narrow
    press(*drawing.window, Qt::Key_Tab);
    drawing.settle();
    EXPECT_TRUE(shows(*drawing.window, u"От 300 до 3000 мм"_s));

    typeKeys(*drawing.window, u"1500"_s);
    press(*drawing.window, Qt::Key_Return);
    drawing.settle();
    EXPECT_FALSE(drawing.canvas().state().asked()) << "Enter ended the typing and opened a menu, too";
}

// A size that stands in the field when somebody goes on belongs to the window.
TEST(ConstructorCanvas, aTypedSizeIsTakenByWhateverComesNext)
{
    const Drawing drawing(threeParts());
    drawing.click(drawing.size(DimensionKind::width));
    typeKeys(*drawing.window, u"1500"_s);
    drawing.click(drawing.size(DimensionKind::height));
    EXPECT_EQ(drawing.construction().width, 1500);
    typeKeys(*drawing.window, u"1350"_s);
    EXPECT_TRUE(drawing.position.takeTyped()) << "a save asks so";
    EXPECT_EQ(drawing.construction().height, 1350);

    drawing.click(drawing.size(DimensionKind::width));
    typeKeys(*drawing.window, u"12"_s);
    drawing.click(drawing.size(DimensionKind::height));
    typeKeys(*drawing.window, u"200"_s);
    ASSERT_TRUE(drawing.canvas().state().doing<CanvasState::TypingSize>());
    EXPECT_EQ(drawing.canvas().state().doing<CanvasState::TypingSize>()->text, u"200"_s) << "one can go on typing";
    EXPECT_FALSE(drawing.position.takeTyped());
    drawing.settle();
    EXPECT_TRUE(shows(*drawing.window, u"От 300 до 3000 мм"_s));
    typeKeys(*drawing.window, u"1600"_s); // the field has the keyboard again
    drawing.click({2, 2}); // beside the drawing
    EXPECT_EQ(drawing.construction().width, 1600);
}

TEST(ConstructorCanvas, aTypedSizeIsTakenByAPressOnTheDrawing)
{
    const Drawing drawing(threeParts());
    const std::function<void()> deeds[] = {
        [&] { drawing.click(drawing.pane(u"1"_s)); },
        [&] { drawing.press(drawing.line()), drawing.release(drawing.line()); },
        [&] { drawing.choose(drawing.pane(u"2"_s), u"Поворотное"_s); },
    };
    int width = 1500;
    for (const auto& deed : deeds) {
        drawing.click(drawing.size(DimensionKind::width));
        typeKeys(*drawing.window, QString::number(width += 100));
        deed();
        EXPECT_EQ(drawing.construction().width, width);
        EXPECT_FALSE(drawing.canvas().state().doing<CanvasState::TypingSize>());
    }
    EXPECT_EQ(drawing.construction().rootSection.children[1].openingType, OpeningType::turn);

    drawing.click(drawing.size(DimensionKind::width));
    typeKeys(*drawing.window, u"12"_s);
    const QPoint pane = drawing.pane(u"1"_s).toPoint();
    QContextMenuEvent menu(QContextMenuEvent::Mouse, pane, drawing.canvas().mapToGlobal(pane));
    QApplication::sendEvent(&drawing.canvas(), &menu);
    EXPECT_TRUE(shows(*drawing.window, u"От 300 до 3000 мм"_s));
    EXPECT_FALSE(drawing.canvas().state().asked()) << "first the size is put right";
}

TEST(ConstructorCanvas, anotherSizeThanTheTypedOneIsSeenBeforeItIsSaved)
{
    const Drawing drawing(threeParts());
    drawing.click(drawing.size(DimensionKind::columns));
    typeKeys(*drawing.window, u"1790"_s);
    EXPECT_FALSE(drawing.position.takeTyped());
    EXPECT_TRUE(
        shows(*drawing.window, u"Ближайший возможный размер: %1 мм"_s.arg(std::lround(cutMm(drawing.construction())))));
    EXPECT_TRUE(drawing.position.takeTyped()) << "he has seen it";
}

// The press on a button takes the keyboard from the field, and the size with it, before the button does anything.
TEST(ConstructorCanvas, aButtonThatIsPressedRightAfterTypingAsksToo)
{
    const Drawing drawing(threeParts());
    std::optional<bool> mayGoOn;
    auto* save = new QPushButton(drawing.window.get());
    QObject::connect(save, &QPushButton::clicked, [&] { mayGoOn = drawing.position.takeTyped(); });
    save->show();
    drawing.click(drawing.size(DimensionKind::columns));
    typeKeys(*drawing.window, u"1790"_s);
    QTest::mouseClick(save, Qt::LeftButton);
    EXPECT_EQ(mayGoOn, false) << "nobody has read the nearest size yet";
    EXPECT_FALSE(drawing.canvas().state().doing<CanvasState::TypingSize>());
    QTest::mouseClick(save, Qt::LeftButton);
    EXPECT_EQ(mayGoOn, true);
}

// Every size of every sample can be typed over, and then reads as it was typed, unless its neighbours are in the way.
TEST(ConstructorCanvas, sizesReadAsTheyWereTyped)
{
    const auto viewOf = [](const Construction& construction) {
        return canvasView({.draft = singlePositionDraft(construction)}, {1200, 800}, {});
    };
    ApiClient api(u"http://127.0.0.1:1"_s);
    int typedSizes = 0;
    for (const SampleConstruction& sample : sampleConstructions()) {
        for (const CanvasHit& size : keyboardStops(viewOf(sample.construction))) {
            if (size.dimension.moved.divisions.isEmpty())
                continue;
            EditedPosition position(api);
            position.open(singlePositionDraft(sample.construction));
            AnsweredDialogs notices;
            CanvasState state(position, notices);
            state.openSizeEditor(size);
            const int typed = size.dimension.valueMm + 7;
            state.typeSize(QString::number(typed));
            state.takeTypedSize();
            const auto changed = foundAgain(viewOf(position.store().construction()), size);
            if (!position.store().canUndo() || !changed || !notices.told.isEmpty())
                continue;
            EXPECT_EQ(changed->dimension.valueMm, typed) << sample.name.toStdString();
            ++typedSizes;
        }
    }
    EXPECT_GT(typedSizes, 30);
}

TEST(ConstructorCanvas, ctrlSelectsWhatCanBeDeletedTogether)
{
    const Drawing drawing(sampleConstruction(u"transom"));
    const auto& selection = drawing.canvas().state().selection();
    drawing.click(drawing.line(0), Qt::ControlModifier);
    drawing.moveTo(drawing.line(0), Qt::NoButton, Qt::ControlModifier); // after the click the real keyboard was asked
    EXPECT_EQ(drawing.canvas().cursor().shape(), Qt::CrossCursor);
    drawing.click(drawing.line(1), Qt::ControlModifier); // runs the other way
    EXPECT_EQ(selection.size(), 1);
    drawing.click(drawing.line(1), Qt::ControlModifier);
    EXPECT_TRUE(selection.isEmpty());

    const Drawing columns(threeParts());
    columns.click(columns.line(0), Qt::ControlModifier);
    columns.click(columns.line(1), Qt::ControlModifier);
    press(*columns.window, Qt::Key_Delete);
    EXPECT_TRUE(columns.construction().rootSection.children.empty());
    EXPECT_EQ(columns.position.store().undoLabel(), u"Удаление 2 делений"_s);
}

// The way from an empty frame to a window, as somebody goes it with the pointer alone.
TEST(ConstructorCanvas, windowsAreBuiltFromTheirMenus)
{
    using Steps = QList<std::pair<int, QString>>; // the pane that is pressed, in reading order, and the entry
    const auto build = [](const Construction& start, const Steps& steps) {
        const Drawing drawing(start);
        for (const auto& [pane, entry] : steps) {
            const Construction before = drawing.construction();
            const DrawingLayout& layout = drawing.canvas().view().layout;
            const QPoint place = (layout.origin + layout.panes.leaves[pane].rect.center()).toPoint();
            QContextMenuEvent event(QContextMenuEvent::Mouse, place, drawing.canvas().mapToGlobal(place));
            QApplication::sendEvent(&drawing.canvas(), &event);
            click(*drawing.window, entry);
            EXPECT_TRUE(waitFor([&] { return drawing.construction() != before; })) << qPrintable(entry);
            drawing.settle();
        }
        return drawing.construction().rootSection;
    };
    const QString across = u"─  Горизонтально"_s, upright = u"|  Вертикально"_s, tiltTurn = u"Поворотно-откидное"_s;

    const SectionNode transom = build(window(2100, 1800, fixedPane(u"A"_s)),
        {{0, across}, {0, u"Откидное"_s}, {1, upright}, {2, upright}, {1, tiltTurn}, {3, tiltTurn}});
    ASSERT_EQ(transom.children.size(), 2u);
    EXPECT_EQ(transom.children[0].openingType, OpeningType::tilt);
    ASSERT_EQ(transom.children[1].children.size(), 3u);
    EXPECT_EQ(transom.children[1].children[0].handleSide, u"right"_s);
    EXPECT_EQ(transom.children[1].children[2].handleSide, u"left"_s);

    Construction arch = sampleConstruction(u"arch-with-legs");
    arch.rootSection = fixedPane(u"A"_s);
    EXPECT_EQ(build(arch, {{0, across}, {1, tiltTurn}}).children[1].openingType, OpeningType::turnTilt);
    EXPECT_EQ(build(sampleConstruction(u"trapezoid"), {{0, upright}, {0, tiltTurn}}).children[0].openingType,
        OpeningType::turnTilt);
    EXPECT_EQ(build(window(1400, 2100, fixedPane(u"A"_s)), {{0, u"Штульп"_s}}).openingType, OpeningType::shtulp);
}

// The rectangle of a round pane reaches over the frame; what lights up is the pane.
TEST(ConstructorCanvas, thePaneOfAMenuLightsUpInsideOfItsRoundFrame)
{
    Construction arch = sampleConstruction(u"arch-with-legs");
    arch.rootSection = fixedPane(u"A"_s);
    const Drawing drawing(arch);
    const DrawingLayout layout = drawing.canvas().view().layout;
    const FrameGeometry& frame = layout.panes.frame;
    const double radius = frame.outer.width() / 2;
    const auto atShoulder = [&](double fromEdge) {
        const double aside = (radius - fromEdge) / std::numbers::sqrt2;
        return (layout.origin + frame.outer.topLeft() + QPointF(radius - aside, radius - aside)).toPoint();
    };
    const QPoint onFrame = atShoulder(frame.frameBand() / 2), onGlass = atShoulder(3 * frame.frameBand());
    const QImage before = drawing.canvas().grab().toImage();
    const QPoint place = drawing.pane(u"1"_s).toPoint();
    QContextMenuEvent event(QContextMenuEvent::Mouse, place, drawing.canvas().mapToGlobal(place));
    QApplication::sendEvent(&drawing.canvas(), &event);
    ASSERT_TRUE(drawing.canvas().state().asked());
    const QImage after = drawing.canvas().grab().toImage();
    EXPECT_EQ(after.pixelColor(onFrame), before.pixelColor(onFrame));
    EXPECT_NE(after.pixelColor(onGlass), before.pixelColor(onGlass));
    press(*drawing.window, Qt::Key_Escape);
    EXPECT_TRUE(waitFor([&] { return !drawing.canvas().state().asked(); }));
}

TEST(ConstructorCanvas, theAirBesideASlopeIsNoSideOfTheFrame)
{
    PositionFacts facts;
    facts.draft = singlePositionDraft(sampleConstruction(u"trapezoid"));
    const CanvasView view = canvasView(facts, {800, 600}, {});
    const QRectF frame = view.layout.panes.frame.outer.translated(view.layout.origin);
    const auto isSideAt = [&view](QPointF place) {
        return firstHit(hitsAt(view, place), {CanvasHitKind::frameSide}).has_value();
    };
    EXPECT_NE(isSideAt(frame.topLeft() + QPointF(3, 8)), isSideAt(frame.topRight() + QPointF(-3, 8)));
}

TEST(ConstructorCanvas, theKeyboardReachesEverything)
{
    const AssemblyGroup group = sampleAssemblies().last().group;
    const PositionDraft assembly{.modules = group.modules, .connections = group.connections, .isAssembly = true};
    for (const PositionDraft& draft :
        {singlePositionDraft(threeParts()), singlePositionDraft(sampleConstruction(u"extenders")), assembly}) {
        const Drawing drawing(draft);
        const QList<CanvasHit> stops = keyboardStops(drawing.canvas().view());
        QList<CanvasHit> reached{stops.first()};
        for (qsizetype at = 0; at < reached.size(); ++at)
            for (const Qt::Key arrow : {Qt::Key_Left, Qt::Key_Right, Qt::Key_Up, Qt::Key_Down}) {
                const auto next = nextStop(stops, reached[at].rect, arrow);
                const auto isNext = [&](const CanvasHit& hit) { return next && hit.rect == next->rect; };
                if (next && std::ranges::none_of(reached, isNext))
                    reached.append(*next);
            }
        for (const CanvasHit& stop : stops)
            EXPECT_TRUE(std::ranges::any_of(reached, [&](const CanvasHit& hit) { return hit.rect == stop.rect; }))
                << spokenName(drawing.canvas().view(), stop).toStdString();
    }

    const Drawing drawing(threeParts());
    ConstructorCanvas& canvas = drawing.canvas();
    canvas.setFocus(Qt::TabFocusReason);
    press(*drawing.window, Qt::Key_Right); // from nowhere to the first pane
    press(*drawing.window, Qt::Key_Right);
    ASSERT_TRUE(canvas.state().focused());
    EXPECT_EQ(canvas.state().focused()->kind, CanvasHitKind::division);
    press(*drawing.window, Qt::Key_Space);
    EXPECT_EQ(canvas.state().selection().size(), 1);

    // From one change to the next, the keyboard stays where it was.
    press(*drawing.window, Qt::Key_Left);
    for (const QString& change : {u"Поворотное"_s, u"Глухое"_s}) {
        press(*drawing.window, Qt::Key_Return);
        click(*drawing.window, change);
        EXPECT_TRUE(waitFor([&] { return drawing.position.store().isChanged() && !canvas.state().asked(); }));
        Drawing::settle();
        ASSERT_TRUE(canvas.state().focused());
        EXPECT_EQ(canvas.state().focused()->area.leafId, u"A"_s);
    }
}

TEST(ConstructorCanvas, whatTheKeyboardReachesInALowWindowIsInSight)
{
    const AssemblyGroup group = sampleAssemblies().last().group;
    const Drawing drawing({.modules = group.modules, .connections = group.connections, .isAssembly = true}, {900, 400});
    ConstructorCanvas& canvas = drawing.canvas();
    canvas.setFocus(Qt::TabFocusReason);
    QSet<int> heights;
    for (const Qt::Key arrow : {Qt::Key_Down, Qt::Key_Up})
        for (int step = 0; step < 8; ++step) {
            press(*drawing.window, arrow);
            ASSERT_TRUE(canvas.state().focused());
            const QPoint place = canvas.state().focused()->rect.center().toPoint();
            EXPECT_TRUE(canvas.visibleRegion().contains(place))
                << spokenName(canvas.view(), *canvas.state().focused()).toStdString();
            heights.insert(canvas.visibleRegion().boundingRect().top());
        }
    EXPECT_GT(heights.size(), 1) << "the window is not low enough";
}

TEST(ConstructorCanvas, aPressedModuleIsTheOneThatIsEdited)
{
    const AssemblyGroup group = sampleAssemblies().last().group;
    const Drawing drawing(
        {.modules = group.modules, .connections = group.connections, .activeModuleIndex = 1, .isAssembly = true});
    for (const AssemblyModuleBox& box : drawing.canvas().view().assembly->moduleBoxes)
        if (box.module.moduleIndex == 2) {
            drawing.click(box.frameRect.center());
            break;
        }
    EXPECT_EQ(drawing.position.store().draft().activeModuleIndex, 2);
    EXPECT_FALSE(drawing.position.store().canUndo());
    drawing.typeSize(DimensionKind::width, 0, u"800"_s);
    EXPECT_EQ(drawing.construction().width, 800);

    drawing.click(drawing.size(DimensionKind::width));
    typeKeys(*drawing.window, u"750"_s);
    drawing.click(drawing.canvas().view().assembly->moduleBoxes.first().frameRect.center());
    EXPECT_EQ(drawing.position.store().draft().activeModuleIndex, 1);
    EXPECT_EQ(drawing.position.store().draft().module(2)->width, 750) << "what was typed goes with its module";
}

TEST(ConstructorCanvas, modulesBesideTheEditedOneKeepTheirHardware)
{
    const DemoService service;
    SignedInClient api{service};
    EditedPosition position{api};
    const AssemblyGroup group = sampleAssemblies().last().group;
    position.setHost({.productionId = demoMainProduction, .isExisting = true});
    position.production().setCatalogs(demoMainProduction, finished(loadConstructorCatalogs(api, demoMainProduction)));
    position.open({.modules = group.modules, .connections = group.connections, .isAssembly = true});
    ASSERT_TRUE(waitFor([&] { return position.facts().answers.hardware.isCurrent; }));
    position.store().activate(2);
    ASSERT_TRUE(waitFor([&] { return position.facts().draft.activeModuleIndex == 2; }));

    const auto hasHardware = [&position](int moduleIndex) {
        const CanvasView view = canvasView(position.facts(), {1200, 800}, {});
        const auto box = std::ranges::find(view.assembly->moduleBoxes, moduleIndex,
            [](const AssemblyModuleBox& box) { return box.module.moduleIndex; });
        return box->module.hardware.has_value();
    };
    EXPECT_TRUE(hasHardware(1));
    EXPECT_FALSE(hasHardware(3)) << "nobody has opened it yet";
    position.setProgress({.step = SpecStep::frame});
    EXPECT_FALSE(hasHardware(1)) << "the frame is drawn without hardware";
}

} // namespace canvas_test
