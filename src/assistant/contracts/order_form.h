#pragma once

#include "assistant/contracts/contract.h"

// Who orders a window and where it goes, as the member types it for a new order. Texts are trimmed; an empty one that
// may be missing is none (`nonEmptyTrimmed`).

struct AiCustomerInput {
    QString name;
    QString phone;
    std::optional<QString> phone2;
    std::optional<QString> email;
    std::optional<QString> address;
    std::optional<QString> city;
    std::optional<QString> notes;
    bool operator==(const AiCustomerInput&) const = default;
};

struct AiOrderDetailsInput {
    std::optional<QString> address;
    std::optional<int> floor; // -10 to 300
    std::optional<bool> hasElevator;
    std::optional<QDateTime> deliveryDate;
    std::optional<QString> notes;
    std::optional<bool> installationRequired;
    bool operator==(const AiOrderDetailsInput&) const = default;
};

std::optional<QString> nonEmptyTrimmed(const QString& text);

template <> QList<Field<AiCustomerInput>> Contract<AiCustomerInput>::fields();
template <> QList<Field<AiOrderDetailsInput>> Contract<AiOrderDetailsInput>::fields();
template <> bool Contract<AiOrderDetailsInput>::isConsistent(const AiOrderDetailsInput& order);
