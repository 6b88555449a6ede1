/*
 * Shows the texts of the technical assignment as editable fields, with the checklist and the
 * confirmation row below them. What is typed goes through card_.change into the JSON object
 * draft().assignment, and refresh fills the fields from there whenever the card signals a change.
 * Fields and keys are tied by position alone, so texts_, assignmentTextLabels() and
 * assignmentTextKeys have to keep one order.
 */
#include "installations/card/card_assignment.h"

#include "installations/card/card_actions.h"
#include "installations/card/checklist.h"
#include "installations/card/colleagues_text.h"
#include "installations/card/confirmation_row.h"
#include "installations/card/installation_card_state.h"
#include "ui/even_columns.h"
#include "ui/fields/text_field.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

CardAssignment::CardAssignment(InstallationCardState& card)
    : CardSection(u"assignment"_s, u"Техническое задание"_s, u"Условия, работы и критерии приёмки"_s), card_(card),
      checklist_(new Checklist(card)), confirmation_(new ConfirmationRow({.confirmed = u"Задание подтверждено"_s,
                                           .open = u"Задание ещё не подтверждено"_s,
                                           .button = u"Подтвердить задание"_s,
                                           .buttonIcon = u"verified"_s}))
{
    buildTexts();
    body()->addWidget(checklist_);
    body()->addWidget(confirmation_);
    connect(confirmation_, &ConfirmationRow::pressed, &card_, [&card] { confirmTechnicalAssignment(card); });
    connect(&card_, &InstallationCardState::changed, this, &CardAssignment::refresh);
    refresh();
}

void CardAssignment::buildTexts()
{
    auto* grid = new EvenColumns(nullptr, {.columns = [](int width) { return width >= 720 ? 2 : 1; }});
    for (const QString& label : assignmentTextLabels()) {
        // The field isn't in texts_ yet, so the size is its index: 0 for the first label, 1 for
        // the second. The append has to stay below this line.
        const QLatin1StringView key = assignmentTextKeys[texts_.size()];
        const bool isFirst = texts_.isEmpty();
        auto* text = new TextField({.label = label, .leastLines = 3, .mostLines = isFirst ? 7 : 6});
        if (isFirst)
            body()->addWidget(text);
        else
            grid->addWidget(text);
        texts_ << text;
        connect(text, &TextField::edited, this, [this, key](const QString& typed) {
            card_.change([&](InstallationDraft& draft) {
                if (typed.isEmpty())
                    draft.assignment.remove(key); // as if nobody had written anything
                else
                    draft.assignment.insert(key, typed);
            });
        });
    }
    body()->addLayout(grid);
}

void CardAssignment::refresh()
{
    for (qsizetype i = 0; i < texts_.size(); ++i) {
        // A key that was removed gives an empty string here, so the field is emptied.
        texts_[i]->setText(card_.draft().assignment.value(assignmentTextKeys[i]).toString());
        texts_[i]->setReadOnly(card_.isInstallationClosed());
    }
    checklist_->refresh();
    // Confirming takes a saved installation and an unlocked card, while the texts above look just
    // at whether the installation is closed.
    confirmation_->set(card_.summary().isTaskConfirmed, !card_.isCardLocked() && !card_.isNew());
}
