#include "installations/card/line_form.h"

#include "core/text.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/segmented_choice.h"
#include "ui/dialogs/record_dialog.h"
#include "ui/display/elided_label.h"
#include "ui/even_columns.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/number_field.h"

#include <QBoxLayout>

#include <algorithm>

using namespace Qt::StringLiterals;

static NumberField* unitPriceField(const QString& label)
{
    return new NumberField(Digits::withSignAndDecimals, {.label = label, .suffix = u"₽"_s});
}

LineForm::LineForm(const std::optional<InstallationLine>& line, QList<InstallationCatalogItem> offered)
    : DialogOf(
        {.title = line ? u"Строка монтажа"_s : u"Новая строка"_s, .width = 620, .gap = 14, .closesOutside = false}),
      before_(line.value_or(InstallationLine())), offered_(std::move(offered)),
      opened_(line ? LineFields::of(*line) : LineFields()),
      item_(new DropdownField({.label = u"Позиция справочника"_s})),
      unlink_(new IconButton({.icon = u"close"_s, .hint = u"Сделать ручной строкой"_s, .size = 32, .iconSize = 18})),
      kindChoice_(
          new SegmentedChoice({{.key = codeOf(InstallationLineKind::work), .text = u"Работа"_s, .icon = u"handyman"_s},
              {.key = codeOf(InstallationLineKind::material), .text = u"Материал"_s, .icon = u"inventory_2"_s}})),
      missing_(new ElidedLabel(u"Выберите материал из справочника"_s, {.size = 12, .color = &UiColors::error})),
      preview_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0})),
      name_(new TextField({.label = u"Наименование"_s})),
      description_(new TextField({.label = u"Описание"_s, .leastLines = 2, .mostLines = 4})),
      unit_(new TextField({.label = u"Единица"_s})),
      notes_(new TextField({.label = u"Комментарий"_s, .leastLines = 1, .mostLines = 3})),
      quantity_(new NumberField(Digits::withSignAndDecimals, {.label = u"Количество"_s})),
      salePrice_(unitPriceField(u"Цена клиенту за единицу"_s)),
      costPrice_(unitPriceField(u"Внутренняя стоимость за единицу"_s))
{
    build();
    show(opened_);
    setMissingMaterial(false);
    name_->editor()->setFocus();
}

void LineForm::build()
{
    item_->setTrailing(unlink_);
    for (QWidget* part : std::initializer_list<QWidget*>{item_, kindChoice_, missing_, name_, description_})
        body()->addWidget(part);
    auto* group = new QWidget;
    auto* columns = new EvenColumns(group, {.columns = [](int width) { return width < 520 ? 1 : 2; }});
    for (TextField* field : std::initializer_list<TextField*>{quantity_, unit_, salePrice_, costPrice_})
        columns->addWidget(field);
    for (QWidget* part : std::initializer_list<QWidget*>{group, notes_, preview_})
        body()->addWidget(part);
    for (TextField* field : {quantity_, salePrice_, costPrice_})
        connect(field, &TextField::changed, this, [this] { preview_->setText(typed().preview()); });
    connect(item_, &DropdownField::chosen, this, &LineForm::chooseItem);
    connect(unlink_, &IconButton::clicked, this, [this] { chooseItem({}); });
    connect(kindChoice_, &SegmentedChoice::chosen, this, &LineForm::chooseKind);
    addCancelButton();
    Button* done = addButton({.text = u"Применить"_s, .kind = ButtonKind::filled});
    connect(done, &Button::clicked, this, &LineForm::apply);
}

void LineForm::show(const LineFields& fields)
{
    kind_ = fields.kind;
    itemId_ = fields.catalogItemId;
    kindChoice_->setCurrent(codeOf(kind_));
    name_->setText(fields.name);
    description_->setText(fields.description);
    unit_->setText(fields.unit);
    quantity_->setText(fields.quantity);
    salePrice_->setText(fields.salePrice);
    costPrice_->setText(fields.costPrice);
    notes_->setText(fields.notes);
    const bool isWork = kind_ == InstallationLineKind::work;
    for (NumberField* price : {salePrice_, costPrice_}) {
        price->setEnabled(isWork);
        if (!isWork)
            price->setError({});
    }
    unlink_->setVisible(isWork && !itemId_.isEmpty());
    preview_->setText(fields.preview());
    showItems(fields);
}

void LineForm::showItems(const LineFields& fields)
{
    QList<Choice> choices;
    const auto isChosen = [&](const InstallationCatalogItem& item) { return item.id == itemId_; };
    if (!itemId_.isEmpty() && std::ranges::none_of(offered_, isChosen))
        choices << Choice{.key = itemId_,
            .text = labelOf(fields.kind) + u" · "_s + fields.name + u" (неактивен)"_s,
            .isEnabled = false};
    for (const InstallationCatalogItem& item : offered_)
        choices << Choice{.key = item.id, .text = labelOf(item.kind) + u" · "_s + item.name};
    item_->setVisible(!choices.isEmpty());
    item_->setHint(kind_ == InstallationLineKind::material ? u"Выберите материал"_s : u"Ручная работа"_s);
    item_->setChoices(choices);
    item_->setCurrent(itemId_);
}

LineFields LineForm::typed() const
{
    return {.kind = kind_,
        .catalogItemId = itemId_,
        .name = name_->text(),
        .description = description_->text(),
        .unit = unit_->text(),
        .quantity = quantity_->text(),
        .salePrice = salePrice_->text(),
        .costPrice = costPrice_->text(),
        .notes = notes_->text()};
}

void LineForm::chooseItem(const QString& id)
{
    LineFields fields = typed();
    const auto item = std::ranges::find(offered_, id, &InstallationCatalogItem::id);
    if (!id.isEmpty() && item != offered_.end())
        fields.take(*item);
    else
        fields.catalogItemId = id;
    show(fields);
    setMissingMaterial(false);
}

void LineForm::chooseKind(const QString& code)
{
    LineFields fields = typed();
    fields.setKind(installationLineKindOf(code));
    show(fields);
    setMissingMaterial(fields.lacksMaterial());
}

// Where there is nothing to choose from, the words stand alone.
void LineForm::setMissingMaterial(bool isMissing)
{
    item_->setError(isMissing ? missing_->text() : QString());
    missing_->setVisible(isMissing && offered_.isEmpty());
}

void LineForm::apply()
{
    const LineFields fields = typed();
    const auto missingText = [](const QString& typed, const QString& problem) {
        return isNonBlank(typed) ? QString() : problem;
    };
    const auto priceProblem = [&](const QString& typed) {
        return fields.kind == InstallationLineKind::work ? problemOfUnitPrice(typed) : QString();
    };
    const bool isWrong = showProblems({{name_, missingText(fields.name, u"Укажите наименование"_s)},
        {quantity_, problemOfQuantity(fields.quantity)}, {unit_, missingText(fields.unit, u"Укажите единицу"_s)},
        {salePrice_, priceProblem(fields.salePrice)}, {costPrice_, priceProblem(fields.costPrice)}});
    if (isWrong)
        return;
    if (fields.lacksMaterial()) {
        setMissingMaterial(true);
        return item_->setFocus();
    }
    closeWith(fields.onto(before_));
}
