#include "documents/print_dialog/print_buttons.h"

#include "documents/print_dialog/print_options_controller.h"
#include "ui/controls/button.h"

#include <QGridLayout>

using namespace Qt::StringLiterals;

PrintButtons::PrintButtons(QWidget* parent)
    : QWidget(parent), grid_(new QGridLayout(this)),
      close_(new Button({.text = u"Закрыть"_s, .kind = ButtonKind::text})),
      preview_(new Button({.text = u"Предпросмотр"_s, .icon = u"visibility"_s, .kind = ButtonKind::outlined})),
      print_(new Button({.text = u"Печать"_s, .icon = u"print"_s, .kind = ButtonKind::outlined})),
      issue_(new Button({.text = u"Выдать КП"_s, .icon = u"mark_email_read"_s, .kind = ButtonKind::tonal}, this)),
      save_(new Button({.text = u"Сохранить PDF"_s, .icon = u"picture_as_pdf"_s, .kind = ButtonKind::filled}))
{
    grid_->setContentsMargins({});
    grid_->setSpacing(8);
}

bool PrintButtons::isNarrow() const
{
    constexpr int leastWideWindow = 900;
    return window()->width() < leastWideWindow;
}

void PrintButtons::arrange(bool isNarrow, bool hasIssue)
{
    issue_->setVisible(hasIssue);
    const int arrangement = 2 * isNarrow + hasIssue;
    if (std::exchange(arrangement_, arrangement) == arrangement)
        return;
    for (int column = 0; column < 6; ++column)
        grid_->setColumnStretch(column, isNarrow ? column < 2 : column == 0);
    for (Button* button : {preview_, print_, issue_, save_})
        button->setSizePolicy(isNarrow ? QSizePolicy::Expanding : QSizePolicy::Fixed, QSizePolicy::Fixed);
    constexpr int textMargin = 12; // that the row leaves to a button without an edge
    grid_->setContentsMargins(isNarrow ? textMargin : 0, 0, 0, 0);
    if (!isNarrow) {
        int column = 0;
        for (Button* button : {close_, preview_, print_, issue_, save_})
            grid_->addWidget(button, 0, ++column);
        return;
    }
    grid_->addWidget(close_, 0, 1, Qt::AlignRight);
    grid_->addWidget(preview_, 1, 0);
    grid_->addWidget(print_, 1, 1);
    if (hasIssue)
        grid_->addWidget(issue_, 2, 0);
    grid_->addWidget(save_, 2, hasIssue, 1, hasIssue ? 1 : 2);
}

void PrintButtons::refresh(const PrintOptionsDialogController& controller, bool isClosing)
{
    const bool isShort = isNarrow();
    const bool isSaving = controller.runningAction() == DocumentAction::save;
    const QString issue = controller.document().args().hasActiveOffer ? u"Создать редакцию КП"_s : u"Выдать КП"_s;
    preview_->setText(isShort ? u"Просмотр"_s : u"Предпросмотр"_s);
    issue_->setText(isShort ? u"КП"_s : issue);
    save_->setText(isShort ? (isSaving ? u"..."_s : u"PDF"_s) : isSaving ? u"Сохраняем..."_s : u"Сохранить PDF"_s);
    arrange(isShort, controller.document().args().mayPrice && controller.document().isOffer());

    const auto show = [&](Button* button, bool isRunning, bool isPossible) {
        button->setBusy(isRunning);
        button->setEnabled(isRunning || (isPossible && !isClosing));
    };
    show(close_, isClosing, !controller.isBusy());
    close_->setFocusPolicy(controller.isLoading() ? Qt::NoFocus : Qt::StrongFocus); // Tab begins with what appears then
    show(preview_, controller.runningAction() == DocumentAction::preview, controller.canRunActions());
    show(print_, controller.runningAction() == DocumentAction::print, controller.canRunActions());
    show(issue_, controller.isIssuing(), controller.canIssueOffer());
    show(save_, isSaving, controller.canRunActions());
}
