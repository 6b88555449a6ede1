#include "orders/cards/archive_card.h"

#include "order_data/order_record.h"
#include "order_data/order_status.h"
#include "orders/cards/order_card_texts.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include "core/json.h"

#include <QPainter>

using namespace Qt::StringLiterals;

StatusChipOptions archiveStatusChip(const QJsonObject& order)
{
    const QString status = orderStatusOf(order);
    QString label = orderStatusLabelOf(status);
    if (orderStageOf(order) == OrderStage::ready)
        label += u" · "_s + readyScenarioLabel(installationRequiredOf(order));
    return {.text = label, .color = QColor::fromRgba(orderStatusColorOf(status)), .isPill = true};
}

static constexpr int archiveAvatar = 40;

ArchiveCard::ArchiveCard()
    : Card({.isClickable = true, .padding = 0}), title_(new ElidedLabel({}, {.weight = Weight::medium, .lines = 2})),
      address_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText, .lines = 2})),
      status_(new StatusChip)
{
    auto* row = rowIn(this, 12, {16 + archiveAvatar + 12, 12, 8, 12});
    auto* texts = addColumn(row, 2, 1);
    texts->addWidget(title_);
    texts->addWidget(address_);
    texts->addSpacing(4);
    texts->addWidget(status_, 0, Qt::AlignLeft);
    actions_ = addRow(row, 0);
}

void ArchiveCard::refresh(const QJsonObject& order, const QList<TableButton>& actions)
{
    title_->setText(textOr(order.value("order_number_display"_L1), u"?"_s) + u" — "_s + orderClientText(order));
    setAccessibleName(title_->text());
    address_->setText(orderAddressText(order));
    status_->set(archiveStatusChip(order));
    while (QLayoutItem* old = actions_->takeAt(0)) {
        old->widget()->deleteLater();
        delete old;
    }
    for (const TableButton& action : actions) {
        auto* button = new IconButton({.icon = action.icon, .hint = action.hint});
        button->setColor(action.color);
        connect(button, &IconButton::clicked, this, [this, name = action.name] { emit buttonPressed(name); });
        actions_->addWidget(button);
    }
}

void ArchiveCard::paintEvent(QPaintEvent* event)
{
    Card::paintEvent(event);
    const QColor color = colorsOf(this).secondaryText;
    const QRectF place(16, (height() - archiveAvatar) / 2, archiveAvatar, archiveAvatar);
    QPainter painter(this);
    drawBox(painter, place, archiveAvatar / 2.0, faded(color, 0.14));
    drawIcon(painter, place.adjusted(10, 10, -10, -10), u"archive"_s, color);
}
