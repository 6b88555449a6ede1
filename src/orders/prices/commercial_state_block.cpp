#include "orders/prices/commercial_state_block.h"

#include "order_data/commercial_state.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/pressable.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

const QColor locked(0xC62828), changed(0xF57C00), agreed(0x2E7D32);

struct OfferTexts {
    QString headline;
    QString detail;
    QColor color; // invalid: the theme's muted one
    bool isLocked = false; // the price cannot be changed any more
};

OfferTexts textsOf(const OfferState& offer, std::optional<bool> hasChanges)
{
    if (offer.offerId.isEmpty() && offer.isLocked)
        return {u"Цена заблокирована"_s,
            offer.lockReason.isEmpty() ? u"Обычный пересчёт недоступен"_s : offer.lockReason, locked};
    if (offer.offerId.isEmpty())
        return {u"КП не выдано"_s, u"Стоимость можно пересчитывать"_s, {}};
    const QString name = offer.version.isEmpty() ? u"КП"_s : u"КП v"_s + offer.version;
    const QString dates =
        u"Выдано "_s + formatOfferDate(offer.issuedAt) + u" · до "_s + formatOfferDate(offer.validUntil);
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

static constexpr int inset = 4; // of the texts, for what lies under them while they are pressed

// An issued offer is pressed to look through its versions.
class OfferSummary : public Pressable {
public:
    OfferSummary()
        : headline_(new ElidedLabel({}, {.size = 12, .weight = Weight::bold, .color = &UiColors::secondaryText})),
          detail_(new ElidedLabel({}, {.size = 11, .color = &UiColors::secondaryText})),
          lock_(new IconView(u"lock"_s, markSize)), icon_(new IconView(u"open_in_new"_s, markSize)),
          ring_(new BusyRing(markSize))
    {
        setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred);
        QVBoxLayout* column = columnIn(this, 2, {inset, 2, inset, 2}); // stands beside larger texts
        QHBoxLayout* line = addRow(column, 6);
        line->addWidget(lock_);
        line->addWidget(headline_);
        line->addWidget(icon_);
        line->addWidget(ring_);
        line->addStretch(1);
        column->addWidget(detail_);
        ring_->hide();
    }
    void show(const OfferTexts& texts, bool isIssued)
    {
        isIssued_ = isIssued;
        headline_->setText(texts.headline);
        headline_->setColor(texts.color);
        icon_->setColor(texts.color);
        lock_->setColor(texts.color);
        lock_->setVisible(texts.isLocked); // the colour alone would not say it to everybody
        detail_->setText(texts.detail);
        setText(texts.headline);
        setAccessibleDescription(texts.isLocked ? u"Цена заблокирована. "_s + texts.detail : texts.detail);
        setFocusPolicy(isIssued ? Qt::StrongFocus : Qt::NoFocus);
        setCursor(isIssued ? Qt::PointingHandCursor : Qt::ArrowCursor);
        setHint(this, isIssued ? u"Выбрать версию КП"_s : QString());
        showMark();
    }
    void setOpening(bool isOpening)
    {
        isOpening_ = isOpening;
        showMark();
    }

protected:
    bool takesPresses() const override { return isIssued_ && !isOpening_; }
    void paintEvent(QPaintEvent* /*event*/) override
    {
        QPainter painter(this);
        drawBox(painter, rect(), inset, stateLayer(colorsOf(this).text));
        if (showsFocus())
            drawFocusRing(painter, rect(), inset, colorsOf(this));
    }

private:
    static constexpr int markSize = 13;

    void showMark()
    {
        icon_->setVisible(isIssued_ && !isOpening_);
        ring_->setVisible(isIssued_ && isOpening_);
    }

    ElidedLabel *headline_, *detail_;
    IconView *lock_, *icon_;
    BusyRing* ring_;
    bool isIssued_ = false;
    bool isOpening_ = false;
};

CommercialStateBlock::CommercialStateBlock(QWidget* parent) : QWidget(parent), summary_(new OfferSummary)
{
    QVBoxLayout* column = columnIn(this, 2);
    ElidedLabel* caption = offerCaption(u"Коммерция"_s);
    caption->setContentsMargins(inset, 0, 0, 0);
    column->addWidget(caption);
    column->addWidget(summary_);
    connect(summary_, &OfferSummary::clicked, this, &CommercialStateBlock::versionsPressed);
}

void CommercialStateBlock::show(const QJsonObject& order, bool hasPositions)
{
    const OfferState offer = offerStateOf(order);
    const auto hasChanges = hasPositions ? std::optional(hasChangedSinceOffer(order)) : std::nullopt;
    OfferTexts texts = textsOf(offer, hasChanges);
    texts.isLocked = offer.isLocked;
    summary_->show(texts, !offer.offerId.isEmpty());
}

void CommercialStateBlock::setOpening(bool isOpening)
{
    summary_->setOpening(isOpening);
}
