#pragma once

#include "assistant/contracts/contract.h"
#include "core/codes.h"
#include "core/numbers.h"

#include <QDateTime>
#include <QSet>

#include <type_traits>

// The words in which the table of a record is written. Only the sources of the records need them.

// The readers of single values; each throws FormatError for a value of another kind.
QString readContractText(const QJsonValue& value, const ContractPlace& place);
int readContractInt(const QJsonValue& value, const ContractPlace& place);
double readContractNumber(const QJsonValue& value, const ContractPlace& place);
bool readContractBool(const QJsonValue& value, const ContractPlace& place);
QDateTime readContractTime(const QJsonValue& value, const ContractPlace& place);
QJsonObject readContractObject(const QJsonValue& value, const ContractPlace& place);
QJsonArray readContractList(const QJsonValue& value, const ContractPlace& place);
QStringList readDistinctTextList(const QJsonValue& value, const ContractPlace& place); // texts only, none twice

bool isLowerHex(const QString& text, qsizetype digits);
inline bool isFingerprint(const QString& text) // made by the server alone; the client keeps, echoes and compares it
{
    return isLowerHex(text, 64);
}
bool isUuid(const QString& text);

// Whether no two records of a list have the same key.
template <typename Record> bool areDistinct(const QList<Record>& records, QString Record::*key)
{
    QSet<QString> keys;
    for (const Record& record : records)
        keys.insert(record.*key);
    return keys.size() == records.size();
}

namespace contract_detail {

template <typename T> struct IsOptional : std::false_type {
};
template <typename T> struct IsOptional<std::optional<T>> : std::true_type {
};
template <typename T> struct IsList : std::false_type {
};
template <typename T> struct IsList<QList<T>> : std::true_type {
};

template <typename T> T readValue(const QJsonValue& value, const ContractPlace& place)
{
    if constexpr (IsOptional<T>::value) {
        return value.isNull() ? T() : T(readValue<typename T::value_type>(value, place));
    } else if constexpr (std::is_same_v<T, QString>) {
        return readContractText(value, place);
    } else if constexpr (std::is_same_v<T, int>) {
        return readContractInt(value, place);
    } else if constexpr (std::is_same_v<T, double>) {
        return readContractNumber(value, place);
    } else if constexpr (std::is_same_v<T, bool>) {
        return readContractBool(value, place);
    } else if constexpr (std::is_same_v<T, QDateTime>) {
        return readContractTime(value, place);
    } else if constexpr (std::is_same_v<T, QJsonObject>) {
        return readContractObject(value, place);
    } else if constexpr (std::is_same_v<T, QJsonValue>) {
        return value;
    } else if constexpr (IsList<T>::value) {
        const QJsonArray list = readContractList(value, place);
        T items;
        items.reserve(list.size());
        for (qsizetype index = 0; index < list.size(); ++index)
            items.append(readValue<typename T::value_type>(list.at(index), place.item(index)));
        return items;
    } else {
        return readContract<T>(readContractObject(value, place), place);
    }
}

template <typename T> QJsonValue writeValue(const T& value)
{
    if constexpr (IsOptional<T>::value) {
        return value ? writeValue(*value) : QJsonValue();
    } else if constexpr (std::is_same_v<T, QDateTime>) {
        return value.toUTC().toString(Qt::ISODateWithMs);
    } else if constexpr (std::is_constructible_v<QJsonValue, T>) {
        return QJsonValue(value);
    } else if constexpr (IsList<T>::value) {
        QJsonArray list;
        for (const auto& item : value)
            list.append(writeValue(item));
        return list;
    } else {
        return writeContract(value);
    }
}

} // namespace contract_detail

template <typename R, typename T> Field<R> field(QLatin1StringView key, T R::*member)
{
    return {.key = key,
        .read = [member](R& record, const QJsonValue& value,
                    const ContractPlace& place) { record.*member = contract_detail::readValue<T>(value, place); },
        .write = [member](const R& record) { return contract_detail::writeValue(record.*member); }};
}

// Read in a way of its own. Such members are never written.
template <typename R, typename T>
Field<R> field(QLatin1StringView key, T R::*member, T (*reader)(const QJsonValue&, const ContractPlace&))
{
    return {.key = key, .read = [member, reader](R& record, const QJsonValue& value, const ContractPlace& place) {
                record.*member = reader(value, place);
            }};
}

// An enumeration with the table of its words.
template <typename R, typename Enum, std::size_t count>
Field<R> field(QLatin1StringView key, Enum R::*member, const Code<Enum> (&codes)[count])
{
    return {.key = key,
        .read =
            [member, &codes](R& record, const QJsonValue& value, const ContractPlace& place) {
                const auto found = memberOf(codes, readContractText(value, place));
                if (!found)
                    place.refuse("is none of its words");
                record.*member = *found;
            },
        .write = [member, &codes](const R& record) { return QJsonValue(codeOf(codes, record.*member)); }};
}

