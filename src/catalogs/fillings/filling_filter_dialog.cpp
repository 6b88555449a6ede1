/*
 * Builds the filter dialog from the fillings at hand and the filter in force, and closes with a
 * complete new filter. The status switch and the drop-downs keep their own values until
 * "Применить", when chosen() reads them back. Features work differently: the chips edit features_
 * on each click, and chosen() just copies it. Nothing reaches the caller before closeWith, so
 * leaving by the cancel button needs no undo.
 */
#include "catalogs/fillings/filling_filter_dialog.h"

#include "catalogs/fillings/filling_record.h"
#include "ui/controls/choice_chip.h"
#include "ui/controls/segmented_choice.h"
#include "ui/display/elided_label.h"
#include "ui/fields/dropdown_field.h"
#include "ui/flow_layout.h"

using namespace Qt::StringLiterals;

namespace {

// The controls work with text keys, so an enum member travels as its number:
// GlassActivityFilter::active becomes "1", and chosen() casts "1" back. Both directions must keep
// to the same enum.
QString keyOf(auto member)
{
    return QString::number(int(member));
}

// The "all" choice goes first and is selected at once, so the field has a valid value before the
// constructor applies the filter.
DropdownField* dropdown(const QString& label, const Choice& all, const QList<GlassCatalogFilterOption>& options)
{
    auto* field = new DropdownField({.label = label});
    QList<Choice> choices{all};
    for (const GlassCatalogFilterOption& option : options)
        choices.append({option.key, option.label});
    field->setChoices(choices, all.key);
    return field;
}

// The "any" choice has an empty key, while 32 gets the key "32" and the label "32 мм". chosen()
// relies on that difference to tell no limit from a number.
DropdownField* thicknessField(const QList<QJsonObject>& fillings)
{
    QList<GlassCatalogFilterOption> options;
    for (const int thicknessMm : glassThicknessFilterOptions(fillings))
        options.append({QString::number(thicknessMm), u"%1 мм"_s.arg(thicknessMm)});
    return dropdown(u"Толщина"_s, {{}, u"Любая толщина"_s}, options);
}

// Sorting has no "all", so the default order, by formula, takes that first place.
DropdownField* sortField()
{
    using enum GlassCatalogSortMode;
    QList<GlassCatalogFilterOption> others;
    for (const GlassCatalogSortMode sort : {supplier, fillingType, thickness})
        others.append({keyOf(sort), labelOf(sort)});
    return dropdown(u"Сортировка"_s, {keyOf(formula), labelOf(formula)}, others);
}

} // namespace

FillingFilterDialog::FillingFilterDialog(const QList<QJsonObject>& fillings, const GlassCatalogFilterState& filter)
    : DialogOf({.title = u"Фильтры"_s, .width = 420}), features_(filter.features),
      status_(new SegmentedChoice(
          {{keyOf(GlassActivityFilter::all), u"Все"_s}, {keyOf(GlassActivityFilter::active), u"Активные"_s},
              {keyOf(GlassActivityFilter::inactive), u"Выключенные"_s}})),
      supplier_(
          dropdown(u"Поставщик"_s, {allGlassSuppliersKey, u"Все поставщики"_s}, glassSupplierFilterOptions(fillings))),
      type_(dropdown(u"Тип заполнения"_s, {allGlassTypesKey, u"Все типы"_s}, glassTypeFilterOptions(fillings))),
      thickness_(thicknessField(fillings)), sort_(sortField())
{
    // The initializer list has already filled the fields with choices, so the filter's values can
    // be selected by key here.
    status_->setCurrent(keyOf(filter.status));
    supplier_->setCurrent(filter.supplierKey);
    type_->setCurrent(filter.typeKey);
    thickness_->setCurrent(filter.thicknessMm ? QString::number(*filter.thicknessMm) : QString());
    sort_->setCurrent(keyOf(filter.sort));

    body()->addWidget(new ElidedLabel(u"Статус"_s, {.weight = Weight::bold}));
    // The element type is spelled out because the fields are pointers to different classes, from
    // which no common type would be deduced.
    for (QWidget* field : std::initializer_list<QWidget*>{status_, supplier_, type_, thickness_, sort_})
        body()->addWidget(field);
    body()->addWidget(new ElidedLabel(u"Характеристики"_s, {.weight = Weight::bold}));
    buildFeatures(fillings);

    auto* reset = new Button({.text = u"Сбросить"_s, .kind = ButtonKind::text});
    addBesideButtons(reset);
    // Closes with a default filter instead of clearing the fields, so the sort order goes back to
    // formula as well.
    connect(reset, &Button::clicked, this, [this] { closeWith({}); });
    addCancelButton();
    Button* apply = addButton({.text = u"Применить"_s, .kind = ButtonKind::filled});
    connect(apply, &Button::clicked, this, [this] { closeWith(chosen()); });
}

void FillingFilterDialog::buildFeatures(const QList<QJsonObject>& fillings)
{
    // The features already chosen are passed along with the fillings, and features_ must therefore
    // be set before this runs.
    const QStringList options = glassFeatureFilterOptions(fillings, features_);
    if (options.isEmpty())
        return body()->addWidget(noteLabel(u"Характеристики пока не заполнены."_s));
    auto* chips = new QWidget;
    auto* flow = new FlowLayout(chips);
    for (const QString& option : options) {
        auto* chip = new ChoiceChip({.text = option});
        chip->setChecked(containsIgnoringCase(features_, option));
        // The chip still has its old state here and is flipped last, so a checked chip means
        // removal. Removal ignores letter case, as the initial check does: with "аргон" in
        // features_, the chip "Аргон" starts checked and a click takes "аргон" out. The option is
        // captured by value because the loop variable is gone by the time of the click.
        connect(chip, &ChoiceChip::clicked, this, [this, chip, option] {
            if (chip->isChecked())
                features_.removeIf([&option](const QString& one) { return one.toLower() == option.toLower(); });
            else
                features_.append(option);
            chip->setChecked(!chip->isChecked());
        });
        flow->addWidget(chip);
    }
    body()->addWidget(chips);
}

// What a drop-down could not offer any more shows as "all" and counts so.
GlassCatalogFilterState FillingFilterDialog::chosen() const
{
    const QString thickness = thickness_->current();
    return {.status = GlassActivityFilter(status_->current().toInt()),
        .features = features_,
        .supplierKey = supplier_->current(),
        .typeKey = type_->current(),
        .thicknessMm = thickness.isEmpty() ? std::nullopt : std::optional(thickness.toInt()),
        .sort = GlassCatalogSortMode(sort_->current().toInt())};
}
