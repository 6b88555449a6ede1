#include "specification/filling/all_glass_units_dialog.h"

#include "ui/controls/card.h"
#include "ui/controls/choice_chip.h"
#include "ui/display/elided_label.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/text_field.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/lists/pick_list.h"
#include "ui/lists/row_list.h"

#include <QKeyEvent>

using namespace Qt::StringLiterals;

static QHBoxLayout* addCaptionedRow(QVBoxLayout* column, const QString& caption, FlowLayout*& chips)
{
    auto* row = addRow(column, 12);
    auto* label = new ElidedLabel(caption, {.size = 12, .color = &UiColors::secondaryText, .lines = 2});
    label->setFixedWidth(132);
    row->addWidget(label, 0, Qt::AlignVCenter);
    chips = new FlowLayout(nullptr, {.gap = 6, .lineGap = 6});
    row->addLayout(chips, 1);
    return row;
}

AllGlassUnitsDialog::AllGlassUnitsDialog(
    const OfferedFillings& fillings, const QString& chosenId, const QStringList& recentIds)
    : DialogOf({.title = u"Все стеклопакеты"_s, .width = 760, .isTall = true, .mostHeight = 760}),
      units_(fillings, recentIds), supplier_(new DropdownField({.label = u"Поставщик"_s})),
      search_(new TextField({.label = u"Поиск"_s, .icon = u"search"_s, .limit = 200})), list_(new PickList),
      nothing_(new ElidedLabel(u"Нет стеклопакетов по выбранным фильтрам"_s,
          {.color = &UiColors::secondaryText, .lines = 0, .alignment = Qt::AlignHCenter}))
{
    auto* content = new QWidget;
    auto* column = columnIn(content, 10, {24, 0, 24, 0});
    auto* fields = addRow(column, 12);
    fields->addWidget(supplier_, 1);
    fields->addWidget(search_, 1);
    addChips(column, u"Фильтр по толщине стекла"_s, units_.paneThicknessOptions(), &GlassUnitFilters::paneThicknesses);
    addChips(column, u"Фильтр по толщине стеклопакета"_s, units_.glassUnitThicknessOptions(),
        &GlassUnitFilters::glassUnitThicknesses);
    addFeatures(column);

    auto* frame = new Card({.padding = 1});
    auto* inside = columnIn(frame, 0, {1, 1, 1, 1});
    inside->addWidget(list_, 1);
    inside->addWidget(nothing_, 1, Qt::AlignVCenter);
    column->addWidget(frame, 1);
    setContent(content);

    auto* reset = new Button({.text = u"Сбросить"_s, .kind = ButtonKind::text});
    addBesideButtons(reset);
    addCancelButton();
    connect(reset, &Button::clicked, this, &AllGlassUnitsDialog::resetGlassUnitFilters);
    connect(supplier_, &DropdownField::chosen, this, [this](const QString& supplier) {
        filters_.supplier = supplier;
        refresh();
    });
    connect(search_, &TextField::edited, this, [this](const QString& text) {
        filters_.search = text;
        refresh();
    });
    connect(list_, &PickList::chosen, this, [this](const QString& id) { closeWith(id); });
    offer(fillings, recentIds);
    list_->setCurrent(chosenId);
    search_->editor()->installEventFilter(this);
    for (ChoiceChip* chip : std::as_const(chips_))
        chip->installEventFilter(this);
    search_->setFocus();
}

void AllGlassUnitsDialog::offer(const OfferedFillings& fillings, const QStringList& recentIds)
{
    units_ = GlassUnits(fillings, recentIds);
    QList<Choice> suppliers{{{}, u"Все поставщики"_s}};
    for (const QString& name : units_.supplierOptions())
        suppliers.append({name, name});
    supplier_->setChoices(suppliers);
    rows_.clear();
    for (const OfferedFilling& unit : units_.all())
        rows_.append({.key = unit.item.id, .text = unit.label, .detail = supplierLine(unit.item)});
    refresh();
}

// Down leads from the search and the filters into what was found, and so does Enter from the search.
bool AllGlassUnitsDialog::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::KeyPress) {
        const int key = static_cast<QKeyEvent*>(event)->key();
        const bool isEnter = key == Qt::Key_Return || key == Qt::Key_Enter;
        if (key == Qt::Key_Down || (isEnter && watched == search_->editor())) {
            enterRowsNear(*list_);
            return true;
        }
    }
    return DialogOf::eventFilter(watched, event);
}

void AllGlassUnitsDialog::addChips(QVBoxLayout* column, const QString& caption, const std::set<int>& thicknesses,
    std::set<int> GlassUnitFilters::*filter)
{
    if (thicknesses.empty())
        return;
    FlowLayout* row = nullptr;
    addCaptionedRow(column, caption, row);
    for (const int thicknessMm : thicknesses) {
        auto* chip = new ChoiceChip({.text = u"%1 мм"_s.arg(thicknessMm)});
        row->addWidget(chip);
        chips_.append(chip);
        connect(chip, &ChoiceChip::clicked, this, [=, this] {
            std::set<int>& chosen = filters_.*filter;
            if (!chosen.erase(thicknessMm))
                chosen.insert(thicknessMm);
            chip->setChecked(chosen.contains(thicknessMm));
            refresh();
        });
    }
}

void AllGlassUnitsDialog::addFeatures(QVBoxLayout* column)
{
    FlowLayout* row = nullptr;
    addCaptionedRow(column, u"Характеристики"_s, row);
    for (const FillingFeatureFilter& filter : fillingFeatureFilters()) {
        auto* chip = new ChoiceChip({.text = filter.title});
        row->addWidget(chip);
        chips_.append(chip);
        connect(chip, &ChoiceChip::clicked, this, [this, chip, feature = filter.feature] {
            filters_.features ^= feature;
            chip->setChecked(filters_.features.testFlag(feature));
            refresh();
        });
    }
}

void AllGlassUnitsDialog::resetGlassUnitFilters()
{
    filters_ = {};
    supplier_->setCurrent({});
    search_->setText({});
    for (ChoiceChip* chip : std::as_const(chips_))
        chip->setChecked(false);
    refresh();
}

void AllGlassUnitsDialog::refresh()
{
    const QList<int> found = units_.filteredGlassUnits(filters_);
    QList<Choice> rows;
    rows.reserve(found.size());
    for (const int unit : found)
        rows.append(rows_[unit]);
    list_->show(rows);
    list_->setVisible(!rows.isEmpty());
    nothing_->setVisible(rows.isEmpty());
}
