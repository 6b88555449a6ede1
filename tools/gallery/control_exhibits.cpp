/*
 * Builds pages that show the basic controls side by side in their different states. The pages for
 * buttons, fields and choices start from a Sheet, fill its two columns with cards and end with
 * done(), which hands over the finished page. The section menu has a plain page of its own.
 * Controls are created with new and added to layouts, through which they become children of the
 * page, and Qt deletes them together with it. States such as busy, failing or partly checked are
 * set by hand, with no data behind them.
 */
#include "tools/gallery/exhibit.h"
#include "ui/controls/button.h"
#include "ui/controls/card.h"
#include "ui/controls/check_row.h"
#include "ui/controls/choice_chip.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/segmented_choice.h"
#include "ui/controls/switch_row.h"
#include "ui/display/section_heading.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/dropdown_picker.h"
#include "ui/fields/number_field.h"
#include "ui/fields/search_field.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/section_menu.h"

using namespace Qt::StringLiterals;

namespace {

struct Sheet { // a page with a bar, for exhibits that fill one or two columns
    // The Sheet is a local helper that is gone when the page function returns. The page is not
    // deleted with it and belongs to whoever receives it from done().
    QWidget* page = new QWidget;
    PageBar* bar;
    QVBoxLayout *left, *right;

    explicit Sheet(const QString& title) : bar(new PageBar(title))
    {
        auto* all = columnIn(page, 0);
        auto* scroll = new ScrollPage;
        all->addWidget(bar);
        all->addWidget(scroll);
        // Both columns are added with the same arguments, so neither is favoured when the width is
        // shared out.
        auto* halves = addRow(scroll->content(), 16);
        left = addColumn(halves, 16, 1);
        right = addColumn(halves, 16, 1);
    }
    // To be called once, after the last card: the stretch at the end of each column keeps the
    // cards at the top, and a card added later would land below it.
    QWidget* done()
    {
        left->addStretch();
        right->addStretch();
        return page;
    }
};

// Returns the layout inside the card, not the card, so that the caller's controls follow below the
// heading.
QVBoxLayout* addCard(QVBoxLayout* column, const QString& icon, const QString& title, const QString& subtitle = {})
{
    auto* card = new Card({.padding = 16});
    auto* inside = columnIn(card, 12);
    inside->addWidget(new SectionHeading(icon, title, subtitle));
    column->addWidget(card);
    return inside;
}

// Adds one row with a button of each listed kind, all in the same state, with the same icon and
// height. An empty icon leaves the text alone.
void addButtons(QVBoxLayout* column, bool isEnabled, const QString& icon, int height)
{
    auto* row = addRow(column, 8);
    // The type is written out because a nested braced list has no type that the loop could deduce.
    for (const auto& [kind, text] :
        std::initializer_list<std::pair<ButtonKind, QString>>{{ButtonKind::filled, u"Сохранить"_s},
            {ButtonKind::tonal, u"Применить"_s}, {ButtonKind::outlined, u"Отмена"_s},
            {ButtonKind::text, u"Подробнее"_s}, {ButtonKind::destructive, u"Удалить"_s}}) {
        auto* button = new Button({.text = text, .icon = icon, .kind = kind, .height = height});
        button->setEnabled(isEnabled);
        row->addWidget(button);
    }
    row->addStretch();
}

QWidget* buttonsPage()
{
    Sheet sheet(u"Кнопки"_s);
    sheet.bar->addAction(new IconButton({.icon = u"refresh"_s, .hint = u"Обновить"_s}));
    sheet.bar->addAction(new Button({.text = u"Добавить"_s, .icon = u"add"_s, .kind = ButtonKind::filled}));
    auto* texts = addCard(sheet.left, u"smart_button"_s, u"Подписи"_s, u"Одна главная кнопка на экран"_s);
    // Four enabled rows, one for each height, and then a disabled row at 36, which can be compared
    // with the enabled one of that height.
    for (const int height : {32, 36, 40, 48})
        addButtons(texts, true, {}, height);
    addButtons(texts, false, {}, 36);

    auto* busy = addCard(sheet.left, u"hourglass_empty"_s, u"Идёт работа"_s);
    auto* row = addRow(busy, 8);
    // Three ways of being busy: without a text for it, with one that differs from the usual text,
    // and with an icon.
    for (const auto& options : {ButtonOptions{.text = u"Сохранить"_s, .kind = ButtonKind::filled},
             ButtonOptions{.text = u"Сохранить"_s, .kind = ButtonKind::filled, .busyText = u"Сохранение..."_s},
             ButtonOptions{.text = u"Загрузить"_s, .icon = u"upload"_s, .kind = ButtonKind::outlined}}) {
        auto* button = new Button(options);
        // Set after construction, because being busy is a state of the button and not one of its
        // options.
        button->setBusy(true);
        row->addWidget(button);
    }
    row->addStretch();

    auto* icons = addCard(sheet.right, u"touch_app"_s, u"Значки"_s);
    // One row enabled and one disabled, each with four kinds in three sizes: 12 buttons in a row,
    // 24 in all.
    for (const bool isEnabled : {true, false}) {
        auto* line = addRow(icons, 8);
        for (const auto kind :
            {IconButtonKind::plain, IconButtonKind::outlined, IconButtonKind::tonal, IconButtonKind::filled})
            for (const int size : {28, 36, 44}) {
                auto* button = new IconButton({.icon = u"edit"_s, .hint = u"Изменить"_s, .kind = kind, .size = size});
                button->setEnabled(isEnabled);
                line->addWidget(button);
            }
        line->addStretch();
    }
    auto* both = addCard(sheet.right, u"label"_s, u"Со значком"_s);
    auto* line = addRow(both, 8);
    line->addWidget(new Button({.text = u"Обновить"_s, .icon = u"refresh"_s, .kind = ButtonKind::outlined}));
    line->addWidget(new Button({.text = u"Далее"_s, .iconAfter = u"arrow_forward"_s, .kind = ButtonKind::filled}));
    line->addStretch();
    // Goes straight into the card and not into a row, where it would have to share the width with
    // the stretch.
    both->addWidget(new Button({.text = u"Войти"_s, .kind = ButtonKind::filled, .height = 48, .isWide = true}));
    return sheet.done();
}
const Exhibit buttons(u"buttons"_s, buttonsPage);

// Makes a field that already has content. The error is passed on even when it is empty, so correct
// and failing fields take the same path.
TextField* filled(const TextFieldOptions& options, const QString& text, const QString& error = {})
{
    auto* field = new TextField(options);
    field->setText(text);
    field->setError(error);
    return field;
}

QWidget* fieldsPage()
{
    Sheet sheet(u"Поля"_s);
    sheet.bar->addBeside(new SearchField(u"Поиск по номеру, клиенту, адресу..."_s));
    auto* texts = addCard(sheet.left, u"edit_note"_s, u"Тексты"_s, u"Ошибки появляются под полем при сохранении"_s);
    texts->addWidget(new TextField(
        {.label = u"Наименование"_s, .hint = u"ООО «Окна»"_s, .help = u"Как в учредительных документах"_s}));
    auto* row = addRow(texts, 12);
    row->addWidget(
        filled({.label = u"Электронная почта"_s, .icon = u"mail"_s}, u"anna@"_s, u"Проверьте адрес почты"_s));
    row->addWidget(filled({.label = u"Пароль"_s, .icon = u"lock"_s, .isSecret = true}, u"secret"_s));
    row = addRow(texts, 12);
    // Disabled here and read-only next to it, so that the two can be told apart: both refuse
    // typing, but the text of the second says that it can still be copied.
    auto* disabled = filled({.label = u"Договор"_s}, u"№ 128 от 12.03.2026"_s);
    disabled->setEnabled(false);
    row->addWidget(disabled);
    auto* fixed = filled({.label = u"Только чтение"_s}, u"Можно скопировать"_s);
    fixed->setReadOnly(true);
    row->addWidget(fixed);
    // The text has two lines, which is the least height given here; the field may grow up to five.
    texts->addWidget(filled({.label = u"Комментарий"_s, .leastLines = 2, .mostLines = 5},
        u"Позвонить за час до приезда.\nДомофон не работает, встретят у подъезда."_s));

    auto* numbers = addCard(sheet.right, u"straighten"_s, u"Числа и списки"_s);
    row = addRow(numbers, 12);
    auto* width = new NumberField(Digits::only, {.label = u"Ширина"_s, .suffix = u"мм"_s});
    width->setText(u"1300"_s);
    row->addWidget(width);
    auto* price = new NumberField(Digits::withDecimals, {.label = u"Цена"_s, .suffix = u"₽/м²"_s});
    // The number is given as the text a user would type, with a decimal comma; the field is made
    // with Digits::withDecimals, unlike the width above.
    price->setText(u"1250,50"_s);
    row->addWidget(price);
    row = addRow(numbers, 12);
    auto* supplier = new DropdownField({.label = u"Поставщик"_s});
    // The first choice has an empty key, which lets "all suppliers" stand in the list beside real
    // ones such as "a".
    supplier->setChoices({{{}, u"Все поставщики"_s}, {u"a"_s, u"Стеклопром"_s}});
    row->addWidget(supplier);
    // Gets no choices at all, which shows the field with nothing but its label and hint.
    auto* empty = new DropdownField({.label = u"Бригада"_s, .hint = u"Не назначена"_s});
    row->addWidget(empty);
    auto* color = new DropdownPicker({.placeholder = u"Выберите цвет"_s});
    // There is a choice to pick, but none is set here, so the placeholder has its turn.
    color->setChoices({{u"w"_s, u"Белый"_s}});
    numbers->addWidget(color);

    auto* marks = addCard(sheet.right, u"toggle_on"_s, u"Переключатели"_s);
    auto* on = new SwitchRow({.text = u"Показывать монтаж в заказах"_s,
        .hint = u"Менеджеры видят дату и бригаду, но не могут их менять"_s,
        .icon = u"construction"_s});
    on->setChecked(true);
    marks->addWidget(on);
    marks->addWidget(new SwitchRow({.text = u"Учитывать НДС"_s}));
    auto* off = new SwitchRow({.text = u"Недоступно в вашем тарифе"_s});
    off->setEnabled(false);
    marks->addWidget(off);
    auto* all = new CheckRow({.text = u"Все материалы"_s});
    // Fits the two indented rows below, of which one is checked and the other is not. Nothing
    // connects the three: the partial state is set by hand and does not follow a click on the
    // others.
    all->setPartly(true);
    marks->addWidget(all);
    auto* one = new CheckRow(
        {.text = u"Подставлять цену поставщика"_s, .hint = u"Если цена не задана вручную"_s, .indent = 32});
    one->setChecked(true);
    marks->addWidget(one);
    marks->addWidget(new CheckRow({.text = u"Округлять до рублей"_s, .indent = 32}));
    return sheet.done();
}
const Exhibit fields(u"fields"_s, fieldsPage);

QWidget* choicesPage()
{
    Sheet sheet(u"Выбор"_s);
    auto* segments = addCard(sheet.left, u"view_column"_s, u"Один из нескольких"_s);
    // The segments cover text alone, text with an icon, and one that is disabled.
    auto* activity = new SegmentedChoice({{u"all"_s, u"Все"_s}, {u"on"_s, u"Активные"_s},
        {.key = u"off"_s, .text = u"Выключенные"_s, .icon = u"visibility_off"_s},
        {.key = u"archive"_s, .text = u"Архив"_s, .isEnabled = false}});
    // Has to be one of the keys given above; here it is neither the first segment nor the disabled
    // one.
    activity->setCurrent(u"on"_s);
    segments->addWidget(activity);

    auto* chips = addCard(sheet.right, u"filter_alt"_s, u"Фильтры"_s);
    // The flow layout needs a widget of its own to arrange, as the card already has a column
    // layout.
    auto* place = new QWidget;
    auto* flow = new FlowLayout(place);
    chips->addWidget(place);
    // The chips vary in colour, count, icon and choice. Two are checked at once, since these are
    // filters and do not exclude each other, and one has a count of 0, which differs from giving
    // no count.
    for (const auto& [options, isChosen] : std::initializer_list<std::pair<ChoiceChipOptions, bool>>{
             {{.text = u"Все"_s, .count = 128}, true}, {{.text = u"Черновик"_s, .color = 0x757575, .count = 12}, false},
             {{.text = u"Согласование"_s, .color = 0xd97706, .count = 3}, false},
             {{.text = u"В производстве"_s, .color = 0x2563eb, .count = 45}, true},
             {{.text = u"Готов"_s, .color = 0x15803d, .count = 0}, false},
             {{.text = u"Стеклопром"_s, .icon = u"local_shipping"_s, .isClearable = true}, false}}) {
        auto* chip = new ChoiceChip(options);
        chip->setChecked(isChosen);
        flow->addWidget(chip);
    }
    auto* disabled = new ChoiceChip({.text = u"Недоступно"_s});
    disabled->setEnabled(false);
    flow->addWidget(disabled);
    return sheet.done();
}
const Exhibit choices(u"choices"_s, choicesPage);

QWidget* sectionMenuPage()
{
    auto* page = new QWidget;
    auto* all = columnIn(page, 24, {16, 16, 16, 16});
    // The same menu is built twice, as a strip and in its other form, so that both can be compared
    // with equal entries.
    for (const bool isStrip : {true, false}) {
        auto* menu = new SectionMenu(u"sections-"_s);
        menu->setStrip(isStrip);
        // The entries leave out different fields, such as the shorter title, the description or
        // the status, so that the menu is seen with gaps in each of these places.
        menu->setEntries({{u"general"_s, u"tune"_s, u"Общие параметры"_s, u"Общие"_s, u"Хлыст и зазор стеклопакета."_s},
            {u"frames"_s, u"crop_square"_s, u"Рамы"_s, {}, u"Только рамные профили."_s, u"12 из 14 доступны"_s},
            {u"strike-plates"_s, u"account_tree"_s, u"Ответные планки"_s, {}, {}, u"2 требуют выбора"_s, true},
            {u"additional"_s, u"extension"_s, u"Дополнительные профили"_s, u"Доп. профили"_s,
                u"Расширители и соединители."_s}});
        menu->setCurrent(u"frames"_s);
        // Feeds the choice back into the same menu, so that a click moves the mark although no
        // page stands behind it. With the menu as both sender and receiver, the connection ends
        // when it is deleted.
        QObject::connect(menu, &SectionMenu::chosen, menu, &SectionMenu::setCurrent);
        // The strip gets no stretch and keeps its own height, and the other menu takes the rest of
        // the page.
        all->addWidget(menu, isStrip ? 0 : 1);
    }
    return page;
}

} // namespace
static const Exhibit sectionMenu(u"section-menu"_s, sectionMenuPage);
