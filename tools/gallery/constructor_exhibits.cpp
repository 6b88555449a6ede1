/*
 * Puts sample positions into the whole constructor editor and brings its canvas into states that a
 * user would reach by hand, such as a hovered divider, a selection, a size being typed or an open
 * menu. The first function of an exhibit makes an EditorPage, and the second, where there is one,
 * casts the page back to it to reach the canvas. Targets are looked up among the keyboard stops of
 * the canvas, so they follow the drawing and need no fixed coordinates.
 */
#include "constructor/canvas/canvas_targets.h"
#include "constructor/canvas/constructor_canvas.h"
#include "constructor/constructor_editor.h"
#include "samples/sample_assemblies.h"
#include "samples/sample_constructions.h"
#include "tools/gallery/exhibit.h"
#include "ui/layouts.h"

#include <QApplication>
#include <QContextMenuEvent>

using namespace Qt::StringLiterals;

namespace {

// A position that no server knows, in the whole editor.
class EditorPage : public QWidget {
public:
    explicit EditorPage(const PositionDraft& draft, const PositionHost& host = {}, SpecStep step = SpecStep::frame)
    {
        // The position gets its draft, host and step before the editor is created on it, so the
        // editor starts from the complete state.
        position_.open(draft);
        position_.setHost(host);
        position_.setProgress({.step = step});
        editor_ = new ConstructorEditor(position_);
        columnIn(this, 0)->addWidget(editor_);
    }

    EditedPosition& position() { return position_; }
    ConstructorCanvas& canvas() { return *editor_->canvas(); }

private:
    // Has to stay above the position, which is constructed with it; members are initialised in the
    // order of their declaration.
    ApiClient api_{u"http://127.0.0.1:1"_s};
    EditedPosition position_{api_};
    ConstructorEditor* editor_;
};

PositionDraft sampleDraft(QStringView name)
{
    return singlePositionDraft(sampleConstruction(name));
}

PositionDraft assembledDraft()
{
    // The active module index below has to exist in the last sample assembly, so check it when
    // another sample is put at the end of that list.
    const AssemblyGroup group = sampleAssemblies().last().group;
    return {.modules = group.modules, .connections = group.connections, .activeModuleIndex = 2, .isAssembly = true};
}

// Gives the first stop of this kind in keyboard order, or nothing if the drawing has none.
std::optional<CanvasHit> stopOf(ConstructorCanvas& canvas, CanvasHitKind kind)
{
    return firstHit(keyboardStops(canvas.view()), {kind});
}

const Exhibit hoveredDrawing(
    u"constructor-hover"_s, [] { return new EditorPage(sampleDraft(u"three-parts")); },
    [](QWidget& page) {
        auto& canvas = static_cast<EditorPage&>(page).canvas();
        // Tells the canvas state directly that the pointer is over the middle of the divider, so
        // the real mouse does not have to be there.
        if (const auto line = stopOf(canvas, CanvasHitKind::division))
            canvas.state().hover(canvas.view(), line->rect.center(), false);
    });

const Exhibit selectedDrawing(
    u"constructor-selection"_s, [] { return new EditorPage(sampleDraft(u"transom")); },
    [](QWidget& page) {
        auto& canvas = static_cast<EditorPage&>(page).canvas();
        if (const auto line = stopOf(canvas, CanvasHitKind::division))
            canvas.state().toggleDivisionSelection(canvas.view(), line->rect.center());
        // Comes after the divider has been selected, so that the drawing shows the selected
        // divider together with the glass cell that is asked about.
        canvas.state().ask(stopOf(canvas, CanvasHitKind::glassCell));
    });

const Exhibit fillingsDrawing(u"constructor-fillings"_s, [] { return new EditorPage(sampleDraft(u"mixed-fillings")); });

const Exhibit typingDrawing(
    u"constructor-size"_s, [] { return new EditorPage(sampleDraft(u"shtulp-divided")); },
    [](QWidget& page) {
        auto& canvas = static_cast<EditorPage&>(page).canvas();
        const auto stops = keyboardStops(canvas.view());
        // A stop has to match in both kinds, as the kind of dimension alone does not tell that the
        // stop is a dimension. The loop goes on after a match, so with several widths the editor
        // is opened for each in turn.
        for (const CanvasHit& stop : stops)
            if (stop.dimension.kind == DimensionKind::width && stop.kind == CanvasHitKind::dimension)
                canvas.state().openSizeEditor(stop);
        // Typing needs an open size editor, so this has to follow the loop.
        canvas.state().typeSize(u"12"_s);
        canvas.state().takeTypedSize();
    });

const Exhibit assembledDrawing(u"constructor-assembly"_s, [] { return new EditorPage(assembledDraft()); });

const Exhibit menuDrawing(
    u"constructor-menu"_s, [] { return new EditorPage(sampleDraft(u"three-parts")); },
    [](QWidget& page) {
        auto& canvas = static_cast<EditorPage&>(page).canvas();
        const QPoint pane = stopOf(canvas, CanvasHitKind::glassCell)->rect.center().toPoint();
        // The event carries the place twice: in canvas coordinates to find what was clicked, and
        // in screen coordinates for placing a menu. sendEvent() delivers it at once and does not
        // take ownership, so it can live on the stack.
        QContextMenuEvent event(QContextMenuEvent::Mouse, pane, canvas.mapToGlobal(pane));
        QApplication::sendEvent(&canvas, &event);
    });

const Exhibit quickEstimate(u"constructor-quick-estimate"_s, [] {
    // Differs from the default host in two settings: the quick estimate is on and the selected
    // profiles are not shown.
    PositionHost host{.isQuickEstimate = true};
    host.viewSettings.showSelectedProfiles = false;
    return new EditorPage(sampleDraft(u"two-parts"), host);
});

} // namespace
