#include "order_data/order_errors.h"

using namespace Qt::StringLiterals;

OrderWriteRefusal orderWriteRefusalOf(const ApiException& failure)
{
    if (failure.statusCode == 403 && apiErrorCode(failure.detail) == u"order_read_only"_s)
        return OrderWriteRefusal::readOnly;
    if (failure.statusCode == 404)
        return OrderWriteRefusal::gone;
    // 428: the write named no revision at all.
    if (failure.statusCode == 428 || isOrderRevisionConflict(failure))
        return OrderWriteRefusal::conflict;
    return OrderWriteRefusal::other;
}

bool isOrderRevisionConflict(const ApiException& failure)
{
    return failure.statusCode == 409 && apiErrorCode(failure.detail) == u"order_revision_conflict"_s;
}

std::optional<QString> apiErrorCode(const QJsonValue& detail)
{
    const QJsonValue code = firstOf(detail.toObject(), {"code"_L1});
    return code.isUndefined() ? std::nullopt : std::optional(textOf(code));
}
