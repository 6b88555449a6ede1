#include "orders/page/order_page_banners.h"

#include "orders/open_order/order_page_state.h"
#include "ui/controls/button.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

#include <QPainter>

using namespace Qt::StringLiterals;

PageBanner::PageBanner(const QString& icon, QWidget* parent)
    : QWidget(parent), icon_(new IconView(icon)), ring_(new BusyRing(20)),
      text_(new ElidedLabel({}, {.weight = Weight::bold})),
      retry_(new Button({.text = u"Повторить"_s, .kind = ButtonKind::text, .height = 32}))
{
    QHBoxLayout* row = rowIn(this, 12, {16, 6, 16, 6});
    row->addWidget(icon_);
    row->addWidget(ring_);
    row->addWidget(text_, 1);
    row->addWidget(retry_);
    setFixedHeight(44);
    setWaiting(false);
    setRetry(false);
    connect(retry_, &Button::clicked, this, &PageBanner::retried);
}

void PageBanner::setText(const QString& text)
{
    text_->setText(text);
}

void PageBanner::setWaiting(bool isWaiting)
{
    ring_->setVisible(isWaiting);
    icon_->setVisible(!isWaiting);
}

void PageBanner::setRetry(bool canRetry)
{
    retry_->setVisible(canRetry);
}

void PageBanner::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.fillRect(rect(), mixed(colors.surface, colors.text, 0.04));
    painter.fillRect(QRect(0, height() - 1, width(), 1), colors.outline);
}

OrderPageBanners::OrderPageBanners(OrderPageState& state, QWidget* parent)
    : QWidget(parent), state_(state), saved_(new PageBanner(u"sync_problem"_s)),
      failed_(new PageBanner(u"error_outline"_s)), readOnly_(new PageBanner(u"visibility"_s))
{
    setElementKey(saved_, u"constructor-confirmed-refresh-banner"_s);
    setElementKey(readOnly_, u"order-read-only-banner"_s);
    failed_->setRetry(true);
    QVBoxLayout* column = columnIn(this, 0);
    for (PageBanner* banner : {saved_, failed_, readOnly_})
        column->addWidget(banner);
    connect(saved_, &PageBanner::retried, &state, &OrderPageState::retryPendingOrderRefresh);
    connect(failed_, &PageBanner::retried, &state, [&state] { state.reloadOrderDetail(); });
}

void OrderPageBanners::refresh()
{
    const bool hasFailed = state_.hasRefreshFailed();
    saved_->setVisible(state_.isWaitingForSavedPosition());
    saved_->setText(
        hasFailed ? u"Позиция сохранена, но заказ не удалось обновить"_s : u"Позиция сохранена. Обновляем заказ…"_s);
    saved_->setWaiting(!hasFailed);
    saved_->setRetry(hasFailed);

    failed_->setVisible(state_.isFullOrderLoaded() && !state_.loadErrorText().isEmpty());
    failed_->setText(state_.loadErrorText());

    const std::optional<ResponsibleManager> manager = responsibleManagerOf(state_.order());
    readOnly_->setVisible(!state_.order().isEmpty() && !state_.canEdit());
    readOnly_->setText(u"Заказ "_s + (manager ? manager->displayName : u"коллеги"_s) + u" · только просмотр"_s);
}
