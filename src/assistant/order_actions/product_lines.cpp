/*
 * Describes a product in two lines, or three if it has hardware; a width of 1200 and a height of
 * 1400 give "1200 × 1400 мм".
 */
#include "assistant/order_actions/product_lines.h"

#include "assistant/conversation/conversation_message.h"

using namespace Qt::StringLiterals;

QStringList linesOfProduct(const AiPreparedProduct& product)
{
    QStringList lines{u"%1 × %2 мм"_s.arg(product.widthMm).arg(product.heightMm),
        joinWithDots({product.profileLabel, product.glassLabel})};
    if (product.hardwareLabel)
        lines << *product.hardwareLabel;
    return lines;
}
