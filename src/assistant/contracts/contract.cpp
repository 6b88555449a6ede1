#include "assistant/contracts/contract_table.h"

#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

QString ContractPlace::path() const
{
    if (!around_)
        return {};
    const QString before = around_->path();
    if (index_ >= 0)
        return before + u'[' + QString::number(index_) + u']';
    return before.isEmpty() ? QString(key_) : before + u'.' + key_;
}

void ContractPlace::refuse(const char* reason) const
{
    const QString where = path();
    throw FormatError((where.isEmpty() ? u"The answer"_s : where) + u' ' + QLatin1StringView(reason));
}

QString readContractText(const QJsonValue& value, const ContractPlace& place)
{
    const bool isScalar = value.isString() || value.isDouble() || value.isBool();
    const QString text = isScalar ? textOf(value).trimmed() : QString();
    if (text.isEmpty())
        place.refuse("is no text");
    return text;
}

int readContractInt(const QJsonValue& value, const ContractPlace& place)
{
    const double number = readContractNumber(value, place);
    if (number != wholeNumber(number))
        place.refuse("is no whole number");
    return wholeNumber(number);
}

double readContractNumber(const QJsonValue& value, const ContractPlace& place)
{
    if (!value.isDouble() || !std::isfinite(value.toDouble()))
        place.refuse("is no number");
    return value.toDouble();
}

bool readContractBool(const QJsonValue& value, const ContractPlace& place)
{
    if (!value.isBool())
        place.refuse("is neither true nor false");
    return value.toBool();
}

QDateTime readContractTime(const QJsonValue& value, const ContractPlace& place)
{
    const auto time = tryParseDateTime(value.toString());
    if (!time)
        place.refuse("is no time");
    return *time;
}

QJsonObject readContractObject(const QJsonValue& value, const ContractPlace& place)
{
    if (!value.isObject())
        place.refuse("is no object");
    return value.toObject();
}

QJsonArray readContractList(const QJsonValue& value, const ContractPlace& place)
{
    if (!value.isArray())
        place.refuse("is no list");
    return value.toArray();
}

QStringList readDistinctTextList(const QJsonValue& value, const ContractPlace& place)
{
    QStringList texts;
    for (const QJsonValue& item : readContractList(value, place)) {
        const QString text = item.toString().trimmed();
        if (text.isEmpty() || texts.contains(text))
            place.refuse("holds something else than texts, or one twice");
        texts.append(text);
    }
    return texts;
}

bool isLowerHex(const QString& text, qsizetype digits)
{
    return text.size() == digits && std::ranges::all_of(text, [](QChar digit) {
        return (digit >= u'0' && digit <= u'9') || (digit >= u'a' && digit <= u'f');
    });
}

bool isUuid(const QString& text)
{
    if (text.size() != 36)
        return false;
    for (qsizetype place = 0; place < text.size(); ++place) {
        const char16_t sign = text.at(place).toLower().unicode();
        const bool isDigit = (sign >= u'0' && sign <= u'9') || (sign >= u'a' && sign <= u'f');
        const bool isHyphen = place == 8 || place == 13 || place == 18 || place == 23;
        if (isHyphen ? sign != u'-' : !isDigit)
            return false;
    }
    return true;
}
