/*
 * Builds the one control that suits a row's kind and keeps, in refreshControl_, a function that
 * puts later rows into it. The constructor creates the widgets but leaves the row's value out, so
 * refresh() has to follow before the view shows it. What the user enters leaves as text through
 * decided(), and it comes back as the value of a later row.
 */
#include "catalogs/commissioning/onboarding_row_view.h"

#include "catalogs/commissioning/article_differences.h"
#include "catalogs/commissioning/slot_card.h"
#include "core/text.h"
#include "ui/controls/check_row.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/number_field.h"
#include "ui/layouts.h"

#include <QEvent>

using namespace Qt::StringLiterals;

OnboardingRowView::OnboardingRowView(const OnboardingRow& row, QWidget* parent)
    : QWidget(parent), differences_(new ArticleDifferences), note_(noteLabel({}))
{
    auto* column = columnIn(this, 8);
    column->addWidget(setElementKey(build(row), row.elementKey.isEmpty() ? row.key : row.elementKey));
    column->addWidget(differences_);
    column->addWidget(note_);
    connect(differences_, &ArticleDifferences::chosen, this, &OnboardingRowView::decided);
}

QWidget* OnboardingRowView::build(const OnboardingRow& row)
{
    // The kind is read only here. A row that changes its kind needs a new view, as refresh() would
    // feed it to the old control.
    switch (row.kind) {
    case RowKind::choice:
        return buildChoice();
    case RowKind::number:
        return buildNumber(row);
    case RowKind::tick:
        return buildTick();
    case RowKind::automatic:
    case RowKind::blocked:
        break;
    }
    return buildCard(row.kind);
}

void OnboardingRowView::refresh(const OnboardingRow& row)
{
    refreshControl_(row);
    differences_->refresh(row);
    const bool isNoteInCard = row.kind == RowKind::automatic || row.kind == RowKind::blocked;
    note_->setText(isNoteInCard ? QString() : row.note);
    note_->setVisible(!note_->text().isEmpty());
}

QWidget* OnboardingRowView::buildChoice()
{
    auto* field = new DropdownField({.hint = u"Не выбрано"_s});
    refreshControl_ = [field](const OnboardingRow& row) {
        QList<Choice> choices;
        for (const DecisionOption& option : row.options)
            choices.append({.key = option.code, .text = option.text});
        field->setLabel(row.label);
        field->setHelp(row.help);
        field->setChoices(choices);
        field->setCurrent(row.value);
        // Without options there is nothing to choose, so the field is shown but can't be used.
        field->setEnabled(!choices.isEmpty());
    };
    connect(field, &DropdownField::chosen, this, &OnboardingRowView::decided);
    return field;
}

QWidget* OnboardingRowView::buildNumber(const OnboardingRow& row)
{
    // Label, help and unit are set once; a later refresh changes only the number.
    number_ = new NumberField(Digits::only, {.label = row.label, .help = row.help, .suffix = u"мм"_s});
    number_->editor()->installEventFilter(this);
    refreshControl_ = [this](const OnboardingRow& latest) {
        // The counting value is noted even while someone types, but the text stays as typed until
        // the focus leaves. Else each answer to a keystroke would overwrite the input.
        millimetres_ = latest.value;
        if (!number_->editor()->hasFocus())
            number_->setText(millimetres_);
    };
    // Every valid keystroke is decided at once, so a wrong one must take back what went before it.
    // With 85 on entry, typing 9 sends 9; if the next character makes the input invalid, 85 is
    // sent again. An emptied field sends nothing, so the last number still counts.
    connect(number_, &TextField::edited, this, [this](const QString& typed) {
        number_->setError(number_->problem());
        if (!number_->error().isEmpty()) // else the 1 of "1,5" would count
            emit decided(before_);
        else if (isNonBlank(typed))
            emit decided(typed.trimmed());
    });
    return number_;
}

QWidget* OnboardingRowView::buildTick()
{
    auto* box = new CheckRow({.text = {}, .isMarkFirst = true});
    refreshControl_ = [box](const OnboardingRow& row) {
        box->setText(row.label);
        box->setHint(row.help);
        // A non-empty value means ticked, whatever it says, which is why unticking sends an empty
        // text and not "false".
        box->setChecked(!row.value.isEmpty());
    };
    connect(box, &CheckRow::clicked, this, [this](bool isOn) { emit decided(isOn ? u"true"_s : QString()); });
    return box;
}

QWidget* OnboardingRowView::buildCard(RowKind kind)
{
    auto* card = new SlotCard(kind);
    refreshControl_ = [card](const OnboardingRow& row) { card->refresh(row); };
    return card;
}

// Whoever empties the field and leaves it sees what still counts.
bool OnboardingRowView::eventFilter(QObject* watched, QEvent* event)
{
    // Only the number's editor has this filter, so number_ is set whenever an event arrives here.
    if (event->type() == QEvent::FocusIn)
        before_ = millimetres_;
    // Leaving the field drops invalid or missing input in favour of the last value that counted.
    if (event->type() == QEvent::FocusOut)
        number_->setText(millimetres_);
    return QWidget::eventFilter(watched, event);
}
