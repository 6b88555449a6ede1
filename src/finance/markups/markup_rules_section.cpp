#include "finance/markups/markup_rules_section.h"

#include "finance/markups/markup_rule_dialog.h"
#include "finance/markups/markup_rules_state.h"
#include "ui/controls/card.h"
#include "ui/controls/choice_chip.h"
#include "ui/controls/note_box.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"
#include "ui/overlays/hint.h"
#include "ui/theme/painting.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

const QString markupToCome = u"Будет добавлено позже"_s;

NoteBoxOptions buildMarkupRulesExplanation(bool isGlobal)
{
    if (isGlobal)
        return {.text = u"Это стартовые правила производства: они используются для нового заказа, пока в нём нет "
                        "сохранённых условий ценообразования. Общая наценка применяется, если для категории или группы "
                        "нет отдельного значения. При применении профиля наценок его значения копируются в условия "
                        "заказа и заменяют эти правила. Изменение здесь не запускает массовый пересчёт заказов и не "
                        "меняет выданные КП."_s,
            .title = u"Как работают наценки по умолчанию"_s};
    return {.text = u"Базовая наценка категории — стартовое правило для выбранного типа изделий, пока в заказе нет "
                    "сохранённых условий ценообразования. Группы ниже могут наследовать его или иметь свою "
                    "индивидуальную наценку для профилей, армирования, заполнений и фурнитуры. При применении профиля "
                    "наценок его значения копируются в условия заказа и заменяют эти правила. Изменение здесь не "
                    "запускает массовый пересчёт заказов и не меняет выданные КП."_s,
        .title = u"Как работают правила по умолчанию"_s};
}

QString markupOriginText(const DefaultMarkupRule& rule)
{
    if (rule.level() == MarkupLevel::production)
        return u"Базовое правило"_s;
    if (rule.inherits != true)
        return u"Индивидуальная"_s;
    return rule.level() == MarkupLevel::category ? u"Использует общую"_s : u"Использует категорию"_s;
}

TableButton markupButton(const DefaultMarkupRule& rule, bool isSaving)
{
    if (!rule.isEnabled)
        return {.name = u"edit"_s, .text = u"Недоступно"_s, .hint = markupToCome, .isEnabled = false};
    return {.name = u"edit"_s,
        .text = u"Настроить"_s,
        .color = &UiColors::main,
        .elementKey = u"markup-rule-"_s + rule.groupKey,
        .isEnabled = !isSaving};
}

} // namespace

MarkupRulesSection::MarkupRulesSection(MarkupRulesState& state)
    : state_(state), ring_(new BusyRing), content_(new QWidget), categories_(new QWidget),
      noCategories_(
          new ElidedLabel(u"Категории наценок не получены от API."_s, {.color = &UiColors::secondaryText, .lines = 0})),
      explanation_(new NoteBox),
      rules_(new DataTable({.columns = {{.title = u"Группа"_s, .share = 3}, {.title = u"Правило"_s, .share = 2},
                                {.title = u"Наценка"_s, .width = 110, .alignment = Qt::AlignRight},
                                {.title = u"Статус"_s, .width = 160}, {.title = u"Действия"_s, .width = 140}},
          .rowHeight = 48,
          .leastWidth = 760,
          .mostRowsHeight = 720}))
{
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(ring_, 0, Qt::AlignHCenter);
    column->addWidget(content_);
    QVBoxLayout* content = columnIn(content_, 16);
    new FlowLayout(categories_);
    content->addWidget(categories_);
    content->addWidget(noCategories_);
    content->addWidget(buildMarkupRulesCard());
    connect(rules_, &DataTable::buttonPressed, this, &MarkupRulesSection::editDefaultMarkupRule);
    connect(&state, &MarkupRulesState::changed, this, &MarkupRulesSection::refresh);
    refresh();
}

QWidget* MarkupRulesSection::buildMarkupRulesCard()
{
    auto* card = new Card({.padding = 16});
    QVBoxLayout* column = columnIn(card, 12);
    QHBoxLayout* head = addRow(column, 8);
    head->addWidget(new IconView(u"tune"_s, 22, &UiColors::main));
    head->addWidget(headingLabel(u"Правила наценок по умолчанию"_s));
    head->addStretch(1);
    column->addWidget(explanation_);
    column->addWidget(rules_);
    return card;
}

void MarkupRulesSection::refresh()
{
    const DefaultMarkups* markups = state_.markups();
    const bool isWaiting = state_.isLoading() && !markups;
    ring_->setVisible(isWaiting);
    content_->setVisible(!isWaiting);
    if (isWaiting)
        return; // the chips stay as they are, so that the focus comes back to them
    const DefaultMarkups shown = markups ? *markups : DefaultMarkups();
    buildMarkupCategoryChips(shown.categories);
    const bool isGlobal = state_.categoryKey() == "global"_L1
        || std::ranges::find(shown.rules, MarkupLevel::production, &DefaultMarkupRule::level) != shown.rules.end();
    explanation_->set(buildMarkupRulesExplanation(isGlobal));
    rules_->show(tableRowsOf(shown.rules, &DefaultMarkupRule::id,
        [this](const DefaultMarkupRule& rule) { return buildMarkupRuleRow(rule); }));
}

void MarkupRulesSection::buildMarkupCategoryChips(const QList<MarkupCategory>& categories)
{
    if (categories != shownCategories_) {
        qDeleteAll(std::exchange(chips_, {}));
        shownCategories_ = categories;
        for (const MarkupCategory& category : categories) {
            auto* chip = new ChoiceChip({.text = category.label});
            chip->setEnabled(category.isEnabled);
            setHint(chip, category.isEnabled ? QString() : markupToCome);
            categories_->layout()->addWidget(chip);
            chip->show();
            connect(
                chip, &ChoiceChip::clicked, &state_, [this, key = category.key] { state_.selectMarkupCategory(key); });
            chips_.append(chip);
        }
    }
    for (int at = 0; at < chips_.size(); ++at)
        chips_[at]->setChecked(shownCategories_[at].key == state_.categoryKey());
    categories_->setVisible(!categories.isEmpty());
    noCategories_->setVisible(categories.isEmpty());
}

TableRow MarkupRulesSection::buildMarkupRuleRow(const DefaultMarkupRule& rule) const
{
    const bool isBase = rule.level() != MarkupLevel::group;
    const Weight weight = isBase ? Weight::bold : Weight::normal;
    QColor UiColors::*const color = isBase ? &UiColors::success : &UiColors::text;
    const QString percent = (rule.percentInForce.isEmpty() ? u"0"_s : rule.percentInForce) + u'%';
    return {.cells = {{.text = rule.label, .lines = 2, .weight = weight, .color = color},
                {.text = markupOriginText(rule), .weight = weight, .color = color},
                {.text = percent,
                    .weight = Weight::bold,
                    .color = !isBase && rule.inherits == true ? &UiColors::secondaryText : color},
                {.text = rule.isEnabled ? u"Активна"_s : u"Будущий раздел"_s,
                    .weight = weight,
                    .color = rule.isEnabled ? &UiColors::success : &UiColors::secondaryText},
                {.buttons = {markupButton(rule, state_.isSaving())}}},
        .tint = isBase ? faded(colorsOf(this).success, 0.08) : QColor()};
}

void MarkupRulesSection::editDefaultMarkupRule(const QString& id)
{
    const DefaultMarkups* markups = state_.markups();
    if (!markups)
        return;
    const auto rule = std::ranges::find(markups->rules, id, &DefaultMarkupRule::id);
    if (rule != markups->rules.end())
        openDialog(*this, new MarkupRuleDialog(state_, *rule));
}
