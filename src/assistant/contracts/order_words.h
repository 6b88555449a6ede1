#pragma once

#include "assistant/contracts/contract_table.h"
#include "assistant/contracts/workspace_action.h"

#include <QRegularExpression>

// Words for the tables of answers about orders.

inline constexpr Code<AiOrderCreationConfirmationStatus> confirmationStatuses[] = {
    {AiOrderCreationConfirmationStatus::ready, QLatin1StringView("ready")},
    {AiOrderCreationConfirmationStatus::blocked, QLatin1StringView("blocked")},
};
static_assert(isComplete(confirmationStatuses));

template <typename R> Field<R> aboveZero(Field<R> field)
{
    return checked([](const QJsonValue& value) { return value.toDouble() > 0; }, "is not above zero", std::move(field));
}

// As people read it: "ФП-14280".
template <typename R> Field<R> orderNumber(Field<R> field)
{
    static const QRegularExpression shape(QStringLiteral("\\AФП-[0-9]{5,}\\z"));
    return checked([](const QJsonValue& value) { return shape.match(textOf(value).trimmed()).hasMatch(); },
        "is no number of an order", std::move(field));
}
