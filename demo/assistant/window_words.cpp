#include "demo/assistant/assistant.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

QRegularExpression wordPattern(const QString& pattern)
{
    return QRegularExpression(pattern, QRegularExpression::UseUnicodePropertiesOption);
}

bool says(const QString& text, const QString& pattern)
{
    return wordPattern(pattern).match(text).hasMatch();
}

// Writes into the intent, and notes what was understood and from which words.
class IntentWriter {
public:
    IntentWriter(DemoReading& reading, QString requestId) : reading_(reading), requestId_(std::move(requestId)) { }

    void set(const QString& field, const QJsonValue& value, const QString& summary, const QString& excerpt)
    {
        reading_.intent.insert(field, value);
        if (!reading_.changed.contains(field))
            reading_.changed << field;
        if (!reading_.summaries.contains(summary))
            reading_.summaries << summary;
        QJsonArray sources;
        for (const QJsonValue& source : listOf(reading_.intent, u"source_refs"))
            if (source["field"_L1] != field)
                sources.append(source);
        sources.append(QJsonObject{{u"field"_s, field}, {u"source_type"_s, u"user_text"_s},
            {u"verification"_s, u"server_verified_current_turn"_s}, {u"request_id"_s, requestId_},
            {u"excerpt"_s, excerpt.trimmed()}});
        reading_.intent.insert("source_refs"_L1, sources);
    }
    const QJsonObject& intent() const { return reading_.intent; }

private:
    DemoReading& reading_;
    QString requestId_;
};

QJsonObject emptyIntent()
{
    QJsonObject intent{{u"contract_version"_s, u"2"_s}, {u"normalizer_version"_s, u"product_intent_normalizer.v3"_s},
        {u"product_type"_s, u"window"_s}, {u"split_ratios"_s, QJsonArray()}, {u"sections"_s, QJsonArray()},
        {u"source_refs"_s, QJsonArray()}};
    for (const auto key : {"width_mm"_L1, "height_mm"_L1, "split_direction"_L1, "equal_sections"_L1, "profile_query"_L1,
             "glass_query"_L1, "glass_thickness_mm"_L1, "glass_energy_saving"_L1, "hardware_query"_L1,
             "hardware_microvent_policy"_L1, "hardware_microvent"_L1, "finish_query"_L1})
        intent.insert(key, QJsonValue());
    return intent;
}

void setSize(IntentWriter& intent, const QString& field, const QString& digits)
{
    const QString name = field == "width_mm"_L1 ? u"Ширина"_s : u"Высота"_s;
    if (const int size = digits.toInt(); size >= 1 && size <= 20000)
        intent.set(field, size, u"%1 %2 мм"_s.arg(name).arg(size), digits);
}

// "1300 на 1400", "1300х1400", "ширина 1500"; a number alone answers the question for the size that is missing.
void readSizes(IntentWriter& intent, const QString& text)
{
    static const auto both = wordPattern(u"(\\d{3,5})\\s*(?:мм)?\\s*(?:на|[xх×*])\\s*(\\d{3,5})"_s);
    static const auto one = wordPattern(u"(ширин|высот)\\w*\\D{0,12}?(\\d{3,5})"_s);
    static const auto alone = wordPattern(u"^\\D{0,4}(\\d{3,5})\\s*(?:мм)?\\W*$"_s);
    if (const auto match = both.match(text); match.hasMatch()) {
        setSize(intent, u"width_mm"_s, match.captured(1));
        setSize(intent, u"height_mm"_s, match.captured(2));
    }
    for (auto matches = one.globalMatch(text); matches.hasNext();) {
        const auto match = matches.next();
        setSize(intent, match.captured(1) == u"ширин"_s ? u"width_mm"_s : u"height_mm"_s, match.captured(2));
    }
    for (const QString& missing : {u"width_mm"_s, u"height_mm"_s})
        if (const auto match = alone.match(text); match.hasMatch() && intent.intent().value(missing).isNull()) {
            setSize(intent, missing, match.captured(1));
            break;
        }
}

