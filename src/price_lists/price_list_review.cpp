#include "price_lists/price_list_review.h"

#include "core/text.h"
#include "ui/controls/button.h"
#include "ui/controls/copyable_label.h"
#include "ui/controls/note_box.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/even_columns.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/number_field.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

struct CountKind {
    QString label, key;
    QColor UiColors::*color;
};

const QList<CountKind>& countKinds()
{
    static const QList<CountKind> kinds{{u"Найдено"_s, u"matched"_s, &UiColors::success},
        {u"Дубли"_s, u"duplicate"_s, &UiColors::attention},
        {u"Не найдено в Rivton"_s, u"unmatched"_s, &UiColors::error}, {u"Ошибки"_s, u"invalid"_s, &UiColors::error}};
    return kinds;
}

// What a member can look up in his file.
QString refusedRowText(const QJsonObject& row)
{
    const QString what =
        trimmedOrNull(row, u"raw_article")
            .value_or(trimmedOrNull(row, u"raw_name").value_or(u"строка "_s + textOf(row, u"row_number")));
    const auto message = trimmedOrNull(row, u"message");
    return u"• "_s + what + (message ? u": "_s + *message : QString());
}

QStringList refusedRows(const PriceImportDraft& draft)
{
    constexpr int most = 6; // the counts tell how many there are
    const QSet<QString> taken(draft.selectedRowIds.begin(), draft.selectedRowIds.end());
    QStringList texts;
    for (const QJsonObject& row : previewRowsOf(*draft.preview)) {
        if (!taken.contains(rowIdText(row)))
            texts.append(refusedRowText(row));
        if (texts.size() == most)
            break;
    }
    return texts;
}

} // namespace

PriceListReview::PriceListReview(PriceListImport& import, PriceListKind kind)
    : Card({.padding = 16}), import_(import), kind_(kind), texts_(assortmentTexts(kind)),
      title_(new ElidedLabel({}, {.weight = Weight::bold})),
      file_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 2})), fields_(buildFields()),
      findings_(buildFindings()), next_(new Button({.text = {}}))
{
    QVBoxLayout* column = columnIn(this, 16);
    QVBoxLayout* head = addColumn(column, 2);
    head->addWidget(title_);
    head->addWidget(file_);
    column->addWidget(fields_);
    column->addWidget(findings_);
    column->addWidget(next_, 0, Qt::AlignLeft);
    connect(next_, &Button::clicked, this, &PriceListReview::goOn);
}

DropdownField* PriceListReview::columnField(ColumnRole role, const QString& label, const QString& key)
{
    auto* field = new DropdownField({.label = label, .hint = u"Выберите колонку"_s});
    columns_.insert(role, field);
    connect(field, &DropdownField::chosen, this, [this, role](const QString& header) {
        import_.change([&](PriceImportDraft& draft) { draft.columns.insert(role, header); });
    });
    return setElementKey(field, texts_.elementKeys + key);
}

QWidget* PriceListReview::buildFields()
{
    auto* fields = new QWidget;
    auto* cells = new EvenColumns(fields, {.columns = [](int width) { return width < 480 ? 1 : width < 760 ? 2 : 3; }});
    cells->addWidget(columnField(ColumnRole::article, u"Колонка артикула"_s, u"-price-article"_s));
    cells->addWidget(columnField(ColumnRole::price, u"Колонка закупочной цены"_s, u"-price-price"_s));
    cells->addWidget(columnField(ColumnRole::name, u"Колонка наименования (необязательно)"_s, u"-price-name"_s));
    if (kind_ != PriceListKind::profiles)
        return fields;
    unit_ = setElementKey(new DropdownField({.label = u"Как указана цена"_s}), u"profile-price-unit"_s);
    unit_->setChoices({{u"meter"_s, u"За 1 метр"_s}, {u"stick"_s, u"За один хлыст"_s}}, u"meter"_s);
    stickLength_ = new NumberField(Digits::withDecimals, {.label = u"Длина хлыста, м"_s});
    cells->addWidget(unit_);
    cells->addWidget(stickLength_);
    connect(unit_, &DropdownField::chosen, this,
        [this](const QString& mode) { import_.change([&](PriceImportDraft& draft) { draft.unitMode = mode; }); });
    connect(stickLength_, &NumberField::edited, this,
        [this](const QString& text) { import_.change([&](PriceImportDraft& draft) { draft.stickLength = text; }); });
    return fields;
}

