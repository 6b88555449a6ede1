#pragma once

#include "finance/markups/default_markups.h"
#include "ui/lists/table_cells.h"

#include <QWidget>

class BusyRing;
class ChoiceChip;
class DataTable;
class ElidedLabel;
class MarkupRulesState;
class NoteBox;

// The markups that new orders start with: a chip for each category of products, and the rules of the chosen one.
class MarkupRulesSection : public QWidget {
    Q_OBJECT

public:
    explicit MarkupRulesSection(MarkupRulesState& state);

private:
    QWidget* buildMarkupRulesCard();
    void refresh();
    void buildMarkupCategoryChips(const QList<MarkupCategory>& categories);
    TableRow buildMarkupRuleRow(const DefaultMarkupRule& rule) const;
    void editDefaultMarkupRule(const QString& id);

    MarkupRulesState& state_;
    BusyRing* ring_;
    QWidget *content_, *categories_;
    QList<MarkupCategory> shownCategories_;
    QList<ChoiceChip*> chips_; // one for each of them
    ElidedLabel* noCategories_;
    NoteBox* explanation_;
    DataTable* rules_;
};