int sectionCountIn(const QString& text)
{
    static const std::pair<QString, int> words[] = {{u"(дв(е|ух|а|ой|умя)|2)[\\s-]*(х\\s*)?(створ|секц|част)"_s, 2},
        {u"(тр(и|ех)|3)[\\s-]*(х\\s*)?(створ|секц|част)"_s, 3},
        {u"(четыре(х)?|4)[\\s-]*(х\\s*)?(створ|секц|част)"_s, 4}, {u"(одн(а|у|о)|1)[\\s-]*(створ|секц)"_s, 1}};
    for (const auto& [pattern, count] : words)
        if (says(text, pattern))
            return count;
    return 0;
}

QString openingIn(const QString& text)
{
    if (says(text, u"поворотн\\w*[\\s-]*откидн"_s))
        return u"turn_tilt"_s;
    if (says(text, u"глух"_s))
        return u"fixed"_s;
    if (says(text, u"поворотн"_s))
        return u"turn"_s;
    return says(text, u"откидн"_s) ? u"tilt"_s : QString();
}

QString openingLabel(const QString& opening)
{
    return opening == "fixed"_L1 ? u"глухая"_s
        : opening == "turn"_L1   ? u"поворотная"_s
        : opening == "tilt"_L1   ? u"откидная"_s
                                 : u"поворотно-откидная"_s;
}

QJsonObject sectionOf(const QString& opening, qsizetype place)
{
    // The handles of neighbours meet in the middle.
    return {{u"opening_type"_s, opening},
        {u"handle_side"_s, opening == "fixed"_L1 ? QJsonValue() : QJsonValue(place == 0 ? u"right"_s : u"left"_s)}};
}

// Which section a part of the sentence speaks of; -1: none in particular.
qsizetype placeIn(const QString& clause, qsizetype count)
{
    if (says(clause, u"лев|слева|сверху|верхн|перв"_s))
        return 0;
    if (says(clause, u"прав|справа|снизу|нижн|последн"_s))
        return count - 1;
    return says(clause, u"средн|центр|втор"_s) && count > 1 ? 1 : -1;
}

void readSections(IntentWriter& intent, const QString& text)
{
    QJsonArray sections = listOf(intent.intent(), u"sections");
    int count = sectionCountIn(text);
    const bool isNew = count > 0 && count != sections.size();
    if (count == 0)
        count = sections.isEmpty() && !openingIn(text).isEmpty() ? 1 : int(sections.size());
    if (count == 0)
        return;
    if (isNew || sections.isEmpty()) {
        sections = {};
        for (int place = 0; place < count; ++place) // the last one opens, unless the member says otherwise
            sections.append(sectionOf(place == count - 1 ? u"turn_tilt"_s : u"fixed"_s, place));
        QJsonArray ratios;
        for (int place = 1; place < count; ++place)
            ratios.append(double(place) / count);
        intent.set(u"split_ratios"_s, ratios, u"Секций: %1"_s.arg(count), text);
        intent.set(u"equal_sections"_s, count > 1, u"Секций: %1"_s.arg(count), text);
        if (count > 1 && intent.intent().value("split_direction"_L1).isNull())
            intent.set(u"split_direction"_s, u"vertical"_s, u"Секций: %1"_s.arg(count), text);
        intent.set(u"sections"_s, sections, u"Секций: %1"_s.arg(count), text);
    }
    for (const QString& clause : text.split(wordPattern(u"[,;.]|\\sи\\s|\\sа\\s"_s), Qt::SkipEmptyParts)) {
        const QString opening = openingIn(clause);
        if (opening.isEmpty())
            continue;
        const qsizetype place = placeIn(clause, count);
        for (qsizetype index = 0; index < count; ++index)
            if (place < 0 || place == index)
                sections[index] = sectionOf(opening, index);
        const QString which = place < 0 ? u"Все секции"_s : u"Секция %1"_s.arg(place + 1);
        intent.set(u"sections"_s, sections, which + u": "_s + openingLabel(opening), clause);
    }
}

