/*
 * Builds sample pages of cards, lists, chips, note boxes and pickers, and registers them by name
 * so that the gallery can show them or save pictures of them. The two large pages are put together
 * with Halves, and the date, time and blocked exhibits reuse them as a background. Every Exhibit
 * here is a namespace-scope constant, so it is registered before main starts, while its widgets
 * are created only when the page function is called. An opener, where one is given, then works on
 * the finished page.
 */
#include "tools/gallery/exhibit.h"
#include "ui/controls/card.h"
#include "ui/controls/choice_card.h"
#include "ui/controls/expandable_box.h"
#include "ui/controls/floating_button.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/note_box.h"
#include "ui/controls/tab_strip.h"
#include "ui/dialogs/date_dialogs.h"
#include "ui/dialogs/time_dialog.h"
#include "ui/display/detail_line.h"
#include "ui/display/labeled_value.h"
#include "ui/display/money_figure.h"
#include "ui/display/picture_view.h"
#include "ui/display/status_chip.h"
#include "ui/display/thin_progress.h"
#include "ui/fields/color_swatches.h"
#include "ui/fields/picker_field.h"
#include "ui/fields/quantity_stepper.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/lists/list_row.h"
#include "ui/lists/load_more_row.h"
#include "ui/lists/pager.h"
#include "ui/lists/pick_list.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/set_blocked.h"
#include "ui/pages/state_panel.h"

using namespace Qt::StringLiterals;

namespace {

// Fill left and right, add to all what has to stay outside the scrolling part, and call done()
// last. The struct only holds pointers and deletes nothing; the whole widget tree passes to the
// caller through page.
struct Halves { // a scrolling page in two columns
    // Has to stay declared before all: members are initialized in order of declaration, and
    // columnIn(page, 0) in the constructor already uses this widget.
    QWidget* page = new QWidget;
    QVBoxLayout *all, *left, *right;

