#include "app/updates/app_version_page.h"

#include "api/api_client.h"
#include "app/updates/client_update.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/shell_menu.h"

using namespace Qt::StringLiterals;

namespace {

QString statusText(ClientUpdateStatus status)
{
    switch (status) {
    case ClientUpdateStatus::idle:
        return u"Проверка ещё не выполнялась"_s;
    case ClientUpdateStatus::checking:
        return u"Проверяем обновления…"_s;
    case ClientUpdateStatus::current:
        return u"Установлена актуальная версия"_s;
    case ClientUpdateStatus::available:
        return u"Доступно обычное обновление"_s;
    case ClientUpdateStatus::critical:
        return u"Требуется критическое обновление"_s;
    case ClientUpdateStatus::unavailable:
        break;
    }
    return u"Сервер обновлений сейчас недоступен. Можно продолжать работу."_s;
}

} // namespace

AppVersionPage::AppVersionPage(const Services& services, UpdateController& updates, QWidget* parent)
    : Page(parent), updates_(updates), status_(new ElidedLabel({}, {.lines = 0, .alignment = Qt::AlignHCenter})),
      latest_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .alignment = Qt::AlignHCenter})),
      description_(new ElidedLabel({}, {.lines = 0, .alignment = Qt::AlignHCenter})),
      check_(new Button({.text = u"Проверить обновления"_s, .icon = u"refresh"_s, .kind = ButtonKind::filled})),
      update_(new Button({.text = u"Обновить сейчас"_s, .icon = u"download"_s, .kind = ButtonKind::outlined}))
{
    QVBoxLayout* column = columnIn(this, 0);
    auto* bar = new PageBar(u"Версия приложения"_s);
    bar->setLeading(buildShellMenuButton());
    column->addWidget(bar);
    auto* page = new ScrollPage({.mostWidth = 620});
    column->addWidget(page, 1);
    page->content()->addStretch(1);
    page->content()->addWidget(new IconView(u"desktop_windows"_s, 56), 0, Qt::AlignHCenter);
    page->content()->addWidget(new ElidedLabel(u"Rivton "_s + clientVersionLabel(services.api.clientInfo()),
        {.size = 20, .weight = Weight::bold, .alignment = Qt::AlignHCenter}));
    for (ElidedLabel* text : {status_, latest_, description_})
        page->content()->addWidget(text);
    page->content()->addWidget(check_, 0, Qt::AlignHCenter);
    page->content()->addWidget(update_, 0, Qt::AlignHCenter);
    page->content()->addStretch(2);

    connect(check_, &Button::clicked, &updates_, [this] { updates_.checkForClientUpdate(true); });
    connect(update_, &Button::clicked, &updates_, &UpdateController::openClientDownload);
    connect(&updates_, &UpdateController::changed, this, &AppVersionPage::refresh);
    refresh();
}

void AppVersionPage::refresh()
{
    const ClientUpdateStatus status = updates_.status();
    const auto& manifest = updates_.manifest();
    status_->setText(updates_.downloadProblem().isEmpty() ? statusText(status) : updates_.downloadProblem());
    latest_->setText(manifest ? u"Последняя версия: "_s + manifest->latestLabel() : QString());
    latest_->setVisible(manifest.has_value());
    description_->setText(manifest ? manifest->description : QString());
    description_->setVisible(manifest && !manifest->description.isEmpty());
    check_->setBusy(status == ClientUpdateStatus::checking);
    update_->setVisible(status == ClientUpdateStatus::available || status == ClientUpdateStatus::critical);
}
