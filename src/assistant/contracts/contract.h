#pragma once

#include "core/json.h"

#include <QDateTime>

#include <functional>
#include <optional>

// What travels between the assistant and the server's AI service. Each record has a table of its members; one function
// reads by it, one writes. Keys must be exactly those of the table: the first fault refuses the whole answer, so that
// nothing is half taken over.
//
// The record's header announces its table:
//     template <> QList<Field<AiTabCorrelation>> Contract<AiTabCorrelation>::fields();
// its source writes it:
//     template <> QList<Field<AiTabCorrelation>> Contract<AiTabCorrelation>::fields()
//     {
//         using R = AiTabCorrelation;
//         return {uuid(field("tab_id"_L1, &R::tabId)), field("workspace_generation"_L1, &R::workspaceGeneration)};
//     }
// with the words of contract_table.h.
// The type of a member says what it accepts: QString a text that is not blank, also a number's; int a whole number;
// std::optional also null; records and lists of them what their own tables say.
template <typename R> struct Field;

template <typename R> struct Contract {
    static QList<Field<R>> fields();
    static bool isConsistent(const R&) { return true; } // the rules between members
};

// Where a value stands in an answer, and which version of the contract holds there: a record without a version of its
// own follows the one around it.
class ContractPlace {
public:
    ContractPlace() = default;
    ContractPlace member(QLatin1StringView key) const { return {this, key, -1}; }
    ContractPlace item(qsizetype index) const { return {this, {}, index}; }

    [[noreturn]] void refuse(const char* reason) const;

    int version = 0;

private:
    ContractPlace(const ContractPlace* around, QLatin1StringView key, qsizetype index)
        : version(around->version), around_(around), key_(key), index_(index)
    {
    }
    QString path() const;

    const ContractPlace* around_ = nullptr; // lives while what stands in it is read
    QLatin1StringView key_;
    qsizetype index_ = -1;
};

template <typename R> struct Field {
    QLatin1StringView key;
    std::function<void(R&, const QJsonValue&, const ContractPlace&)> read;
    std::function<QJsonValue(const R&)> write; // none for what is only checked
    int firstVersion = 0;
    QLatin1StringView caseKey = {}; // the member exists only where this other one ...
    QLatin1StringView caseWord = {}; // ... says this
    bool mayLack = false;
    bool isVersion = false;

    bool existsIn(const QJsonObject& json, int version) const
    {
        return version >= firstVersion && (caseKey.isEmpty() || json.value(caseKey).toString() == caseWord);
    }
};

template <typename R> const QList<Field<R>>& contractTable()
{
    static const QList<Field<R>> fields = Contract<R>::fields();
    return fields;
}

// Throws FormatError, which names the place.
template <typename R> R readContract(const QJsonObject& json, const ContractPlace& around = {})
{
    ContractPlace place = around;
    R record;
    qsizetype known = 0;
    for (const Field<R>& field : contractTable<R>()) {
        if (!field.existsIn(json, place.version))
            continue;
        const QJsonValue value = json.value(field.key);
        if (value.isUndefined()) {
            if (!field.mayLack)
                place.member(field.key).refuse("is missing");
            continue;
        }
        ++known;
        field.read(record, value, place.member(field.key));
        if (field.isVersion)
            place.version = textOf(value).trimmed().toInt();
    }
    if (known != json.size())
        place.refuse("has a key that nobody knows");
    if (!Contract<R>::isConsistent(record))
        place.refuse("contradicts itself");
    return record;
}

template <typename R> QJsonObject writeContract(const R& record)
{
    QJsonObject json;
    int version = 0;
    for (const Field<R>& field : contractTable<R>()) {
        if (!field.write || !field.existsIn(json, version))
            continue;
        const QJsonValue value = field.write(record);
        if (field.isVersion)
            version = value.toString().toInt();
        if (!value.isNull() || !field.mayLack)
            json.insert(field.key, value);
    }
    return json;
}

template <typename R> QJsonArray writeContracts(const QList<R>& records)
{
    QJsonArray list;
    for (const R& record : records)
        list.append(writeContract(record));
    return list;
}
