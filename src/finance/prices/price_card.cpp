#include "finance/prices/price_card.h"

#include "finance/finance_screen_state.h"
#include "finance/prices/price_block.h"
#include "finance/prices/price_dialog.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/thin_progress.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"
#include "ui/lists/keyed_rows.h"
#include "ui/pages/state_panel.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static DataTable* tableFor(const PriceTable& table)
{
    constexpr int buttonWidth = 150;
    DataTableOptions options{.rowHeight = table.rowHeight,
        .headerHeight = table.headerHeight,
        .leastWidth = table.leastWidth,
        .mostRowsHeight = table.mostHeight - table.headerHeight};
    for (const PriceColumn& column : table.columns)
        options.columns.append(column.column);
    options.columns.append({.title = u"Действия"_s, .width = buttonWidth});
    return new DataTable(options);
}

PriceCard::PriceCard(FinanceScreenState& state, const PriceTable& table)
    : Card({.padding = 16}), state_(state), table_(table), ring_(new BusyRing(18)), share_(new ThinProgress(6)),
      counts_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0})),
      message_(new ElidedLabel(
          {}, {.color = &UiColors::secondaryText, .lines = 0, .alignment = Qt::AlignLeft | Qt::AlignTop})),
      list_(new QWidget), rows_(tableFor(table)), blocks_(new KeyedRows({.gap = 25, .hasDividers = true})),
      nothing_(new StatePanel({.icon = table.texts.icon, .title = table.texts.emptyTitle, .text = table.texts.empty}))
{
    QVBoxLayout* column = columnIn(this, 12);
    QHBoxLayout* head = addRow(column, 8);
    head->addWidget(new IconView(table.texts.icon, 22, &UiColors::main));
    head->addWidget(headingLabel(table.texts.title));
    head->addWidget(ring_);
    head->addStretch(1);
    column->addWidget(share_);
    column->addWidget(counts_);
    if (table.buildTools)
        column->addWidget(table.buildTools(state));
    QVBoxLayout* list = columnIn(list_, 8);
    if (!table.texts.heading.isEmpty())
        list->addWidget(new ElidedLabel(table.texts.heading, {.weight = Weight::bold}));
    list->addWidget(rows_);
    list->addWidget(blocks_);
    column->addWidget(list_);
    column->addWidget(message_);
    column->addWidget(nothing_);
    connect(rows_, &DataTable::buttonPressed, this, &PriceCard::editPrice);
    connect(&state, &FinanceScreenState::changed, this, &PriceCard::refresh);
    refresh();
}

void PriceCard::resizeEvent(QResizeEvent* event)
{
    Card::resizeEvent(event);
    const bool isNarrow = contentsRect().width() < table_.blocksBelow;
    if (std::exchange(isNarrow_, isNarrow) != isNarrow)
        refresh();
}

void PriceCard::refresh()
{
    if (state_.prices().table() != &table_)
        return;
    ring_->setVisible(state_.isLoadingCoverage());
    showCounts(state_.prices().coverage());
    showList();
}

void PriceCard::showCounts(const PriceCoverageMap& coverage)
{
    const auto countOf = [&coverage](QStringView key) { return parseLooseInt(coverage.value(key)).value_or(0); };
    const qint64 total = countOf(u"total"), priced = countOf(u"priced");
    share_->setValue(total > 0 ? std::clamp(qreal(priced) / qreal(total), 0.0, 1.0) : 0);
    const bool isKnown = !coverage.isEmpty() || !(state_.isLoadingCoverage() || state_.canRetry());
    counts_->setText(isKnown ? table_.texts.counts.arg(priced).arg(total).arg(countOf(u"missing"))
                             : QString(QChar::Nbsp)); // keeps its line
}