QWidget* PriceListReview::buildFindings()
{
    auto* findings = new QWidget;
    QVBoxLayout* column = columnIn(findings, 12);
    auto* counts = new FlowLayout;
    for (qsizetype i = 0; i < countKinds().size(); ++i) {
        counts_.append(new StatusChip);
        counts->addWidget(counts_.last());
    }
    column->addLayout(counts);
    catalog_ = new NoteBox;
    column->addWidget(catalog_);
    refusedTitle_ =
        new ElidedLabel(u"Строки, которые не войдут в ассортимент:"_s, {.weight = Weight::medium, .lines = 0});
    refused_ = new CopyableLabel({.size = 13, .lines = 0});
    QVBoxLayout* refused = addColumn(column, 4);
    refused->addWidget(refusedTitle_);
    refused->addWidget(refused_);
    return findings;
}

void PriceListReview::showColumns()
{
    const PriceImportDraft& draft = import_.draft();
    const QList<Choice> headers = headerChoices(*draft.uploaded);
    for (auto field = columns_.begin(); field != columns_.end(); ++field) {
        const bool isOptional = field.key() == ColumnRole::name;
        (*field)->setChoices(isOptional ? QList<Choice>{{QString(), u"Не выбрана"_s}} + headers : headers);
        (*field)->setCurrent(draft.columns.value(field.key()));
    }
    if (kind_ == PriceListKind::profiles) {
        unit_->setCurrent(draft.unitMode);
        stickLength_->setText(draft.stickLength);
        stickLength_->setVisible(draft.unitMode == "stick"_L1);
    }
}

void PriceListReview::showFindings(const QJsonObject& preview)
{
    const QJsonObject found = objectOf(preview, u"counts");
    for (qsizetype i = 0; i < counts_.size(); ++i) {
        const CountKind& kind = countKinds()[i];
        const qint64 count = parseLooseInt(found.value(kind.key)).value_or(0);
        counts_[i]->set({.text = u"%1: %2"_s.arg(kind.label).arg(count),
            .isPill = true,
            .role = count > 0 ? kind.color : &UiColors::secondaryText});
    }
    const AssortmentCounts counts = assortmentCountsOf(preview, kind_, import_.draft().selectedRowIds.size());
    catalog_->set({.text = texts_.catalogCounts.arg(counts.catalog).arg(counts.matched).arg(counts.excluded),
        .tone = counts.excluded > 0 ? NoteTone::error : NoteTone::neutral});
    const QStringList refused = refusedRows(import_.draft());
    refusedTitle_->setVisible(!refused.isEmpty());
    refused_->setVisible(!refused.isEmpty());
    refused_->setText(refused.join(u'\n'));
}

void PriceListReview::refresh(bool replacesAnother)
{
    const PriceImportDraft& draft = import_.draft();
    const bool isBusy = import_.running().has_value();
    const bool isChecked = draft.preview.has_value();
    const QString usualTitle = replacesAnother ? u"Замена на проверке"_s : u"Новый прайс на проверке"_s;
    title_->setText(!isChecked ? usualTitle : replacesAnother ? texts_.checkedReplacement : texts_.checkedTitle);
    file_->setText(textOr(draft.uploaded->value("file_name"_L1), u"Прайс"_s));
    showColumns();
    fields_->setEnabled(!isBusy);
    findings_->setVisible(isChecked);
    if (isChecked)
        showFindings(*draft.preview);
    // One button for both steps: it keeps the focus, and its place.
    next_->setText(isChecked ? u"Перейти к подтверждению"_s : u"Проверить прайс"_s);
    next_->setIcon(isChecked ? u"verified_user"_s : u"playlist_add_check"_s);
    next_->setObjectName(texts_.elementKeys + (isChecked ? u"-price-list-confirm"_s : u"-price-list-preview"_s));
    next_->setBusy(import_.running() == ImportStep::check || import_.running() == ImportStep::write);
    next_->setEnabled((!isBusy || next_->isBusy()) && (!isChecked || !draft.selectedRowIds.isEmpty()));
}

void PriceListReview::goOn()
{
    if (import_.draft().preview)
        emit confirmWanted();
    else
        import_.check();
}