void readDirection(IntentWriter& intent, const QString& text)
{
    if (says(text, u"горизонтал|друг над другом|одна над другой|сверху вниз"_s))
        intent.set(u"split_direction"_s, u"horizontal"_s, u"Деление горизонтальное"_s, text);
    else if (says(text, u"вертикал|рядом|слева направо"_s))
        intent.set(u"split_direction"_s, u"vertical"_s, u"Деление вертикальное"_s, text);
}

// The series of a system is what people say: "онега 72", "профиль 70".
void readProfile(IntentWriter& intent, const DemoCatalogs& catalogs, const QString& text)
{
    for (const QJsonObject& system : catalogs.profileSystems) {
        const QString brand = textOf(system, u"brand"), series = textOf(system, u"series");
        const QString number = series.section(u' ', 0, 0).toLower();
        if (textOf(system, u"system_type") == "window"_L1
            && says(text, u"\\b"_s + brand.toLower() + u"\\w*\\s+"_s + number + u"\\b"_s))
            intent.set(
                u"profile_query"_s, QString(brand + u' ' + series), u"Профиль: %1 %2"_s.arg(brand, series), text);
    }
}

void readHardware(IntentWriter& intent, const DemoCatalogs& catalogs, const QString& text)
{
    if (says(text, u"без\\s+фурнитур"_s)) // no maker has this name
        intent.set(u"hardware_query"_s, u"без фурнитуры"_s, u"Фурнитура: не нужна"_s, u"без фурнитуры"_s);
    for (const QJsonObject& entry : catalogs.hardwareSystems) {
        const QString brand = textOf(objectOf(entry, u"hardware_system"), u"brand");
        if (says(text, u"\\b"_s + brand.toLower() + u"\\b"_s))
            intent.set(u"hardware_query"_s, brand, u"Фурнитура: "_s + brand, brand);
    }
}

// With a formula it is one filling, without one the member has to choose.
void readGlass(IntentWriter& intent, const QString& text)
{
    static const auto formula = wordPattern(u"\\d+\\w*(?:-\\d+\\w*){2,}"_s);
    if (const auto match = formula.match(text); match.hasMatch())
        intent.set(u"glass_query"_s, match.captured(), u"Стеклопакет: "_s + match.captured(), match.captured());
    else if (says(text, u"стеклопакет"_s))
        intent.set(u"glass_query"_s, u"стеклопакет"_s, u"Стеклопакет: нужен выбор"_s, u"стеклопакет"_s);
}

void readFinish(IntentWriter& intent, const QString& text)
{
    static const std::pair<QString, QString> finishes[] = {{u"антрацит"_s, u"Антрацит"_s},
        {u"золот\\w*\\s+дуб"_s, u"Золотой дуб"_s}, {u"махагон"_s, u"Махагон"_s},
        {u"\\bбел(ый|ое|ая|ого|ым)\\b"_s, u"Белый"_s}};
    for (const auto& [pattern, name] : finishes)
        if (says(text, pattern))
            intent.set(u"finish_query"_s, name, u"Цвет: "_s + name, text);
}

} // namespace

DemoReading readWindowWords(
    const DemoCatalogs& catalogs, const QString& text, const QJsonObject& intent, const QString& requestId)
{
    DemoReading reading{.intent = intent.isEmpty() ? emptyIntent() : intent};
    IntentWriter writer(reading, requestId);
    const QString words = text.toLower().replace(u'ё', u'е');
    readSizes(writer, words);
    readDirection(writer, words);
    readSections(writer, words);
    readProfile(writer, catalogs, words);
    readHardware(writer, catalogs, words);
    readGlass(writer, words);
    readFinish(writer, words);
    return reading;
}
