/*
 * Lists the parts of one door category and closes with the one that is pressed. Choosing a kind,
 * choosing a supplier and resizing all end in `refresh()`, which filters by kind, then by
 * supplier, and brings chips, filter button, note and rows in line with the result. The
 * constructor sorts the parts and builds the widgets before the first `refresh()`, which needs
 * them.
 */
#include "specification/doors/door_component_picker.h"

#include "catalog_data/door_components.h"
#include "core/json.h"
#include "specification/doors/door_component_row.h"
#include "specification/doors/door_kind_chooser.h"
#include "specification/doors/supplier_filter.h"
#include "ui/controls/note_box.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int compactPicker = 552; // in a window below 600

QString pickerTitle(DoorHardwarePresentationSlot category)
{
    switch (category) {
    case DoorHardwarePresentationSlot::handle:
        return u"Выбор дверной ручки:"_s;
    case DoorHardwarePresentationSlot::hinge:
        return u"Выбор дверных петель:"_s;
    case DoorHardwarePresentationSlot::lock:
        return u"Выбор дверного замка:"_s;
    case DoorHardwarePresentationSlot::cylinder:
        return u"Выбор вставки замка:"_s;
    case DoorHardwarePresentationSlot::closer:
        return u"Выбор доводчика:"_s;
    case DoorHardwarePresentationSlot::custom:
        break;
    }
    // `custom` ends up here, as would a value that has no case above.
    return u"Выбор дополнительных комплектующих:"_s;
}

bool acceptsComponentKind(const DoorHardwareKindOption& option, const QJsonObject& component)
{
    // The catalog's text is trimmed and put in lower case, the option's kinds are not, so those
    // have to be in lower case to match.
    return option.componentKinds.contains(trimmedTextOf(component, u"component_kind").toLower());
}

} // namespace

std::optional<DoorHardwareKind> initialDoorHardwareKind(
    DoorHardwarePresentationSlot category, const QList<QJsonObject>& components)
{
    const QList<DoorHardwareKindOption> kinds = doorHardwareKindsFor(category);
    // The order of the kinds decides, not that of the parts: with kinds A and B and parts B, A the
    // answer is A. If no part fits, the first kind is still chosen and the list opens empty; a
    // category without kinds gives nothing.
    for (const DoorHardwareKindOption& option : kinds)
        if (std::ranges::any_of(
                components, [&](const QJsonObject& part) { return acceptsComponentKind(option, part); }))
            return option.kind;
    return kinds.isEmpty() ? std::nullopt : std::optional(kinds.first().kind);
}

DoorComponentPicker::DoorComponentPicker(
    DoorHardwarePresentationSlot category, const QList<QJsonObject>& components, const QStringList& chosenIds)
    : DialogOf({.title = pickerTitle(category), .width = 900, .isTall = true, .mostHeight = 720}),
      kinds_(doorHardwareKindsFor(category)), components_(components), chosenIds_(chosenIds),
      kind_(initialDoorHardwareKind(category, components)), headChip_(new SupplierChip), chip_(new SupplierChip),
      filter_(new SupplierFilterButton),
      rows_(new LazyRows({.mostWidth = 900, .padding = {24, 2, 24, 8}, .usualHeight = 72})),
      empty_(new NoteBox({.text = u"В этой группе нет активных комплектующих."_s,
          .title = u"Нет позиций"_s,
          .icon = u"inventory_2"_s}))
{
    // Sorting once is enough, because the filters only remove parts from copies and keep their
    // order.
    sortDoorComponents(components_);
    buildHeader();
    setContent(buildContent());
    addCancelButton();
    refresh();
}

void DoorComponentPicker::buildHeader()
{
    header()->addWidget(headChip_);
    header()->addWidget(filter_);
    connect(filter_, &SupplierFilterButton::chosen, this, &DoorComponentPicker::chooseSupplier);
    // Both chips stand for the same choice, so a press on either one clears the supplier.
    for (SupplierChip* chip : {headChip_, chip_})
        connect(chip, &SupplierChip::clicked, this, [this] { chooseSupplier({}); });
}

