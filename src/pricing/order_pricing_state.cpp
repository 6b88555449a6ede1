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

bool isConflict(const std::exception& failure)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    return refusal && orderWriteRefusalOf(*refusal) == OrderWriteRefusal::conflict;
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
    changes_.taxMode = code == taxModeOf(savedTerms()).code ? std::nullopt : std::optional(code);
    touch();
}

void OrderPricingState::setOfferDiscount(double percent)
{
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

std::optional<int> OrderPricingState::revision() const
{
    return api_.revisions().afterOwnWrites(orderId_, readRevision(answer_));
}

Task<bool> OrderPricingState::save()
{
    if (!canSave())
        co_return false;
    errorText_ = validateFakeDiscount(changes_.offerDiscount.value_or(offerDiscountOf(savedTerms())));
    touch();
    if (!errorText_.isEmpty())
        co_return false;
    isSaving_ = true;
    const BusyGuard saving(this, [this] {
        isSaving_ = false;
        touch();
    });
    const QJsonObject body = pricingTermsRequestBody(terms());
    try {
        if (unansweredRevision_)
            co_await takeNewest();
        if (hasArrived(body))
            co_return true;
        if (!colleaguesTerms_.isEmpty() && std::exchange(unansweredRevision_, {}))
            co_return false; // the member has not seen them yet
        answer_ = co_await putPricingTerms(api_, orderId_, body, revision());
        unansweredRevision_.reset();
        co_return true;
    } catch (const std::exception& failure) {
        errorText_ = wordsOf(failure);
        if (mayHaveArrived(failure))
            unansweredRevision_ = revision();
        else if (!isConflict(failure))
            co_return false;
    }
    try {
        co_await takeNewest();
    } catch (const std::exception&) {
        co_return false; // the next attempt begins with it
    }
    const bool isSaved = hasArrived(body);
    if (isSaved)
        errorText_.clear();
    unansweredRevision_.reset();
    co_return isSaved;
}

Task<> OrderPricingState::takeNewest()
{
    const QJsonObject before = savedTerms();
    answer_ = checkedTerms(co_await fetchPricingTerms(api_, orderId_));
    colleaguesTerms_ = ::colleaguesTerms(before, savedTerms(), changes_);
}

// Whether the order holds what was sent although no answer came.
bool OrderPricingState::hasArrived(const QJsonObject& body)
{
    const std::optional<int> now = readRevision(answer_);
    if (!unansweredRevision_ || now <= unansweredRevision_ || pricingTermsRequestBody(savedTerms()) != body)
        return false;
    if (now == *unansweredRevision_ + 1) // further on a colleague has saved as well
        api_.revisions().noteOwnWrite(orderId_, unansweredRevision_, now);
    unansweredRevision_.reset();
    return true;
}
