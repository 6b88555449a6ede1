/*
 * Edits the extenders of one side on a copy: adding, replacing, moving and deleting change stack_
 * alone, and only the confirm button hands it back. One row for each possible place is made at the
 * start, and refresh() fills and shows as many of them as the stack has items. Adding and
 * replacing open the extender picker and wait for it in a coroutine. Place 0 is the one nearest
 * the frame.
 */
#include "constructor/menus/extender_dialogs.h"

#include "construction/edits/hardware_option_rows.h"
#include "ui/controls/card.h"
#include "ui/controls/menu.h"
#include "ui/dialogs/dialog.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

using ExtenderStack = QList<AdditionalProfileItem>;

class ExtenderStackDialog : public DialogOf<ExtenderStack> {
public:
    ExtenderStackDialog(ProfileElements elements, Construction construction, AdditionalProfileSide side);

    bool hasUnsavedWork() const override
    {
        // construction_ is never changed here, so it still holds the stack as it was. Moving an
        // item up and then down again leaves nothing unsaved.
        return stack_ != additionalProfilesOnSide(construction_.additionalProfiles, side_);
    }

private:
    struct Row {
        Card* card;
        ElidedLabel *title, *note;
    };

    void addRowFor(int place);
    void refresh();
    QList<MenuEntry<QString>> actionsOf(int place) const;
    void run(const QString& action, int place);
    Task<> pick(int place); // behind the last one: another extender

    ProfileElements elements_;
    Construction construction_;
    AdditionalProfileSide side_;
    ExtenderStack stack_;
    QList<Row> rows_;
    ElidedLabel* empty_;
    Button* add_;
};

// stack_ is read from the member construction_, since the parameter has been moved from. This
// holds only as long as construction_ is declared before stack_.
ExtenderStackDialog::ExtenderStackDialog(
    ProfileElements elements, Construction construction, AdditionalProfileSide side)
    : DialogOf({.title = u"Стек расширителей • "_s + sideName(side), .width = 660, .gap = 8}),
      elements_(std::move(elements)), construction_(std::move(construction)), side_(side),
      stack_(additionalProfilesOnSide(construction_.additionalProfiles, side)),
      empty_(paragraphLabel(u"Профили не добавлены"_s))
{
    body()->addWidget(empty_);
    // Rows are never added or removed later, so the place that each row's handlers capture stays
    // right. Moving an item changes the texts, not the order of the cards.
    for (int place = 0; place < mostExtendersPerSide; ++place)
        addRowFor(place);
    add_ = new Button({.text = u"Добавить"_s, .icon = u"add"_s, .kind = ButtonKind::text});
    // The size is read at the click: with two items in the stack it asks for place 2, which pick()
    // takes as a new one.
    connect(add_, &Button::clicked, this, [this] { pick(int(stack_.size())); });
    addBesideButtons(add_);
    addCancelButton();
    connect(addButton({.text = u"Готово"_s, .kind = ButtonKind::filled}), &Button::clicked, this,
        [this] { closeWith(stack_); });
    refresh();
}

void ExtenderStackDialog::addRowFor(int place)
{
    auto* card = new Card({.isClickable = true});
    auto* row = rowIn(card, 12, {12, 8, 4, 8});
    row->addWidget(new ElidedLabel(QString::number(place + 1), {.size = 16, .weight = Weight::bold}));
    auto* texts = addColumn(row, 2, 1);
    auto* title = new ElidedLabel({}, {.weight = Weight::medium, .lines = 2});
    auto* note = new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText});
    texts->addWidget(title);
    texts->addWidget(note);
    auto* actions = new MenuButton(u"Действия с профилем"_s);
    row->addWidget(actions);
    connect(card, &Card::clicked, this, [this, place] { pick(place); });
    // The entries are worked out through actionsOf() on demand, so they follow the present length
    // of the stack, not the one at the time the row was made.
    offerMenu<QString>(
        *this, card, actions, [this, place] { return actionsOf(place); },
        [this, place](const QString& action) { run(action, place); });
    body()->addWidget(card);
    rows_.append({card, title, note});
}

void ExtenderStackDialog::refresh()
{
    empty_->setVisible(stack_.isEmpty());
    // At the limit adding is switched off; one item more would have no row to be shown in.
    add_->setEnabled(stack_.size() < mostExtendersPerSide);
    for (int place = 0; place < rows_.size(); ++place) {
        const Row& row = rows_[place];
        row.card->setVisible(place < stack_.size());
        // The texts of a hidden row are left stale, since reading stack_ at its place would run
        // past the end.
        if (place >= stack_.size())
            continue;
        const AdditionalProfileItem& item = stack_[place];
        const QString name = item.articleSnapshot.isEmpty() ? item.nameSnapshot : item.articleSnapshot;
        const bool isWhite = item.finishMode == AdditionalProfileFinishMode::white;
        // A width of 59.6 reads as 60. An item that is no longer offered stays in the stack, and
        // only its name is marked.
        row.title->setText(QString::number(qRound(item.widthMmSnapshot)) + u" мм • "_s
            + (isStillOffered(item, elements_) ? name : noLongerOffered(name)));
        row.note->setText((isWhite ? u"Белый"_s : u"В цвет рамы"_s) + u" • нажмите, чтобы заменить"_s);
        row.card->setAccessibleName(row.title->text());
    }
}

QList<MenuEntry<QString>> ExtenderStackDialog::actionsOf(int place) const
{
    // A move is disabled where there is no neighbour to swap with: with three items, place 0 can't
    // go up and place 2 can't go down.
    return {{u"up"_s, {.text = u"Ближе к раме"_s, .icon = u"arrow_upward"_s, .isEnabled = place > 0}},
        {u"down"_s, {.text = u"Дальше от рамы"_s, .icon = u"arrow_downward"_s, .isEnabled = place + 1 < stack_.size()}},
        {u"delete"_s, {.text = u"Удалить"_s, .icon = u"delete"_s, .isDestructive = true}}};
}

// Whatever is not "delete" is a move, and a move other than "up" goes down, so a new action needs
// a branch of its own. The neighbour has to exist, which actionsOf() ensures by disabling the
// moves at both ends.
void ExtenderStackDialog::run(const QString& action, int place)
{
    if (action == "delete"_L1)
        stack_.removeAt(place);
    else
        stack_.swapItemsAt(place, action == "up"_L1 ? place - 1 : place + 1);
    refresh();
}

Task<> ExtenderStackDialog::pick(int place)
{
    // Decided before the picker opens, so that the same answer governs what is passed to it and
    // where its item goes.
    const bool isNew = place >= stack_.size();
    // The picker gets copies, so this dialog keeps its own elements and construction for the next
    // pick.
    const auto item = co_await showExtenderPicker(
        *this, elements_, construction_, side_, isNew ? std::nullopt : std::optional(stack_[place]));
    if (!item)
        co_return;
    if (isNew)
        stack_.append(*item);
    else
        stack_[place] = *item;
    refresh();
}

} // namespace

Task<std::optional<ExtenderStack>> showExtenderStackDialog(
    QWidget& opener, ProfileElements elements, Construction construction, AdditionalProfileSide side)
{
    co_return co_await openDialog(opener, new ExtenderStackDialog(std::move(elements), std::move(construction), side));
}
