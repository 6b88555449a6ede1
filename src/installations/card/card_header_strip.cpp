/*
 * Sums up a saved installation in one row: order number, client, status and the count of
 * conflicts. The parts are built once, and refresh fills them from card_.summary() at every change
 * of the card.
 */
#include "installations/card/card_header_strip.h"

#include "installations/card/installation_card_state.h"
#include "installations/records/installation_display.h"
#include "ui/controls/copyable_label.h"
#include "ui/display/labeled_value.h"
#include "ui/display/status_chip.h"
#include "ui/flow_layout.h"

using namespace Qt::StringLiterals;

CardHeaderStrip::CardHeaderStrip(InstallationCardState& card)
    : Card({.isTinted = true}), card_(card), order_(new LabeledValue(u"Заказ"_s, new CopyableLabel)),
      client_(new LabeledValue(u"Клиент"_s, new CopyableLabel)), status_(new StatusChip), conflicts_(new StatusChip)
{
    auto* row = new FlowLayout(this, {.gap = 24, .lineGap = 12});
    // The parts are of two types, so the casts are needed for the braced list to have one element
    // type.
    for (QWidget* part : {static_cast<QWidget*>(order_), static_cast<QWidget*>(client_), static_cast<QWidget*>(status_),
             static_cast<QWidget*>(conflicts_)})
        row->addWidget(part);
    client_->setLines(3);
    connect(&card_, &InstallationCardState::changed, this, &CardHeaderStrip::refresh);
    // No parent is set yet, so this first call leaves the strip hidden; a later change shows it.
    refresh();
}

void CardHeaderStrip::refresh()
{
    const InstallationSummary& summary = card_.summary();
    // The field in which a new one gets its order says the same. Before it stands on the card it would be a window.
    setVisible(!card_.isNew() && parentWidget());
    order_->setValue(summary.orderNumber);
    client_->setValue(summary.clientName);
    status_->set({.text = installationStatusLabel(summary.status),
        .color = installationStatusColor(summary.status, colorsOf(this))});
    // Shown from one conflict on: with 3 the chip reads "Пересечений: 3".
    conflicts_->setVisible(summary.conflictWarningCount > 0);
    conflicts_->set({.text = u"Пересечений: "_s + QString::number(summary.conflictWarningCount),
        .icon = u"warning_amber"_s,
        .role = &UiColors::error});
}
