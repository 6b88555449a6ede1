#include "catalogs/production/catalog_readiness_state.h"

#include "api/access_rules.h"
#include "api/api_reply.h"
#include "core/busy.h"

using namespace Qt::StringLiterals;

CatalogReadinessState::CatalogReadinessState(
    ApiClient& api, SessionController& session, Notices& notices, QObject* parent)
    : State(parent), api_(api), session_(session), notices_(notices)
{
    connect(&session, &SessionController::changed, this, &CatalogReadinessState::touch); // rights
}

bool CatalogReadinessState::mustComplete() const
{
    return mustCompleteProductionCatalog(session_.state());
}

Task<> CatalogReadinessState::loadCatalogReadiness()
{
    const int generation = ++checkGeneration_;
    isChecking_ = true;
    errorText_.clear();
    touch();
    std::optional<ProductionCatalogReadiness> checked;
    QString error;
    try {
        checked = co_await fetchCatalogReadiness(api_);
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось проверить каталоги"_s);
    }
    if (generation != checkGeneration_)
        co_return;
    isChecking_ = false;
    errorText_ = error;
    if (checked)
        readiness_ = checked;
    touch();
}

Task<> CatalogReadinessState::checkAgain()
{
    co_await loadCatalogReadiness();
    if (readiness_ && !errorText_.isEmpty()) // without a readiness the page shows it
        notices_.tell(errorText_, TopToastType::error);
}

// Why the setup is not finished; empty: it is, even if only the answer got lost.
Task<QString> CatalogReadinessState::completionProblem()
{
    QString problem;
    bool mayBeDone = false;
    try {
        readiness_ = co_await completeProductionCatalogSetupRequest(api_);
        ++checkGeneration_; // a check under way knows less
        isChecking_ = false;
        co_return {};
    } catch (const std::exception& failure) {
        problem = wordsOfFailure(failure, u"Не удалось завершить настройку"_s);
        mayBeDone = mayHaveArrived(failure);
    }
    co_await loadCatalogReadiness(); // the card then says what is in the way
    const bool isDone = mayBeDone && errorText_.isEmpty() && readiness_ && readiness_->isComplete;
    co_return isDone ? QString() : problem;
}

Task<> CatalogReadinessState::completeProductionCatalogSetup()
{
    isCompleting_ = true;
    touch();
    const BusyGuard completing(this, [this] {
        isCompleting_ = false;
        touch();
    });
    if (const QString problem = co_await completionProblem(); !problem.isEmpty())
        co_return notices_.tell(problem, TopToastType::error);
    co_await session_.refreshCompanyContext();
    notices_.tell(u"Каталоги производства настроены"_s, TopToastType::success);
}
