/*
 * Builds the dialog in which one extender is put together from a profile, a finish and an optional
 * reinforcement. The controls write into a single choice_ and then call refresh(), which works out
 * the state of the cards, the finish switch, the reinforcement controls and the confirm button
 * from it. Confirming turns the choice into an item through extenderFrom(), the same function that
 * decides whether the button is enabled.
 */
#include "constructor/menus/extender_dialogs.h"

#include "ui/controls/card.h"
#include "ui/controls/check_row.h"
#include "ui/controls/segmented_choice.h"
#include "ui/dialogs/dialog.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/fields/dropdown_field.h"
#include "ui/layouts.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

class ExtenderPicker : public DialogOf<AdditionalProfileItem> {
public:
    ExtenderPicker(ProfileElements elements, Construction construction, AdditionalProfileSide side,
        std::optional<AdditionalProfileItem> replaced);

    bool hasUnsavedWork() const override { return choice_ != opened_; }

private:
    struct ExpanderCard {
        ProfileCatalogElement element;
        Card* card;
        ElidedLabel* note;
        IconView* mark;
    };

    void addExpander(const ProfileCatalogElement& element);
    void addOptions();
    void refresh();
    void refreshReinforcement();
    void chooseExpander(const ProfileCatalogElement& element);
    void chooseMode(AdditionalProfileFinishMode mode);
    void reinforce(bool isOn);
    const ProfileCatalogElement* expander() const; // the chosen one, or null

    ProfileElements elements_;
    Construction construction_;
    // opened_ is the choice as the dialog first showed it; hasUnsavedWork() compares the two by
    // value, so going back to the first choice leaves nothing unsaved.
    ExtenderChoice choice_, opened_;
    // Filled only while the constructor runs. expander() hands out pointers into this list, so it
    // must not grow or shrink while one is in use.
    QList<ExpanderCard> cards_;
    // Stays null when the construction offers no choice of colour, so it has to be tested before
    // use.
    SegmentedChoice* modes_ = nullptr;
    CheckRow* reinforced_;
    DropdownField* reinforcement_;
    Button* confirm_;
};

ExtenderPicker::ExtenderPicker(ProfileElements elements, Construction construction, AdditionalProfileSide side,
    std::optional<AdditionalProfileItem> replaced)
    : DialogOf({.title = u"Дополнительный профиль • "_s + sideName(side), .width = 620, .gap = 8}),
      elements_(std::move(elements)), construction_(std::move(construction))
{
    // Reads the member, because the parameter `construction` has been moved from by now.
    if (replaced)
        choice_ = choiceOf(*replaced, construction_);
    for (const ProfileCatalogElement& element : offeredExpanderElements(elements_))
        addExpander(element);
    // Has to run after the cards are made, since expander() searches them.
    if (!expander())
        choice_.elementId.clear(); // the catalog has it no longer
    if (cards_.isEmpty())
        body()->addWidget(paragraphLabel(u"Для этой системы расширители ещё не подключены."_s));
    // Taken after the missing id has been dropped, so opening an extender whose profile has left
    // the catalog does not count as unsaved work.
    opened_ = choice_;
    addOptions();
    addCancelButton();
    confirm_ = addButton({.text = replaced ? u"Заменить"_s : u"Добавить"_s, .kind = ButtonKind::filled});
    // The item is built only at the click, from the choice as it then stands. If none can be
    // built, the dialog stays open.
    connect(confirm_, &Button::clicked, this, [this] {
        if (const auto item = extenderFrom(choice_, elements_, construction_))
            closeWith(*item);
    });
    // Has to be the last step: refresh() uses the reinforcement controls and confirm_ without
    // testing them for null.
    refresh();
}

void ExtenderPicker::addExpander(const ProfileCatalogElement& element)
{
    auto* card = new Card({.isClickable = true});
    auto* row = rowIn(card, 12, {12, 10, 12, 10});
    auto* width = new ElidedLabel(
        element.widthMm ? QString::number(*element.widthMm) : u"—"_s, {.size = 16, .weight = Weight::bold});
    width->setMinimumWidth(36);
    row->addWidget(width);
    auto* texts = addColumn(row, 2, 1);
    // Article "A1" with the name "Profile" gives "A1 • Profile"; without an article the name
    // stands alone.
    const QString title = element.article.isEmpty() ? element.name : element.article + u" • "_s + element.name;
    card->setAccessibleName(title);
    texts->addWidget(new ElidedLabel(title, {.weight = Weight::medium, .lines = 2}));
    auto* note = new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText, .lines = 2});
    texts->addWidget(note);
    auto* mark = new IconView;
    row->addWidget(mark);
    // The lambda keeps its own copy of the element, because the reference belongs to a list that
    // is gone by the time of a click.
    connect(card, &Card::clicked, this, [this, element] { chooseExpander(element); });
    body()->addWidget(card);
    // The note and the mark are still blank here; refresh() fills them, as they depend on the
    // choice.
    cards_.append({element, card, note, mark});
}

