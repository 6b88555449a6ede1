#include "api/lost_answer.h"

#include "core/answer.h"

using namespace Qt::StringLiterals;

bool leavesListOutdated(const std::exception& failure)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    return mayHaveArrived(failure) || (refusal && refusal->statusCode == 404);
}

Task<QString> whyNotDone(QObject& /*owner*/, Task<> write, LookForChange look)
{
    QString problem;
    bool isOutdated = false;
    try {
        co_await write;
    } catch (const std::exception& failure) {
        problem = look.isAlwaysNamed ? look.whatFailed + u": "_s + failureText(failure)
                                     : wordsOfFailure(failure, look.whatFailed);
        isOutdated = leavesListOutdated(failure);
    }
    const bool isDone = problem.isEmpty() || (isOutdated && co_await look.readAgain() && look.isSeen());
    co_return isDone ? QString() : problem;
}

static QFuture<std::optional<bool>> nextChangeOf(State& state)
{
    const auto changed = std::make_shared<Answer<bool>>();
    QObject::connect(
        &state, &State::changed, &state, [changed] { changed->give(true); }, Qt::SingleShotConnection);
    return changed->future();
}

Task<bool> finishReading(State& state, Task<> read, const NewestLoad& load)
{
    co_await read;
    while (load.isRunning())
        co_await nextChangeOf(state);
    co_return load.error().isEmpty();
}
