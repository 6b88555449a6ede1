#include "orders/prices/position_price.h"

#include "core/json.h"
#include "core/text.h"
#include "pricing/pricing_issues.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

struct Facts {
    QString issues; // empty: none
    bool isPartial = false; // a price, though not of everything
    bool isBlocked = false; // no price can be made
    bool isNew = false; // since the offer, which has no price for it
    bool isStale = false;
    bool isRecalculated = false;
    double unit = 0;
    double factor = 1;
    QString offer; // "КП v2"
};

Facts factsOf(const PositionPrice& price)
{
    Facts facts{.unit = price.unitPrice,
        .factor = price.factor > 0 ? price.factor : 1,
        .offer = price.offerVersion.isEmpty() ? u"КП"_s : u"КП v"_s + price.offerVersion};
    const QJsonObject& calculated = price.recalculated ? *price.recalculated : price.stored;
    facts.issues = describePricingIssuesLine(calculated).value_or(QString());
    facts.isPartial = !facts.issues.isEmpty() && calculated.value("pricing_status"_L1) == "price_partial"_L1;
    if (price.recalculated) {
        const double unit = isTrue(*price.recalculated, u"skipped") ? 0 : numberOf(*price.recalculated, u"unit_price");
        facts.isRecalculated = unit > 0;
        if (facts.isRecalculated)
            facts.unit = unit;
    }
    facts.isBlocked = !facts.issues.isEmpty() && !facts.isPartial;
    facts.isNew = price.changeMarker == "new"_L1;
    const bool isOfOffer = price.changeMarker == "changed"_L1 || (facts.isNew && facts.unit <= 0);
    facts.isStale = isOfOffer && !facts.isRecalculated;
    return facts;
}

PositionPriceLook lookWithoutPrice(const Facts& facts)
{
    if (facts.isBlocked)
        return {.text = u"Расчёт заблокирован"_s,
            .tone = PriceTone::alert,
            .detail = facts.issues,
            .detailTone = PriceTone::alert,
            .hint = u"Расчёт заблокирован: "_s + facts.issues,
            .issueHint = u"Показать полную ошибку расчёта"_s};
    if (facts.isStale)
        return {.text = u"Нужно рассчитать"_s,
            .tone = PriceTone::stale,
            .hint =
                (facts.isNew ? u"Позиция появилась после %1."_s : u"Позиция изменилась после %1."_s).arg(facts.offer)
                + u" Нажмите «Рассчитать», чтобы увидеть текущую цену."_s};
    return {.text = u"Не рассчитано"_s, .tone = PriceTone::muted, .hint = u"Нажмите «Пересчитать стоимость»"_s};
}

} // namespace

QString moneyText(double unitAmount, int quantity)
{
    if (quantity == 1)
        return formatMoney(unitAmount);
    return formatNumber(unitAmount) + u" × %1 = "_s.arg(quantity) + formatMoney(unitAmount * quantity);
}

PositionPriceLook lookOf(const PositionPrice& price)
{
    const Facts facts = factsOf(price);
    // What the order itself says of its next price leaves the stored one in sight: the client was told it.
    if ((facts.isBlocked && price.recalculated) || facts.unit <= 0)
        return lookWithoutPrice(facts);

    PositionPriceLook look{.hasPrice = true,
        .text = moneyText(facts.unit * facts.factor, price.quantity),
        .tone = facts.isStale ? PriceTone::stale : PriceTone::usual,
        .hint = u"Показать состав цены"_s};
    const bool hasOldPrice =
        facts.isRecalculated && price.unitPriceOfOffer > 0 && std::abs(price.unitPriceOfOffer - facts.unit) >= 0.5;
    if (hasOldPrice) {
        look.detail = u"по %1 "_s.arg(facts.offer) + moneyText(price.unitPriceOfOffer * facts.factor, price.quantity);
        look.isDetailStruckOut = true;
        look.hint =
            u"Показана текущая расчётная цена. Старая цена из %1 оставлена ниже для сравнения."_s.arg(facts.offer);
    }
    if (facts.isStale) {
        look.detail = u"цена по "_s + facts.offer;
        look.detailTone = PriceTone::stale;
        look.hint =
            u"Это старая цена из %1. Позиция изменилась, нажмите «Рассчитать», чтобы получить текущую цену."_s.arg(
                facts.offer);
        look.staleHint = u"Цена устарела: позиция изменилась после "_s + facts.offer;
    }
    if (!facts.issues.isEmpty()) {
        look.detail = facts.isPartial ? u"Частичный расчёт"_s : u"Расчёт заблокирован"_s;
        look.detailTone = PriceTone::alert;
        look.isDetailStruckOut = false;
        look.issueHint =
            facts.isPartial ? u"Показать причину частичного расчёта"_s : u"Показать полную ошибку расчёта"_s;
        look.staleHint.clear();
        if (!facts.isStale)
            look.hint = look.detail + u": "_s + facts.issues;
    }
    return look;
}
