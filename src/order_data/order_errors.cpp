#include "order_data/order_errors.h"

using namespace Qt::StringLiterals;

OrderWriteRefusal orderWriteRefusalOf(const std::exception& failure)
{
    const auto* answer = dynamic_cast<const ApiException*>(&failure);
    if (!answer)
        return OrderWriteRefusal::other;
    switch (answer->statusCode) {
    case 403:
        return apiErrorCode(answer->detail) == u"order_read_only"_s ? OrderWriteRefusal::readOnly
                                                                    : OrderWriteRefusal::other;
    case 404:
        return OrderWriteRefusal::gone;
    case 409:
        return apiErrorCode(answer->detail) == u"order_revision_conflict"_s ? OrderWriteRefusal::conflict
                                                                            : OrderWriteRefusal::other;
    case 428: // the write named no revision at all
        return OrderWriteRefusal::conflict;
    default:
        return OrderWriteRefusal::other;
    }
}

bool isOrderRevisionConflict(const std::exception& failure)
{
    return orderWriteRefusalOf(failure) == OrderWriteRefusal::conflict;
}

std::optional<QString> apiErrorCode(const QJsonValue& detail)
{
    const QJsonValue code = firstOf(detail.toObject(), {"code"_L1});
    return code.isUndefined() ? std::nullopt : std::optional(textOf(code));
}
