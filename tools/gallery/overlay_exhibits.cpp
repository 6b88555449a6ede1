/*
 * Shows what floats above a page: dialogs, sheets, menus, a drop-down list, toasts and a hint.
 * Nearly all exhibits share quietPage as their background and differ in the opener, which puts the
 * overlay on the page it is given. ClientDialog is a form reused in several states: with an error,
 * busy, under a second dialog and as a bottom sheet. Results of the dialogs and menus are not
 * used, since only their look matters here.
 */
#include "tools/gallery/exhibit.h"
#include "ui/controls/card.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/menu.h"
#include "ui/dialogs/questions.h"
#include "ui/dialogs/sheet.h"
#include "ui/dialogs/toast.h"
#include "ui/display/elided_label.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/scroll_page.h"

#include <QApplication>
#include <QContextMenuEvent>
#include <QLineEdit>

using namespace Qt::StringLiterals;

namespace {

// Something to float over: a page of cards with plain texts.
QWidget* quietPage()
{
    auto* page = new QWidget;
    auto* column = columnIn(page, 0);
    auto* bar = new PageBar(u"Заказы"_s);
    bar->addAction(new IconButton({.icon = u"refresh"_s, .hint = u"Обновить"_s}));
    column->addWidget(bar);
    auto* scroll = new ScrollPage;
    column->addWidget(scroll, 1);
    // Makes 14 cards numbered downwards from 2041 to 2028. The first number is the order that the
    // dialog and menu texts speak of, so change them together.
    for (int i = 0; i < 14; ++i) {
        auto* card = new Card;
        auto* texts = columnIn(card, 4, {16, 12, 16, 12});
        texts->addWidget(
            new ElidedLabel(u"Заказ № %1 · Северная Ольга Петровна"_s.arg(2041 - i), {.weight = Weight::bold}));
        texts->addWidget(noteLabel(u"Москва, Лесная улица, 7 · 4 изделия · 128 400 ₽"_s));
        scroll->content()->addWidget(card);
    }
    return page;
}

// The destructive variant of the question; "dialog-nested" asks one without that flag.
const Exhibit confirmation(u"dialog-confirm"_s, quietPage, [](QWidget& page) {
    confirmDialog(page,
        {.title = u"Удалить заказ?"_s,
            .text = u"Заказ 2041 будет переведён в статус \"Отменён\". Его можно вернуть в работу из архива."_s,
            .confirmText = u"Удалить"_s,
            .isDestructive = true});
});

// Besides the hint inside the field it passes missingText, the message for a reason left out, and
// asks for a field of three lines.
const Exhibit prompt(u"dialog-prompt"_s, quietPage, [](QWidget& page) {
    promptDialog(page,
        {.title = u"Вернуть заказ в работу?"_s,
            .text =
                u"Заказ 2041 вернётся на последний рабочий этап перед отменой.\nПричина сохранится в истории изменений."_s,
            .label = u"Причина"_s,
            .hint = u"Например: заказ отменён по ошибке"_s,
            .confirmText = u"Вернуть в работу"_s,
            .missingText = u"Укажите причину"_s,
            .lines = 3});
});

// Has a page of its own, because the opener needs a text field to act on.
const Exhibit textMenu(
    u"menu-text"_s,
    [] {
        auto* page = new ScrollPage;
        auto* field = new TextField({.label = u"Имя"_s});
        field->setText(u"Северная Ольга Петровна"_s);
        page->content()->addWidget(field);
        return page;
    },
    [](QWidget& page) {
        // Looks for the line edit inside the TextField, so the page must contain one; findChild
        // returns null otherwise, and the next line would crash.
        auto* line = page.findChild<QLineEdit*>();
        line->setFocus();
        // Selects the first 8 characters, which is exactly the first word of the text. This
        // happens before the event is sent, so the menu opens on a field with a selection.
        line->setSelection(0, 8);
        // The same point is given twice, in the coordinates of the line edit and of the screen.
        // sendEvent delivers at once and does not take ownership, so the event can live on the
        // stack.
        QContextMenuEvent event(QContextMenuEvent::Mouse, {60, 10}, line->mapToGlobal(QPoint(60, 10)));
        QApplication::sendEvent(line, &event);
    });

// One row for each look: plain, current, with a detail line, and disabled.
const Exhibit choice(u"dialog-choice"_s, quietPage, [](QWidget& page) {
    choiceDialog(page,
        {.title = u"Подстатус заказа"_s,
            .rows = {{.text = u"Без подстатуса"_s}, {.text = u"Ждём замер"_s, .isCurrent = true},
                {.text = u"Согласование с заказчиком"_s, .detail = u"Ответ до пятницы"_s},
                {.text = u"Передано в производство"_s, .isEnabled = false}}});
});

// Holds the form only: the fields are not kept in members, and no button gets a handler here.
// Callers open it first and then set its state, as "dialog-form" does with an error and
// "dialog-busy" with the busy mark.
class ClientDialog : public DialogOf<bool> {
public:
    ClientDialog() : DialogOf({.title = u"Новый клиент"_s, .width = 560})
    {
        body()->addWidget(new TextField({.label = u"Имя"_s, .hint = u"Фамилия Имя Отчество"_s}));
        // Phone and mail share one row; the other fields each take the full width of the body.
        auto* row = addRow(body(), 12);
        row->addWidget(new TextField({.label = u"Телефон"_s, .hint = u"+7"_s}));
        row->addWidget(new TextField({.label = u"Почта"_s}));
        body()->addWidget(new TextField({.label = u"Адрес монтажа"_s}));
        body()->addWidget(new TextField({.label = u"Заметка"_s, .leastLines = 3, .mostLines = 6}));
        addBesideButtons(new Button({.text = u"Выбрать из базы"_s, .kind = ButtonKind::text}));
        addCancelButton();
        // busyText is a second caption for this button, besides its usual one.
        addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled, .busyText = u"Сохранение..."_s});
    }
};

