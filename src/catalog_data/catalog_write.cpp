#include "catalog_data/catalog_write.h"

#include "api/lost_answer.h"

Task<QJsonObject> writeToCatalog(ApiClient& api, Task<QJsonObject> write, ForgetCatalog forget)
{
    const auto underWay = api.announceWrite(); // a list that is read before `forget` has ended may be an old one
    std::exception_ptr lost;
    QJsonObject answer;
    try {
        answer = co_await write;
    } catch (const std::exception& failure) {
        if (!mayHaveArrived(failure))
            throw;
        lost = std::current_exception();
    }
    co_await forget(api);
    if (lost)
        std::rethrow_exception(lost);
    co_return answer;
}

Task<> removeFromCatalog(ApiClient& api, QString path, ForgetCatalog forget)
{
    co_await writeToCatalog(api, withEmptyAnswer(api.remove(path)), forget);
}
