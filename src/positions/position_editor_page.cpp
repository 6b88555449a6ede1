#include "positions/position_editor_page.h"

#include "constructor/constructor_editor.h"
#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/layouts.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"

using namespace Qt::StringLiterals;

PositionEditorPage::PositionEditorPage(const Services& services, PositionRequest request)
    : navigation_(services.navigation), state_(services.api, notices_, dialogs_, std::move(request)),
      bar_(new PageBar(u"Позиция"_s)),
      save_(new Button({.text = u"Сохранить"_s, .kind = ButtonKind::filled, .busyText = u"Сохранение..."_s})),
      editor_(new ConstructorEditor(state_.position(), &services.preferences)), view_(new LoadView(editor_))
{
    auto* column = columnIn(this, 0);
    column->addWidget(bar_);
    column->addWidget(view_, 1);
    auto* close = new IconButton({.icon = u"close"_s, .hint = u"Отмена"_s});
    bar_->setLeading(close);
    bar_->addAction(save_);
    connect(close, &QAbstractButton::clicked, this, [this] { navigation_.leave(this); });
    connect(save_, &QAbstractButton::clicked, &state_, [this] { state_.savePositionFlow(); });
    connect(&state_, &PositionEditorState::saved, this,
        [this](const PositionEditorResult& result) { navigation_.back(this, result, true); });
    connect(view_, &LoadView::retried, &state_, [this] { state_.loadConstructorBootstrap(); });
    connect(&state_, &State::changed, this, &PositionEditorPage::refresh);
    state_.loadConstructorBootstrap();
    refresh();
}

void PositionEditorPage::refresh()
{
    view_->show(state_.isLoading(), state_.errorText());
    save_->setEnabled(
        !state_.isLoading() && state_.errorText().isEmpty() && !state_.position().facts().host.isViewOnly);
    save_->setBusy(state_.isSaving());
}
