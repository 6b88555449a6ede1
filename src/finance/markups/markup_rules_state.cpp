#include "finance/markups/markup_rules_state.h"

#include "finance/finance_screen_state.h"
#include "finance/markups/pricing_rules_requests.h"

using namespace Qt::StringLiterals;

const DefaultMarkups* MarkupRulesState::markups() const
{
    return markups_ && productionId_ == page_.choice().productionId ? &*markups_ : nullptr;
}

void MarkupRulesState::setSaveError(const QString& error)
{
    saveError_ = error;
    touch();
}

Task<> MarkupRulesState::loadPricingRules(Reading reading)
{
    const int load = load_.begin();
    const QString production = page_.choice().productionId;
    touch();
    if (production.isEmpty()) {
        load_.end(load, {});
        co_return;
    }
    if (reading == Reading::aloud)
        page_.setError(FinanceSource::pricingRules, {});
    touchPricingReadiness(page_.api(), production);
    std::optional<DefaultMarkups> markups;
    QString error;
    try {
        markups = DefaultMarkups::fromJson(co_await fetchPricingRules(page_.api(), production, categoryKey_));
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить наценки"_s);
    }
    if (!load_.end(load, error))
        co_return;
    touch();
    if (markups)
        take(production, *markups);
    else if (reading == Reading::aloud || !this->markups())
        page_.setError(FinanceSource::pricingRules, error);
}

void MarkupRulesState::take(const QString& productionId, const DefaultMarkups& markups)
{
    markups_ = markups;
    productionId_ = productionId;
    if (!markups.categoryKey.isEmpty())
        categoryKey_ = markups.categoryKey;
    touch();
}

void MarkupRulesState::selectMarkupCategory(const QString& key)
{
    if (key == categoryKey_)
        return;
    categoryKey_ = key;
    markups_.reset();
    forgetSaveError();
    loadPricingRules();
}

Task<bool> MarkupRulesState::saveMarkupRules(DefaultMarkupRule changed)
{
    const QString production = page_.choice().productionId, category = categoryKey_;
    const auto known = markups() ? markups_ : std::nullopt;
    if (production.isEmpty() || isSaving_)
        co_return false;
    forgetSaveError();
    const BusyGuard saving = marked(isSaving_);
    try {
        const DefaultMarkups written = co_await changeDefaultMarkup(page_.api(), production, category, changed, known);
        if (production == page_.choice().productionId && category == categoryKey_) {
            load_.drop(); // whatever was asked before this answer came is older than it
            take(production, written);
        }
        page_.notices().tell(u"Наценки сохранены"_s);
        co_return true;
    } catch (const MarkupRefusal& refusal) {
        setSaveError(QString::fromUtf8(refusal.what()));
        loadPricingRules();
    } catch (const std::exception& failure) {
        setSaveError(wordsOfFailure(failure, u"Не удалось сохранить наценки"_s));
        if (mayHaveArrived(failure))
            loadPricingRules(); // to show what became of it
    }
    co_return false;
}
