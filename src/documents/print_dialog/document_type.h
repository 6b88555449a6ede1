#pragma once

#include <QList>
#include <QString>

// What the server prints of an order.
enum class DocumentType {
    productionSpecification,
    standardProductionSpecification,
    nonstandardProductionSpecification,
    commercialProposal,
    glassOrder,
    standardGlassOrder,
    nonstandardGlassOrder,
    assemblySpecification,
    sprossLayout,
    unknown // newer than this client
};

DocumentType parseDocumentType(const QString& code); // older names, too
QLatin1StringView nameOf(DocumentType type);
QString documentTitle(DocumentType type);
bool isGlassOrderType(DocumentType type);

// The documents that are offered together, the first one already chosen.
enum class DocumentFamily { financial, production };
QList<DocumentType> documentChoicesForFamily(DocumentFamily family);