QWidget* DoorComponentPicker::buildContent()
{
    auto* content = new QWidget;
    auto* column = columnIn(content, 12);
    auto* top = addColumn(column, 12);
    top->setContentsMargins(24, 4, 24, 0);
    top->addWidget(chip_, 0, Qt::AlignLeft);
    // Without kinds `kindChooser_` stays null, and `refresh()` checks for that.
    if (!kinds_.isEmpty()) {
        kindChooser_ = new DoorHardwareKindChooser(kinds_);
        top->addWidget(kindChooser_);
        connect(kindChooser_, &DoorHardwareKindChooser::chosen, this, [this](DoorHardwareKind kind) {
            kind_ = kind;
            refresh();
        });
    }
    top->addWidget(empty_);
    column->addWidget(rows_, 1);
    // Takes up the height while the rows are hidden, so that the note stays at the top.
    column->addStretch();
    return content;
}

QList<QJsonObject> DoorComponentPicker::ofKind() const
{
    const auto kind = std::ranges::find(kinds_, kind_, &DoorHardwareKindOption::kind);
    QList<QJsonObject> components = components_;
    // No kind is found when the category has none, and then all its parts are shown.
    if (kind != kinds_.end())
        components.removeIf([&](const QJsonObject& part) { return !acceptsComponentKind(*kind, part); });
    return components;
}

void DoorComponentPicker::refresh()
{
    QList<QJsonObject> shown = ofKind();
    // Taken before the supplier filter is applied; afterwards the button could offer only the
    // supplier already chosen.
    const QStringList suppliers = doorComponentSupplierOptions(shown);
    // The filter in force may differ from the chosen one. If the new kind has no parts of the
    // chosen supplier, all its parts are shown, and going back to the former kind applies the
    // supplier again because `supplier_` is untouched.
    const QString supplier = suppliers.contains(supplier_) ? supplier_ : QString();
    if (!supplier.isEmpty())
        shown.removeIf([&](const QJsonObject& part) { return doorComponentSupplier(part) != supplier; });

    const bool isCompact = width() < compactPicker;
    // One chip gets the supplier and the other an empty text: below a width of 552 the one in the
    // content, from 552 on the one in the header.
    headChip_->show(isCompact ? QString() : supplier);
    chip_->show(isCompact ? supplier : QString());
    filter_->show(suppliers, supplier);
    if (kindChooser_ && kind_)
        kindChooser_->setCurrent(*kind_);
    empty_->setVisible(shown.isEmpty());
    rows_->setVisible(!shown.isEmpty());
    // A row is known by the first id of its part, or by an empty text if it has none. The last
    // function does nothing because neither the parts nor the chosen ids change after the
    // constructor, so an existing row has nothing to renew.
    rows_->show(rowsOf(
        shown, [](const QJsonObject& part) { return doorComponentIds(part).value(0); },
        [this](const QJsonObject& part) {
            // Any of the chosen ids may mark the part, not just the first id, which serves as the
            // key.
            const bool isChosen =
                std::ranges::any_of(chosenIds_, [&](const QString& id) { return isKnownDoorComponent(part, id); });
            auto* row = new DoorComponentRow(part, isChosen);
            connect(row, &DoorComponentRow::clicked, this, [this, part] { closeWith(part); });
            return row;
        },
        [](DoorComponentRow*, const QJsonObject&) {}));
}

void DoorComponentPicker::resizeEvent(QResizeEvent* event)
{
    DialogOf::resizeEvent(event);
    // The width decides which of the two chips shows the supplier.
    refresh();
}

void DoorComponentPicker::chooseSupplier(const QString& supplier)
{
    supplier_ = supplier;
    refresh();
}

QFuture<std::optional<QJsonObject>> showDoorComponentPicker(QWidget& page, DoorHardwarePresentationSlot category,
    const QList<QJsonObject>& components, const QStringList& chosenIds)
{
    return openDialog(page, new DoorComponentPicker(category, components, chosenIds));
}
