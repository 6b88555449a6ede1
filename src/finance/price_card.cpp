#include "finance/price_card.h"

#include "finance/finance_screen_state.h"
#include "finance/price_dialog.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/thin_progress.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static DataTable* tableFor(const PriceTable& table)
{
    constexpr int mostHeight = 420, buttonWidth = 180;
    DataTableOptions options{.rowHeight = table.rowHeight,
        .headerHeight = table.headerHeight,
        .leastWidth = table.leastWidth,
        .mostRowsHeight = mostHeight - table.headerHeight};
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
      list_(new QWidget), rows_(tableFor(table))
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
    list->addWidget(new ElidedLabel(table.texts.heading, {.weight = Weight::bold}));
    list->addWidget(rows_);
    column->addWidget(list_);
    column->addWidget(message_);
    connect(rows_, &DataTable::buttonPressed, this, &PriceCard::editPrice);
    connect(&state, &FinanceScreenState::changed, this, &PriceCard::refresh);
    refresh();
}

void PriceCard::refresh()
{
    if (state_.table() != &table_)
        return;
    ring_->setVisible(state_.isLoadingCoverage());
    showCounts(state_.coverage());
    showList();
}

void PriceCard::showCounts(const PriceCoverageMap& coverage)
{
    const auto countOf = [&coverage](QStringView key) { return parseLooseInt(coverage.value(key)).value_or(0); };
    const qint64 total = countOf(u"total"), priced = countOf(u"priced");
    share_->setValue(total > 0 ? std::clamp(qreal(priced) / qreal(total), 0.0, 1.0) : 0);
    counts_->setText(table_.texts.counts.arg(priced).arg(total).arg(countOf(u"missing")));
}

void PriceCard::showList()
{
    const bool staysInSight = table_.answersCoverage && !state_.coverage().isEmpty();
    if (state_.isLoadingCoverage() && !staysInSight) {
        if (!list_->isHidden()) // in its height, so that nothing below it jumps
            message_->setMinimumHeight(list_->height());
        return showMessage(table_.texts.updating);
    }
    message_->setMinimumHeight(0);
    const QList<PriceRow> rows = state_.shownRows();
    if (rows.isEmpty()) {
        const bool isFiltered = !table_.texts.emptyFilter.isEmpty() && !state_.rows().isEmpty();
        return showMessage(isFiltered ? table_.texts.emptyFilter : table_.texts.empty);
    }
    message_->hide();
    list_->show();
    rows_->show(tableRowsOf(rows, &PriceRow::id, [this](const PriceRow& row) { return tableRowOf(row); }));
    if (state_.place() != shownPlace_)
        rows_->scrollToTop();
    shownPlace_ = state_.place();
}

void PriceCard::showMessage(const QString& text)
{
    list_->hide();
    message_->setText(text);
    message_->show();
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
    const BusyIds& saving = state_.savingPrices();
    return {.name = u"price"_s,
        .icon = u"edit"_s,
        .text = row.price ? u"Изменить"_s : u"Указать цену"_s,
        .color = &UiColors::main,
        .elementKey = u"price-"_s + row.id,
        .isEnabled = !row.id.isEmpty() && (saving.isEmpty() || table_.answersCoverage),
        .isBusy = table_.answersCoverage && saving.contains(row.id)};
}

void PriceCard::editPrice(const QString& id)
{
    const QList<PriceRow> rows = state_.rows();
    const auto row = std::ranges::find(rows, id, &PriceRow::id);
    if (row != rows.end())
        openDialog(*this, new PriceDialog(table_.ask(*row), [this, row = *row](std::optional<double> price) {
            return save(row, price);
        }));
}

Task<QString> PriceCard::save(PriceRow row, std::optional<double> price)
{
    const bool isWritten = co_await state_.savePrice(row, price);
    co_return isWritten ? QString() : state_.errorOf(FinanceSource::prices);
}
