#include "catalog_data/catalog_write.h"

Task<QJsonObject> writeToCatalog(ApiClient& api, Task<QJsonObject> write, Task<> (*forget)(ApiClient&))
{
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
