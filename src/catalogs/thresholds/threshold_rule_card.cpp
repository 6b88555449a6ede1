#include "catalogs/thresholds/threshold_rule_card.h"

#include "catalogs/thresholds/threshold_colors.h"
#include "catalogs/thresholds/threshold_connector_list.h"
#include "catalogs/thresholds/threshold_issue_list.h"
#include "catalogs/thresholds/threshold_node_details.h"
#include "catalogs/thresholds/threshold_texts.h"
#include "ui/beside_or_below.h"
#include "ui/controls/icon_button.h"
#include "ui/dialogs/questions.h"
#include "ui/display/elided_label.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/even_columns.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/number_field.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

ThresholdRuleCard::ThresholdRuleCard(
    OfficeDoorThresholdState& state, const QString& profileSystemId, const QString& frameElementId)
    : Card({.padding = 14}), state_(state), profileSystemId_(profileSystemId), frameElementId_(frameElementId),
      title_(new ElidedLabel({}, {.weight = Weight::bold})),
      frameName_(new ElidedLabel({}, {.color = &UiColors::secondaryText})), readiness_(new StatusChip),
      price_(new StatusChip), variant_(new DropdownField({.label = u"Вариант соединения из каталога"_s,
                                  .help = u"Фрезерование выбирается только по схеме поставщика для этой рамы."_s})),
      details_(new ThresholdNodeDetails), side_(new NumberField(Digits::withSignAndDecimals,
                                              {.label = u"Уменьшение каждой боковой стойки"_s, .suffix = u"мм"_s})),
      length_(new NumberField(Digits::withSignAndDecimals,
          {.label = u"Какой длины должен быть порог на двери шириной 1 метр?"_s, .suffix = u"мм"_s})),
      notes_(new TextField(
          {.label = u"Примечание к правилу рамы"_s, .hint = u"Необязательно"_s, .leastLines = 1, .mostLines = 4})),
      connectors_(new ThresholdConnectorList), issues_(new ThresholdIssueList)
{
    setElementKey(this, keyOf(u"rule"_s));
    setElementKey(variant_, keyOf(u"variant"_s));
    setElementKey(side_, keyOf(u"side-reduction"_s));
    setElementKey(length_, keyOf(u"length-deduction"_s));
    setElementKey(notes_, keyOf(u"rule-notes"_s));
    auto* column = columnIn(this, 12);
    for (QWidget* part : std::initializer_list<QWidget*>{
             buildHeader(), variant_, details_, buildLengths(), notes_, connectors_, issues_})
        column->addWidget(part);
    connectFields();
}

QString ThresholdRuleCard::keyOf(const QString& part) const
{
    return u"aluminum-threshold-%1-%2-%3"_s.arg(part, profileSystemId_, frameElementId_);
}

QWidget* ThresholdRuleCard::buildHeader()
{
    auto* texts = new QWidget;
    auto* lines = columnIn(texts, 2);
    lines->addWidget(title_);
    lines->addWidget(frameName_);
    auto* states = new QWidget;
    auto* chips = new FlowLayout(states, {.gap = 6, .lineGap = 6});
    chips->addWidget(readiness_);
    chips->addWidget(price_);
    auto* remove = new IconButton({.icon = u"delete_outline"_s, .hint = u"Удалить правило рамы"_s});
    setElementKey(remove, u"remove-aluminum-threshold-rule-%1-%2"_s.arg(profileSystemId_, frameElementId_));
    chips->addWidget(remove);
    connect(remove, &IconButton::clicked, this, &ThresholdRuleCard::removeThresholdRule);

    auto* header = new QWidget;
    auto* row = new BesideOrBelow(header, {.leastWidth = 640, .gap = 12, .lineGap = 8});
    row->addWidget(texts);
    row->addWidget(states);
    return header;
}

QWidget* ThresholdRuleCard::buildLengths()
{
    const auto addHelp = [this](NumberField* field, const QString& title, const QString& text,
                             const ThresholdLengthTexts& texts) {
        auto* help = new IconButton({.icon = u"help_outline"_s, .hint = u"Что означает этот параметр?"_s, .size = 32});
        field->setTrailing(help);
        connect(help, &IconButton::clicked, this,
            [=, this, &texts] { infoDialog(*this, title, text + texts.explanation + u'.'); });
    };
    addHelp(side_, u"Уменьшение боковых стоек"_s,
        u"Это технологический вычет каждой вертикальной стойки, а не физическая высота порога. Нижний торец режется "
        "под 90°. Значение берётся из схемы стыка этой рамы и выбранного соединителя.\n\nПример для двери высотой "
        "2000 мм: "_s,
        sideTexts_);
    addHelp(length_, u"Длина алюминиевого порога"_s,
        u"Введите готовую длину порога для двери шириной 1000 мм. Rivton сам вычислит и сохранит общий "
        "технологический вычет для этой рамы и выбранного соединения.\n\n"_s,
        lengthTexts_);

    auto* lengths = new QWidget;
    constexpr int leastForTwo = 720;
    auto* columns =
        new EvenColumns(lengths, {.columns = [](int width) { return width < leastForTwo ? 1 : 2; }, .gap = 16});
    columns->addWidget(side_);
    columns->addWidget(length_);
    return lengths;
}

