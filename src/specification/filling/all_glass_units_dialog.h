#pragma once

#include "specification/filling/glass_unit_filters.h"
#include "ui/controls/choice.h"
#include "ui/dialogs/dialog.h"

class ChoiceChip;
class DropdownField;
class ElidedLabel;
class PickList;
class TextField;

// Every glass unit that can be chosen, with filters. Answers the id of the one that was pressed.
class AllGlassUnitsDialog : public DialogOf<QString> {
    Q_OBJECT

public:
    AllGlassUnitsDialog(const OfferedFillings& fillings, const QString& chosenId, const QStringList& recentIds);

    void offer(const OfferedFillings& fillings, const QStringList& recentIds); // others, while it is open

    bool hasUnsavedWork() const override { return false; } // what is typed here only filters

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void addChips(QVBoxLayout* column, const QString& caption, const std::set<int>& thicknesses,
        std::set<int> GlassUnitFilters::*filter);
    void addFeatures(QVBoxLayout* column);
    void resetGlassUnitFilters();
    void refresh();

    GlassUnits units_;
    QList<Choice> rows_; // of all units
    GlassUnitFilters filters_;
    DropdownField* supplier_;
    TextField* search_;
    QList<ChoiceChip*> chips_;
    PickList* list_;
    ElidedLabel* nothing_;
};
