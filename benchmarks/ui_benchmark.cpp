#include "benchmarks/figures.h"

#include "ui/controls/card.h"
#include "ui/controls/icon_button.h"
#include "ui/display/detail_line.h"
#include "ui/display/elided_label.h"
#include "ui/display/status_chip.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"
#include "ui/lists/keyed_rows.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/scroll_page.h"

#include <QApplication>
#include <QScrollBar>

#include <numeric>

using namespace Qt::StringLiterals;

constexpr double frame = 16; // ms, on a smooth display

static QList<int> numbersTo(int count)
{
    QList<int> numbers(count);
    std::iota(numbers.begin(), numbers.end(), 0);
    return numbers;
}

class OrderCard : public Card {
public:
    explicit OrderCard(int number) : Card({.isClickable = true})
    {
        auto* row = rowIn(this, 16);
        auto* names = addColumn(row, 2, 3);
        names->addWidget(new ElidedLabel(u"№ %1"_s.arg(number), {.weight = Weight::bold}));
        names->addWidget(new ElidedLabel(u"Северная Ольга Петровна %1"_s.arg(number)));
        auto* places = addColumn(row, 4, 5);
        places->addWidget(new CardInfoRow(u"place"_s, u"Москва, Лесная улица, %1, кв. 118"_s.arg(number)));
        places->addWidget(new CardInfoRow(u"person"_s, u"Анна Лебедева"_s));
        row->addWidget(new StatusChip({.text = u"В производстве"_s, .color = 0x2563eb}));
        row->addWidget(new CardInfoRow(u"inventory_2"_s, u"4 позиции · %1 400 ₽"_s.arg(number)), 2);
        row->addWidget(new CardInfoRow(u"event"_s, u"12.03.26"_s), 1);
        row->addWidget(new IconButton({.icon = u"more_vert"_s, .hint = u"Действия"_s}));
    }
};

static const auto keyOf = [](int number) { return QString::number(number); };

static RowSource cards(int count)
{
    return rowsOf(
        numbersTo(count), keyOf, [](int number) { return new OrderCard(number); }, [](OrderCard*, int) {});
}

// From nothing to the picture of all fifty.
static void fiftyCards(benchmark::State& state)
{
    const RowSource source = cards(50);
    QImage picture(1100, 4000, QImage::Format_RGB32);
    setLimit(state, frame);
    for (auto _ : state) {
        auto* rows = new KeyedRows;
        rows->show(source);
        rows->resize(1100, rows->sizeHint().height());
        rows->render(&picture);
        state.PauseTiming();
        delete rows;
        QCoreApplication::processEvents();
        state.ResumeTiming();
    }
}
BENCHMARK(fiftyCards);

static void scrollThrough(benchmark::State& state, QAbstractScrollArea& list)
{
    list.resize(1100, 900);
    list.show();
    QCoreApplication::processEvents();
    double worst = 0;
    int step = 60; // px for each frame
    for (auto _ : state) {
        const double before = processorTime();
        QScrollBar& bar = *list.verticalScrollBar();
        if (bar.value() + step > bar.maximum() || bar.value() + step < 0)
            step = -step;
        bar.setValue(bar.value() + step);
        QCoreApplication::processEvents();
        worst = std::max(worst, processorTime() - before);
    }
    setFigure(state, worst, frame);
}

static void scrollTable(benchmark::State& state)
{
    DataTable table({.columns = {{.title = u"Наименование"_s, .share = 3}, {.title = u"Артикул"_s},
                         {.title = u"Цена"_s}, {.title = u"Состояние"_s}, {.title = u"Активность"_s}, {.width = 110}}});
    table.show(tableRowsOf(numbersTo(5000), keyOf, [](int number) {
        return TableRow{
            .cells = {
                {.text = u"Ручка оконная с ключом, белая %1"_s.arg(number), .detail = u"Стеклопром"_s, .lines = 2},
                {.text = u"RT-%1"_s.arg(number)}, {.text = u"%1,50 ₽"_s.arg(number)},
                {.chip = StatusChipOptions{.text = u"Совпало"_s, .color = 0x15803d}},
                {.text = u"Активна"_s, .mark = TableMark::toggle, .isMarked = true},
                {.buttons = {{.name = u"edit"_s, .icon = u"edit"_s}, {.name = u"delete"_s, .icon = u"delete"_s}}}}};
    }));
    scrollThrough(state, table);
}
BENCHMARK(scrollTable)->MinTime(2);

static void scrollCards(benchmark::State& state)
{
    LazyRows rows;
    rows.show(cards(5000));
    scrollThrough(state, rows);
}
BENCHMARK(scrollCards)->MinTime(2);
