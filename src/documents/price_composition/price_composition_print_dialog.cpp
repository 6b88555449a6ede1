#include "documents/price_composition/price_composition_print_dialog.h"

#include "ui/controls/check_row.h"
#include "ui/controls/choice_chip.h"
#include "ui/controls/note_box.h"
#include "ui/controls/section_card.h"
#include "ui/controls/switch_row.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/even_columns.h"
#include "ui/fields/dropdown_field.h"
#include "ui/layouts.h"
#include "ui/pages/load_view.h"
#include "ui/pages/set_blocked.h"

using namespace Qt::StringLiterals;

using Options = PriceCompositionOptions;

struct PriceCompositionPrintDialog::SwitchLook {
    QString text;
    bool Options::*part;
    QString hint = {};
    QString key = {};
    QWidget* below = nullptr; // belongs to it
};

PriceCompositionPrintDialog::PriceCompositionPrintDialog(ApiClient& api, const PriceCompositionPrintArgs& args)
    : DialogOf(
        {.title = u"Печать состава позиции "_s + args.positionLabel, .width = 828, .isTall = true, .mostHeight = 828}),
      state_(api, notices_, outlet_, args), content_(new QWidget)
{
    setElementKey(this, u"position-price-composition-dialog"_s);
    sourceNote_ = noteLabel({});
    warnings_ = new NoteBox;
    warningsReason_ = noteLabel(u"Обязательные предупреждения скрыть нельзя"_s); // readable, unlike a locked row's hint
    constexpr int indent = 52; // stands below the text of its switch
    warningsReason_->setContentsMargins(indent, 0, 0, 4);
    QVBoxLayout* column = columnIn(content_, 12);
    column->addWidget(buildSource());
    column->addWidget(warnings_);
    column->addWidget(buildPresets());
    column->addWidget(buildSwitches(u"Шапка и эскиз"_s,
        {{u"Шапка документа"_s, &Options::showHeader},
            {u"Эскиз изделия"_s, &Options::showDrawing, u"Сохранённое изображение из конструктора с размерами"_s,
                u"position-price-print-show-drawing"_s},
            {u"Характеристики позиции"_s, &Options::showPositionDetails}}));
    column->addWidget(buildSwitches(u"Цена"_s,
        {{u"Сводка цены"_s, &Options::showPriceSummary}, {u"Наценка по группам"_s, &Options::showMarkupGroups},
            {u"Закупочные цены и себестоимость"_s, &Options::showPurchasePrices, {},
                u"position-price-print-show-purchase-prices"_s},
            {u"Цена изделия и итог с НДС"_s, &Options::showSalePrices}}));
    column->addWidget(buildComponents());
    column->addWidget(buildSwitches(u"Дополнительно"_s,
        {{u"Комментарии к позиции и заказу"_s, &Options::showComments},
            {u"Предупреждения расчёта"_s, &Options::showWarnings, {}, {}, warningsReason_},
            {u"Источник и версия расчёта"_s, &Options::showAudit}}));
    column->addStretch(1);

    view_ = new LoadView(content_, Reload::keepsContentUntilFailure);
    body()->addWidget(view_);
    addActions();
    connect(view_, &LoadView::retried, &state_, &PriceCompositionPrintState::loadPriceCompositionDialogState);
    connect(&state_, &State::changed, this, &PriceCompositionPrintDialog::refresh);
    refresh();
}

SectionCard* PriceCompositionPrintDialog::buildSource()
{
    auto* card = new SectionCard(u"Источник цены"_s);
    source_ = setElementKey(new DropdownField({.label = u"Что печатать"_s}), u"position-price-print-source"_s);
    card->body()->addWidget(source_);
    card->body()->addWidget(sourceNote_);
    connect(source_, &DropdownField::chosen, &state_, &PriceCompositionPrintState::selectPriceCompositionSource);
    return card;
}

