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
    {"document_type"_L1, &PrintOptions::documentType},
    {"scope"_L1, &PrintOptions::scope},
    {"preset_id"_L1, &PrintOptions::presetId},
    {"paper_size"_L1, &PrintOptions::paperSize},
    {"orientation"_L1, &PrintOptions::orientation},
    {"grouping"_L1, &PrintOptions::grouping},
    {"totals_mode"_L1, &PrintOptions::totalsMode},
    {"assembly_sketch_mode"_L1, &PrintOptions::assemblySketchMode},
};

struct Document {
    QLatin1StringView code;
    QStringView title;
    bool canBeRequested = true; // with a scope and positions
};
constexpr Document documents[] = {
    {"production_specification"_L1, u"Производственная спецификация"},
    {"production_specification_standard"_L1, u"Производственная спецификация: стандартные"},
    {"production_specification_nonstandard"_L1, u"Производственная спецификация: нестандартные"},
    {"commercial_proposal"_L1, u"Коммерческое предложение v2"},
    {"glass_order"_L1, u"Бланк стеклопакетов"},
    {"glass_order_standard"_L1, u"Бланк стеклопакетов: стандартные"},
    {"glass_order_nonstandard"_L1, u"Бланк стеклопакетов: нестандартные"},
    {"assembly_specification"_L1, u"Сборочная спецификация", false},
    {"spross_layout"_L1, u"Бланк раскладки шпросов"},
};

const Document* documentOf(const QString& code)
{
    const auto* found = std::ranges::find(documents, normalizeDocumentType(code), &Document::code);
    return found == std::end(documents) ? nullptr : found;
}

// A document begins with everything but these parts.
using Parts = QList<bool PrintOptions::*>;
PrintOptions optionsWithout(const Parts& parts, const QString& preset)
{
    PrintOptions options{.presetId = preset, .showComments = true};
    for (bool PrintOptions::*part : parts)
        options.*part = false;
    return options;
}

PrintOptions presetOf(const QString& documentType)
{
    const Parts cuts{&PrintOptions::showSelectedElements, &PrintOptions::showProfileCuts,
        &PrintOptions::showReinforcementCuts, &PrintOptions::showGlazingBeadCuts, &PrintOptions::showComponentLines,
        &PrintOptions::showComments};
    if (isCommercialProposal(documentType))
        return optionsWithout(cuts + Parts{&PrintOptions::showWarnings}, u"client_view"_s);
    if (isGlassOrderType(documentType)) {
        PrintOptions options = optionsWithout(cuts
                + Parts{&PrintOptions::showDrawing, &PrintOptions::showGlassUnits, &PrintOptions::showHardware,
                    &PrintOptions::showWarnings, &PrintOptions::pageBreakPerPosition},
            u"glass_shop"_s);
        options.totalsMode = u"total_only"_s;
        return options;
    }
    if (isAssemblySpecification(documentType))
        return optionsWithout(cuts
                + Parts{&PrintOptions::showGlassUnits, &PrintOptions::showHardware, &PrintOptions::showGroupTotals,
                    &PrintOptions::showWarnings},
            u"standard"_s);
    if (isSprossLayout(documentType))
        return optionsWithout(
            cuts + Parts{&PrintOptions::showHardware, &PrintOptions::showPositionPrices, &PrintOptions::showTotalPrice},
            u"spross_shop"_s);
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
    options.documentType = normalizeDocumentType(options.documentType);
    options.scope = options.scope.trimmed();
    options.customerDiscountPercent = strictNumber(json.value("customer_discount_percent"_L1)).value_or(0);
    options.footerText = strictText(json.value("footer_text"_L1));
    return options;
}

QJsonObject printOptionsJson(const PrintOptions& options)
{
    QJsonObject json{{u"customer_discount_percent"_s, options.customerDiscountPercent}};
    for (const TextOption& option : textOptions)
        json.insert(option.key, options.*option.member);
    for (const PrintSwitch& option : printSwitches)
        json.insert(option.key, options.*option.member);
    insertIfSet(json, u"footer_text", options.footerText.trimmed());
    return json;
}

PrintOptions presetPrintOptionsFor(const QString& documentType, const QString& scope)
{
    PrintOptions options = presetOf(documentType);
    options.documentType = normalizeDocumentType(documentType);
    options.scope = scope;
    return options;
}

QList<DocumentChoice> documentChoicesForFamily(const QString& family)
{
    const QStringList codes = family == "financial"_L1
        ? QStringList{u"commercial_proposal"_s}
        : QStringList{u"production_specification"_s, u"glass_order"_s, u"assembly_specification"_s, u"spross_layout"_s};
    QList<DocumentChoice> choices;
    for (const QString& code : codes)
        choices.append({code, documentTitle(code)});
    return choices;
}

QString coerceDocumentType(const QString& family, const QString& code)
{
    const QList<DocumentChoice> choices = documentChoicesForFamily(family);
    const auto offered = std::ranges::find(choices, normalizeDocumentType(code), &DocumentChoice::code);
    return (offered == choices.end() ? choices.begin() : offered)->code;
}

QString documentTitle(const QString& code)
{
    const Document* document = documentOf(code);
    return document ? document->title.toString() : u"Документ"_s;
}

QString normalizeDocumentType(const QString& code)
{
    const QString trimmed = code.trimmed();
    return trimmed == "production_specification_v2"_L1 ? u"commercial_proposal"_s : trimmed;
}

bool isCommercialProposal(const QString& code)
{
    return normalizeDocumentType(code) == "commercial_proposal"_L1;
}

bool isGlassOrderType(const QString& code)
{
    const QString type = normalizeDocumentType(code);
    return type == "glass_order"_L1 || type == "glass_order_standard"_L1 || type == "glass_order_nonstandard"_L1;
}

bool isAssemblySpecification(const QString& code)
{
    return normalizeDocumentType(code) == "assembly_specification"_L1;
}

bool isSprossLayout(const QString& code)
{
    return normalizeDocumentType(code) == "spross_layout"_L1;
}

QJsonObject printRequestBody(const PrintRequest& request, const QString& orderId)
{
    PrintOptions options = request.options;
    options.documentType = normalizeDocumentType(options.documentType);
    options.scope = options.scope.trimmed();
    const Document* document = documentOf(options.documentType);
    if (!document || !document->canBeRequested)
        throw std::invalid_argument("unsupported print document type");
    if (!QStringList{u"order"_s, u"item"_s, u"selected_items"_s}.contains(options.scope))
        throw std::invalid_argument("supported scopes are order, item, selected_items");
    const QStringList itemIds = textsOf(QJsonArray::fromStringList(request.itemIds));
    if (options.scope == "item"_L1 && itemIds.size() != 1)
        throw std::invalid_argument("scope=item requires exactly one item id");
    if (options.scope == "selected_items"_L1 && itemIds.isEmpty())
        throw std::invalid_argument("scope=selected_items requires at least one item id");
    return {{u"context"_s,
                QJsonObject{{u"document_type"_s, options.documentType}, {u"scope"_s, options.scope},
                    {u"order_id"_s, orderId}, {u"item_ids"_s, QJsonArray::fromStringList(itemIds)}}},
        {u"options"_s, printOptionsJson(options)}};
}
