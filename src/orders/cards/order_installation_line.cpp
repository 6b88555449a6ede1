#include "orders/cards/order_installation_line.h"

#include "core/json.h"
#include "installations/records/installation_display.h"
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
    const QString date = orderInstallationDateText(installation);
    date_->setText(status_ == "cancelled"_L1 ? date + u" · "_s + installationStatusLabel(status_) : date);
    assignee_->setText(installationAssigneeText(installation));
    assignee_->setVisible(!assignee_->text().isEmpty());
    update();
}

void OrderInstallationLine::paintEvent(QPaintEvent* /*event*/)
{
    using enum InstallationCalendarTone;
    const InstallationCalendarTone tone = status_ == "in_progress"_L1 ? inProgress
        : status_ == "cancelled"_L1                                   ? muted
                                                                      : planned;
    const QColor color = status_ == "completed"_L1 ? QColor(0x15803D) : toneColor(tone, colorsOf(this));
    QPainter painter(this);
    drawBox(painter, QRect(0, date_->geometry().center().y() + 1 - dot / 2, dot, dot), dot / 2, color);
}
