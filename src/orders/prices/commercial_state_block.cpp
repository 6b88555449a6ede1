#include "orders/prices/commercial_state_block.h"

#include "core/text.h"
#include "order_data/commercial_state.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"

using namespace Qt::StringLiterals;

namespace {

const QColor locked(0xC62828), changed(0xF57C00), agreed(0x2E7D32);

struct OfferTexts {
    QString headline;
    QString detail;
    QColor color; // invalid: the theme's muted one
};

QString dateOrDash(const std::optional<QDateTime>& time)
{
    return time ? formatDate(*time) : u"—"_s;
}

OfferTexts textsOf(const OfferState& offer, std::optional<bool> hasChanges)
{
    if (offer.offerId.isEmpty() && offer.isLocked)
        return {u"Цена заблокирована"_s,
            offer.lockReason.isEmpty() ? u"Обычный пересчёт недоступен"_s : offer.lockReason, locked};
    if (offer.offerId.isEmpty())
        return {u"КП не выдано"_s, u"Стоимость можно пересчитывать"_s, {}};
    const QString name = offer.version.isEmpty() ? u"КП"_s : u"КП v"_s + offer.version;
    const QString dates = u"Выдано "_s + dateOrDash(offer.issuedAt) + u" · до "_s + dateOrDash(offer.validUntil);
    if (offer.isExpired())
        return {name + u" просрочено"_s, dates, locked};
    if (!hasChanges)
        return {name, dates, offer.isLocked ? locked : QColor()};
    if (*hasChanges)
        return {name + u": есть изменения"_s, dates, offer.isLocked ? locked : changed};
    return {name + u" зафиксировано"_s, dates, offer.isLocked ? locked : agreed};
}

} // namespace

ElidedLabel* offerCaption(const QString& text)
{
    return new ElidedLabel(text, {.size = 11, .weight = Weight::medium, .color = &UiColors::secondaryText});
}

CommercialStateBlock::CommercialStateBlock(QWidget* parent)
    : QWidget(parent),
      headline_(new ElidedLabel({}, {.size = 12, .weight = Weight::bold, .color = &UiColors::secondaryText})),
      detail_(new ElidedLabel({}, {.size = 11, .color = &UiColors::secondaryText}))
{
    headline_->setContentsMargins(0, 2, 0, 0); // stands beside larger texts
    QVBoxLayout* column = columnIn(this, 2);
    column->addWidget(offerCaption(u"Коммерция"_s));
    column->addWidget(headline_);
    column->addWidget(detail_);
}

void CommercialStateBlock::show(const QJsonObject& order, bool hasPositions)
{
    const OfferState offer = offerStateOf(order);
    const OfferTexts texts = textsOf(offer, hasPositions ? std::optional(hasChangedSinceOffer(order)) : std::nullopt);
    headline_->setText(texts.headline);
    headline_->setColor(texts.color);
    detail_->setText(texts.detail);
    setHint(this, offer.offerId.isEmpty() ? QString() : u"Выбор версии КП появится вместе с документами заказа"_s);
}
