#include "app/account/own_sessions_screen.h"

#include "ui/controls/button.h"
#include "ui/controls/card.h"
#include "ui/controls/connect_work.h"
#include "ui/dialogs/toast.h"
#include "ui/display/status_chip.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/lists/list_row.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/shell_menu.h"

using namespace Qt::StringLiterals;

OwnSessionsScreen::OwnSessionsScreen(const Services& services, QWidget* parent)
    : Page(parent), state_(services.api),
      endOthers_(new Button({.text = u"Завершить остальные"_s, .icon = u"logout"_s, .kind = ButtonKind::text})),
      rows_(new KeyedRows({.gap = 1, .hasDividers = true}))
{
    auto* list = new ScrollPage({.mostWidth = 760});
    auto* card = new Card({.padding = 4});
    columnIn(card)->addWidget(rows_);
    list->content()->addWidget(card);
    list->content()->addStretch(1);
    view_ = new LoadView(list);

    QVBoxLayout* column = columnIn(this, 0);
    auto* bar = new PageBar(u"Устройства и сессии"_s);
    bar->setLeading(buildShellMenuButton());
    bar->addAction(endOthers_);
    column->addWidget(bar);
    column->addWidget(view_, 1);

    connectWork(endOthers_, &Button::clicked, &state_, [this] { return state_.revokeOtherSessions(); });
    connect(view_, &LoadView::retried, &state_, &OwnSessionsState::loadOwnSessions);
    connect(&state_, &OwnSessionsState::changed, this, &OwnSessionsScreen::refresh);
    connect(&state_, &OwnSessionsState::failed, this,
        [this](const QString& message) { showSnackBar(*this, message, true); });
    state_.loadOwnSessions();
}

void OwnSessionsScreen::refresh()
{
    view_->show(state_.isLoading(), state_.errorText());
    endOthers_->setEnabled(state_.hasOthers());
    const auto make = [this](const OwnSession& session) {
        auto* row = new ListRow({.isClickable = false});
        if (session.isCurrent) {
            row->addTrailing(new StatusChip({.text = u"Текущая"_s}));
            return row;
        }
        auto* end = new Button({.text = u"Завершить"_s, .kind = ButtonKind::text, .height = 32});
        connectWork(end, &Button::clicked, &state_, [this, id = session.id] { return state_.revokeOwnSession(id); });
        row->addTrailing(end);
        return row;
    };
    const auto refresh = [](ListRow* row, const OwnSession& session) {
        row->set({.title = session.title(),
            .detail = session.details(),
            .detailLines = 2,
            .icon = session.platform == "windows"_L1 ? u"desktop_windows"_s : u"public"_s,
            .isClickable = false});
    };
    rows_->show(rowsOf(state_.sessions(), &OwnSession::id, make, refresh));
}
