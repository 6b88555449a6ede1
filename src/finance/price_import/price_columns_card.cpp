#include "finance/price_import/price_columns_card.h"

#include "core/text.h"
#include "finance/price_import/price_import_steps.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/even_columns.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/number_field.h"
#include "ui/layouts.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static QString columnLabelOf(ColumnRole role)
{
    static const QMap<ColumnRole, QString> labels{{ColumnRole::article, u"Артикул"_s},
        {ColumnRole::formula, u"Формула"_s}, {ColumnRole::price, u"Цена"_s}, {ColumnRole::name, u"Наименование"_s},
        {ColumnRole::thickness, u"Толщина"_s}};
    return labels.value(role);
}

PriceColumnsCard::PriceColumnsCard(FinanceScreenState& state, PriceListKind kind)
    : Card({.padding = 16}), state_(state), kind_(kind), file_(new ElidedLabel({}, {.weight = Weight::bold})),
      check_(new Button({.text = u"Проверить совпадения"_s, .icon = u"rule"_s, .busyText = u"Проверка..."_s}))
{
    auto* fields = new QWidget;
    auto* cells = new EvenColumns(fields, {.columns = [](int width) { return std::clamp(width / 220, 1, 5); }});
    const ColumnRoles roles = columnRolesOf(kind);
    for (const ColumnRole role : {roles.key, roles.price, roles.optional})
        cells->addWidget(priceColumnDropdown(role));
    if (kind == PriceListKind::profiles)
        addUnitFields(cells);
    QVBoxLayout* column = columnIn(this, 12);
    column->addWidget(file_);
    column->addWidget(fields);
    column->addWidget(check_, 0, Qt::AlignLeft);
    connect(check_, &Button::clicked, &state, [&state] { previewPurchasePriceImport(state); });
}

DropdownField* PriceColumnsCard::priceColumnDropdown(ColumnRole role)
{
    auto* field = new DropdownField({.label = columnLabelOf(role), .hint = u"Выберите колонку"_s});
    columns_.insert(role, field);
    connect(field, &DropdownField::chosen, this, [this, role](const QString& header) {
        state_.priceImport().change([&](PriceImportDraft& draft) { draft.columns.insert(role, header); });
    });
    return field;
}

void PriceColumnsCard::addUnitFields(QLayout* fields)
{
    unit_ = new DropdownField({.label = u"Цена указана"_s});
    unit_->setChoices({{u"meter"_s, u"за метр"_s}, {u"stick"_s, u"за палку"_s}}, u"meter"_s);
    stickLength_ = new NumberField(Digits::withSignAndDecimals, {.label = u"Длина, м"_s});
    fields->addWidget(unit_);
    fields->addWidget(stickLength_);
    connect(unit_, &DropdownField::chosen, this, [this](const QString& mode) {
        state_.priceImport().change([&](PriceImportDraft& draft) { draft.unitMode = mode; });
    });
    connect(stickLength_, &NumberField::edited, this,
        [this](const QString& text) { setStickLength(state_.priceImport(), text); });
}

void PriceColumnsCard::refresh()
{
    const PriceImportDraft& draft = state_.priceImport().draft();
    setVisible(draft.uploaded.has_value());
    if (!draft.uploaded)
        return;
    file_->setText(textOr(draft.uploaded->value("file_name"_L1), u"Прайс"_s));
    showColumns();
    if (kind_ == PriceListKind::profiles)
        showUnit();
    showButton();
}

void PriceColumnsCard::showColumns()
{
    const PriceImportDraft& draft = state_.priceImport().draft();
    const QList<Choice> headers = headerChoices(*draft.uploaded);
    const QList<Choice> headersOrNone = QList<Choice>{{QString(), u"—"_s}} + headers;
    for (auto field = columns_.begin(); field != columns_.end(); ++field) {
        const QString current = draft.columns.value(field.key());
        (*field)->setChoices(field.key() == columnRolesOf(kind_).optional ? headersOrNone : headers);
        (*field)->setCurrent(current);
        setElementKey(*field, columnLabelOf(field.key()) + u'-' + current);
    }
}

void PriceColumnsCard::showUnit()
{
    const PriceImportDraft& draft = state_.priceImport().draft();
    unit_->setCurrent(draft.unitMode);
    setElementKey(unit_, u"unit-mode-"_s + draft.unitMode);
    stickLength_->setEnabled(draft.unitMode == "stick"_L1);
    const auto length = parseNumericText(QStringView(draft.stickLength));
    const bool isTyping = stickLength_->editor()->hasFocus();
    if (!isTyping && parseNumericText(QStringView(stickLength_->text())) != length)
        stickLength_->setText(priceAsTyped(length));
}

void PriceColumnsCard::showButton()
{
    const PriceListImport& import = state_.priceImport();
    const ColumnRoles roles = columnRolesOf(kind_);
    const auto isChosen = [&import](ColumnRole role) { return isNonBlank(import.draft().columns.value(role)); };
    const bool isChecking = import.running() == ImportStep::check;
    check_->setKind(import.draft().preview ? ButtonKind::tonal : ButtonKind::filled);
    check_->setBusy(isChecking);
    check_->setEnabled(isChecking || (!import.running() && isChosen(roles.key) && isChosen(roles.price)));
}
