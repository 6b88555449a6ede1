#include "app/shell/support_session_banner.h"

#include "api/access_rules.h"
#include "app/account/member_texts.h"
#include "core/json.h"
#include "core/text.h"
#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

constexpr int narrowBanner = 720;

QString orElse(const QString& text, const QString& otherwise)
{
    return text.isEmpty() ? otherwise : text;
}

} // namespace

SupportSessionTexts supportSessionBannerTexts(const SessionState& session)
{
    const auto info = parseSupportSession(session.me);
    const QString company = orElse(sessionCompanyName(session), u"Компания не определена"_s);
    QString profile = orElse(trimmedTextOf(session.me, u"support_profile"), u"не определён"_s);
    if (profile == "pilot_developer"_L1)
        profile = u"Разработчик пилота"_s;
    const auto end =
        info ? std::optional(info->expiresAt) : parseOptionalDateTime(session.me.value(u"session_expires_at"));
    const QString until = end ? formatDateTime(*end) : u"не указано"_s;
    const QString reason = orElse(trimmedTextOf(session.me, u"support_reason"), u"не передана"_s);
    return {.title = u"Сервисный режим · "_s + company,
        .access = profile + u" · до "_s + until,
        .reason = u"Причина: "_s + reason + u" · действия в аудите"_s,
        .spoken = u"Сервисный режим. Компания: "_s + company + u". Профиль: "_s + profile + u". Доступ до: "_s + until
            + u", местное время. Причина: "_s + reason + u". Все действия записываются в аудит."_s};
}

SupportSessionBanner::SupportSessionBanner(QWidget* parent)
    : QWidget(parent), title_(setElementKey(new ElidedLabel({}, {.weight = Weight::bold}), u"service-mode-company"_s)),
      access_(setElementKey(new ElidedLabel({}, {.size = 13}), u"service-mode-expiry"_s)),
      reason_(setElementKey(new ElidedLabel({}, {.size = 13, .weight = Weight::medium}), u"service-mode-audit"_s)),
      exit_(new Button({.text = u"Выйти"_s, .icon = u"logout"_s, .kind = ButtonKind::outlined, .height = 32})),
      narrowExit_(new IconButton({.icon = u"logout"_s,
          .hint = u"Выйти из сервисного режима"_s,
          .kind = IconButtonKind::outlined,
          .iconSize = 18}))
{
    setElementKey(this, u"service-mode-banner"_s);
    setElementKey(exit_, u"exit-service-mode-button"_s);
    setHint(exit_, u"Выйти из сервисного режима"_s);
    QHBoxLayout* row = rowIn(this, 12, {16, 6, 16, 6});
    row->addWidget(new IconView(u"shield"_s, 20));
    information_ = addRow(row, 12, 1);
    information_->addWidget(title_, 2);
    QVBoxLayout* details = addColumn(information_, 0, 5);
    details->addWidget(access_);
    details->addWidget(reason_);
    row->addWidget(exit_);
    row->addWidget(narrowExit_);
    connect(exit_, &Button::clicked, this, &SupportSessionBanner::exitPressed);
    connect(narrowExit_, &IconButton::clicked, this, &SupportSessionBanner::exitPressed);
}

void SupportSessionBanner::show(const SessionState& session, bool isLeaving)
{
    texts_ = supportSessionBannerTexts(session);
    setAccessibleName(texts_.spoken);
    title_->setText(texts_.title);
    reason_->setText(texts_.reason);
    exit_->setBusy(isLeaving);
    narrowExit_->setBusy(isLeaving);
    exit_->setEnabled(!session.isLoading);
    narrowExit_->setEnabled(!session.isLoading);
    arrange();
}

void SupportSessionBanner::arrange()
{
    const bool isNarrow = width() < narrowBanner;
    access_->setText(isNarrow ? texts_.access : texts_.access + u" · "_s + texts_.reason);
    reason_->setVisible(isNarrow);
    narrowExit_->setVisible(isNarrow);
    exit_->setVisible(!isNarrow);
    information_->setDirection(isNarrow ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight);
    information_->setSpacing(isNarrow ? 0 : 12);
}

void SupportSessionBanner::resizeEvent(QResizeEvent*)
{
    arrange();
}

void SupportSessionBanner::paintEvent(QPaintEvent*)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.fillRect(rect(), mixed(colors.surface, colors.attention, 0.16));
    painter.fillRect(0, height() - 1, width(), 1, mixed(colors.surface, colors.attention, 0.5));
}
