#include "orders/positions/shown_positions.h"

#include "orders/open_order/order_page_state.h"
#include "orders/positions/assembly_texts.h"
#include "orders/positions/position_texts.h"

using namespace Qt::StringLiterals;

void ShownPositions::read()
{
    const QJsonObject& order = state_.order();
    priceFactor_ = taxMultiplierOf(order);
    hasOffer_ = hasActiveOffer(order);
    lineStates_ = lineStatesByItemId(order);
    changeDetails_ = lineChangeDetailsByItemId(order);
    const QJsonArray items = listOf(order, u"items"), groups = listOf(order, u"assembly_groups");
    if (items == items_ && groups == groups_) // at once, unless the order was loaded anew
        return;
    items_ = items;
    groups_ = groups;
    entries_ = sortedPositionEntries(objectsOf(items), objectsOf(groups));
}

ShownPosition ShownPositions::shown(const QJsonObject& item, QSize picture) const
{
    const QString id = textOf(item, u"id");
    const auto& results = state_.lastRecalcResults();
    const auto result = results.constFind(id);
    const QJsonObject offerChange = changeDetails_.value(id);
    const bool isOffered = hasOffer_ && lineStates_.value(id) != "new"_L1;
    return {.item = item,
        .label = positionLabelOf(item),
        .price = {.unitPrice = numberOf(item, u"unit_price"),
            .quantity = state_.shownQuantityOf(item),
            .factor = priceFactor_,
            .stored = item,
            .recalculated = result == results.constEnd() ? std::nullopt : std::optional(*result),
            .changeMarker = lineStates_.value(id),
            .offerVersion = textOf(offerChange, u"base_offer_version"),
            .unitPriceOfOffer = isOffered ? numberOf(item, u"preview_base_unit_price") : 0},
        .offerChange = offerChange,
        .picture = picture,
        .isReadOnly = !state_.canEdit()};
}

ShownPosition ShownPositions::position(const PositionListEntry& entry, QSize picture) const
{
    ShownPosition position = shown(entry.item, picture);
    position.number = QString::number(entry.displayNumber);
    return position;
}

ShownPosition ShownPositions::module(const PositionListEntry& assembly, const QJsonObject& module, QSize picture) const
{
    const auto quantityOf = [this](const QJsonObject& item) { return state_.shownQuantityOf(item); };
    ShownPosition position = shown(objectOf(module, u"item"), picture);
    const int number = integerOf(position.item, u"position_number");
    if (number > 0 && number != assembly.displayNumber)
        position.number = QString::number(number);
    position.label = moduleLabelOf(module);
    position.price.quantity = moduleQuantityOf(module, quantityOf).value_or(1);
    return position;
}

// It is as old as that of any of its windows.
PositionPrice ShownPositions::priceOf(const QJsonObject& group) const
{
    PositionPrice price{.unitPrice = numberOf(group, u"total_price"), .factor = priceFactor_, .stored = group};
    for (const QJsonObject& module : objectsOf(listOf(group, u"modules"))) {
        const PositionPrice window = shown(objectOf(module, u"item"), {}).price;
        if (lookOf(window).tone != PriceTone::stale)
            continue;
        price.changeMarker = window.changeMarker;
        price.offerVersion = window.offerVersion;
    }
    return price;
}

ShownAssembly ShownPositions::assembly(const PositionListEntry& entry, QSize picture) const
{
    const auto quantityOf = [this](const QJsonObject& item) { return state_.shownQuantityOf(item); };
    return {.group = entry.group,
        .displayNumber = entry.displayNumber,
        .quantity = assemblyQuantityLabel(entry.group, quantityOf),
        .hasMixedQuantities = assemblyHasMixedQuantities(entry.group, quantityOf),
        .price = priceOf(entry.group),
        .picture = picture,
        .isExpanded = state_.isAssemblyExpanded(entry.id),
        .isReadOnly = !state_.canEdit()};
}
