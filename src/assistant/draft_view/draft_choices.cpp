#include "assistant/draft_view/draft_choices.h"

#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

DraftChoices::DraftChoices(const QList<AiAmbiguousField>& fields, QWidget* parent) : QWidget(parent)
{
    auto* column = columnIn(this, 12);
    for (const AiAmbiguousField& field : fields) {
        auto* part = addColumn(column, 6);
        part->addWidget(new ElidedLabel(u"Уточните: "_s + field.label, {.weight = Weight::bold, .lines = 0}));
        part->addWidget(
            noteLabel(u"По запросу «%1» найдено несколько возможных вариантов. Выбор не сделан автоматически."_s.arg(
                field.query)));
        part->addWidget(buttonsFor(field));
    }
}

QWidget* DraftChoices::buttonsFor(const AiAmbiguousField& field)
{
    auto* buttons = new QWidget;
    auto* flow = new FlowLayout(buttons, {.gap = 7, .lineGap = 7});
    const QString fieldName = codeOf(productCatalogFields, field.field);
    for (const AiCatalogCandidate& candidate : field.candidates) {
        auto* button = new Button({.text = candidate.label, .kind = ButtonKind::outlined});
        setElementKey(button, u"ai-product-choice-%1-%2"_s.arg(fieldName, candidate.id));
        flow->addWidget(button);
        connect(
            button, &Button::clicked, this, [this, field = field.field, id = candidate.id] { emit chosen(field, id); });
    }
    return buttons;
}
