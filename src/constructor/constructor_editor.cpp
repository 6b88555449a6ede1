/*
 * Builds the parts of the editor, hands them to EditorLayout and connects them with the position
 * and the specification state. Changes of the position and of the layout's form meet in refresh(),
 * which passes fresh facts to the canvas column, the profile widgets, the step bar and the cards.
 * Requests go the other way: signals of these parts open a step, a gallery or a dialog, and the
 * edits are made through the specification state or the store.
 */
#include "constructor/constructor_editor.h"

#include "constructor/canvas/constructor_canvas.h"
#include "constructor/canvas_column.h"
#include "constructor/canvas_header_toolbar.h"
#include "constructor/canvas_with_summary.h"
#include "constructor/editor_layout.h"
#include "constructor/outline_picker.h"
#include "constructor/quick_estimate_cards.h"
#include "editing/spec_steps.h"
#include "specification/filling/area_filling_dialog.h"
#include "specification/profiles/profile_gallery.h"
#include "specification/profiles/selected_profiles_strip.h"
#include "specification/side_panel.h"
#include "specification/step_bar.h"
#include "ui/layouts.h"
#include "ui/pages/shortcut.h"

using namespace Qt::StringLiterals;

ConstructorEditor::ConstructorEditor(EditedPosition& position, QSettings* preferences, QWidget* parent)
    : QWidget(parent), position_(position), specification_(position, notices_, dialogs_),
      column_(new CanvasColumn(position, notices_)), steps_(new SpecificationStepBar), cards_(new QuickEstimateCards),
      strip_(new SelectedProfilesStrip), profiles_(new SelectedProfilesMenuButton)
{
    // `makeDrawer` runs at the first opening of the drawer and not while the layout is built. It
    // reaches `layout_` through `this`, which is assigned by then.
    layout_ = new EditorLayout({.canvas = new CanvasWithSummary(column_, specification_),
        .specification = new SpecificationPanel(specification_, preferences),
        .steps = steps_,
        .cards = cards_,
        .makeDrawer = [this, preferences] {
            auto* drawer = new ConstructorSidePanel(specification_, preferences);
            connect(drawer, &ConstructorSidePanel::closeRequested, layout_, &EditorLayout::closeSpecificationPanel);
            return drawer;
        }});
    columnIn(this, 0)->addWidget(layout_);
    column_->setStrip(strip_);
    column_->toolbar()->addTool(profiles_);
    // The layout has already emitted formChanged() in its own constructor, before this connection.
    // The refresh() at the end of this constructor makes up for it.
    connect(layout_, &EditorLayout::formChanged, this, &ConstructorEditor::refresh);
    connect(steps_, &SpecificationStepBar::selected, this, &ConstructorEditor::openStep);
    connect(cards_, &QuickEstimateCards::opened, this, &ConstructorEditor::openStep);
    connect(column_->toolbar(), &CanvasHeaderToolbar::outerShapeRequested, this, &ConstructorEditor::changeOutline);
    connect(canvas(), &ConstructorCanvas::areaFillingRequested, this, &ConstructorEditor::fillArea);
    const auto openGallery = [this](
                                 const ProfileChoiceRow& row) { showProfileChoiceDialog(*this, specification_, row); };
    connect(strip_, &SelectedProfilesStrip::opened, this, openGallery);
    connect(profiles_, &SelectedProfilesMenuButton::opened, this, openGallery);

    connect(&specification_, &SpecificationState::staticsSettingsRequested, this,
        &ConstructorEditor::staticsSettingsRequested);

    ConstructorStore& store = position_.store();
    // View-only mode is tested at each press and not here, because the shortcuts are added once
    // while the facts can change later.
    const auto addHistoryKeys = [&](const QString& keys, bool (ConstructorStore::*step)()) {
        addPageShortcut(
            this, QKeySequence(keys),
            [this, step] {
                if (!position_.facts().host.isViewOnly)
                    (position_.store().*step)();
            },
            false);
    };
    addHistoryKeys(u"Ctrl+Z"_s, &ConstructorStore::undoEdit);
    for (const QString& keys : {u"Ctrl+Shift+Z"_s, u"Ctrl+Y"_s, u"Ctrl+Shift+Y"_s})
        addHistoryKeys(keys, &ConstructorStore::redoEdit);
    connect(
        &store, &ConstructorStore::stepTaken, this, [this](const QString& message) { showTopToast(*this, message); });
    connect(&position_, &State::changed, this, &ConstructorEditor::refresh);
    refresh();
}

ConstructorCanvas* ConstructorEditor::canvas() const
{
    return column_->canvas();
}

void ConstructorEditor::refresh()
{
    const PositionFacts& facts = position_.facts();
    // This can emit formChanged() and so enter refresh() again. The layout stores the flag before
    // it emits, so the inner call finds no difference and the recursion ends.
    layout_->setQuickEstimate(facts.host.isQuickEstimate);
    // The width counts besides the form, because a quick estimate has no narrow form of its own:
    // at 700 it is compact too, since leastWideEditor is 720.
    const bool isCompact = layout_->form() == EditorForm::narrow || layout_->width() < leastWideEditor;
    column_->setCompact(isCompact);

    const QList<ProfileChoiceRow> rows = buildProfileChoiceRows(facts.draft, facts.production);
    // Rows that are already there stay on show while the elements load; only an empty strip is
    // told of the loading.
    strip_->show(rows, facts.production.elements.isLoading() && rows.isEmpty());
    profiles_->show(rows);
    // In the compact form CanvasColumn hides the strip, and this button in the toolbar takes its
    // place.
    profiles_->setVisible(isCompact && facts.host.viewSettings.showSelectedProfiles && !rows.isEmpty());
    // The step bar and the cards are filled only in the form that shows them. A change of form
    // comes back here, so they are up to date when they appear.
    if (layout_->form() == EditorForm::narrow)
        steps_->show(facts.progress.step,
            canOpenSpecTab(facts.construction(), SpecStep::hardware) ? QSet<SpecStep>() : QSet{SpecStep::hardware});
    if (layout_->form() == EditorForm::quickEstimate)
        cards_->show(buildQuickEstimateCards(facts));
}

// In the wide form nothing happens, as the layout refuses to open a drawer there.
void ConstructorEditor::toggleSpecification()
{
    if (layout_->isSpecificationPanelOpen())
        layout_->closeSpecificationPanel();
    else
        layout_->openSpecificationPanel();
}

void ConstructorEditor::openStep(SpecStep step)
{
    // A step that cannot be opened leaves the drawer as it is, too. In the wide form only the step
    // changes, since the column is already in view.
    if (!specification_.canOpen(step))
        return;
    specification_.open(step);
    layout_->openSpecificationPanel();
}

Task<> ConstructorEditor::changeOutline()
{
    if (position_.facts().progress.step != SpecStep::frame)
        co_return;
    // An empty result means that no outline was picked, and the construction stays untouched.
    const auto outline = co_await pickOuterShape(dialogs_, position_.facts().draft);
    if (outline)
        specification_.frameActions().changeOuterShape(*outline);
}

// The parameters are taken by value because the coroutine outlives the signal that started it.
Task<> ConstructorEditor::fillArea(AreaTarget area, QString name)
{
    co_await chooseAreaFilling(*this, specification_, std::move(area), std::move(name));
    canvas()->state().ask(std::nullopt);
}
