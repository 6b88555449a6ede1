#include "specification/doors/door_hardware_block.h"

#include "specification/doors/door_component_picker.h"
#include "specification/doors/door_hinge_configurator.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/note_box.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"

#include <QEvent>

#include <algorithm>

using namespace Qt::StringLiterals;

static constexpr int requiredDoorSlots = 4;

DoorHardwareSlotCard::DoorHardwareSlotCard(const DoorHardwareSlotSpec& spec, QWidget* parent)
    : Card({.isClickable = true}, parent), icon_(new IconView(spec.icon)),
      status_(new ElidedLabel({}, {.size = 13, .lines = 2})),
      details_(new ElidedLabel({}, {.size = 11, .color = &UiColors::secondaryText, .lines = 2})),
      invalid_(new ElidedLabel({}, {.size = 11, .color = &UiColors::attention, .lines = 0})),
      clear_(new IconButton({.icon = u"close"_s, .hint = u"Очистить "_s + spec.title.toLower(), .size = 28})),
      chevron_(new IconView(u"chevron_right"_s))
{
    setElementKey(this, u"door-hardware-category-"_s + nameOf(spec.slot));
    setElementKey(invalid_, u"door-hardware-invalid-required-"_s + nameOf(spec.slot));
    auto* row = rowIn(this, 10);
    row->addWidget(icon_, 0, Qt::AlignTop);
    auto* texts = addColumn(row, 2, 1);
    auto* titles = addRow(texts, 6);
    titles->addWidget(new ElidedLabel(spec.title, {.size = 13, .weight = Weight::bold}));
    if (spec.isRequired)
        titles->addWidget(new ElidedLabel(u"обязательно"_s, {.size = 11, .color = &UiColors::secondaryText}));
    titles->addStretch(1);
    for (ElidedLabel* line : {status_, details_, invalid_})
        texts->addWidget(line);
    row->addWidget(clear_, 0, Qt::AlignVCenter);
    row->addWidget(chevron_, 0, Qt::AlignVCenter);
    connect(clear_, &IconButton::clicked, this, &DoorHardwareSlotCard::cleared);
}

void DoorHardwareSlotCard::show(const DoorSlotModel& model)
{
    isInvalid_ = model.isInvalid();
    isComplete_ = model.isChosen() && !isInvalid_;
    status_->setText(model.status);
    status_->setColor(model.isChosen() ? &UiColors::text : &UiColors::secondaryText);
    details_->setText(model.details);
    details_->setVisible(!model.details.isEmpty());
    invalid_->setText(model.invalidMessage);
    invalid_->setVisible(isInvalid_);
    clear_->setVisible(model.isChosen() && model.isEditable);
    chevron_->setVisible(!model.isChosen() && !model.offered.isEmpty());
    setClickable(!model.offered.isEmpty());
    icon_->setColor(isInvalid_ ? &UiColors::attention : isComplete_ ? &UiColors::accent : &UiColors::secondaryText);
    setAccessibleName(
        model.spec.title + u". "_s + model.status + (isInvalid_ ? u". Не закрывает обязательный выбор"_s : QString()));
    refreshTint();
}

void DoorHardwareSlotCard::refreshTint()
{
    const UiColors& colors = colorsOf(this);
    setEdge(isInvalid_ ? &UiColors::attention : isComplete_ ? &UiColors::accent : nullptr);
    setFilling(isInvalid_ ? mixed(colors.surface, colors.attention, 0.08)
            : isComplete_ ? mixed(colors.surface, colors.accent, 0.06)
                          : QColor());
}

void DoorHardwareSlotCard::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::PaletteChange || event->type() == QEvent::ParentChange)
        refreshTint();
    Card::changeEvent(event);
}

// A card, and below that of the hinges how they hang.
class DoorHardwareBlock::Slot : public QWidget {
public:
    explicit Slot(const DoorHardwareSlotSpec& spec) : card(new DoorHardwareSlotCard(spec))
    {
        auto* column = columnIn(this, 8);
        column->addWidget(card);
        if (spec.slot != DoorSlot::hinge)
            return;
        hinges = new DoorHingeConfigurator;
        column->addWidget(hinges);
    }

    void show(const DoorSlotModel& model)
    {
        card->show(model);
        keys = model.chosenKeys;
        if (hinges)
            hinges->setVisible(model.hinges.has_value());
        if (model.hinges)
            hinges->show(*model.hinges);
        if (hinges)
            hinges->setEnabled(model.isEditable);
    }

    DoorHardwareSlotCard* card;
    DoorHingeConfigurator* hinges = nullptr;
    QStringList keys;
};