// The error is set after the dialog has been opened, as it would be when a server turns the form
// down.
const Exhibit form(u"dialog-form"_s, quietPage, [](QWidget& page) {
    auto* dialog = new ClientDialog;
    openDialog(page, dialog);
    dialog->setError(u"Клиент с таким телефоном уже есть"_s);
});

const Exhibit busy(u"dialog-busy"_s, quietPage, [](QWidget& page) {
    auto* dialog = new ClientDialog;
    openDialog(page, dialog);
    dialog->setBusy(true);
});

// Thirty paragraphs and a long title, to show how a dialog copes with more content than fits. All
// of it is added before the dialog opens.
const Exhibit longDialog(u"dialog-long"_s, quietPage, [](QWidget& page) {
    auto* dialog = new DialogOf<bool>({.title = u"Что изменилось в версии 2.14 и почему стоит обновиться сегодня"_s});
    for (int i = 0; i < 30; ++i)
        dialog->body()->addWidget(paragraphLabel(u"Расчёт стоимости учитывает цвет профиля и доставку до объекта."_s));
    dialog->addButton({.text = u"Понятно"_s, .kind = ButtonKind::filled});
    openDialog(page, dialog);
});

// The question gets the first dialog, not the page, as its parent argument, so it belongs to the
// dialog it is asked about. The first one has to be opened before that.
const Exhibit nested(u"dialog-nested"_s, quietPage, [](QWidget& page) {
    auto* outer = new ClientDialog;
    openDialog(page, outer);
    confirmDialog(*outer,
        {.title = u"Закрыть без сохранения?"_s, .text = u"Введённые данные пропадут."_s, .confirmText = u"Закрыть"_s});
});

const Exhibit side(u"sheet-right"_s, quietPage, [](QWidget& page) {
    auto* sheet = new DialogOf<bool>({.title = u"Активность"_s, .width = 420});
    for (int i = 0; i < 9; ++i) {
        auto* card = new Card;
        columnIn(card, 4, {12, 12, 12, 12})->addWidget(paragraphLabel(u"Анна Лебедева изменила статус заказа 2041"_s));
        sheet->body()->addWidget(card);
    }
    // Keeps the nine cards at the top when the sheet is taller than they are.
    sheet->body()->addStretch(1);
    showSheet(page, sheet);
});

// The same form as in "dialog-form", but shaped as a bottom sheet; "sheet-right" passes no shape
// and gets the default.
const Exhibit below(
    u"sheet-below"_s, quietPage, [](QWidget& page) { showSheet(page, new ClientDialog, DialogShape::bottomSheet); });