    explicit Halves(const QString& title) : all(columnIn(page, 0))
    {
        auto* scroll = new ScrollPage;
        all->addWidget(new PageBar(title));
        all->addWidget(scroll);
        // Both columns share one row inside the scroll page, so they scroll together. What is
        // added to all after this point sits below the scrolling part.
        auto* halves = addRow(scroll->content(), 16);
        left = addColumn(halves, 16, 1);
        right = addColumn(halves, 16, 1);
    }
    // The stretches take up the spare height, so the shorter column keeps its widgets at the top.
    // A widget added to left or right after this call would land below the stretch.
    QWidget* done()
    {
        left->addStretch();
        right->addStretch();
        return page;
    }
};

// Data for one row of KeyedRows: rowsOf reads the key through &Line::id, and the options go to
// ListRow::set.
struct Line {
    QString id;
    ListRowOptions options;
};

QWidget* linesCard()
{
    auto* card = new Card({.padding = 4});
    auto* rows = new KeyedRows({.gap = 1, .hasDividers = true});
    columnIn(card)->addWidget(rows);
    // The rows differ in what they fill in: icon, value and chevron in the first, a coloured dot
    // and the current mark in the second, a title and icon without detail in the third. The ids
    // serve as keys, so no two are alike.
    const QList<Line> lines{{u"1"_s,
                                {.title = u"Стеклопром"_s,
                                    .detail = u"Стеклопакеты, 48 позиций"_s,
                                    .icon = u"local_shipping"_s,
                                    .value = u"12 500 ₽"_s,
                                    .hasChevron = true}},
        {u"2"_s, {.title = u"Бригада Петрова"_s, .detail = u"Монтаж и сервис"_s, .dot = 0x2563eb, .isCurrent = true}},
        {u"3"_s, {.title = u"Без поставщика"_s, .icon = u"block"_s}}};
    // Making and filling are separate: the first function returns a bare ListRow, the second
    // writes the options into it. Anything a row displays therefore has to come through set().
    rows->show(rowsOf(
        lines, &Line::id, [](const Line&) { return new ListRow; },
        [](ListRow* row, const Line& line) { row->set(line.options); }));
    return card;
}

QWidget* orderCard()
{
    auto* card = new Card({.isClickable = true});
    auto* column = columnIn(card, 8);
    auto* row = addRow(column, 24);
    row->addWidget(new LabeledValue(u"Договор"_s, u"№ 128 от 12.03.2026"_s));
    row->addWidget(new MoneyFigure(u"Остаток"_s, -1234.5, true));
    row->addWidget(new MoneyColumn(u"Итого по заказу"_s, 1250000));
    row->addStretch();
    column->addWidget(new DetailLine(u"place"_s, u"Московская область, Красногорск, ул. Речная, д. 25, корп. 3"_s));
    column->addWidget(new CardInfoRow(u"event"_s, u"12.03.26, с 10:00 до 14:00"_s));
    // The variable moves on to a second row of the same column; the first row stays in the layout.
    row = addRow(column, 8);
    // On a 40 by 40 picture a radius of 20 is half the side and gives a circle; the 8 in the next
    // picture only rounds the corners.
    row->addWidget(new PictureView({.size = {40, 40}, .radius = 20, .initials = u"ПС"_s}));
    row->addWidget(new PictureView({.size = {40, 40}, .radius = 8, .icon = u"image"_s}));
    row->addWidget(new QuantityStepper);
    row->addWidget(new QuantityStepper(StepperLook::card));
    auto* progress = new ThinProgress(6);
    progress->setValue(0.64);
    // The stretch factor of 1 hands the bar the width that the pictures and steppers, added
    // without one, leave over.
    row->addWidget(progress, 1);
    return card;
}

QWidget* listsPage()
{
    Halves halves(u"Списки и карточки"_s);
    auto* tabs = new TabStrip({{u"p"_s, u"Профиль"_s}, {.key = u"g"_s, .text = u"Заполнения"_s, .count = 48},
        {u"h"_s, u"Фурнитура"_s}, {.key = u"s"_s, .text = u"Услуги"_s, .isEnabled = false}});
    // Selects by key and not by position: "g" is the key of the second tab, the one with a count
    // of 48.
    tabs->setCurrent(u"g"_s);
    halves.left->addWidget(tabs);
    halves.left->addWidget(linesCard());
    halves.left->addWidget(orderCard());
    auto* more = new LoadMoreRow;
    more->set(true);
    halves.left->addWidget(more);

    auto* chips = addRow(halves.right, 8);
    chips->addWidget(new StatusChip({.text = u"Готов"_s, .color = 0x15803d, .icon = u"check"_s}));
    chips->addWidget(new StatusChip({.text = u"В производстве"_s, .color = 0x2563eb}));
    chips->addWidget(new StatusChip({.text = u"Нет цены"_s, .color = 0xd97706, .icon = u"warning"_s}));
    chips->addWidget(new StatusChip({.text = u"Только просмотр"_s, .isPill = true}));
    // Takes the spare width, so the chips stay together at the left.
    chips->addStretch();
    halves.right->addWidget(new NoteBox({.text = u"Закупочные цены задаются в разделе «Финансы»."_s}));
    halves.right->addWidget(new NoteBox({.text = u"Есть пропуски или повторяющиеся номера позиций"_s,
        .tone = NoteTone::attention,
        .buttonText = u"Исправить нумерацию"_s}));
    halves.right->addWidget(new NoteBox({.text = u"Сервер не ответил. Введённое сохранено на этом компьютере."_s,
        .title = u"Не удалось сохранить"_s,
        .tone = NoteTone::error}));
    halves.right->addWidget(new NoteBox({.text = u"Все позиции рассчитаны"_s, .tone = NoteTone::success}));
    // This box gets a body and is opened; the one added after it keeps the state its constructor
    // gives it.
    auto* open = new ExpandableBox(u"Дополнительные материалы"_s, u"3 позиции на 4 200 ₽"_s);
    open->body()->addWidget(paragraphLabel(u"Подоконник 250 мм, отлив 180 мм, нащельник."_s));
    open->setOpen(true);
    halves.right->addWidget(open);
    halves.right->addWidget(new ExpandableBox(u"История изменений"_s));

    auto* pager = new Pager(u"pager"_s);
    pager->set(50, 50, 128);
    pager->setRoomAtEnd(220);
    // Added to all and not to a column, so the pager stays in place below the scroll page while
    // the columns move.
    halves.all->addWidget(pager);
    // Gets the page itself as its first argument and goes into no layout, so it takes no room from
    // the columns or the pager.
    new FloatingButton(halves.page, u"add"_s, u"Новый заказ"_s);
    return halves.done();
}
// The constructor stores the address of this object, so it has to live as long as the registry is
// used. With no opener, the page is shown just as listsPage returns it.
const Exhibit lists(u"lists"_s, listsPage);

QWidget* picksPage()
{
    Halves halves(u"Выбор из набора"_s);
    auto* cards = addRow(halves.left, 12);
    for (const auto mark : {ChoiceMark::check, ChoiceMark::radio, ChoiceMark::radio}) {
        auto* card = new ChoiceCard(mark);
        auto* column = columnIn(card, 8);
        column->addWidget(new PictureView({.size = {96, 64}, .radius = 6, .icon = u"grid_view"_s}));
        column->addWidget(new ElidedLabel(u"Классический"_s, {.weight = Weight::medium}));
        // Counts the cards before this one is added. The counts are 0, 1 and 2, so the check card
        // and the first radio card are chosen and the last radio card is not. Moving this line
        // below addWidget would leave only the first one chosen.
        card->setChosen(cards->count() < 2);
        cards->addWidget(card);
    }
    cards->addStretch();
    auto* colors = new ColorSwatches({u"#78909C"_s, u"#9E9E9E"_s, u"#42A5F5"_s, u"#FF9800"_s, u"#7E57C2"_s,
        u"#26A69A"_s, u"#5C6BC0"_s, u"#43A047"_s, u"#EF5350"_s, u"#8D6E63"_s});
    // Repeats the sixth of the ten strings above letter for letter.
    colors->setCurrent(u"#26A69A"_s);
    halves.left->addWidget(colors);
    auto* fields = addRow(halves.left, 12);
    auto* period = new PickerField({.label = u"Дата или период"_s, .icon = u"event"_s});
    period->setValue(u"12.03.2026 — 14.03.2026"_s);
    period->setClearable(true);
    auto* start = new PickerField({.label = u"Начало"_s, .icon = u"schedule"_s});
    start->setValue(u"Не назначено"_s, true);
    fields->addWidget(period);
    fields->addWidget(start);

    auto* card = new Card({.padding = 4});
    auto* list = new PickList;
    list->setFixedHeight(330);
    // The entries cover a short text, a long text with a long detail, a disabled entry and one
    // with an empty detail. The key "2" chosen below belongs to the long one.
    list->show({{u"1"_s, u"4-16-4"_s, u"24 мм · Обычный"_s, u"crop_portrait"_s},
        {u"2"_s, u"4И-14Ar-4-14Ar-4И"_s, u"40 мм · Аргон, энергосберегающий, тёплая рамка"_s, u"crop_portrait"_s},
        {.key = u"3"_s,
            .text = u"6 закал-16-4.4.2"_s,
            .detail = u"Выключено в справочнике"_s,
            .icon = u"crop_portrait"_s,
            .isEnabled = false},
        {u"4"_s, u"Сэндвич-панель 24"_s, {}, u"crop_portrait"_s}});
    list->setCurrent(u"2"_s);
    columnIn(card)->addWidget(list);
    halves.right->addWidget(card);
    return halves.done();
}
const Exhibit picks(u"picks"_s, picksPage);

// Opens over picksPage. The initial day lies between first and last, as it does in the period
// exhibit below.
const Exhibit day(u"date-day"_s, picksPage, [](QWidget& page) {
    showDatePickerDialog(page,
        {.first = QDate(2021, 1, 1),
            .last = QDate(2036, 12, 31),
            .initial = QDate(2026, 3, 12),
            .helpText = u"Дата в календаре монтажей"_s});
});
// The range runs from 26 March to 8 April, 6 days in one month and 8 in the next, so the selection
// crosses the end of a month.
const Exhibit period(u"date-period"_s, picksPage, [](QWidget& page) {
    showDateRangeDialog(page,
        {.first = QDate(2021, 1, 1),
            .last = QDate(2036, 12, 31),
            .initial = DateRange{QDate(2026, 3, 26), QDate(2026, 4, 8)},
            .helpText = u"Период монтажей"_s,
            .saveText = u"Готово"_s});
});

const Exhibit time(u"date-time"_s, picksPage,
    [](QWidget& page) { showTimePickerDialog(page, {.initial = u"13:30"_s, .helpText = u"Время начала"_s}); });

// The veil is laid by the opener, once the page is in its window, and nothing here lifts it again.
const Exhibit blocked(
    u"blocked"_s, listsPage, [](QWidget& page) { setBlocked(&page, true, BlockLook::veil, u"Сохраняем позицию…"_s); });

// The page is made in place because no other exhibit shares it.
const Exhibit empty(u"state-empty"_s, [] {
    return new StatePanel({.icon = u"inbox"_s,
        .title = u"Заказов пока нет"_s,
        .text = u"Создайте первый заказ: клиента и адрес можно добавить позже."_s,
        .buttonText = u"Создать первый заказ"_s,
        .buttonIcon = u"add"_s});
});

} // namespace
