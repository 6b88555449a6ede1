/*
 * Lays out a block of evidence as a tinted card: a heading marked as coming from Core, then a row
 * for each label and its value. Values can be copied, labels are plain text.
 */
#include "assistant/chat_view/block_views.h"

#include "assistant/conversation/conversation_message.h"
#include "ui/controls/card.h"
#include "ui/controls/copyable_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

QWidget* evidenceView(const AiEvidenceBlock& block)
{
    auto* card = new Card({.padding = 0, .isTinted = true});
    auto* column = columnIn(card, 6, {12, 10, 12, 12});
    auto* head = addRow(column, 8);
    head->addWidget(new IconView(u"fact_check"_s, 18, &UiColors::main));
    head->addWidget(new ElidedLabel(block.title, {.weight = Weight::bold, .lines = 2}), 1);
    head->addWidget(new ElidedLabel(u"Core"_s, {.size = 12, .weight = Weight::medium, .color = &UiColors::main}));
    for (const AiEvidenceRow& line : block.rows) {
        auto* row = addRow(column, 12);
        // Stretch 2 against 3 shares the width between label and value in the same ratio on each
        // row, so the columns line up.
        row->addWidget(new ElidedLabel(line.label, {.color = &UiColors::secondaryText, .lines = 0}), 2, Qt::AlignTop);
        auto* value = new CopyableLabel({.lines = 0, .alignment = Qt::AlignRight});
        value->setText(evidenceValueText(line.value));
        row->addWidget(value, 3, Qt::AlignTop);
    }
    // The heading stays even without rows; a note fills the place below it.
    if (block.rows.isEmpty())
        column->addWidget(noteLabel(u"Дополнительных подтверждённых деталей нет."_s));
    return card;
}
