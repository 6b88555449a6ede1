#include "assistant/contracts/order_form.h"

#include "assistant/contracts/contract_table.h"

using namespace Qt::StringLiterals;

std::optional<QString> nonEmptyTrimmed(const QString& text)
{
    return trimmedOrNull(QJsonValue(text));
}

template <> QList<Field<AiCustomerInput>> Contract<AiCustomerInput>::fields()
{
    using R = AiCustomerInput;
    return {
        field("name"_L1, &R::name),
        field("phone"_L1, &R::phone),
        blankIsNothing(field("phone2"_L1, &R::phone2)),
        blankIsNothing(field("email"_L1, &R::email)),
        blankIsNothing(field("address"_L1, &R::address)),
        blankIsNothing(field("city"_L1, &R::city)),
        blankIsNothing(field("notes"_L1, &R::notes)),
    };
}

template <> QList<Field<AiOrderDetailsInput>> Contract<AiOrderDetailsInput>::fields()
{
    using R = AiOrderDetailsInput;
    return {
        blankIsNothing(field("address"_L1, &R::address)),
        loose(field("floor"_L1, &R::floor)),
        field("has_elevator"_L1, &R::hasElevator),
        field("delivery_date"_L1, &R::deliveryDate),
        blankIsNothing(field("notes"_L1, &R::notes)),
        field("installation_required"_L1, &R::installationRequired),
    };
}

template <> bool Contract<AiOrderDetailsInput>::isConsistent(const AiOrderDetailsInput& order)
{
    return !order.floor || (*order.floor >= -10 && *order.floor <= 300);
}
