#include "documents/print_dialog/kept_offer.h"

#include "core/replaced_words.h"

using namespace Qt::StringLiterals;

namespace {

const QString chosenItems = u"item_ids"_s; // empty: the whole order
const QString footerText = u"footer_text"_s;

// The scope and the positions are one choice.
QJsonObject comparable(const PrintRequest& offer, const QStringList& allItemIds)
{
    QJsonObject json = printOptionsJson(offer.options);
    json.remove("scope"_L1);
    QStringList ids = offer.namedItemIds();
    ids.removeIf([&](const QString& id) { return !allItemIds.contains(id); });
    json.insert(chosenItems, QJsonArray::fromStringList(ids));
    return json;
}

PrintRequest offerFrom(const QJsonObject& comparable, const QStringList& allItemIds)
{
    PrintRequest offer{parsePrintOptions(comparable), textsOf(listOf(comparable, chosenItems))};
    offer.options.scope = offer.itemIds.isEmpty() ? u"order"_s : u"selected_items"_s;
    if (offer.itemIds.isEmpty())
        offer.itemIds = allItemIds;
    return offer;
}

QStringList textsOfReplaced(QList<ReplacedValue> replaced, const QList<QJsonObject>& items)
{
    QHash<QString, QString> positions{{QString(), u"весь заказ"_s}};
    for (const QJsonObject& item : items)
        positions.insert(trimmedTextOf(item, u"id"), textOf(item, u"position_display_label"));
    constexpr int longest = 300; // of a closing text, which may have pages
    for (ReplacedValue& value : replaced)
        if (value.path.first() == footerText)
            for (QJsonValue* text : {&value.theirs, &value.mine})
                *text = textOf(*text).left(longest);
    return replacedTexts(replaced,
        {{footerText, u"Текст в конце КП"_s}, {u"customer_discount_percent"_s, u"Персональная скидка клиента, %"_s},
            {chosenItems, u"Позиции в КП"_s}},
        {{chosenItems, positions}});
}

} // namespace

QStringList itemIdsOf(const QList<QJsonObject>& items)
{
    QStringList ids;
    for (const QJsonObject& item : items)
        if (const QString id = trimmedTextOf(item, u"id"); !id.isEmpty())
            ids << id;
    return ids;
}

PrintRequest keptOffer(const QJsonObject& savedOptions, const QStringList& allItemIds)
{
    const PrintRequest usual{presetPrintOptionsFor(DocumentType::commercialProposal), {}};
    const QJsonObject saved = objectOf(savedOptions, u"commercial_proposal");
    if (!saved.value("options"_L1).isObject())
        return usual;
    PrintOptions options;
    try {
        options = parsePrintOptions(objectOf(saved, u"options"));
    } catch (const FormatError&) {
        return usual; // an offer can be printed all the same
    }
    const QString scope = trimmedOrNull(saved, u"scope").value_or(options.scope);
    const QStringList chosen =
        scope == "selected_items"_L1 ? textsOf(listOf(saved, u"selected_item_ids")) : QStringList();
    QStringList known = allItemIds;
    known.removeIf([&](const QString& id) { return !chosen.contains(id); });
    options.documentType = DocumentType::commercialProposal;
    options.scope = known.isEmpty() ? u"order"_s : u"selected_items"_s;
    return {options, known.isEmpty() ? allItemIds : known};
}

MergedOffer mergedOffer(const EditedOffer& edited)
{
    const QStringList ids = itemIdsOf(edited.items);
    QList<QJsonObject> attempts;
    for (const PrintRequest& attempt : edited.attempts)
        attempts << comparable(attempt, ids);
    const QJsonObject mine = comparable(edited.mine, ids);
    const MergedChanges merged = mergedChanges({.opened = comparable(edited.shown, ids),
        .mine = mine,
        .now = comparable(edited.now, ids),
        .attempts = attempts});
    return {.offer = isSameValue(merged.document, mine) ? edited.mine : offerFrom(merged.document, ids),
        .replaced = textsOfReplaced(merged.replaced, edited.items)};
}
