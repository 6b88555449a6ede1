#include "finance/price_import/price_preview_card.h"

#include "finance/price_import/price_diagnosis.h"
#include "finance/price_import/price_import_steps.h"
#include "finance/price_import/price_preview_rows.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"
#include "ui/theme/painting.h"

#include <QEvent>

using namespace Qt::StringLiterals;

namespace {

struct PreviewCount {
    QString label, key;
    QColor UiColors::*color;
};

const QList<PreviewCount>& previewCounts()
{
    static const QList<PreviewCount> counts{{u"Совпало: "_s, u"matched"_s, &UiColors::success},
        {u"Не найдено: "_s, u"unmatched"_s, &UiColors::error}, {u"Дубликаты: "_s, u"duplicate"_s, &UiColors::attention},
        {u"Ошибки: "_s, u"invalid"_s, &UiColors::error}};
    return counts;
}

DataTable* buildPreviewTable(const PreviewColumns& columns)
{
    constexpr int headerHeight = 40, mostHeight = 480;
    return new DataTable(
        {.columns = {{.width = 44}, {.title = u"Строка"_s, .width = 68}, {.title = u"Статус"_s, .width = 112},
             {.title = columns.keyHeading, .share = 3}, {.title = columns.itemHeading, .share = 4},
             {.title = columns.priceHeading, .width = 92, .alignment = Qt::AlignRight},
             {.title = u"Сообщение"_s, .share = 3}},
            .rowHeight = 44,
            .headerHeight = headerHeight,
            .leastWidth = 830, // all of it is in sight in the smallest window
            .mostRowsHeight = mostHeight - headerHeight});
}

} // namespace

PricePreviewCard::PricePreviewCard(FinanceScreenState& state, PriceListKind kind)
    : Card({.padding = 16}), state_(state), kind_(kind), gaps_(buildCoverageGapsCard()),
      unused_(buildUnusedPriceRowsCard()), rows_(buildPreviewTable(previewColumnsOf(kind))),
      apply_(new Button({.text = {}, .icon = u"save"_s, .kind = ButtonKind::filled, .busyText = u"Сохранение..."_s}))
{
    constexpr int mostPolicies = 4;
    QVBoxLayout* column = columnIn(this, 12);
    column->addWidget(headingLabel(u"Проверка прайса"_s));
    summary_ = addChips(counts_, int(previewCounts().size()));
    column->addWidget(summary_);
    if (kind == PriceListKind::fillings)
        column->addWidget(addChips(policy_, mostPolicies));
    for (QWidget* part : {static_cast<QWidget*>(gaps_), static_cast<QWidget*>(unused_), static_cast<QWidget*>(rows_)})
        column->addWidget(part);
    column->addWidget(apply_, 0, Qt::AlignLeft);
    connect(rows_, &DataTable::marked, this, [this](const QString& rowId, int /*column*/, bool isTicked) {
        togglePreviewRowSelection(state_.priceImport(), rowId, isTicked);
    });
    connect(apply_, &Button::clicked, &state, [&state] { applyPurchasePriceImport(state); });
}

QWidget* PricePreviewCard::addChips(QList<StatusChip*>& chips, int count)
{
    auto* line = new QWidget;
    auto* flow = new FlowLayout(line);
    for (int i = 0; i < count; ++i) {
        chips.append(new StatusChip);
        flow->addWidget(chips.last());
    }
    return line;
}

void PricePreviewCard::changeEvent(QEvent* event)
{
    Card::changeEvent(event);
    if (event->type() == QEvent::PaletteChange && preview_)
        showRows(); // their tints
}

void PricePreviewCard::refresh()
{
    const PriceListImport& import = state_.priceImport();
    const PriceImportDraft& draft = import.draft();
    setVisible(draft.preview.has_value());
    if (preview_ != draft.preview) {
        preview_ = draft.preview;
        showPreview(preview_.value_or(QJsonObject()));
    }
    if (!preview_)
        return;
    showRows();
    const bool isApplying = import.running() == ImportStep::write;
    apply_->setText(u"Применить выбранные (%1)"_s.arg(ticked_.size()));
    apply_->setBusy(isApplying);
    apply_->setEnabled(isApplying || (!import.running() && !ticked_.isEmpty()));
}

void PricePreviewCard::showPreview(const QJsonObject& preview)
{
    const QJsonObject found = objectOf(preview, u"counts");
    for (qsizetype i = 0; i < counts_.size(); ++i) {
        const PreviewCount& kind = previewCounts()[i];
        const qint64 count = parseLooseInt(found.value(kind.key)).value_or(0);
        counts_[i]->set({.text = kind.label + QString::number(count),
            .isPill = true,
            .role = count > 0 ? kind.color : &UiColors::secondaryText});
    }
    const QStringList policies = glassPricingPolicyTexts(preview);
    for (qsizetype i = 0; i < policy_.size(); ++i) {
        policy_[i]->setVisible(i < policies.size());
        policy_[i]->set({.text = policies.value(i), .icon = u"rule"_s, .isPill = true});
    }
    gaps_->set(coverageGapsIn(preview));
    unused_->set(unusedPriceRowsIn(preview));
    source_ =
        tableRowsOf(previewRowsOf(preview), rowIdText, [this](const QJsonObject& row) { return tableRowOf(row); });
}

void PricePreviewCard::showRows()
{
    const QStringList& ids = state_.priceImport().draft().selectedRowIds;
    ticked_ = QSet<QString>(ids.begin(), ids.end());
    rows_->setVisible(!source_.keys.isEmpty());
    rows_->show(source_);
}

TableRow PricePreviewCard::tableRowOf(const QJsonObject& row) const
{
    const PreviewColumns& columns = previewColumnsOf(kind_);
    const PreviewStatus status = previewStatusOf(row);
    const QString id = rowIdText(row), key = textOf(row, columns.key);
    const bool isTicked = ticked_.contains(id);
    const bool mayBeTicked = isMatchedRow(row) && !id.isEmpty();
    const auto cell = [](const QString& text) { return TableCell{.text = text, .lines = 2, .hint = text}; };
    const UiColors& colors = colorsOf(this);
    TableRow shown{
        .cells = {{.mark = TableMark::tick,
                      .isMarked = isTicked,
                      .isMarkEnabled = mayBeTicked,
                      .markHint = mayBeTicked ? u"Применить цену: "_s + key : QString()},
            cell(textOf(row, u"row_number")), {.chip = StatusChipOptions{.text = status.text, .role = status.color}},
            cell(key), cell(columns.item(row)), cell(textOf(row, columns.price)), cell(textOf(row, u"message"))}};
    if (isTicked)
        shown.tint = faded(colors.main, hoverShare);
    else if (status.isTinted)
        shown.tint = faded(colors.*status.color, pressShare);
    return shown;
}