void ExtenderPicker::addOptions()
{
    if (offersExtenderColorChoice(construction_)) {
        modes_ = new SegmentedChoice({{u"white"_s, u"Белый"_s}, {u"frame"_s, u"В цвет рамы"_s}});
        connect(modes_, &SegmentedChoice::chosen, this, [this](const QString& key) {
            chooseMode(
                key == "frame"_L1 ? AdditionalProfileFinishMode::matchingFrame : AdditionalProfileFinishMode::white);
        });
        body()->addWidget(modes_);
        body()->addWidget(noteLabel(u"Цветной вариант доступен только при точном supplier-артикуле и цене."_s));
    }
    // The hint is a blank until refreshReinforcement() writes the one that fits the chosen
    // profile.
    reinforced_ = new CheckRow({.text = u"Использовать армирование"_s, .hint = u" "_s});
    connect(reinforced_, &CheckRow::clicked, this, &ExtenderPicker::reinforce);
    body()->addWidget(reinforced_);
    reinforcement_ = new DropdownField({.label = u"Вариант армирования"_s});
    connect(reinforcement_, &DropdownField::chosen, this, [this](const QString& id) {
        choice_.reinforcementId = id;
        refresh();
    });
    body()->addWidget(reinforcement_);
    body()->addWidget(noteLabel(u"Итоговую цену позиции считает backend."_s));
}

// Null when nothing is chosen and also when the chosen id is on no card, so callers need not tell
// the two apart.
const ProfileCatalogElement* ExtenderPicker::expander() const
{
    const auto found =
        std::ranges::find(cards_, choice_.elementId, [](const ExpanderCard& card) { return card.element.id; });
    return found == cards_.end() ? nullptr : &found->element;
}

void ExtenderPicker::refresh()
{
    for (const ExpanderCard& card : std::as_const(cards_)) {
        // Depends on the finish as well as on the profile, so a switch between white and the
        // frame's colour can enable or disable any card.
        const bool isUsable = isExpanderUsable(card.element, choice_.mode, construction_);
        const bool isChosen = card.element.id == choice_.elementId;
        card.card->setEnabled(isUsable);
        card.card->setChosen(isChosen);
        card.note->setText(expanderNote(card.element, choice_.mode, construction_));
        // Being chosen comes first: the lock appears only on a card that is neither chosen nor
        // usable.
        card.mark->setIcon(isChosen ? u"check_circle"_s : isUsable ? u"radio_button_unchecked"_s : u"lock_outline"_s);
        card.mark->setColor(isChosen ? &UiColors::main : &UiColors::secondaryText);
    }
    if (modes_)
        modes_->setCurrent(choice_.mode == AdditionalProfileFinishMode::white ? u"white"_s : u"frame"_s);
    refreshReinforcement();
    // The same test as on the click, so the button is enabled only when there is an item to
    // return.
    confirm_->setEnabled(extenderFrom(choice_, elements_, construction_).has_value());
}

void ExtenderPicker::refreshReinforcement()
{
    const ProfileCatalogElement* chosen = expander();
    // Without a chosen profile the list is empty, which disables the check row and hides the
    // dropdown. The hint then tells this case from that of a profile with no reinforcement.
    const ProfileElements options = chosen ? reinforcementOptionsFor(*chosen, elements_) : ProfileElements();
    reinforced_->setEnabled(!options.isEmpty());
    reinforced_->setChecked(choice_.isReinforced);
    reinforced_->setHint(!chosen ? u"Сначала выберите расширительный профиль"_s
            : options.isEmpty() ? u"Для этого расширителя армирование не подключено"_s
                                : u"Длина армирования равна длине расширителя"_s);
    QList<Choice> choices;
    for (const ProfileCatalogElement& option : options) {
        const QString article = option.article.trimmed();
        choices.append({option.id, article.isEmpty() ? option.name : article + u" · "_s + option.name});
    }
    reinforcement_->setChoices(choices);
    reinforcement_->setCurrent(choice_.reinforcementId);
    // Hiding the dropdown leaves choice_.reinforcementId as it is.
    reinforcement_->setVisible(choice_.isReinforced && !options.isEmpty());
}

// A new profile starts without reinforcement, but an id that suits it is picked ahead, so that the
// dropdown has one when reinforcement is switched on. A click on the card already chosen resets it
// in the same way.
void ExtenderPicker::chooseExpander(const ProfileCatalogElement& element)
{
    choice_.elementId = element.id;
    choice_.isReinforced = false;
    choice_.reinforcementId = pickReinforcement(element, reinforcementOptionsFor(element, elements_));
    refresh();
}

void ExtenderPicker::chooseMode(AdditionalProfileFinishMode mode)
{
    choice_.mode = mode;
    const ProfileCatalogElement* chosen = expander();
    // A profile that can't be had in the new finish is dropped, not kept as a disabled choice, and
    // the user has to pick again.
    if (chosen && !isExpanderUsable(*chosen, mode, construction_))
        choice_.elementId.clear();
    refresh();
}

void ExtenderPicker::reinforce(bool isOn)
{
    choice_.isReinforced = isOn;
    const ProfileCatalogElement* chosen = expander();
    // An id is picked only when there is none, so switching reinforcement off and on again keeps
    // the user's earlier pick.
    if (isOn && chosen && choice_.reinforcementId.isEmpty())
        choice_.reinforcementId = pickReinforcement(*chosen, reinforcementOptionsFor(*chosen, elements_));
    refresh();
}

} // namespace

Task<std::optional<AdditionalProfileItem>> showExtenderPicker(QWidget& opener, ProfileElements elements,
    Construction construction, AdditionalProfileSide side, std::optional<AdditionalProfileItem> replaced)
{
    auto* picker = new ExtenderPicker(std::move(elements), std::move(construction), side, std::move(replaced));
    auto item = co_await openDialog(opener, picker);
    // The picker uses the side only for its title, so the item gets it here, whatever side it came
    // with.
    if (item)
        item->side = side;
    co_return item;
}
