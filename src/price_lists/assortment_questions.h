#pragma once

#include "core/task.h"
#include "price_lists/assortment_texts.h"

class QWidget;

enum class ProfilePriceListConfirmation {
    assortmentOnly,
    assortmentAndSyncComponents // components of profiles that the price list lacks are switched off, too
};

// What the member decided before his price list restricts the assortment; nothing: not yet.
Task<std::optional<ProfilePriceListConfirmation>> askToConfirmAssortment(
    QWidget& panel, PriceListKind kind, AssortmentCounts counts);
Task<bool> askToWithdrawAssortment(QWidget& panel, PriceListKind kind);
// A dialog that saves its other settings and closes: a list that nobody has confirmed is not saved with them.
Task<bool> askToDropPriceList(QWidget& dialog);
