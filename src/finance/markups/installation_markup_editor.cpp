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

static const QString percentKey = u"markup_percent"_s;

static std::optional<double> commonMarkupOf(const PriceCoverageMap& coverage)
{
    return parseNumericText(coverage.value(percentKey));
}

static QJsonObject markupRecord(std::optional<double> percent)
{
    return {{u"id"_s, markupWrite}, {percentKey, numberOrNull(percent)}};
}

static Task<QList<QJsonObject>> fetchCommonMarkup(ApiClient& api, QString productionId)
{
    const auto coverage = co_await confirmedCoverage(co_await fetchInstallationMaterialCoverage(api, productionId));
    co_return QList<QJsonObject>{markupRecord(commonMarkupOf(coverage))};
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
    if (state_.prices().table() != &installationMaterialPriceTable())
        return;
    const auto markup = commonMarkupOf(state_.prices().coverage());
    const QString production = state_.choice().productionId;
    if (std::exchange(productionId_, production) != production || !markup_->holdsTypedText())
        showMarkup(markup);
    markup_->setReadOnly(isSaving());
    save_->setBusy(isSaving());
    if (state_.prices().coverage().isEmpty()) // nobody knows yet
        return hint_->setText({});
    hint_->setText(markup ? u"Расчётная цена применяется одинаково ко всем материалам производства."_s
                          : u"Наценка не задана. Расчётные цены пока неизвестны."_s);
}

void InstallationMarkupEditor::showMarkup(std::optional<double> percent)
{
    markup_->setText(textOf(numberOrNull(percent)));
    shown_ = percent;
    change_.reset();
}

std::shared_ptr<RecordChange> InstallationMarkupEditor::changeOf(const QString& productionId) const
{
    ApiClient& api = state_.api();
    return std::make_shared<RecordChange>(RecordChange{.update =
                                                           [&api, productionId](const QJsonObject& typed) {
                                                               return putInstallationMaterialsMarkup(
                                                                   api, productionId, numberOf(typed, percentKey));
                                                           },
        .read = [&api, productionId] { return fetchCommonMarkup(api, productionId); },
        .formOf = [](const QJsonObject& markup) { return markup; },
        .labels = {{percentKey, u"Общая наценка"_s}},
        .opened = markupRecord(shown_)});
}

Task<> InstallationMarkupEditor::saveInstallationMaterialsMarkup()
{
    const QString production = state_.choice().productionId;
    if (production.isEmpty() || isSaving())
        co_return;
    const auto percent = parseNumericText(QStringView(markup_->text()));
    if (!percent || *percent < 0 || *percent > 1000)
        co_return state_.notices().tell(u"Введите наценку от 0 до 1000%"_s, TopToastType::error);
    if (!change_)
        change_ = changeOf(production);
    const bool isWritten =
        co_await state_.prices().save(markupWrite, changeKnowingly(state_.api(), change_, markupRecord(percent)),
            {.saved = u"Наценка монтажных материалов сохранена"_s,
                .savedLook = TopToastType::success,
                .failed = u"Не удалось сохранить наценку"_s,
                .isRefusalTold = true});
    if (isWritten)
        showMarkup(percent); // no longer typed: it follows the coverage again
}

bool InstallationMarkupEditor::isSaving() const
{
    return state_.prices().savingPrices().contains(markupWrite);
}