DoorHardwareBlock::DoorHardwareBlock(QWidget* parent)
    : QWidget(parent), loading_(new QWidget), content_(new QWidget), note_(new NoteBox), completeness_(new StatusChip),
      missing_(noteLabel({})),
      emptyCatalog_(new NoteBox({.text = u"Активный каталог пуст. Сохранённые позиции показаны ниже: их можно удалить, "
                                         "но новые выбрать нельзя."_s})),
      cards_(new KeyedRows)
{
    auto* column = columnIn(this, 8);
    for (QWidget* part : std::initializer_list<QWidget*>{loading_, note_, content_})
        column->addWidget(part);
    auto* ring = rowIn(loading_, 10);
    ring->addWidget(new BusyRing(16));
    ring->addWidget(new ElidedLabel(u"Загружаем дверную фурнитуру"_s, {.lines = 0}), 1);

    auto* inside = columnIn(content_, 8);
    auto* head = addRow(inside, 8);
    head->addWidget(new ElidedLabel(u"Фурнитура двери"_s, {.weight = Weight::bold}), 1);
    head->addWidget(setElementKey(completeness_, u"door-hardware-completeness"_s));
    for (QWidget* part : std::initializer_list<QWidget*>{missing_, emptyCatalog_, cards_})
        inside->addWidget(part);
    connect(note_, &NoteBox::pressed, this, &DoorHardwareBlock::reloadRequested);
}

void DoorHardwareBlock::show(const DoorHardwareModel& model)
{
    model_ = model;
    const bool isEmpty = model.isCatalogEmpty && !model.hasChosen;
    loading_->setVisible(model.isLoading);
    note_->setVisible(!model.isLoading && (!model.error.isEmpty() || isEmpty));
    content_->setVisible(!model.isLoading && !isEmpty); // what was chosen can be seen without the catalog, too
    const QString failed = u"Не удалось загрузить дверную фурнитуру"_s;
    if (!model.error.isEmpty())
        note_->set({.text = QString(model.error).remove(failed + u": "_s), // the title says it
            .title = failed,
            .tone = NoteTone::error,
            .buttonText = u"Повторить"_s,
            .isButtonBelow = true});
    else
        note_->set({.text = u"Начальник производства сможет добавить ручки, замки, петли, вставки замка (ключ-ключ или "
                            "ключ-барашек), доводчики и произвольные комплектующие в справочнике “Фурнитура”."_s,
            .title = u"В справочнике нет активной дверной фурнитуры"_s});

    const bool isComplete = model.missing.isEmpty();
    completeness_->set({.text = u"%1/%2"_s.arg(requiredDoorSlots - model.missing.size()).arg(requiredDoorSlots),
        .color = isComplete ? colorsOf(this).success : QColor(),
        .isPill = true});
    missing_->setText(
        isComplete ? u"Обязательные позиции выбраны"_s : u"Нужно выбрать: "_s + model.missing.join(u", "_s));
    emptyCatalog_->setVisible(model.isCatalogEmpty && model.error.isEmpty());
    cards_->show(rowsOf(
        model.cards, [](const DoorSlotModel& card) { return nameOf(card.spec.slot); },
        [this](const DoorSlotModel& card) { return makeSlot(card); },
        [](Slot* slot, const DoorSlotModel& card) { slot->show(card); }));
}

DoorHardwareBlock::Slot* DoorHardwareBlock::makeSlot(const DoorSlotModel& model)
{
    auto* slot = new Slot(model.spec);
    connect(slot->card, &DoorHardwareSlotCard::clicked, this,
        [this, category = model.spec.slot] { pickDoorComponentForCategory(category); });
    connect(slot->card, &DoorHardwareSlotCard::cleared, this, [this, slot] { emit removed(slot->keys); });
    if (slot->hinges) {
        connect(slot->hinges, &DoorHingeConfigurator::quantityChosen, this, &DoorHardwareBlock::hingeQuantityChosen);
        connect(slot->hinges, &DoorHingeConfigurator::placementChosen, this, &DoorHardwareBlock::hingePlacementChosen);
    }
    return slot;
}

Task<> DoorHardwareBlock::pickDoorComponentForCategory(DoorSlot category)
{
    const auto card =
        std::ranges::find(model_.cards, category, [](const DoorSlotModel& each) { return each.spec.slot; });
    if (card == model_.cards.end() || card->offered.isEmpty())
        co_return;
    if (const auto entry = co_await showDoorComponentPicker(*this, category, card->offered, card->chosenIds))
        emit picked(*entry);
}