void ThresholdRuleCard::connectFields()
{
    connect(variant_, &DropdownField::chosen, this,
        [this](const QString& id) { edit([&id](ThresholdRule& rule) { chooseThresholdVariant(rule, id); }); });
    const auto follow = [this](TextField* field, QString ThresholdRule::*text) {
        connect(field, &TextField::edited, this,
            [this, text](const QString& typed) { edit([text, &typed](ThresholdRule& rule) { rule.*text = typed; }); });
    };
    follow(side_, &ThresholdRule::sideReductionInput);
    follow(length_, &ThresholdRule::thresholdLengthInput);
    follow(notes_, &ThresholdRule::notes);
}

// A second click may come before the card has gone.
bool ThresholdRuleCard::isIn(const ThresholdSettings& settings) const
{
    return place_ < settings.rules.size() && settings.rules[place_].frameElementId == frameElementId_;
}

void ThresholdRuleCard::edit(const std::function<void(ThresholdRule&)>& change)
{
    state_.edit(profileSystemId_, [&](ThresholdSettings& settings) {
        if (isIn(settings))
            change(settings.rules[place_]);
    });
}

void ThresholdRuleCard::removeThresholdRule()
{
    state_.edit(profileSystemId_, [this](ThresholdSettings& settings) {
        if (isIn(settings))
            settings.rules.removeAt(place_);
    });
}

void ThresholdRuleCard::refresh(const ThresholdSystem& system, qsizetype place)
{
    place_ = place;
    const ThresholdSettings& settings = system.settings;
    const ThresholdRule& rule = settings.rules[place];
    const ThresholdRuleFacts facts = thresholdRuleFacts(system.entry, rule);
    refreshHeader(facts, settings.changed);
    refreshFields(rule, facts, settings.isEnabled);
    details_->refresh(facts, {.isPriced = system.isPriced(), .isChanged = settings.changed});
    connectors_->refresh(facts.selected, system.isPriced());
    issues_->showThresholdIssues(settings.changed ? QList<QJsonObject>() : thresholdRuleIssues(facts.saved));
}

void ThresholdRuleCard::refreshHeader(const ThresholdRuleFacts& facts, bool isChanged)
{
    title_->setText(u"Для рамы "_s + textOr(facts.described.value(u"frame_article"), u"без артикула"_s));
    frameName_->setText(textOf(facts.described, u"frame_name"));
    frameName_->setVisible(!frameName_->text().isEmpty());
    const auto show = [](StatusChip* chip, bool isReady, const QString& ready, const QString& otherwise) {
        chip->set({.text = isReady ? ready : otherwise,
            .color = thresholdReady,
            .isPill = true,
            .role = isReady ? nullptr : &UiColors::error});
    };
    const QString price = textOf(facts.saved, u"commercial_price_status");
    const bool isKnown = !isChanged && !facts.saved.isEmpty();
    show(readiness_, textOf(facts.saved, u"readiness_status") == "ready"_L1, u"Состав готов"_s, u"Состав не готов"_s);
    show(price_, price == "price_ready"_L1, u"Цена готова"_s, u"Цена не готова"_s);
    readiness_->setVisible(isKnown);
    price_->setVisible(isKnown && !price.isEmpty());
}

void ThresholdRuleCard::refreshFields(const ThresholdRule& rule, const ThresholdRuleFacts& facts, bool isNodeEnabled)
{
    QList<Choice> choices;
    for (const QJsonObject& variant : facts.variants)
        choices.append({.key = textOf(variant, u"id"),
            .text = thresholdVariantLabel(variant),
            .isEnabled = isTrue(variant, u"is_active")});
    variant_->setChoices(choices);
    variant_->setCurrent(rule.selectedVariantId);
    variant_->setError(thresholdVariantProblem(facts, rule, isNodeEnabled));

    sideTexts_ = sideReductionTexts(facts, rule);
    lengthTexts_ = thresholdLengthTexts(facts, rule);
    const auto show = [](NumberField* field, const QString& typed, const ThresholdLengthTexts& texts) {
        field->setText(typed);
        field->setHint(texts.hint);
        field->setError(texts.problem);
    };
    show(side_, rule.sideReductionInput, sideTexts_);
    show(length_, rule.thresholdLengthInput, lengthTexts_);
    side_->setHelp(sideTexts_.explanation + u" · нижний рез 90°"_s);
    length_->setHelp(lengthTexts_.explanation);
    notes_->setText(rule.notes);
}