// The version of the record, sent as a text. It stands before every member that depends on it.
template <typename R> Field<R> version(QList<int> known, int R::*member)
{
    return {.key = QLatin1StringView("contract_version"),
        .read =
            [known, member](R& record, const QJsonValue& value, const ContractPlace& place) {
                const QString text = readContractText(value, place);
                record.*member = text.toInt();
                if (!known.contains(record.*member) || text != QString::number(record.*member))
                    place.refuse("is a version that nobody knows");
            },
        .write = [member](const R& record) { return QJsonValue(QString::number(record.*member)); },
        .isVersion = true};
}

// Always this very value: a text is not its number.
template <typename R> Field<R> constant(QLatin1StringView key, QJsonValue always)
{
    return {.key = key,
        .read =
            [always](R&, const QJsonValue& value, const ContractPlace& place) {
                if (value != always)
                    place.refuse("is not what it always is");
            },
        .write = [always](const R&) { return always; }};
}

// The same for a text whose digits may come as a number.
template <typename R> Field<R> constantText(QLatin1StringView key, QString always)
{
    return {.key = key,
        .read =
            [always](R&, const QJsonValue& value, const ContractPlace& place) {
                if (readContractText(value, place) != always)
                    place.refuse("is not what it always is");
            },
        .write = [always](const R&) { return QJsonValue(always); }};
}

// Must be right, but nobody needs it.
template <typename R, typename T> Field<R> checkedOnly(QLatin1StringView key)
{
    return {.key = key, .read = [](R&, const QJsonValue& value, const ContractPlace& place) {
                contract_detail::readValue<T>(value, place);
            }};
}

template <typename R, typename T>
Field<R> checkedOnly(QLatin1StringView key, T (*reader)(const QJsonValue&, const ContractPlace&))
{
    return {.key = key,
        .read = [reader](R&, const QJsonValue& value, const ContractPlace& place) { reader(value, place); }};
}

// Unknown before this version.
template <typename R> Field<R> since(int firstVersion, Field<R> field)
{
    field.firstVersion = firstVersion;
    return field;
}

// Exist only where `caseKey`, which stands before them, says `caseWord`.
template <typename R>
QList<Field<R>> inCase(QLatin1StringView caseKey, QLatin1StringView caseWord, QList<Field<R>> fields)
{
    for (Field<R>& field : fields) {
        field.caseKey = caseKey;
        field.caseWord = caseWord;
    }
    return fields;
}

// The key itself may be absent; it is left out rather than written as null.
template <typename R> Field<R> keyMayLack(Field<R> field)
{
    field.mayLack = true;
    return field;
}

// Asks `fits(value)` first; null is the member's own business.
template <typename R, typename Test> Field<R> checked(Test fits, const char* reason, Field<R> field)
{
    field.read = [fits, reason, read = std::move(field.read)](
                     R& record, const QJsonValue& value, const ContractPlace& place) {
        if (!value.isNull() && !fits(value))
            place.refuse(reason);
        read(record, value, place);
    };
    return field;
}

template <typename R> Field<R> oneOf(QList<QLatin1StringView> words, Field<R> field)
{
    return checked([words](const QJsonValue& value) { return words.contains(textOf(value).trimmed()); },
        "is none of its words", std::move(field));
}

template <typename R> Field<R> atMost(qsizetype count, Field<R> field)
{
    return checked(
        [count](const QJsonValue& value) { return value.toArray().size() <= count; }, "is too long", std::move(field));
}

template <typename R> Field<R> fingerprint(Field<R> field)
{
    return checked([](const QJsonValue& value) { return isFingerprint(textOf(value).trimmed()); }, "is no fingerprint",
        std::move(field));
}

template <typename R> Field<R> uuid(Field<R> field)
{
    return checked(
        [](const QJsonValue& value) { return isUuid(textOf(value).trimmed()); }, "is no UUID", std::move(field));
}

// A list for which null is an empty one.
template <typename R> Field<R> nullIsEmpty(Field<R> field)
{
    field.read = [read = std::move(field.read)](R& record, const QJsonValue& value, const ContractPlace& place) {
        read(record, value.isNull() ? QJsonValue(QJsonArray()) : value, place);
    };
    return field;
}

// An optional text for which a blank one is none.
template <typename R> Field<R> blankIsNothing(Field<R> field)
{
    field.read = [read = std::move(field.read)](R& record, const QJsonValue& value, const ContractPlace& place) {
        read(record, value.isString() && value.toString().trimmed().isEmpty() ? QJsonValue() : value, place);
    };
    return field;
}

// A whole number that may come as "1200" or 1200.9; what is no number counts as none.
template <typename R> Field<R> loose(Field<R> field)
{
    field.read = [read = std::move(field.read)](R& record, const QJsonValue& value, const ContractPlace& place) {
        const auto number = parseLooseInt(value);
        read(record, number ? QJsonValue(wholeNumber(double(*number))) : QJsonValue(), place);
    };
    return field;
}
