/*
 * Shows one kind of systems with an icon, a title, a line for the number enabled and a link. The
 * line stays empty until setCount() is called, and a press on the link only goes out as
 * linkPressed, so the owner decides where it leads.
 */
#include "catalogs/production/readiness_tile.h"

#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

ReadinessTile::ReadinessTile(const ReadinessTileOptions& options)
    : Card({.padding = 4}), count_(new ElidedLabel({}, {.color = &UiColors::secondaryText}))
{
    constexpr int leastWidth = 260, side = 12; // as that of a button, whose text then stands under the others
    // CatalogSetupCard counts on this width when it decides whether two tiles fit side by side.
    setMinimumWidth(leastWidth);
    QVBoxLayout* column = columnIn(this, 4, {0, 8, 0, 0});
    QHBoxLayout* head = addRow(column, 8);
    head->setContentsMargins(side, 0, side, 0);
    count_->setContentsMargins(side, 0, side, 0);
    head->addWidget(new IconView(options.icon));
    head->addWidget(new ElidedLabel(options.title, {.weight = Weight::bold}), 1);
    column->addWidget(count_);
    auto* link = new Button({.text = options.linkText, .iconAfter = u"arrow_forward"_s, .kind = ButtonKind::text});
    column->addWidget(link, 0, Qt::AlignLeft);
    connect(link, &Button::clicked, this, &ReadinessTile::linkPressed);
}

void ReadinessTile::setCount(int count)
{
    // Zero is put into words instead of being shown as a number.
    count_->setText(count > 0 ? u"Включено систем: %1"_s.arg(count) : u"Пока ничего не выбрано"_s);
}
