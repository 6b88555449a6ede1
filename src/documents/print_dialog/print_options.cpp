#include "documents/print_dialog/print_options.h"

#include "core/strict_json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

struct TextOption {
    QLatin1StringView key;
    QString PrintOptions::*member;
};
constexpr TextOption textOptions[] = {
    {"scope"_L1, &PrintOptions::scope},
    {"preset_id"_L1, &PrintOptions::presetId},
    {"paper_size"_L1, &PrintOptions::paperSize},
    {"orientation"_L1, &PrintOptions::orientation},
    {"grouping"_L1, &PrintOptions::grouping},
    {"totals_mode"_L1, &PrintOptions::totalsMode},
    {"assembly_sketch_mode"_L1, &PrintOptions::assemblySketchMode},
};

// A document begins with everything but these parts.
using Parts = QList<bool PrintOptions::*>;
PrintOptions optionsWithout(const Parts& parts, const QString& preset)
{
    PrintOptions options{.presetId = preset, .showComments = true};
    for (bool PrintOptions::*part : parts)
        options.*part = false;
    return options;
}

PrintOptions presetOf(DocumentType documentType)
{
    const Parts cuts{&PrintOptions::showSelectedElements, &PrintOptions::showProfileCuts,
        &PrintOptions::showReinforcementCuts, &PrintOptions::showGlazingBeadCuts, &PrintOptions::showComponentLines,
        &PrintOptions::showComments};
    switch (documentType) {
    case DocumentType::commercialProposal:
        return optionsWithout(cuts + Parts{&PrintOptions::showWarnings}, u"client_view"_s);
    case DocumentType::glassOrder:
    case DocumentType::standardGlassOrder:
    case DocumentType::nonstandardGlassOrder: {
        PrintOptions options = optionsWithout(cuts
                + Parts{&PrintOptions::showDrawing, &PrintOptions::showGlassUnits, &PrintOptions::showHardware,
                    &PrintOptions::showWarnings, &PrintOptions::pageBreakPerPosition},
            u"glass_shop"_s);
        options.totalsMode = u"total_only"_s;
        return options;
    }
    case DocumentType::assemblySpecification:
        return optionsWithout(cuts
                + Parts{&PrintOptions::showGlassUnits, &PrintOptions::showHardware, &PrintOptions::showGroupTotals,
                    &PrintOptions::showWarnings},
            u"standard"_s);
    case DocumentType::sprossLayout:
        return optionsWithout(
            cuts + Parts{&PrintOptions::showHardware, &PrintOptions::showPositionPrices, &PrintOptions::showTotalPrice},
            u"spross_shop"_s);
    case DocumentType::productionSpecification:
    case DocumentType::standardProductionSpecification:
    case DocumentType::nonstandardProductionSpecification:
    case DocumentType::unknown:
        break;
    }
    return optionsWithout({}, u"chief_standard"_s);
}

} // namespace

PrintOptions parsePrintOptions(const QJsonObject& json)
{
    PrintOptions options;
    for (const TextOption& option : textOptions)
        options.*option.member = strictText(json.value(option.key), options.*option.member);
    for (const PrintSwitch& option : printSwitches)
        options.*option.member = strictBool(json.value(option.key), options.*option.member);
    options.documentType = parseDocumentType(strictText(json.value("document_type"_L1), nameOf(options.documentType)));
    options.scope = options.scope.trimmed();
    options.customerDiscountPercent = strictNumber(json.value("customer_discount_percent"_L1)).value_or(0);
    options.footerText = strictText(json.value("footer_text"_L1));
    return options;
}

QJsonObject printOptionsJson(const PrintOptions& options)
{
    QJsonObject json{{u"document_type"_s, nameOf(options.documentType)},
        {u"customer_discount_percent"_s, options.customerDiscountPercent}};
    for (const TextOption& option : textOptions)
        json.insert(option.key, options.*option.member);
    for (const PrintSwitch& option : printSwitches)
        json.insert(option.key, options.*option.member);
    insertIfSet(json, u"footer_text", options.footerText.trimmed());
    return json;
}

PrintOptions presetPrintOptionsFor(DocumentType documentType, const QString& scope)
{
    PrintOptions options = presetOf(documentType);
    options.documentType = documentType;
    options.scope = scope;
    return options;
}

QJsonObject printRequestBody(const PrintRequest& request, const QString& orderId)
{
    PrintOptions options = request.options;
    options.scope = options.scope.trimmed();
    if (QList{DocumentType::assemblySpecification, DocumentType::unknown}.contains(options.documentType))
        throw std::invalid_argument("unsupported print document type");
    if (!QStringList{u"order"_s, u"item"_s, u"selected_items"_s}.contains(options.scope))
        throw std::invalid_argument("supported scopes are order, item, selected_items");
    const QStringList itemIds = textsOf(QJsonArray::fromStringList(request.namedItemIds()));
    if (options.scope == "item"_L1 && itemIds.size() != 1)
        throw std::invalid_argument("scope=item requires exactly one item id");
    if (options.scope == "selected_items"_L1 && itemIds.isEmpty())
        throw std::invalid_argument("scope=selected_items requires at least one item id");
    return {{u"context"_s,
                QJsonObject{{u"document_type"_s, nameOf(options.documentType)}, {u"scope"_s, options.scope},
                    {u"order_id"_s, orderId}, {u"item_ids"_s, QJsonArray::fromStringList(itemIds)}}},
        {u"options"_s, printOptionsJson(options)}};
}
