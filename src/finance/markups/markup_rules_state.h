#pragma once

#include "core/newest_load.h"
#include "core/state.h"
#include "core/task.h"
#include "finance/finance_choice.h"
#include "finance/markups/default_markups.h"

class FinanceScreenState;

// The default markups of the page's production, one category of products at a time. Nothing of them is cached: they are
// read with the page, with each look at their section and with each choice.
class MarkupRulesState : public State {
    Q_OBJECT

public:
    explicit MarkupRulesState(FinanceScreenState& page) : page_(page) { }

    const DefaultMarkups* markups() const; // nothing: this production's are not answered yet
    const QString& categoryKey() const { return categoryKey_; }
    bool isLoading() const { return load_.isRunning(); }
    bool isSaving() const { return isSaving_; }
    const QString& saveError() const { return saveError_; } // why the last markup was not written
    void forgetSaveError() { setSaveError({}); }

    Task<> loadPricingRules(Reading reading = Reading::aloud);
    void selectMarkupCategory(const QString& key);
    Task<bool> saveMarkupRules(DefaultMarkupRule changed);

private:
    void take(const QString& productionId, const DefaultMarkups& markups);

    void setSaveError(const QString& error);

    FinanceScreenState& page_;
    QString categoryKey_ = QStringLiteral("standard_windows");
    std::optional<DefaultMarkups> markups_;
    QString productionId_; // whose they are
    QString saveError_;
    bool isSaving_ = false;
    NewestLoad load_;
};
