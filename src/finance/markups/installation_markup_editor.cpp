#include "finance/markups/installation_markup_editor.h"

#include "finance/finance_screen_state.h"
#include "finance/prices/installation_material_prices.h"
#include "ui/controls/button.h"
#include "ui/display/divider.h"
#include "ui/display/elided_label.h"
#include "ui/fields/number_field.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static const QString markupWrite = u"installation-materials-markup"_s; // among the prices that are being saved

static constexpr int boxHeight = 44; // of the field without its label

static std::optional<double> commonMarkupOf(const PriceCoverageMap& coverage)
{
    return parseNumericText(coverage.value("markup_percent"_L1));
}

InstallationMarkupEditor::InstallationMarkupEditor(FinanceScreenState& state)
    : state_(state), markup_(new NumberField(Digits::withSignAndDecimals,
                         {.label = u"Общая наценка"_s, .hint = u"Не задано"_s, .suffix = u"%"_s})),
      save_(new Button({.text = u"Сохранить наценку"_s, .icon = u"save"_s, .height = boxHeight})),
      hint_(new ElidedLabel({},
          {.size = 12, .color = &UiColors::secondaryText, .lines = 0, .alignment = Qt::AlignLeft | Qt::AlignVCenter}))
{
    QVBoxLayout* column = columnIn(this, 16);
    parts_ = addRow(column, 12);
    markup_->setFixedWidth(220);
    parts_->addWidget(markup_);
    action_ = addRow(parts_, 12, 1);
    action_->addWidget(save_, 0, Qt::AlignLeft | Qt::AlignBottom); // beside the box of the field, not its label
    action_->addWidget(hint_, 1, Qt::AlignBottom);
    column->addWidget(new Divider);
    connect(save_, &Button::clicked, this, &InstallationMarkupEditor::saveInstallationMaterialsMarkup);
    connect(markup_, &NumberField::submitted, this, &InstallationMarkupEditor::saveInstallationMaterialsMarkup);
    connect(&state, &FinanceScreenState::changed, this, &InstallationMarkupEditor::refresh);
    refresh();
}

void InstallationMarkupEditor::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    const bool isWide = width() >= 620;
    const auto direction = isWide ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom;
    parts_->setDirection(direction);
    action_->setDirection(direction);
    hint_->setMinimumHeight(isWide ? boxHeight : 0);
}

void InstallationMarkupEditor::refresh()
{
    if (state_.table() != &installationMaterialPriceTable())
        return;
    const auto markup = commonMarkupOf(state_.coverage());
    const QString production = state_.choice().productionId;
    if (std::exchange(productionId_, production) != production || !markup_->holdsTypedText())
        markup_->setText(textOf(numberOrNull(markup)));
    markup_->setReadOnly(isSaving());
    save_->setBusy(isSaving());
    if (state_.coverage().isEmpty()) // nobody knows yet
        return hint_->setText({});
    hint_->setText(markup ? u"Расчётная цена применяется одинаково ко всем материалам производства."_s
                          : u"Наценка не задана. Расчётные цены пока неизвестны."_s);
}

Task<> InstallationMarkupEditor::saveInstallationMaterialsMarkup()
{
    const QString production = state_.choice().productionId;
    if (production.isEmpty() || isSaving())
        co_return;
    const auto percent = parseNumericText(QStringView(markup_->text()));
    if (!percent || *percent < 0 || *percent > 1000)
        co_return state_.notices().tell(u"Введите наценку от 0 до 1000%"_s, TopToastType::error);
    const bool isWritten =
        co_await state_.save(markupWrite, putInstallationMaterialsMarkup(state_.api(), production, *percent),
            {.saved = u"Наценка монтажных материалов сохранена"_s,
                .savedLook = TopToastType::success,
                .failed = u"Не удалось сохранить наценку"_s,
                .isRefusalTold = true});
    if (isWritten)
        markup_->setText(markup_->text()); // no longer typed: it follows the coverage again
}

bool InstallationMarkupEditor::isSaving() const
{
    return state_.savingPrices().contains(markupWrite);
}
