#include "orders/positions/position_parts.h"

#include "core/json.h"
#include "drawing/positions/position_thumbnail.h"
#include "orders/positions/position_picture.h"
#include "orders/positions/position_status_label.h"
#include "orders/positions/position_texts.h"
#include "orders/prices/offer_line_marker.h"
#include "orders/prices/position_price_display.h"
#include "ui/controls/menu.h"
#include "ui/fields/quantity_stepper.h"

using namespace Qt::StringLiterals;

static ElidedLabel* smallLabel(int size, Weight weight, int lines, QColor UiColors::*color = &UiColors::text)
{
    return new ElidedLabel({}, {.size = size, .weight = weight, .color = color, .lines = lines});
}

PositionParts::PositionParts(StepperLook look, ThumbnailConstructionCache& constructions)
    : type(new PositionStatusLabel(look == StepperLook::card)), number(smallLabel(14, Weight::bold, 1)),
      label(smallLabel(12, Weight::medium, 3)),
      sizes(smallLabel(look == StepperLook::row ? 14 : 12, Weight::normal, 1)),
      construction(smallLabel(12, Weight::medium, 1)),
      notes(smallLabel(11, Weight::normal, 3, &UiColors::secondaryText)), summaryTitle(smallLabel(13, Weight::bold, 2)),
      summary(smallLabel(11, Weight::normal, 6, &UiColors::secondaryText)), marker(new OfferLineChangeMarker),
      picture(new PositionPicture), quantity(new QuantityStepper(look)),
      price(new PositionPriceDisplay(look == StepperLook::row ? Qt::AlignRight : Qt::AlignLeft)),
      menu(new MenuButton(u"Действия позиции"_s, 32)), constructions_(constructions)
{
}

bool PositionParts::show(const ShownPosition& position)
{
    const bool isSameItem = shown_ && shown_->item == position.item && shown_->picture == position.picture;
    const bool isSame = isSameItem && shown_ == position;
    shown_ = position; // also an equal one: copies of one object are compared at once
    if (isSame)
        return false;
    if (!isSameItem)
        showItem(position.item);
    number->setText(position.number);
    number->setVisible(!position.number.isEmpty());
    label->setText(position.label);
    label->setVisible(!position.label.isEmpty());
    quantity->set(position.price.quantity, position.isReadOnly);
    price->show(position.price);
    marker->set(position.price.changeMarker, position.offerChange);
    marker->setVisible(!position.price.changeMarker.isEmpty());
    menu->setVisible(!position.isReadOnly);
    return true;
}

void PositionParts::nameRow(QWidget& row, const QString& position) const
{
    row.setAccessibleName(u"Открыть позицию "_s + position);
    row.setAccessibleDescription(
        QStringList{sizes->text(), u"%1 шт"_s.arg(shown_->price.quantity), price->text()}.join(u", "_s));
    quantity->setSubject(u"Позиция "_s + position);
    menu->setAccessibleDescription(u"Позиция "_s + position);
}

void PositionParts::showItem(const QJsonObject& item)
{
    const Construction drawn = constructions_.of(item);
    picture->show(drawn, shown_->picture);

    type->show(item, productTypeLabel(item, drawn));
    sizes->setText(itemSizesText(item));
    construction->setText(constructionTypeLabel(item, drawn));
    notes->setText(textOf(item, u"notes"));
    notes->setVisible(!notes->text().isEmpty());
    const PositionSummary summaryOfItem = itemSummaryOf(item, drawn);
    summaryTitle->setText(summaryOfItem.title);
    summary->setText(summaryLinesOf(summaryOfItem).join(u'\n'));
}
