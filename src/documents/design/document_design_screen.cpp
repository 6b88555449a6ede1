#include "documents/design/document_design_screen.h"

#include "api/access_rules.h"
#include "api/session_controller.h"
#include "documents/design/document_design_form.h"
#include "documents/files/document_files.h"
#include "ui/controls/icon_button.h"
#include "ui/dialogs/toast.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/shell_menu.h"

using namespace Qt::StringLiterals;

static DesignFiles filesOf(QWidget& screen)
{
    return {.pickLogo =
                [&screen] {
                    return pickFile(screen,
                        {.title = u"Выберите логотип"_s,
                            .kind = u"Картинки"_s,
                            .extensions = {u"png"_s, u"jpg"_s, u"jpeg"_s}});
                },
        .openPdf = openPdfTemporarily};
}

DocumentDesignScreen::DocumentDesignScreen(const Services& services, QWidget* parent)
    : Page(parent), services_(services), state_(services.api, dialogs_, filesOf(*this)),
      reload_(new IconButton({.icon = u"refresh"_s, .hint = u"Обновить"_s})),
      refusal_(new ElidedLabel(u"Оформление документов может менять только владелец компании."_s,
          {.lines = 0, .alignment = Qt::AlignCenter})),
      form_(new DocumentDesignForm(state_)), view_(new LoadView(form_))
{
    auto* bar = new PageBar(u"Оформление документов"_s);
    bar->setLeading(buildShellMenuButton());
    bar->addAction(reload_);
    view_->setErrorLook({.icon = u"cloud_off"_s,
        .buttonText = u"Повторить"_s,
        .buttonIcon = u"refresh"_s,
        .isMainButton = true,
        .iconSize = 42});
    refusal_->setContentsMargins(24, 24, 24, 24);

    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar);
    column->addWidget(refusal_, 1);
    column->addWidget(view_, 1);

    connect(reload_, &IconButton::clicked, &state_, &DocumentDesignState::loadDocumentDesign);
    connect(view_, &LoadView::retried, &state_, &DocumentDesignState::reloadKeepingDraft);
    connect(&state_, &DocumentDesignState::changed, this, &DocumentDesignScreen::refresh);
    connect(&state_, &DocumentDesignState::told, this,
        [this](const QString& message, bool isError) { showSnackBar(*this, message, isError); });
    connect(&services_.session, &SessionController::changed, this, &DocumentDesignScreen::refresh);
    refresh();
}

void DocumentDesignScreen::refresh()
{
    const bool mayEdit = canEditDocumentDesign(services_.session.state());
    refusal_->setVisible(!mayEdit);
    view_->setVisible(mayEdit);
    reload_->setEnabled(mayEdit && !state_.running());
    const bool isNew = !state_.loadedDesign() && !state_.isLoading() && state_.loadError().isEmpty();
    if (mayEdit && isNew)
        state_.loadDocumentDesign();
    view_->show(state_.isLoading(), state_.loadError());
}
