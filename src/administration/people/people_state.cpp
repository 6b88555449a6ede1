#include "administration/people/people_state.h"

#include "api/lost_answer.h"
#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

Task<QString> writeInTurn(
    ApiClient& /*owner*/, std::optional<Task<QString>> before, std::function<Task<QString>()> write)
{
    if (before)
        co_await allEnded(*before);
    co_return co_await write();
}

// For a line of its own.
QString sentenceOf(const std::exception& failure)
{
    return capitalized(failureText(failure));
}

} // namespace

CompanyMember PeopleState::memberOf(const QString& membershipId) const
{
    const auto found = std::ranges::find(team_.members, membershipId, &CompanyMember::membershipId);
    return found == team_.members.end() ? CompanyMember() : *found;
}

Task<> PeopleState::reload()
{
    touch();
    const int load = co_await load_.begin(api_);
    CompanyTeam loaded;
    QString error;
    try {
        loaded = co_await fetchTeam();
    } catch (const std::exception& failure) {
        error = sentenceOf(failure);
    }
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty())
        team_ = loaded;
    touch();
}

Task<> PeopleState::readAgain()
{
    load_.keepContent();
    return reload();
}

Task<bool> PeopleState::run(QString rowId, std::function<Task<QString>()> write)
{
    const auto before = newestWrites_.constFind(rowId);
    const Task<QString> work =
        writeInTurn(api_, before == newestWrites_.cend() ? std::nullopt : std::optional(*before), std::move(write));
    newestWrites_.insert(rowId, work);
    QString text;
    bool isError = false, isOutdated = true;
    try {
        text = co_await work;
    } catch (const std::exception& failure) {
        text = sentenceOf(failure);
        isError = true;
        isOutdated = leavesListOutdated(failure);
    }
    if (!text.isEmpty())
        emit told(text, isError);
    if (isOutdated)
        co_await reload();
    co_return !isError;
}