// Values for the rows of the "menu" exhibit below. The heading and the divider carry {} because
// they stand for no action.
enum class Action { open, copy, archive, remove };

const Exhibit menu(u"menu"_s, quietPage, [](QWidget& page) {
    showMenuAt<Action>(page, QPoint(420, 180),
        {{{}, PopupRow::heading(u"Заказ № 2041"_s)}, {Action::open, {.text = u"Открыть"_s, .icon = u"open_in_new"_s}},
            {Action::copy, {.text = u"Создать копию"_s, .icon = u"content_copy"_s, .isEnabled = false}},
            {Action::archive,
                {.text = u"В архив"_s, .detail = u"Останется доступен для просмотра"_s, .icon = u"archive"_s}},
            {{}, PopupRow::divider()},
            {Action::remove, {.text = u"Удалить"_s, .icon = u"delete"_s, .isDestructive = true}}});
});

// Opens at the same point as "menu", so the two can be compared; the difference in size comes from
// denseMenuRow. Plain numbers serve as values here.
const Exhibit dense(u"menu-dense"_s, quietPage, [](QWidget& page) {
    showMenuAt<int>(page, QPoint(420, 180),
        {{1, {.text = u"Глухая створка"_s}}, {2, {.text = u"Поворотно-откидная"_s, .isCurrent = true}},
            {3, {.text = u"Поворотная"_s}}, {{}, PopupRow::divider()},
            {4, {.text = u"Удалить импост"_s, .isDestructive = true}}},
        denseMenuRow);
});

const Exhibit list(u"drop-down"_s, quietPage, [](QWidget& page) {
    QList<PopupRow> rows;
    // The size is read before the row is appended, so the mark falls on the row added when two are
    // already there, the third. The fourth name is much longer than the others and shows how the
    // list treats a wide text.
    for (const auto& name :
        {u"Профиль 58 мм, три камеры"_s, u"Профиль 60 мм, пять камер"_s, u"Профиль 70 мм, пять камер"_s,
            u"Профиль 70 мм, тёплая серия с усиленным армированием"_s, u"Профиль 82 мм, семь камер"_s,
            u"Алюминий, холодная серия"_s, u"Алюминий, тёплая серия"_s, u"Раздвижная система"_s})
        rows << PopupRow{.text = name, .isCurrent = rows.size() == 2};
    chooseFromList(page, rows, {.popup = {.at = {200, 140, 300, 44}}, .textSize = 13});
});

// A minute is far longer than the wait before a picture is taken, so the toast is still there when
// the window is grabbed, and it stays long enough to look at in the browser.
void showNotice(QWidget& page, TopToastType type, const QString& text, TopToastAction action = {})
{
    showTopToast(page, text, {.type = type, .action = std::move(action), .duration = std::chrono::seconds(60)});
}

// Shows a toast and a snack bar at once, so that their places can be seen together. The toast's
// action has a caption but an empty handler.
const Exhibit info(u"toast-info"_s, quietPage, [](QWidget& page) {
    showNotice(page, TopToastType::info, u"Импост удалён"_s, {u"Вернуть"_s, {}});
    showSnackBar(page, u"Приглашение отправлено на anna@example.com"_s);
});
const Exhibit success(
    u"toast-success"_s, quietPage, [](QWidget& page) { showNotice(page, TopToastType::success, u"Заказ сохранён"_s); });
const Exhibit warning(u"toast-warning"_s, quietPage, [](QWidget& page) {
    showNotice(
        page, TopToastType::warning, u"Цены устарели: расчёт может измениться после загрузки нового прайс-листа"_s);
});
// Both texts are long on purpose of layout, and the snack bar gets an extra true that the one in
// "toast-info" goes without.
const Exhibit error(u"toast-error"_s, quietPage, [](QWidget& page) {
    showNotice(page, TopToastType::error,
        u"Не удалось сохранить заказ: сервер не отвечает, проверьте подключение к сети и попробуйте ещё раз позже"_s);
    showSnackBar(page, u"Не удалось завершить сессию: сервер не отвечает"_s, true);
});
const Exhibit hint(u"hint"_s, quietPage, [](QWidget& page) { showHint(&page, {900, 300, 36, 36}, u"Обновить"_s); });

} // namespace