void PriceCard::showList()
{
    const bool staysInSight = table_.answersCoverage && !state_.prices().coverage().isEmpty();
    if (state_.isLoadingCoverage() && !staysInSight) {
        if (!list_->isHidden()) // in its height, so that nothing below it jumps
            message_->setMinimumHeight(list_->height());
        return showMessage(table_.texts.updating);
    }
    message_->setMinimumHeight(0);
    if (state_.prices().coverage().isEmpty() && state_.canRetry())
        return showOnly(nullptr); // nobody knows what there is
    const QList<PriceRow> rows = state_.prices().shownRows();
    if (rows.isEmpty()) {
        const bool isFiltered = !table_.texts.emptyFilter.isEmpty() && !state_.prices().rows().isEmpty();
        if (!isFiltered && !table_.texts.emptyTitle.isEmpty())
            return showOnly(nothing_);
        return showMessage(isFiltered ? table_.texts.emptyFilter : table_.texts.empty);
    }
    showRows(rows); // first: the list takes its height when it appears
    showOnly(list_);
    if (state_.prices().place() != shownPlace_)
        rows_->scrollToTop();
    shownPlace_ = state_.prices().place();
}

void PriceCard::showRows(const QList<PriceRow>& rows)
{
    rows_->setVisible(!isNarrow_);
    blocks_->setVisible(isNarrow_);
    if (!isNarrow_)
        return rows_->show(tableRowsOf(rows, &PriceRow::id, [this](const PriceRow& row) { return tableRowOf(row); }));
    const auto make = [this](const PriceRow& row) {
        auto* block = new PriceBlock(table_);
        connect(block, &PriceBlock::pressed, this, [this, id = row.id] { editPrice(id); });
        return block;
    };
    blocks_->show(rowsOf(rows, &PriceRow::id, make,
        [this](PriceBlock* block, const PriceRow& row) { block->refresh(row, buttonOf(row)); }));
}

void PriceCard::showMessage(const QString& text)
{
    message_->setText(text);
    showOnly(message_);
}

void PriceCard::showOnly(QWidget* part)
{
    for (QWidget* other : {list_, static_cast<QWidget*>(message_), static_cast<QWidget*>(nothing_)})
        if (other != part)
            other->hide();
    if (part) // last, so that it finds its place at once
        part->show();
}

TableRow PriceCard::tableRowOf(const PriceRow& row) const
{
    TableRow shown;
    for (const PriceColumn& column : table_.columns)
        shown.cells.append(column.cell(row));
    shown.cells.append({.buttons = {buttonOf(row)}});
    return shown;
}

TableButton PriceCard::buttonOf(const PriceRow& row) const
{
    if (row.obstacle)
        return {.name = u"price"_s,
            .icon = u"warning_amber"_s,
            .text = row.obstacle->text,
            .hint = row.obstacle->hint,
            .isEnabled = false};
    const bool isSaving = state_.prices().savingPrices().contains(row.id);
    return {.name = u"price"_s,
        .icon = u"edit"_s,
        .text = row.price ? u"Изменить"_s : u"Указать цену"_s,
        .color = &UiColors::main,
        .elementKey = u"price-"_s + row.id,
        .isEnabled = !row.id.isEmpty(),
        .isBusy = isSaving};
}

Task<> PriceCard::editPrice(QString id)
{
    const QList<PriceRow> rows = state_.prices().rows();
    const auto row = std::ranges::find(rows, id, &PriceRow::id);
    if (row == rows.end())
        co_return;
    const auto change = state_.prices().changeOf(*row);
    co_await openDialog(*this,
        new PriceDialog(table_.ask(*row),
            [this, row = *row, change](std::optional<double> price) { return save(row, price, change); }));
    if (!state_.prices().savingPrices().contains(id)) // else nobody has read yet what becomes of it
        state_.setError(FinanceSource::prices, {});
}

Task<QString> PriceCard::save(PriceRow row, std::optional<double> price, std::shared_ptr<RecordChange> change)
{
    const bool isWritten = co_await state_.prices().savePrice(row, price, change);
    co_return isWritten ? QString() : state_.errorOf(FinanceSource::prices);
}
