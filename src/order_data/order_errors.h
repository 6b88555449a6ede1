#pragma once

#include "api/api_reply.h"

// Why the server refused a write inside an order. The first three are answered the same way everywhere; for `other` the
// one who wrote has words of his own.
enum class OrderWriteRefusal {
    readOnly, // the member's rights changed meanwhile
    gone, // the order, or only the position: deleted, or no longer visible to the member
    conflict, // somebody else saved since the revision that the write carried
    other
};

OrderWriteRefusal orderWriteRefusalOf(const std::exception& failure); // `other` also when no answer came
bool isOrderRevisionConflict(const std::exception& failure);
std::optional<QString> apiErrorCode(const QJsonValue& detail);
