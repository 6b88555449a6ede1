/*
 * Fetches the unread notes, shows them in one dialog and then reports them as read.
 * showUnreadUpdateNotes() drives the whole path: it waits for the list, builds an entry for each
 * note, waits for the dialog to close and only then marks them. A failed fetch ends it silently,
 * and a failed mark leaves the others unaffected.
 */
#include "app/updates/update_notes.h"

#include "ui/dialogs/dialog.h"
#include "ui/display/divider.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

UpdateNote UpdateNote::fromJson(const QJsonObject& json)
{
    // Serves the note and its items alike, each with its own word for a missing title.
    const auto titleOf = [](const QJsonObject& from, const QString& otherwise) {
        const QString title = textOf(from, u"title");
        return title.isEmpty() ? otherwise : title;
    };
    UpdateNote note{.id = textOf(json, u"id"),
        .heading = titleOf(json, u"Обновление"_s),
        .summary = trimmedTextOf(json, u"summary")};
    // With number 7 and title "Фильтры" the heading becomes "Обновление №7" and "Фильтры" moves
    // below it. Without a number the title is the heading, and the line below stays empty.
    if (const QString number = textOf(json, u"sequence_number"); !number.isEmpty()) {
        note.title = note.heading;
        note.heading = u"Обновление №"_s + number;
    }
    // Entries that are not objects are skipped, so one odd item does not cost the whole note.
    for (const QJsonValue& item : listOf(json, u"items"))
        if (item.isObject())
            note.items.append({titleOf(item.toObject(), u"Изменение"_s), trimmedTextOf(item.toObject(), u"detail")});
    return note;
}

Task<QList<UpdateNote>> fetchUnreadSoftwareUpdates(ApiClient& api)
{
    co_return recordsOf<UpdateNote>(co_await api.getList(u"/api/software-updates/unread"_s, {{u"limit"_s, u"5"_s}}));
}

// The id comes by value: a coroutine copies such a parameter into its frame, while a reference
// could dangle once it is suspended.
Task<> markSoftwareUpdateRead(ApiClient& api, QString id)
{
    // Encoded, a "/" within the id cannot begin another part of the path.
    co_await api.post(u"/api/software-updates/"_s + encodeUriComponent(id) + u"/read"_s);
}

namespace {

QWidget* noteEntry(const UpdateNote& note)
{
    auto* entry = new QWidget;
    QVBoxLayout* column = columnIn(entry, 8);
    column->addWidget(new ElidedLabel(note.heading, {.weight = Weight::bold, .lines = 0}));
    if (!note.title.isEmpty())
        column->addWidget(new ElidedLabel(note.title, {.lines = 0}));
    if (!note.summary.isEmpty())
        column->addWidget(new ElidedLabel(note.summary, {.color = &UiColors::secondaryText, .lines = 0}));
    for (const UpdateNote::Item& item : note.items) {
        QHBoxLayout* row = addRow(column, 8);
        row->addWidget(new IconView(u"check"_s, 18), 0, Qt::AlignTop);
        QVBoxLayout* texts = addColumn(row, 2, 1);
        texts->addWidget(new ElidedLabel(item.title, {.weight = Weight::medium, .lines = 0}));
        if (!item.detail.isEmpty())
            texts->addWidget(new ElidedLabel(item.detail, {.color = &UiColors::secondaryText, .lines = 0}));
    }
    return entry;
}

} // namespace

Task<> showUnreadUpdateNotes(QWidget& context, ApiClient& api)
{
    QList<UpdateNote> notes;
    try {
        notes = co_await fetchUnreadSoftwareUpdates(api);
    } catch (const std::exception&) {
        co_return;
    }
    if (notes.isEmpty())
        co_return;

    auto* dialog = new DialogOf<bool>({.title = u"Обновления Rivton"_s, .width = 560, .gap = 0});
    for (const UpdateNote& note : notes) {
        // Puts a divider before every note but the first.
        if (dialog->body()->count() > 0)
            dialog->body()->addWidget(new Divider(12));
        dialog->body()->addWidget(noteEntry(note));
    }
    Button* understood = dialog->addButton({.text = u"Понятно"_s, .kind = ButtonKind::filled});
    QObject::connect(understood, &Button::clicked, dialog, [dialog] { closeDialog(dialog); });
    // The result is not looked at, so any way of closing that ends this wait counts as having read
    // the notes.
    co_await openDialog(context, dialog);

    // The try stands inside the loop so that one failure does not stop the rest. A note without an
    // id is shown but cannot be reported.
    for (const UpdateNote& note : notes) {
        try {
            if (!note.id.isEmpty())
                co_await markSoftwareUpdateRead(api, note.id);
        } catch (const std::exception&) { // it comes again another time
        }
    }
}
