#include "constructor/constructor_editor.h"

#include "constructor/canvas/constructor_canvas.h"
#include "specification/specification_panel.h"
#include "ui/controls/icon_button.h"
#include "ui/layouts.h"
#include "ui/pages/shortcut.h"

using namespace Qt::StringLiterals;

ConstructorEditor::ConstructorEditor(EditedPosition& position, QSettings* preferences, QWidget* parent)
    : QWidget(parent), position_(position), specification_(position, notices_, dialogs_),
      canvas_(new ConstructorCanvas(position)), panel_(new SpecificationPanel(specification_, preferences)),
      undo_(new IconButton({.icon = u"undo"_s, .hint = u"Нечего отменять"_s})),
      redo_(new IconButton({.icon = u"redo"_s, .hint = u"Нечего повторять"_s}))
{
    auto* row = rowIn(this, 0);
    panel_->setFixedWidth(340);
    row->addWidget(panel_);
    auto* column = addColumn(row, 0, 1);
    auto* tools = addRow(column, 4);
    tools->setContentsMargins(8, 0, 8, 0);
    tools->addWidget(undo_);
    tools->addWidget(redo_);
    tools->addStretch();
    column->addWidget(canvas_, 1);

    ConstructorStore& store = position_.store();
    connect(undo_, &QAbstractButton::clicked, &store, &ConstructorStore::undoEdit);
    connect(redo_, &QAbstractButton::clicked, &store, &ConstructorStore::redoEdit);
    addPageShortcut(this, QKeySequence(u"Ctrl+Z"_s), [&store] { store.undoEdit(); });
    addPageShortcut(this, QKeySequence(u"Ctrl+Shift+Z"_s), [&store] { store.redoEdit(); });
    addPageShortcut(this, QKeySequence(u"Ctrl+Y"_s), [&store] { store.redoEdit(); });
    connect(&store, &ConstructorStore::stepTaken, this, [this](const QString& message) {
        showTopToast(*this, message, {.duration = std::chrono::milliseconds(1500)});
    });
    connect(&position_, &State::changed, this, &ConstructorEditor::refresh);
    refresh();
}

void ConstructorEditor::refresh()
{
    const ConstructorStore& store = std::as_const(position_).store();
    undo_->setEnabled(store.canUndo());
    undo_->setHint(store.canUndo() ? u"Отменить: %1  (Ctrl+Z)"_s.arg(store.undoLabel()) : u"Нечего отменять"_s);
    redo_->setEnabled(store.canRedo());
    redo_->setHint(store.canRedo() ? u"Повторить: %1  (Ctrl+Shift+Z)"_s.arg(store.redoLabel()) : u"Нечего повторять"_s);
}
