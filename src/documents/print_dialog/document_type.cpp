#include "documents/print_dialog/document_type.h"

#include "core/codes.h"

using namespace Qt::StringLiterals;

static constexpr Code<DocumentType> documentTypes[] = {
    {DocumentType::productionSpecification, "production_specification"_L1},
    {DocumentType::standardProductionSpecification, "production_specification_standard"_L1},
    {DocumentType::nonstandardProductionSpecification, "production_specification_nonstandard"_L1},
    {DocumentType::commercialProposal, "commercial_proposal"_L1},
    {DocumentType::commercialProposal, "production_specification_v2"_L1},
    {DocumentType::glassOrder, "glass_order"_L1},
    {DocumentType::standardGlassOrder, "glass_order_standard"_L1},
    {DocumentType::nonstandardGlassOrder, "glass_order_nonstandard"_L1},
    {DocumentType::assemblySpecification, "assembly_specification"_L1},
    {DocumentType::sprossLayout, "spross_layout"_L1},
};
static_assert(isComplete(documentTypes, DocumentType::unknown));

DocumentType parseDocumentType(const QString& code)
{
    return memberOf(documentTypes, code.trimmed()).value_or(DocumentType::unknown);
}

QLatin1StringView nameOf(DocumentType type)
{
    return codeOf(documentTypes, type);
}

QString documentTitle(DocumentType type)
{
    switch (type) {
    case DocumentType::productionSpecification:
        return u"Производственная спецификация"_s;
    case DocumentType::standardProductionSpecification:
        return u"Производственная спецификация: стандартные"_s;
    case DocumentType::nonstandardProductionSpecification:
        return u"Производственная спецификация: нестандартные"_s;
    case DocumentType::commercialProposal:
        return u"Коммерческое предложение v2"_s;
    case DocumentType::glassOrder:
        return u"Бланк стеклопакетов"_s;
    case DocumentType::standardGlassOrder:
        return u"Бланк стеклопакетов: стандартные"_s;
    case DocumentType::nonstandardGlassOrder:
        return u"Бланк стеклопакетов: нестандартные"_s;
    case DocumentType::assemblySpecification:
        return u"Сборочная спецификация"_s;
    case DocumentType::sprossLayout:
        return u"Бланк раскладки шпросов"_s;
    case DocumentType::unknown:
        break;
    }
    return u"Документ"_s;
}

bool isGlassOrderType(DocumentType type)
{
    return type == DocumentType::glassOrder || type == DocumentType::standardGlassOrder
        || type == DocumentType::nonstandardGlassOrder;
}

QList<DocumentType> documentChoicesForFamily(DocumentFamily family)
{
    if (family == DocumentFamily::financial)
        return {DocumentType::commercialProposal};
    return {DocumentType::productionSpecification, DocumentType::glassOrder, DocumentType::assemblySpecification,
        DocumentType::sprossLayout};
}
