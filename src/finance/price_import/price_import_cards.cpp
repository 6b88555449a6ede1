#include "finance/price_import/price_import_cards.h"

#include "core/files.h"
#include "finance/price_import/price_columns_card.h"
#include "finance/price_import/price_import_steps.h"
#include "finance/price_import/price_preview_card.h"
#include "price_lists/pick_price_list.h"
#include "ui/controls/button.h"
#include "ui/controls/note_box.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/pages/scroll_page.h"

using namespace Qt::StringLiterals;

static QString explanationOfImport(const FinanceChoice& choice)
{
    const QString articles = u"Загрузка CSV или XLSX заполняет закупочную цену совпавших артикулов %1."_s;
    switch (choice.tab) {
    case FinancePriceTab::glass:
        return u"Загрузка CSV или XLSX заполняет закупочную цену совпавших формул заполнений за м². Для Glass Com "
               "используются формула, толщина и колонка R."_s;
    case FinancePriceTab::hardware:
        return articles.arg(
            choice.hardwareScope == FinanceHardwareScope::door ? u"дверной фурнитуры"_s : u"оконной фурнитуры"_s);
    default:
        return articles.arg(u"профиля"_s);
    }
}

PriceImportCards::PriceImportCards(FinanceScreenState& state, PriceListKind kind)
    : state_(state), kind_(kind), explanation_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0})),
      upload_(new Button({.text = u"Загрузить прайс"_s, .icon = u"upload"_s, .busyText = u"Загрузка..."_s})),
      uploadCard_(buildPriceImportSection()), columns_(new PriceColumnsCard(state, kind)),
      preview_(new PricePreviewCard(state, kind)), applied_(new NoteBox), error_(new NoteBox)
{
    QVBoxLayout* column = columnIn(this, 16);
    for (QWidget* card : {uploadCard_, static_cast<QWidget*>(columns_), static_cast<QWidget*>(preview_),
             static_cast<QWidget*>(applied_), static_cast<QWidget*>(error_)})
        column->addWidget(card);
    connect(upload_, &Button::clicked, this, &PriceImportCards::pickAndUploadPriceList);
    connect(&state, &FinanceScreenState::changed, this, &PriceImportCards::refresh);
    connect(&state.priceImport(), &PriceListImport::changed, this, &PriceImportCards::refresh);
    connect(&state, &FinanceScreenState::importFailed, this, &PriceImportCards::showFailure);
    refresh();
}

QWidget* PriceImportCards::buildPriceImportSection()
{
    auto* card = new Card({.padding = 16});
    QHBoxLayout* row = rowIn(card, 12);
    row->addWidget(new IconView(u"upload_file"_s, 22, &UiColors::main), 0, Qt::AlignTop);
    QVBoxLayout* column = addColumn(row, 8, 1);
    column->addWidget(headingLabel(u"Прайсы поставщиков"_s));
    column->addWidget(explanation_);
    column->addWidget(upload_, 0, Qt::AlignLeft);
    return card;
}

void PriceImportCards::refresh()
{
    const PriceListImport& import = state_.priceImport();
    const PriceListTarget& target = import.target();
    if (target.kind != kind_)
        return;
    const bool hasPlace =
        !target.productionId.isEmpty() && (kind_ == PriceListKind::fillings || !target.systemId.isEmpty());
    const bool isUploading = import.running() == ImportStep::upload;
    explanation_->setText(explanationOfImport(state_.choice()));
    upload_->setBusy(isUploading);
    upload_->setEnabled(isUploading || (!import.running() && hasPlace));
    columns_->refresh();
    preview_->refresh();
    const std::optional<QJsonObject>& applied = import.draft().applied;
    applied_->setVisible(applied.has_value());
    if (applied)
        applied_->set({.text = u"Обновлено цен: "_s + textOr(applied->value("applied_count"_L1), u"0"_s),
            .icon = u"check_circle"_s,
            .tone = NoteTone::success});
    const QString error = state_.errorOf(FinanceSource::priceImport);
    error_->setVisible(!error.isEmpty());
    error_->set({.text = error, .tone = NoteTone::error});
    showNewest();
}

// Each step adds a card below the others, mostly below the edge of the window.
void PriceImportCards::showNewest()
{
    const PriceImportDraft& draft = state_.priceImport().draft();
    QWidget* newest = draft.uploaded ? columns_ : nullptr;
    if (draft.preview)
        newest = preview_->summary();
    if (draft.applied)
        newest = applied_;
    if (std::exchange(newest_, newest) != newest && newest)
        bringIntoSight(newest);
}

// Below the button that was pressed. The page tells it at its top, too, where nobody looks who works down here.
void PriceImportCards::showFailure(ImportStep step)
{
    QWidget* pressed = step == ImportStep::upload ? uploadCard_ : columns_;
    if (step == ImportStep::write)
        pressed = preview_;
    auto* column = static_cast<QVBoxLayout*>(layout());
    column->removeWidget(error_);
    column->insertWidget(column->indexOf(pressed) + 1, error_);
    bringIntoSight(error_);
}

Task<> PriceImportCards::pickAndUploadPriceList()
{
    try {
        const auto file = co_await pickPriceList(*this);
        if (file)
            uploadPurchasePriceList(state_, *file);
    } catch (const FileError& failure) {
        state_.setError(FinanceSource::priceImport, u"Не удалось прочитать прайс: "_s + failureText(failure));
        emit state_.importFailed(ImportStep::upload);
    }
}