SectionCard* PriceCompositionPrintDialog::buildPresets()
{
    auto* card = new SectionCard(u"Набор данных"_s);
    QHBoxLayout* row = addRow(card->body(), 8);
    const auto add = [row](const QString& text, const QString& key = {}) {
        auto* chip = setElementKey(new ChoiceChip({.text = text}), key);
        row->addWidget(chip);
        return chip;
    };
    compact_ = add(u"Кратко"_s, u"position-price-print-preset-compact"_s);
    full_ = add(u"Полностью"_s, u"position-price-print-preset-full"_s);
    custom_ = add(u"Свой набор"_s);
    custom_->setChecked(true);
    custom_->setFocusPolicy(Qt::NoFocus); // it tells, and cannot be pressed
    custom_->setAttribute(Qt::WA_TransparentForMouseEvents);
    row->addStretch(1);
    for (const auto& [chip, preset] :
        {std::pair{compact_, PriceCompositionPreset::compact}, std::pair{full_, PriceCompositionPreset::full}})
        connect(chip, &ChoiceChip::clicked, &state_,
            [this, wanted = preset] { state_.applyPriceCompositionPreset(wanted); });
    return card;
}

SectionCard* PriceCompositionPrintDialog::buildSwitches(
    const QString& title, const QList<SwitchLook>& looks, QWidget* trailing)
{
    auto* card = new SectionCard(title, trailing);
    for (const SwitchLook& look : looks) {
        auto* row = setElementKey(new SwitchRow({.text = look.text, .hint = look.hint, .isMarkFirst = true}), look.key);
        QVBoxLayout* column = addColumn(card->body(), 0);
        column->addWidget(row);
        if (look.below)
            column->addWidget(look.below);
        switches_.append({row, look.part});
        connect(row, &SwitchRow::clicked, &state_,
            [this, part = look.part](bool isOn) { state_.setPriceCompositionOption(part, isOn); });
    }
    return card;
}

SectionCard* PriceCompositionPrintDialog::buildComponents()
{
    allGroups_ = new Button({.text = u"Выбрать все"_s, .kind = ButtonKind::text, .height = 32});
    connect(allGroups_, &Button::clicked, &state_, &PriceCompositionPrintState::includeAllGroupsOrNone);
    SectionCard* card = buildSwitches(u"Комплектующие"_s,
        {{u"Детальные строки комплектующих"_s, &Options::showComponentLines, {},
            u"position-price-print-show-components"_s}},
        allGroups_);
    groups_ = new QWidget;
    constexpr int leastForTwo = 560;
    new EvenColumns(groups_, {.columns = [](int width) { return width < leastForTwo ? 1 : 2; }, .gap = 8});
    card->body()->addWidget(groups_);
    return card;
}

void PriceCompositionPrintDialog::addActions()
{
    close_ = addCancelButton(u"Закрыть"_s);
    const auto add = [this](DocumentAction action, const ButtonOptions& options, const QString& key) {
        Button* button = setElementKey(addButton(options), key);
        actions_.append({button, action});
        connect(button, &Button::clicked, &state_, [this, action] { state_.runPriceCompositionAction(action); });
    };
    add(DocumentAction::preview, {.text = u"Предпросмотр"_s, .icon = u"visibility"_s, .kind = ButtonKind::outlined},
        u"position-price-print-preview"_s);
    add(DocumentAction::print, {.text = u"Печать"_s, .icon = u"print"_s, .kind = ButtonKind::outlined},
        u"position-price-print-print"_s);
    add(DocumentAction::save,
        {.text = u"Сохранить PDF"_s,
            .icon = u"picture_as_pdf"_s,
            .kind = ButtonKind::filled,
            .busyText = u"Сохраняем..."_s},
        u"position-price-print-save"_s);
}

