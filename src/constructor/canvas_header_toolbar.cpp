/*
 * Puts undo, redo, the outline button, added tools and the title of an assembly's active module in
 * one row, and derives their state from the position in refresh(). The outline button and the
 * assembly badge each exist twice, as a full and a compact widget, and the compact flag picks
 * which of the two may show. Undo and redo go straight to the store, while a press on the outline
 * only emits a signal, so the owner decides what follows.
 */
#include "constructor/canvas_header_toolbar.h"

#include "constructor/outline_picker.h"
#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"

using namespace Qt::StringLiterals;

// The hint stays empty here because refresh() writes it, together with the label of the step.
static IconButton* historyButton(const QString& icon)
{
    return new IconButton({.icon = icon, .hint = {}, .size = 32, .iconSize = 18});
}

CanvasHeaderToolbar::CanvasHeaderToolbar(EditedPosition& position, QWidget* parent)
    : ConstructorSurface(parent), position_(position), undo_(historyButton(u"undo"_s)), redo_(historyButton(u"redo"_s)),
      compactShape_(new IconButton(
          {.icon = {}, .hint = {}, .kind = IconButtonKind::outlined, .size = 32, .width = 34, .iconSize = 17})),
      shape_(
          setElementKey(new Button({.text = {}, .kind = ButtonKind::outlined, .height = 32}), u"outer-shape-button"_s)),
      title_(new ElidedLabel({}, {.size = 12, .weight = Weight::bold})),
      badge_(new StatusChip({.text = u"Сборная позиция"_s, .icon = u"account_tree"_s})),
      compactBadge_(new IconButton({.icon = u"account_tree"_s, .hint = u"Сборная позиция"_s, .size = 32}))
{
    auto* row = rowIn(this, 0, {8, 2, 8, 2});
    row->addWidget(undo_);
    row->addWidget(redo_);
    row->addSpacing(6);
    row->addWidget(compactShape_);
    row->addWidget(shape_);
    // An empty row holds the place between the outline and the stretch, so that whatever addTool()
    // brings later still lands there.
    tools_ = addRow(row, 4);
    row->addStretch(1);
    row->addWidget(title_);
    row->addSpacing(8);
    row->addWidget(badge_);
    row->addWidget(compactBadge_);
    // No click is connected to this button, it only shows an icon with a hint, so it does not take
    // the focus.
    compactBadge_->setFocusPolicy(Qt::NoFocus);
    setHint(badge_, u"Сборная позиция"_s);

    connect(undo_, &QAbstractButton::clicked, &position_.store(), &ConstructorStore::undoEdit);
    connect(redo_, &QAbstractButton::clicked, &position_.store(), &ConstructorStore::redoEdit);
    connect(shape_, &QAbstractButton::clicked, this, &CanvasHeaderToolbar::outerShapeRequested);
    connect(compactShape_, &QAbstractButton::clicked, this, &CanvasHeaderToolbar::outerShapeRequested);
    connect(&position_, &State::changed, this, &CanvasHeaderToolbar::refresh);
    refresh();
}

void CanvasHeaderToolbar::setCompact(bool isCompact)
{
    isCompact_ = isCompact;
    refresh();
}

void CanvasHeaderToolbar::addTool(QWidget* tool)
{
    tools_->addWidget(tool);
}

void CanvasHeaderToolbar::refresh()
{
    const PositionFacts& facts = position_.facts();
    const ConstructorStore& store = std::as_const(position_).store();
    // Both conditions go into one flag, which also guards the hint: the label of a step is asked
    // for only when that step can be taken.
    const bool canUndo = store.canUndo() && !facts.host.isViewOnly;
    const bool canRedo = store.canRedo() && !facts.host.isViewOnly;
    undo_->setEnabled(canUndo);
    undo_->setHint(canUndo ? u"Отменить: %1  (Ctrl+Z)"_s.arg(store.undoLabel()) : u"Нечего отменять"_s);
    redo_->setEnabled(canRedo);
    redo_->setHint(canRedo ? u"Повторить: %1  (Ctrl+Shift+Z)"_s.arg(store.redoLabel()) : u"Нечего повторять"_s);

    const OuterShape& outline = facts.construction().outerShape;
    const QString label = outerShapeLabel(outline);
    const QString icon = outline.kind == OuterShapeKind::rect ? u"category"_s : u"tune"_s;
    // The outline can be changed on the frame step only. ConstructorEditor::changeOutline() tests
    // the step again before it opens the picker.
    const bool canReshape = !facts.host.isViewOnly && facts.progress.step == SpecStep::frame;
    const QString refusal = u"Форма изделия доступна только на шаге «Каркас»"_s;
    shape_->setText(label);
    shape_->setIcon(icon);
    shape_->setEnabled(canReshape);
    setHint(shape_, canReshape ? u"Изменить форму изделия"_s : refusal);
    compactShape_->setIcon(icon);
    compactShape_->setEnabled(canReshape);
    // This button has no text, so its hint names the present shape, where the wide button's hint
    // says what a press does.
    compactShape_->setHint(canReshape ? label : refusal);
    // A quick estimate hides both buttons, otherwise exactly one of them shows.
    shape_->setVisible(!isCompact_ && !facts.host.isQuickEstimate);
    compactShape_->setVisible(isCompact_ && !facts.host.isQuickEstimate);

    const bool isAssembly = facts.draft.isAssembly;
    // The title is set for a single position as well, but only an assembly in the full form shows
    // it.
    const AssemblyModule& module = facts.draft.activeModule();
    title_->setText(u"Активная позиция %1"_s.arg(shownModuleNumber(facts.draft.modules, module)));
    title_->setVisible(isAssembly && !isCompact_);
    badge_->setVisible(isAssembly && !isCompact_);
    compactBadge_->setVisible(isAssembly && isCompact_);
}
