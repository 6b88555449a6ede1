#include "catalogs/thresholds/threshold_system_card.h"

#include "catalogs/thresholds/threshold_add_rule_menu.h"
#include "catalogs/thresholds/threshold_colors.h"
#include "catalogs/thresholds/threshold_issue_list.h"
#include "catalogs/thresholds/threshold_rule_card.h"
#include "catalogs/thresholds/threshold_system_header.h"
#include "catalogs/thresholds/threshold_texts.h"
#include "ui/controls/button.h"
#include "ui/display/detail_line.h"
#include "ui/element_key.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"
#include "ui/pages/set_blocked.h"

#include <QKeyEvent>

#include <numeric>

using namespace Qt::StringLiterals;

ThresholdSystemCard::ThresholdSystemCard(OfficeDoorThresholdState& state, const QString& profileSystemId)
    : Card({.padding = 18}), state_(state), profileSystemId_(profileSystemId), form_(new QWidget),
      header_(new ThresholdSystemHeader(profileSystemId)), rules_(new KeyedRows({.gap = 12})),
      withoutRules_(new Card({.isTinted = true})), withoutRulesText_(paragraphLabel({})),
      add_(new ThresholdAddRuleMenu(profileSystemId)),
      notes_(setElementKey(
          new TextField({.label = u"Примечание к узлу"_s, .hint = u"Необязательно"_s, .leastLines = 1, .mostLines = 4}),
          u"aluminum-threshold-notes-"_s + profileSystemId)),
      issues_(new ThresholdIssueList), unsaved_(new DetailLine(u"edit_note"_s)),
      save_(setElementKey(new Button({.text = u"Сохранить узел"_s, .icon = u"save"_s}),
          u"save-aluminum-threshold-"_s + profileSystemId))
{
    unsaved_->setColor(thresholdUnsaved);
    build();
    connectParts();
}

void ThresholdSystemCard::build()
{
    auto* column = columnIn(this, 16);
    column->addWidget(form_);
    column->addWidget(save_, 0, Qt::AlignRight);

    auto* form = columnIn(form_, 12);
    form->addWidget(header_);
    form->addSpacing(4);
    auto* heading = addColumn(form, 4);
    heading->addWidget(new ElidedLabel(u"Правила по рамам"_s, {.weight = Weight::bold}));
    heading->addWidget(new ElidedLabel(
        u"Для каждой рамы задаётся свой каталожный способ соединения, свои вычеты и комплект соединителей."_s,
        {.color = &UiColors::secondaryText, .lines = 0}));
    columnIn(withoutRules_)->addWidget(withoutRulesText_);
    for (QWidget* part : std::initializer_list<QWidget*>{rules_, withoutRules_, add_, notes_, issues_, unsaved_})
        form->addWidget(part);
}

void ThresholdSystemCard::connectParts()
{
    const auto edit = [this](const auto& change) { state_.edit(profileSystemId_, change); };
    connect(header_, &ThresholdSystemHeader::switched, this,
        [edit](bool isOn) { edit([isOn](ThresholdSettings& settings) { settings.isEnabled = isOn; }); });
    connect(notes_, &TextField::edited, this,
        [edit](const QString& typed) { edit([&typed](ThresholdSettings& settings) { settings.notes = typed; }); });
    connect(add_, &ThresholdAddRuleMenu::chosen, &state_,
        [this](const QString& frameElementId) { state_.addRule(profileSystemId_, frameElementId); });
    connect(save_, &Button::clicked, &state_, [this] { state_.saveAluminumThresholdSettings(profileSystemId_); });
}

// Enter in a field means this node, not the dialog around it, which would close over it.
void ThresholdSystemCard::keyPressEvent(QKeyEvent* event)
{
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (isEnter && !event->isAutoRepeat())
        save_->click();
    event->setAccepted(isEnter);
}

void ThresholdSystemCard::refresh(const ThresholdSystem& system)
{
    const ThresholdSettings& settings = system.settings;
    const QList<QJsonObject> variants = system.variants();
    header_->refresh(system);
    refreshRules(system);
    add_->refresh(settings, variants);
    notes_->setText(settings.notes);
    issues_->showThresholdIssues(settings.changed ? QList<QJsonObject>() : thresholdNodeIssues(system.entry));
    unsaved_->setText(system.isPriced() ? u"Готовность и цена будут заново проверены сервером после сохранения."_s
                                        : u"Готовность будет заново проверена сервером после сохранения."_s);
    unsaved_->setVisible(settings.changed);
    save_->setEnabled(maySaveThreshold(settings, variants));
    save_->setBusy(system.isSaving);
    setBlocked(form_, system.isSaving);
}

void ThresholdSystemCard::refreshRules(const ThresholdSystem& system)
{
    const ThresholdSettings& settings = system.settings;
    QList<qsizetype> places(settings.rules.size());
    std::iota(places.begin(), places.end(), 0);
    const auto frameOf = [&settings](qsizetype place) { return settings.rules[place].frameElementId; };
    rules_->show(rowsOf(
        places, frameOf,
        [&](qsizetype place) { return new ThresholdRuleCard(state_, profileSystemId_, frameOf(place)); },
        [&system](ThresholdRuleCard* card, qsizetype place) { card->refresh(system, place); }));
    rules_->setVisible(!places.isEmpty());
    withoutRules_->setVisible(places.isEmpty());
    withoutRulesText_->setText(
        settings.isEnabled ? u"Добавьте хотя бы одно правило рамы."_s : u"Правила рам ещё не настроены."_s);
    withoutRulesText_->setColor(settings.isEnabled ? &UiColors::error : &UiColors::secondaryText);
}
