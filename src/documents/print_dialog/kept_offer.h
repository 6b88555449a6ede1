#pragma once

#include "documents/print_dialog/print_options.h"

// The options of an offer, which are kept with its order for the next time that it is printed. Colleagues keep theirs
// in the same place.

// As the order keeps them in its `financial_print_options`; the usual ones when there are none, or nobody can read
// them.
PrintRequest keptOffer(const QJsonObject& savedOptions, const QStringList& allItemIds);
QStringList itemIdsOf(const QList<QJsonObject>& items); // of an order

struct EditedOffer {
    PrintRequest shown; // that the order kept when the member began to change it
    PrintRequest mine;
    PrintRequest now; // that the order keeps
    QList<PrintRequest> attempts; // to keep the member's own; the answer may have got lost
    QList<QJsonObject> items; // of the order
};
struct MergedOffer {
    PrintRequest offer; // the member's changes, on top of a colleague's
    QStringList replaced; // of the colleague's, in words
};
MergedOffer mergedOffer(const EditedOffer& edited);
