#include "catalogs/production/catalog_readiness_state.h"

#include "api/access_rules.h"
#include "api/api_reply.h"
#include "api/lost_answer.h"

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
    touch();
    const int load = co_await load_.begin(api_);
    std::optional<ProductionCatalogReadiness> checked;
    QString error;
    try {
        checked = co_await fetchCatalogReadiness(api_);
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось проверить каталоги"_s);
    }
    if (!load_.end(load, error))
        co_return;
    if (checked)
        readiness_ = checked;
    touch();
}

Task<> CatalogReadinessState::checkAgain()
{
    const bool isChecked = co_await finishReading(*this, loadCatalogReadiness(), load_);
    if (!isChecked && readiness_) // without a readiness the page shows it
        notices_.tell(errorText(), TopToastType::error);
}

Task<> CatalogReadinessState::writeCompletion()
{
    readiness_ = co_await completeProductionCatalogSetupRequest(api_);
    load_.drop(); // a check under way knows less
}

Task<> CatalogReadinessState::completeProductionCatalogSetup()
{
    const BusyGuard completing = marked(isCompleting_);
    const QString problem = co_await whyNotDone(*this, writeCompletion(),
        {.whatFailed = u"Не удалось завершить настройку"_s,
            .readAgain = [this] { return finishReading(*this, loadCatalogReadiness(), load_); },
            .isSeen = [this] { return readiness_ && readiness_->isComplete; }});
    if (!problem.isEmpty()) {
        notices_.tell(problem, TopToastType::error);
        co_await loadCatalogReadiness(); // the card then says what is in the way
        co_return;
    }
    co_await waitForEnd(session_.refreshCompanyContext()); // the setup is finished, also when this fails
    notices_.tell(u"Каталоги производства настроены"_s, TopToastType::success);
}
