#include "installations/card/line_fields.h"

#include "core/text.h"

using namespace Qt::StringLiterals;

static QString typedNumber(std::optional<double> number)
{
    return textOf(numberOrNull(number));
}

static std::optional<double> numberIn(const QString& typed)
{
    return parseNumericText(QStringView(typed));
}

LineFields LineFields::of(const InstallationLine& line)
{
    return {.kind = line.kind,
        .catalogItemId = line.catalogItemId,
        .name = line.name,
        .description = line.description,
        .unit = line.unit,
        .quantity = typedNumber(line.quantity),
        .salePrice = typedNumber(line.unitSalePrice),
        .costPrice = typedNumber(line.unitCostPrice),
        .notes = line.notes};
}

void LineFields::take(const InstallationCatalogItem& item)
{
    kind = item.kind;
    catalogItemId = item.id;
    name = item.name;
    description = item.description;
    unit = item.unit;
    salePrice = typedNumber(item.defaultSalePrice);
    costPrice = typedNumber(item.defaultCostPrice);
}

void LineFields::setKind(InstallationLineKind chosen)
{
    kind = chosen;
    catalogItemId.clear();
}

QString LineFields::preview() const
{
    const auto sale = numberIn(salePrice), cost = numberIn(costPrice);
    if (!sale || !cost)
        return kind == InstallationLineKind::material ? u"Цена будет взята из Финансов при сохранении"_s
                                                      : u"Укажите обе цены, чтобы увидеть сумму"_s;
    const double amount = numberIn(quantity).value_or(0);
    return u"Предпросмотр: "_s + formatMoney(*sale * amount, 0, 2) + u" · затраты "_s
        + formatMoney(*cost * amount, 0, 2);
}

InstallationLine LineFields::onto(const InstallationLine& before) const
{
    if (*this == of(before))
        return before; // only looked at: nothing of it is rounded, trimmed or counted anew
    InstallationLine line{.id = before.id,
        .catalogItemId = catalogItemId,
        .kind = kind,
        .unknownKind = kind == before.kind ? before.unknownKind : QString(),
        .name = name.trimmed(),
        .description = description.trimmed(),
        .unit = unit.trimmed(),
        .quantity = numberIn(quantity).value_or(0),
        .notes = notes.trimmed(),
        .sortOrder = before.sortOrder};
    if (kind == InstallationLineKind::work) {
        line.unitSalePrice = numberIn(salePrice);
        line.unitCostPrice = numberIn(costPrice);
    } else if (before.kind == kind && before.catalogItemId == catalogItemId) { // the price of its day
        line.unitSalePrice = before.unitSalePrice;
        line.unitCostPrice = before.unitCostPrice;
    }
    return withSums(line, before);
}

QString problemOfQuantity(const QString& typed)
{
    return numberIn(typed).value_or(0) > 0 ? QString() : u"Укажите число больше нуля"_s;
}

QString problemOfUnitPrice(const QString& typed)
{
    return numberIn(typed).value_or(-1) >= 0 ? QString() : u"Укажите число от нуля"_s;
}
