#include "documents/print_dialog/print_options_dialog.h"

#include "documents/blocked_positions.h"
#include "documents/offer_questions.h"
#include "documents/print_dialog/offer_position_choice.h"
#include "documents/print_dialog/print_buttons.h"
#include "documents/print_dialog/print_sections.h"
#include "ui/controls/note_box.h"
#include "ui/display/labeled_value.h"
#include "ui/element_key.h"
#include "ui/fields/dropdown_field.h"
#include "ui/layouts.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

static QString scopeText(const QString& scope)
{
    if (scope == "item"_L1)
        return u"Текущая позиция"_s;
    return scope == "selected_items"_L1 ? u"Выбранные позиции"_s : u"Весь заказ"_s;
}

PrintOptionsDialog::PrintOptionsDialog(ApiClient& api, const PrintOptionsDialogArgs& args)
    : DialogOf({.title = args.isReadOnly ? u"Документы · только просмотр"_s : u"Параметры печати"_s,
        .width = 808,
        .closesOutside = false}),
      document_(notices_, args), controller_(api, notices_, outlet_, document_),
      choice_(new DropdownField({.label = u"Документ для печати"_s})), scope_(new LabeledValue(u"Область"_s)),
      positions_(new OfferPositionChoice(document_)), sections_(new PrintSections(document_)), colleagues_(new NoteBox),
      buttons_(new PrintButtons)
{
    auto* content = new QWidget;
    QVBoxLayout* column = columnIn(content, 20);
    for (QWidget* part : std::initializer_list<QWidget*>{colleagues_, documentHeader(), positions_, sections_})
        column->addWidget(part);
    column->addStretch(1);
    view_ = new LoadView(content);
    view_->setMinimumHeight(260);
    view_->setErrorLook({.icon = u"error_outline"_s, .buttonText = u"Повторить"_s, .buttonIcon = u"refresh"_s});
    body()->addWidget(view_);
    setFooter(buttons_);

    connect(&controller_, &State::changed, this, &PrintOptionsDialog::refresh);
    connect(view_, &LoadView::retried, &controller_, &PrintOptionsDialogController::loadPrintDialogState);
    connect(buttons_->closeButton(), &Button::clicked, this, &PrintOptionsDialog::close);
    connect(buttons_->issueButton(), &Button::clicked, this, &PrintOptionsDialog::issueOffer);
    for (const auto& [button, action] : {std::pair{buttons_->previewButton(), DocumentAction::preview},
             std::pair{buttons_->printButton(), DocumentAction::print},
             std::pair{buttons_->saveButton(), DocumentAction::save}})
        connect(button, &Button::clicked, this, [this, action] {
            if (!sections_->leadToProblem())
                controller_.runDocumentAction(action);
        });
    refresh();
}

QWidget* PrintOptionsDialog::documentHeader()
{
    setElementKey(choice_, u"print-document"_s);
    QList<Choice> choices;
    for (const DocumentType type : documentChoicesForFamily(document_.args().family))
        choices.append({.key = nameOf(type), .text = documentTitle(type)});
    choice_->setChoices(choices);
    connect(choice_, &DropdownField::chosen, this, [this](const QString& code) {
        view_->setMinimumHeight(view_->height()); // the choice stays under the pointer, however few parts there are now
        document_.changeDocumentType(parseDocumentType(code));
    });
    auto* header = new QWidget;
    documentRow_ = rowIn(header, 20);
    documentRow_->addWidget(choice_, 1);
    documentRow_->addWidget(scope_, 0, Qt::AlignTop);
    return header;
}

void PrintOptionsDialog::refresh()
{
    const bool hasFailed = !controller_.loadError().isEmpty() && !document_.printState();
    view_->show(controller_.isLoading(), hasFailed ? controller_.loadError() : QString());
    choice_->setCurrent(nameOf(document_.options().documentType));
    scope_->setValue(scopeText(document_.options().scope));
    positions_->setVisible(document_.showsOfferPositionSelection());
    if (document_.showsOfferPositionSelection())
        positions_->refresh(controller_.isBusy());
    sections_->refresh();
    colleagues_->setVisible(!controller_.colleaguesText().isEmpty());
    colleagues_->set({.text = controller_.colleaguesText()
            + u"\nВаш вариант заменит его, когда вы закроете это окно или подготовите документ."_s,
        .title = u"В другом окне или другим сотрудником уже сохранено другое"_s,
        .tone = NoteTone::attention});
    buttons_->refresh(controller_, isClosing_);
    setHeld(controller_.isBusy());
    if (!controller_.isBusy()) // else it may tell that the server takes long
        setError(blockedPositionsHint(document_.options().documentType, document_.printState()));
}

void PrintOptionsDialog::resizeEvent(QResizeEvent* event)
{
    DialogOf::resizeEvent(event);
    constexpr int leastWide = 668; // 620 for the content
    constexpr int mostForDocument = 440;
    const bool isWide = width() >= leastWide;
    documentRow_->setDirection(isWide ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    documentRow_->setSpacing(isWide ? 20 : 12);
    choice_->setMaximumWidth(isWide ? mostForDocument : QWIDGETSIZE_MAX);
    buttons_->refresh(controller_, isClosing_);
}

Task<> PrintOptionsDialog::close()
{
    if (!mayClose() || std::exchange(isClosing_, true))
        co_return;
    refresh();
    const DocumentDialogOutcome outcome = co_await controller_.closePrintOptionsDialog();
    if (controller_.colleaguesText().isEmpty())
        co_return closeWith(outcome);
    isClosing_ = false;
    refresh();
}

Task<> PrintOptionsDialog::issueOffer()
{
    if (sections_->leadToProblem())
        co_return;
    QList<QJsonObject> offered = document_.args().items;
    offered.removeIf([this](const QJsonObject& item) { return !document_.isInOffer(textOf(item, u"id")); });
    if (!co_await confirmBlockedPositions(*this, offered, u"Всё равно выдать"_s))
        co_return;
    if (const auto terms = co_await chooseOfferTermsMode(*this, document_.args().hasActiveOffer))
        co_await controller_.issueOfferFromPrintDialog(*terms);
}
