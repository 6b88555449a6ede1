#pragma once

#include "price_lists/price_list_target.h"
#include "ui/theme/colors.h"

#include <QJsonObject>

// How the rows of a checked price list read.

struct PreviewColumns {
    QString keyHeading, key; // by which the server looks for the item, as the file has it
    QString itemHeading;
    QString (*item)(const QJsonObject& row); // that it has found
    QString priceHeading, price;
};
const PreviewColumns& previewColumnsOf(PriceListKind kind);

struct PreviewStatus {
    QString text;
    QColor UiColors::*color;
    bool isTinted = false; // the whole row
};
PreviewStatus previewStatusOf(const QJsonObject& row);

// When a filling costs more than its area alone: "мин. 0.4 м² за штуку".
QStringList glassPricingPolicyTexts(const QJsonObject& preview);
