#include "finance/markups/markup_rules_state.h"

#include "finance/finance_screen_state.h"
#include "finance/markups/pricing_rules_requests.h"

using namespace Qt::StringLiterals;

const DefaultMarkups* MarkupRulesState::markups() const
{
    return markups_ && productionId_ == page_.choice().productionId ? &*markups_ : nullptr;
}

QString MarkupRulesState::saveError() const
{
    return page_.errorOf(FinanceSource::markups);
}

Task<> MarkupRulesState::loadPricingRules()
{
    const int request = ++request_;
    const QString production = page_.choice().productionId;
    isLoading_ = !production.isEmpty();
    touch();
    if (!isLoading_)
        co_return;
    page_.setError(FinanceSource::pricingRules, {});
    touchPricingReadiness(page_.api(), production);
    QString error;
    try {
        const QJsonObject answer = co_await fetchPricingRules(page_.api(), production, categoryKey_);
        if (request == request_)
            take(production, DefaultMarkups::fromJson(answer));
        co_return;
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить наценки"_s);
    }
    if (request != request_)
        co_return;
    isLoading_ = false;
    page_.setError(FinanceSource::pricingRules, error);
    touch();
}

// Whatever was asked before this answer came is older than it.
void MarkupRulesState::take(const QString& productionId, const DefaultMarkups& markups)
{
    ++request_;
    isLoading_ = false;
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
    page_.setError(FinanceSource::markups, {});
    loadPricingRules();
}

Task<bool> MarkupRulesState::saveMarkupRules(DefaultMarkupRule changed)
{
    const QString production = page_.choice().productionId, category = categoryKey_;
    const auto known = markups() ? markups_ : std::nullopt;
    if (production.isEmpty() || isSaving_)
        co_return false;
    page_.setError(FinanceSource::markups, {});
    isSaving_ = true;
    touch();
    const BusyGuard saving(this, [this] {
        isSaving_ = false;
        touch();
    });
    try {
        const DefaultMarkups written = co_await changeDefaultMarkup(page_.api(), production, category, changed, known);
        if (production == page_.choice().productionId && category == categoryKey_)
            take(production, written);
        page_.notices().tell(u"Наценки сохранены"_s);
        co_return true;
    } catch (const MarkupRefusal& refusal) {
        page_.setError(FinanceSource::markups, QString::fromUtf8(refusal.what()));
        loadPricingRules();
    } catch (const std::exception& failure) {
        page_.setError(FinanceSource::markups, wordsOfFailure(failure, u"Не удалось сохранить наценки"_s));
        if (mayHaveArrived(failure))
            loadPricingRules(); // to show what became of it
    }
    co_return false;
}
