#include "positions/position_page_bar.h"

#include "positions/position_editor_state.h"
#include "ui/controls/icon_button.h"
#include "ui/element_key.h"
#include "ui/fields/quantity_stepper.h"
#include "ui/fields/text_field.h"
#include "ui/overlays/hint.h"
#include "ui/pages/back_button.h"

#include <QEvent>
#include <QLineEdit>

using namespace Qt::StringLiterals;

PositionPageBar::PositionPageBar(PositionEditorState& state, QWidget* parent)
    : PageBar({}, parent), state_(state), close_(new BackButton(u"Отмена"_s)),
      view_(setElementKey(new IconButton({.icon = u"dashboard_customize"_s, .hint = u"Настроить вид"_s}),
          u"constructor-view-settings-button"_s)),
      quantity_(setElementKey(new QuantityStepper, u"assembly-quantity-control"_s))
{
    close_->setIcon(u"close"_s);
    setLeading(close_);
    quantity_->setHints(u"Уменьшить количество сборок"_s, u"Увеличить количество сборок"_s);
    addAction(quantity_);
    addAction(view_);
    connect(close_, &QAbstractButton::clicked, this, &PositionPageBar::closePressed);
    connect(view_, &QAbstractButton::clicked, this, &PositionPageBar::viewPressed);
    connect(quantity_, &QuantityStepper::wanted, &state_, &PositionEditorState::setQuantity);
    refresh();
}

void PositionPageBar::refresh()
{
    setTitle(state_.title());
    view_->setEnabled(!state_.isSaving());
    quantity_->setVisible(state_.facts().draft.isAssembly && !state_.isEditingLocked());
    quantity_->set(state_.quantity());
    setHint(quantity_, u"Количество сборной позиции: %1"_s.arg(state_.quantity()));
}

namespace {

class NotesField : public TextField {
public:
    using TextField::TextField;

protected:
    bool event(QEvent* event) override
    {
        const QWidget* line = editor();
        if (event->type() != QEvent::ToolTip || line->fontMetrics().horizontalAdvance(text()) <= line->width())
            return TextField::event(event);
        showHint(this, rect(), text()); // a note that does not fit can be read whole
        return true;
    }
};

} // namespace

TextField* makePositionNotesField(PositionEditorState& state)
{
    auto* field = new NotesField({.hint = u"Примечание (гостиная, 2 этаж...)"_s, .height = 36});
    field->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed); // level with the buttons beside it
    const auto fill = [field, &state, line = static_cast<QLineEdit*>(field->editor())] {
        const QString notes = state.notes();
        const bool isOther = field->text() != notes;
        field->setText(notes);
        if (isOther && line->window()->focusWidget() != line) // nobody types: a long note is read from its beginning
            line->home(false);
    };
    fill();
    QObject::connect(field, &TextField::edited, &state, &PositionEditorState::setNotes);
    QObject::connect(&state, &State::changed, field, [field, fill, &state] {
        fill();
        // Not while a slow server is still asked: who types the room at once would lose its first letters.
        const bool hasNotes = state.hasContent() || state.request().isNew();
        field->setReadOnly(state.isViewOnly() || state.isSaving() || !hasNotes);
    });
    return field;
}
