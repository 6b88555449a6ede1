#include "price_lists/price_list_panel.h"

#include "core/files.h"
#include "price_lists/assortment_questions.h"
#include "price_lists/attached_price_list.h"
#include "price_lists/pick_price_list.h"
#include "price_lists/price_list_review.h"
#include "ui/controls/button.h"
#include "ui/controls/note_box.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/load_view.h"
#include "ui/pages/scroll_page.h"

using namespace Qt::StringLiterals;

PriceListPanel::PriceListPanel(const Services& services, PriceListKind kind, QWidget* parent)
    : QWidget(parent), kind_(kind), assortment_(services.api, notices_, this), nothing_(new StatePanel),
      way_(new NoteBox), attached_(new AttachedPriceList(assortmentTexts(kind))),
      review_(new PriceListReview(assortment_, kind)),
      error_(new ElidedLabel({}, {.color = &UiColors::error, .lines = 0})), view_(new LoadView(buildContent()))
{
    columnIn(this, 0)->addWidget(view_);
    setElementKey(this, assortmentTexts(kind).elementKeys + u"-price-list-attachment-step"_s);
    setElementKey(nothing_->button(), assortmentTexts(kind).elementKeys + u"-price-list-upload"_s);
    way_->button()->setIcon(u"swap_horiz"_s);
    way_->button()->setKind(ButtonKind::outlined);
    connect(view_, &LoadView::retried, &assortment_, &WorkingAssortment::loadAttachment);
    connect(nothing_, &StatePanel::pressed, this, &PriceListPanel::pickAndUpload);
    connect(way_, &NoteBox::pressed, this, &PriceListPanel::pickAndUpload);
    connect(attached_->replaceButton(), &Button::clicked, this, &PriceListPanel::pickAndUpload);
    connect(attached_->withdrawButton(), &Button::clicked, this, &PriceListPanel::withdraw);
    connect(review_, &PriceListReview::confirmWanted, this, &PriceListPanel::confirm);
    connect(&assortment_, &WorkingAssortment::runningChanged, this, [this] {
        if (!isBusy()) // small windows show only a part of the panel
            bringIntoSight(review_->nextButton());
        emit busyChanged(isBusy());
    });
    connect(&assortment_, &WorkingAssortment::attachmentChanged, this, &PriceListPanel::attachmentChanged);
    connect(&assortment_, &WorkingAssortment::assortmentChanged, this, &PriceListPanel::changed);
    connect(&assortment_, &WorkingAssortment::changed, this, &PriceListPanel::refresh);
}

QWidget* PriceListPanel::buildContent()
{
    const AssortmentTexts& texts = assortmentTexts(kind_);
    auto* content = new QWidget;
    QVBoxLayout* column = columnIn(content, 16);
    QVBoxLayout* head = addColumn(column, 4);
    head->addWidget(headingLabel(texts.title));
    head->addWidget(new ElidedLabel(texts.subtitle, {.color = &UiColors::secondaryText, .lines = 0}));
    column->addWidget(new NoteBox({.text = texts.note, .icon = u"error_outline"_s}));
    for (QWidget* part : {static_cast<QWidget*>(nothing_), static_cast<QWidget*>(way_),
             static_cast<QWidget*>(attached_), static_cast<QWidget*>(review_), static_cast<QWidget*>(error_)}) {
        part->hide();
        column->addWidget(part);
    }
    column->addStretch(1);
    return content;
}

void PriceListPanel::setTarget(const PriceListTarget& target, const QString& unavailableReason)
{
    assortment_.setTarget(target, unavailableReason);
    refresh();
}

// A button shows the step that it began; meanwhile the others wait.
void PriceListPanel::showStep(Button* button, ImportStep step) const
{
    const bool isItsOwn = assortment_.running() == step;
    button->setBusy(isItsOwn);
    button->setEnabled(isItsOwn || !isBusy());
}

void PriceListPanel::refresh()
{
    const bool isAvailable = assortment_.unavailableReason().isEmpty();
    const bool isUploaded = assortment_.draft().uploaded.has_value();
    const bool isAttached = assortment_.attachment().has_value();
    view_->show(assortment_.isLoading(), assortment_.loadError());

    nothing_->setVisible(isAvailable && !isUploaded && !isAttached);
    nothing_->set({.icon = u"upload_file"_s,
        .text = assortmentTexts(kind_).nothing,
        .buttonText = assortmentTexts(kind_).pickFile,
        .buttonIcon = u"upload_file"_s});
    way_->setVisible(!isAvailable || (isUploaded && !isAttached));
    showWay();
    attached_->setVisible(isAttached);
    if (isAttached)
        attached_->refresh(*assortment_.attachment());
    for (Button* button : {nothing_->button(), way_->button(), attached_->replaceButton()})
        showStep(button, ImportStep::upload);
    showStep(attached_->withdrawButton(), ImportStep::withdraw);

    review_->setVisible(isAvailable && isUploaded);
    if (isUploaded)
        review_->refresh(isAttached);
    error_->setVisible(!assortment_.error().isEmpty());
    if (error_->text() != assortment_.error())
        bringIntoSight(error_);
    error_->setText(assortment_.error());
}

void PriceListPanel::showWay()
{
    const QString anotherFile = u"Выбрать другой файл"_s;
    if (!assortment_.unavailableReason().isEmpty())
        way_->set({.text = assortment_.unavailableReason(),
            .title = u"Рабочий ассортимент пока недоступен"_s,
            .icon = u"block"_s,
            .tone = NoteTone::error});
    else if (assortment_.draft().preview)
        way_->set({.text = u"Чтобы сделать его рабочим, нажмите ниже «Перейти к подтверждению», затем подтвердите "
                           "действие в открывшемся окне."_s,
            .title = u"Прайс проверен и ждёт подтверждения"_s,
            .icon = u"playlist_add_check"_s,
            .buttonText = anotherFile});
    else
        way_->set({.text = u"Укажите колонки и проверьте прайс. До подтверждения рабочего ассортимента подбор не "
                           "изменится."_s,
            .title = u"Прайс загружен и ожидает проверки"_s,
            .icon = u"hourglass_empty"_s,
            .buttonText = anotherFile});
    setElementKey(way_,
        assortment_.unavailableReason().isEmpty() ? QString()
                                                  : assortmentTexts(kind_).elementKeys + u"-price-list-unavailable"_s);
}

Task<> PriceListPanel::pickAndUpload()
{
    try {
        const auto file = co_await pickPriceList(*this);
        if (file)
            assortment_.upload(*file);
    } catch (const FileError& failure) {
        assortment_.setError(u"Не удалось прочитать прайс: "_s + failureText(failure));
    }
}

Task<> PriceListPanel::confirm()
{
    if (!co_await assortment_.readBeforeDecision(ImportStep::write))
        co_return;
    const PriceImportDraft& draft = assortment_.draft();
    const AssortmentCounts counts = assortmentCountsOf(*draft.preview, kind_, draft.selectedRowIds.size());
    const auto answer = co_await askToConfirmAssortment(*this, kind_, counts);
    if (answer)
        assortment_.confirm(*answer == ProfilePriceListConfirmation::assortmentAndSyncComponents);
}

Task<> PriceListPanel::withdraw()
{
    if (co_await assortment_.readBeforeDecision(ImportStep::withdraw) && co_await askToWithdrawAssortment(*this, kind_))
        assortment_.withdraw();
}
