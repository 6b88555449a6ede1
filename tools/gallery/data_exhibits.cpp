/*
 * Shows four constant sample fillings in two differently configured tables on one scrolling page.
 * The page function stacks a page bar over a scroll area, then fills each table by passing the
 * same list through a row builder: a named function for the list of fillings, a lambda for the
 * prices. The samples hold long names, a switched-off entry and a busy one, so each look comes
 * from the data and not from extra code.
 */
#include "tools/gallery/exhibit.h"
#include "ui/controls/card.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/scroll_page.h"

using namespace Qt::StringLiterals;

namespace {

// Thickness is in millimetres, as the row text prints it. It also steers the row builders: it
// picks the busy row, decides whether deletion is enabled and goes into the sample article number.
struct Filling {
    QString formula, supplier, kind;
    int thickness;
    bool isActive;
};

const QList<Filling> fillings{
    {u"4-16-4"_s, u"Стеклопром"_s, u"Обычный"_s, 24, true},
    {u"4И-14Ar-4-14Ar-4И"_s, u"Стеклопром"_s, u"Аргон, Энергосберегающий, Тёплая рамка"_s, 40, true},
    {u"6 закал-16-4.4.2"_s, u"Без поставщика"_s, u"Закалённое, Триплекс, Противовзломное стекло класса Р2А"_s, 31,
        false},
    {u"Сэндвич 24"_s, u"Панель-Сервис и партнёры, Подольск"_s, u"Сэндвич-панель · Двухсторонняя ламинация"_s, 24, true},
};

TableRow rowOf(const Filling& filling)
{
    // Among the samples only the second has thickness 40, so it alone shows the busy state, both
    // on the row and on its edit button.
    const bool isBusy = filling.thickness == 40;
    // The six cells follow the order of the six columns declared in tablePage(), so a column added
    // there needs a cell here. Deletion is off at thickness 24, which covers the first and last
    // samples, and on for 40 and 31. The third sample is inactive, so its toggle is unmarked and
    // its row dimmed.
    return {.cells = {{.text = filling.formula, .weight = Weight::medium}, {.text = filling.supplier, .lines = 2},
                {.text = u"%1 мм"_s.arg(filling.thickness)}, {.text = filling.kind, .lines = 4, .hint = filling.kind},
                {.text = filling.isActive ? u"Активна"_s : u"Выключена"_s,
                    .mark = TableMark::toggle,
                    .isMarked = filling.isActive,
                    .markHint = u"Выключить заполнение"_s},
                {.buttons = {{.name = u"edit"_s, .icon = u"edit"_s, .hint = u"Редактировать"_s, .isBusy = isBusy},
                     {.name = u"usage"_s, .icon = u"help_outline"_s, .hint = u"Где используется"_s},
                     {.name = u"delete"_s,
                         .icon = u"delete_outline"_s,
                         .hint = u"Нельзя удалить: используется в заказах"_s,
                         .isEnabled = filling.thickness != 24}}}},
        .isBusy = isBusy,
        .isDimmed = !filling.isActive};
}

QWidget* tablePage()
{
    auto* page = new QWidget;
    auto* column = columnIn(page, 0);
    column->addWidget(new PageBar(u"Заполнение"_s));
    auto* scroll = new ScrollPage;
    column->addWidget(scroll);
    auto* table = new DataTable(
        {.columns = {{.title = u"Заполнение"_s, .share = 3}, {.title = u"Поставщик"_s, .share = 3},
             {.title = u"Толщина"_s, .share = 2}, {.title = u"Тип / признаки"_s, .share = 5},
             {.title = u"Активность"_s, .share = 3}, {.title = u"Действия"_s, .share = 3, .alignment = Qt::AlignRight}},
            .rowHeight = 80,
            .mostRowsHeight = 560});
    table->show(tableRowsOf(fillings, &Filling::formula, rowOf));
    scroll->content()->addWidget(table);

    auto* prices = new DataTable({.columns = {{.title = u"Наименование"_s, .width = 380}, {.title = u"Артикул"_s},
                                      {.title = u"Цена за единицу"_s, .alignment = Qt::AlignRight},
                                      {.title = u"Состояние"_s}, {.title = {}, .width = 160}},
        .mostRowsHeight = 364,
        .isClickable = true});
    // The price state is derived from isActive: the third sample gets a dash, the amber chip and
    // the button for entering a price, the others a price and the green chip. Article numbers are
    // thickness times 117, so 24 gives RT-2808 and 40 gives RT-4680.
    prices->show(tableRowsOf(fillings, &Filling::formula, [](const Filling& filling) {
        const bool hasPrice = filling.isActive;
        return TableRow{
            .cells = {{.text = u"Ручка оконная "_s + filling.formula, .detail = filling.supplier},
                {.text = u"RT-%1"_s.arg(filling.thickness * 117)},
                {.text = hasPrice ? u"1 250,50 ₽"_s : u"—"_s, .weight = Weight::medium},
                {.chip = hasPrice ? StatusChipOptions{.text = u"Совпало"_s, .color = 0x15803d}
                                  : StatusChipOptions{.text = u"Нет цены"_s, .color = 0xd97706}},
                {.buttons = {
                     {.name = u"price"_s, .icon = u"edit"_s, .text = hasPrice ? u"Изменить"_s : u"Указать цену"_s}}}}};
    }));
    scroll->content()->addWidget(prices);
    return page;
}
// The function is passed and not called here, because a QWidget can't be created before the
// QApplication exists.
const Exhibit tables(u"tables"_s, tablePage);

} // namespace
