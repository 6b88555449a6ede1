#pragma once

#include "ui/controls/note_box.h"
#include "ui/lists/table_cells.h"

#include <QJsonObject>

class DataTable;
class ElidedLabel;

// Something that a checked price list leaves open, and the first rows of it.
struct PriceDiagnosis {
    NoteBoxOptions note;
    QList<QStringList> rows; // empty: there is nothing to say
    QString advice = {};
    QString rest = {}; // that there are more
};
PriceDiagnosis coverageGapsIn(const QJsonObject& preview); // items that stay without a price
PriceDiagnosis unusedPriceRowsIn(const QJsonObject& preview); // what the supplier sells besides

class PriceDiagnosisView : public QWidget {
    Q_OBJECT

public:
    explicit PriceDiagnosisView(const QList<TableColumn>& columns);

    void set(const PriceDiagnosis& diagnosis);

private:
    NoteBox* note_;
    DataTable* rows_;
    ElidedLabel *advice_, *rest_;
};
PriceDiagnosisView* buildCoverageGapsCard();
PriceDiagnosisView* buildUnusedPriceRowsCard();
