#include "pricing/order_pricing_state.h"

#include "core/busy.h"
#include "order_data/order_errors.h"
#include "pricing/pricing_terms_requests.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Terms that cannot be read would be written back as none.
QJsonObject checkedTerms(const QJsonObject& answer)
{
    const QJsonValue terms = answer.value("pricing_terms"_L1);
    if (!terms.isObject() && !terms.isNull() && !terms.isUndefined())
        throw FormatError(u"The pricing terms are no object"_s);
    return answer;
}

QString wordsOf(const std::exception& failure)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    return refusal && refusal->hasServersWords ? refusal->message
                                               : u"Не удалось сохранить условия: "_s + failureText(failure);
}

} // namespace

OrderPricingState::OrderPricingState(ApiClient& api, QString orderId, QObject* parent)
    : State(parent), api_(api), orderId_(std::move(orderId)), profiles_(api, *this)
{
    connect(&profiles_, &MarkupProfilesState::changed, this, &OrderPricingState::touch);
}

Task<> OrderPricingState::load()
{
    isLoading_ = true;
    loadErrorText_.clear();
    touch();
    try {
        answer_ = checkedTerms(co_await fetchPricingTerms(api_, orderId_));
        co_await profiles_.load();
    } catch (const std::exception& failure) {
        loadErrorText_ = messageOf(failure, u"Не удалось загрузить условия заказа"_s);
    }
    isLoading_ = false;
    touch();
}

bool OrderPricingState::hasChanges() const
{
    return pricingTermsRequestBody(terms()) != pricingTermsRequestBody(savedTerms());
}

bool OrderPricingState::willChangePrices() const
{
    const QJsonObject now = pricingTermsRequestBody(terms()), saved = pricingTermsRequestBody(savedTerms());
    const auto differs = [&](QLatin1StringView key) { return now.value(key) != saved.value(key); };
    return differs("default_markup_percent"_L1) || differs("category_rules"_L1) || differs("stock_bar_pricing"_L1);
}

QList<TaxMode> OrderPricingState::taxChoices() const
{
    QList<TaxMode> choices = taxModes();
    const TaxMode saved = taxModeOf(savedTerms());
    if (std::ranges::find(choices, saved.code, &TaxMode::code) == choices.end())
        choices.append(saved);
    return choices;
}

void OrderPricingState::setTaxMode(const QString& code)
{
    changes_.taxMode = code;
    touch();
}

void OrderPricingState::setOfferDiscount(double percent)
{
    if (changes_.offerDiscount && errorText_ == validateFakeDiscount(*changes_.offerDiscount))
        errorText_.clear();
    changes_.offerDiscount = percent;
    touch();
}

void OrderPricingState::setWholeBars(bool isOn)
{
    changes_.wholeBars = isOn;
    touch();
}

void OrderPricingState::applyProfile(const QJsonObject& profile)
{
    if (!profile.value("markup_terms"_L1).isObject())
        return;
    changes_.markups = objectOf(profile, u"markup_terms");
    errorText_.clear();
    chooseProfile(textOf(profile, u"id"));
}

void OrderPricingState::chooseProfile(const QString& profileId)
{
    changes_.profileId = profileId;
    touch();
}

void OrderPricingState::keepSavedProfile()
{
    changes_.markups = markupTermsOfTerms(savedTerms());
    chooseProfile(markupProfileIdOf(savedTerms()));
}

std::optional<int> OrderPricingState::revision() const
{
    return api_.revisions().afterOwnWrites(orderId_, readRevision(answer_));
}

Task<bool> OrderPricingState::save()
{
    if (!canSave())
        co_return false;
    errorText_ = changes_.offerDiscount ? validateFakeDiscount(*changes_.offerDiscount) : QString();
    touch();
    if (!errorText_.isEmpty())
        co_return false;
    const BusyGuard saving = marked(isSaving_);
    dropIdleChanges();
    if (unanswered_) { // nothing is written again before it is known what became of it
        const Newest found = co_await takeNewest();
        if (found == Newest::unknown || !colleaguesTerms_.isEmpty()) // which the member has not seen yet
            co_return false;
        if (found == Newest::holdsOurSave && !hasChanges())
            co_return true;
    }
    constexpr int mostWrites = 3; // an order moves on for many reasons
    for (int writes = 0; writes < mostWrites; ++writes) {
        if (co_await send())
            co_return true;
        const bool isLost = unanswered_ && !isOutdated_;
        if (!isLost && !isOutdated_)
            co_return false;
        const Newest found = co_await takeNewest();
        if (found != Newest::unknown && !hasChanges()) {
            errorText_.clear();
            co_return true;
        }
        if (found == Newest::unknown || isLost || !colleaguesTerms_.isEmpty())
            co_return false;
    }
    co_return false;
}

Task<bool> OrderPricingState::send()
{
    const QJsonObject sent = terms();
    const std::optional<int> shown = revision();
    isOutdated_ = false;
    try {
        isWriting_ = true;
        const BusyGuard writing(this, [this] { isWriting_ = false; }); // unseen: what failed is told after the look
        answer_ = co_await putPricingTerms(api_, orderId_, pricingTermsRequestBody(sent), shown);
        unanswered_.reset();
        errorText_.clear();
        co_return true;
    } catch (const std::exception& failure) {
        errorText_ = wordsOf(failure);
        if (mayHaveArrived(failure))
            unanswered_ = {sent, shown};
        isOutdated_ = isOrderRevisionConflict(failure);
    }
    co_return false;
}

// What was changed and changed back is no change: it replaces nobody's. After a save that has changed it, too, and may
// still arrive, it is one.
void OrderPricingState::dropIdleChanges()
{
    const QJsonObject mine = terms(), saved = savedTerms(), sent = unanswered_ ? unanswered_->terms : saved;
    const auto isIdle = [&](const auto& in) { return in(mine) == in(saved) && in(mine) == in(sent); };
    if (isIdle([](const QJsonObject& terms) { return taxModeOf(terms).code; }))
        changes_.taxMode.reset();
    if (isIdle(offerDiscountOf))
        changes_.offerDiscount.reset();
    if (isIdle(isWholeBarPricing))
        changes_.wholeBars.reset();
    if (isIdle(markupProfileIdOf) && isIdle(markupTermsOfTerms)) {
        changes_.profileId.reset();
        changes_.markups.reset();
    }
}

Task<OrderPricingState::Newest> OrderPricingState::takeNewest()
{
    const QJsonObject before = savedTerms();
    QJsonObject mine = terms();
    if (changes_.profileId) // with its name
        mine.insert("pricing_profile"_L1, profiles_.profile(*changes_.profileId));
    try {
        answer_ = checkedTerms(co_await fetchPricingTerms(api_, orderId_));
    } catch (const std::exception& failure) {
        if (errorText_.isEmpty())
            errorText_ = wordsOf(failure);
        co_return Newest::unknown;
    }
    const std::optional<Unanswered> lost = unanswered_;
    const std::optional<int> now = readRevision(answer_);
    const bool hasMovedOn = lost && now > lost->revision; // else it may still arrive
    const bool isOurs = hasMovedOn && pricingTermsRequestBody(savedTerms()) == pricingTermsRequestBody(lost->terms);
    if (hasMovedOn)
        unanswered_.reset();
    if (isOurs && lost->revision && now == *lost->revision + 1) // further on a colleague has saved as well
        api_.revisions().noteOwnWrite(orderId_, lost->revision, now);
    colleaguesTerms_ = ::colleaguesTerms(before, savedTerms(), mine, lost ? lost->terms : before);
    co_return isOurs ? Newest::holdsOurSave : Newest::read;
}
