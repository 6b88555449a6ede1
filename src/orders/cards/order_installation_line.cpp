#include "orders/cards/order_installation_line.h"

#include "core/json.h"
#include "orders/cards/order_card_texts.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

static constexpr int dot = 8, gap = 8;

OrderInstallationLine::OrderInstallationLine(QWidget* parent)
    : QWidget(parent), date_(new ElidedLabel({}, {.size = 13})),
      assignee_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText}))
{
    auto* column = columnIn(this, 1, {dot + gap, 0, 0, 0});
    column->addWidget(date_);
    column->addWidget(assignee_);
}

void OrderInstallationLine::set(const QJsonObject& installation)
{
    status_ = textOf(installation, u"status");
    date_->setText(installationDateText(installation));
    assignee_->setText(installationAssigneeText(installation));
    assignee_->setVisible(!assignee_->text().isEmpty());
    update();
}

void OrderInstallationLine::paintEvent(QPaintEvent* /*event*/)
{
    const QColor color = status_ == "in_progress"_L1 ? QColor(0xD97706)
        : status_ == "completed"_L1                  ? QColor(0x15803D)
        : status_ == "cancelled"_L1                  ? colorsOf(this).secondaryText
                                                     : QColor(0x2563EB);
    QPainter painter(this);
    drawBox(painter, QRect(0, date_->geometry().center().y() + 1 - dot / 2, dot, dot), dot / 2, color);
}
