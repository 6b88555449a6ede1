#pragma once

#include "pricing/pricing_terms.h"
#include "ui/dialogs/dialog.h"

class ChoiceChip;

// Answers the code of the chosen mode.
class TaxModeDialog : public DialogOf<QString> {
    Q_OBJECT

public:
    TaxModeDialog(const QList<TaxMode>& modes, const QString& chosen);
    bool hasUnsavedWork() const override { return false; } // one press does it again

private:
    void choose(const QString& code);

    QMap<QString, ChoiceChip*> chips_;
    QString chosen_;
};