void PriceCompositionPrintDialog::refresh()
{
    refreshSource();
    refreshPresets();
    refreshComponents();
    const bool hasMandatoryWarnings = !state_.dialogState().mandatoryWarnings.isEmpty();
    for (const Switch& one : std::as_const(switches_)) {
        one.row->setChecked(state_.options().*one.part);
        if (one.part == &Options::showWarnings)
            one.row->setEnabled(!hasMandatoryWarnings);
    }
    warningsReason_->setVisible(hasMandatoryWarnings);
    setError(state_.options().hasSection() ? QString() : u"Выберите хотя бы один раздел документа."_s);
    refreshActions();
    view_->show(state_.isLoading(), state_.loadError()); // last: what appears is complete
    setBlocked(content_, state_.isLoading() || state_.runningAction(),
        state_.runningAction() ? BlockLook::faded : BlockLook::unchanged);
}

void PriceCompositionPrintDialog::refreshSource()
{
    const PriceCompositionDialogState& known = state_.dialogState();
    QList<Choice> choices;
    QString current;
    for (const PriceSourceOption& option : known.sourceOptions) {
        const QString key = priceCompositionSourceKey(option.offerId);
        choices.append({.key = key, .text = option.label, .isEnabled = option.isEnabled});
        if (option.isEnabled && key == state_.sourceKey())
            current = key;
    }
    source_->setChoices(choices);
    source_->setCurrent(current);
    sourceNote_->setText(known.sourceLabel);
    sourceNote_->setVisible(!known.sourceLabel.isEmpty());
    warnings_->set(
        {.text = known.mandatoryWarnings.join(u'\n'), .title = u"Расчёт не завершён"_s, .tone = NoteTone::attention});
    warnings_->setVisible(!known.mandatoryWarnings.isEmpty());
}

void PriceCompositionPrintDialog::refreshPresets()
{
    const QString& preset = state_.options().presetId;
    compact_->setChecked(preset == codeOf(PriceCompositionPreset::compact));
    full_->setChecked(preset == codeOf(PriceCompositionPreset::full));
    custom_->setVisible(preset == "custom"_L1);
}

void PriceCompositionPrintDialog::refreshComponents()
{
    const QList<ComponentGroup>& groups = state_.dialogState().availableGroups;
    if (std::exchange(shownGroups_, groups) != groups) {
        qDeleteAll(groupRows_);
        groupRows_.clear();
        for (const ComponentGroup& group : groups) {
            const QString missing = group.hasMissingPrice ? u" · есть цена не задана"_s : QString();
            auto* row = new CheckRow({.text = group.label, .hint = u"%1 строк"_s.arg(group.lineCount) + missing});
            groups_->layout()->addWidget(setElementKey(row, u"position-price-print-group-"_s + group.key));
            groupRows_.append(row);
            connect(row, &CheckRow::clicked, &state_,
                [this, key = group.key](bool isOn) { state_.includeGroup(key, isOn); });
        }
    }
    for (qsizetype i = 0; i < groupRows_.size(); ++i)
        groupRows_[i]->setChecked(state_.options().includedGroupKeys.contains(groups[i].key));
    groups_->setVisible(!groups.isEmpty());
    allGroups_->setEnabled(!groups.isEmpty());
    allGroups_->setText(state_.includesAllGroups() ? u"Снять все"_s : u"Выбрать все"_s);
}

void PriceCompositionPrintDialog::refreshActions()
{
    const std::optional<DocumentAction> running = state_.runningAction();
    close_->setEnabled(!running);
    close_->setFocusPolicy(state_.isLoading() ? Qt::NoFocus : Qt::StrongFocus); // Tab begins with what appears then
    for (const Action& one : std::as_const(actions_)) {
        one.button->setBusy(running == one.action);
        one.button->setEnabled(running == one.action || state_.canExportPriceComposition());
    }
    constexpr int leastForLongNames = 720;
    actions_.first().button->setText(window()->width() < leastForLongNames ? u"Просмотр"_s : u"Предпросмотр"_s);
}

void PriceCompositionPrintDialog::resizeEvent(QResizeEvent* event)
{
    DialogOf::resizeEvent(event);
    refreshActions();
}
