/*
 * Builds a card of text lines for one hardware part, leaving out the article and the manufacturer
 * where they are absent. The constructor returns early when there is no price or the price is not
 * set, so amounts and their source appear for priced parts alone.
 */
#include "assistant/draft_view/hardware_line_row.h"

#include "specification/hardware/kit_article_labels.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

QString purchaseSourceText(const QString& code)
{
    if (code == "production_hardware_override"_L1)
        return u"цена фурнитуры производства"_s;
    if (code == "production_profile_component"_L1)
        return u"цена компонента производства"_s;
    if (code == "catalog_profile_component"_L1)
        return u"цена компонента каталога"_s;
    // An unfamiliar or empty code still names Core as the source.
    return code == "resolved_hardware_line"_L1 ? u"подтверждённая строка Core"_s : u"Core"_s;
}

QString purchaseAmountText(std::optional<double> roubles)
{
    return QString::number(roubles.value_or(0), 'f', 2) + u" RUB"_s;
}

} // namespace

QString formatHardwareQuantity(double quantity)
{
    // Whole quantities need no decimals: 2.0 gives "2".
    if (quantity == std::floor(quantity))
        return QString::number(quantity, 'f', 0);
    // 1.25 becomes "1.250" and loses its last zero. 2.0004 rounds to "2.000", loses three zeros
    // and then the point, which gives "2".
    QString text = QString::number(quantity, 'f', 3);
    while (text.endsWith(u'0'))
        text.chop(1);
    return text.endsWith(u'.') ? text.chopped(1) : text;
}

HardwareLineRow::HardwareLineRow(
    const AiWorkspaceHardwareBomLine& line, const std::optional<AiWorkspacePurchaseLine>& price, QWidget* parent)
    : Card({}, parent)
{
    setEdge(&UiColors::outline);
    auto* column = columnIn(this, 4);
    // Returns the label so that a caller can attach an element key to it. Lines come out grey and
    // small unless another look is passed.
    const auto add = [column](const QString& text, TextLook look = {.size = 13, .color = &UiColors::secondaryText}) {
        look.lines = 0;
        auto* label = new ElidedLabel(text, look);
        column->addWidget(label);
        return label;
    };
    add(line.name, {.weight = Weight::bold});
    if (line.article)
        add(u"Артикул: "_s + *line.article);
    if (line.manufacturer)
        add(u"Производитель: "_s + *line.manufacturer);
    const QString role = kitTypeLabel(line.componentRole);
    // A role without a label of its own is shown by its code.
    add(u"Роль: "_s + (role.isEmpty() ? line.componentRole : role));
    add(u"Количество: %1 %2"_s.arg(formatHardwareQuantity(line.quantity), line.unit));
    if (!price)
        return;
    if (price->status != "priced"_L1) {
        setElementKey(add(u"Закупочная цена не задана"_s), u"ai-hardware-bom-missing-price"_s);
        return;
    }
    // The empty look replaces the grey default, which sets the price lines apart from the facts
    // above.
    add(u"Закупочная цена: %1 / %2"_s.arg(purchaseAmountText(price->unitPurchasePrice), line.unit), {});
    add(u"Строка по Core: "_s + purchaseAmountText(price->linePurchaseTotal), {});
    add(u"Источник цены: "_s + purchaseSourceText(price->provenanceCode.value_or(QString())));
}
