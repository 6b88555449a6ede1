#include "demo/assistant/intent_writer.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// "крайние глухие": an opening, and the words that say where. Without them it concerns all sections.
struct NamedOpening {
    QStringList places;
    QString opening;
};

QString openingOf(const QString& word)
{
    if (says(word, u"глух|^не\\s"_s))
        return u"fixed"_s;
    if (says(word, u"поворотн\\w*[\\s-]*откидн|^п/о|^открыва"_s))
        return u"turn_tilt"_s;
    return says(word, u"^поворотн"_s) ? u"turn"_s : u"tilt"_s;
}

QString openingLabel(const QString& opening)
{
    return opening == "fixed"_L1 ? u"глухая"_s
        : opening == "turn"_L1   ? u"поворотная"_s
        : opening == "tilt"_L1   ? u"откидная"_s
                                 : u"поворотно-откидная"_s;
}

QList<NamedOpening> openingsIn(const QString& text)
{
    static const auto words =
        wordPattern(u"\\b(?:(глух\\w*|не\\s+открыва\\w*|поворотн\\w*[\\s-]*откидн\\w*|п/о\\b|поворотн\\w*|откидн\\w*|"
                    u"фрамуг\\w*|открыва(?:ет|ют|ющ)\\w*)|слева|справа|лев[аоуы]\\w*|прав[аоуы]\\w*|верхн\\w*|нижн\\w*|"
                    u"сверху|снизу|перв\\w*|втор\\w*|трет\\w*|последн\\w*|крайн\\w*|средн\\w*|центр\\w*)"_s);
    QList<NamedOpening> openings;
    for (const QString& clause : text.split(wordPattern(u"[,;.:]|\\sа\\s"_s), Qt::SkipEmptyParts)) {
        NamedOpening now;
        for (auto matches = words.globalMatch(clause); matches.hasNext();) {
            const auto match = matches.next();
            const bool isOpening = !match.captured(1).isEmpty();
            if (!now.opening.isEmpty() && (isOpening || !now.places.isEmpty()))
                openings << std::exchange(now, {});
            if (isOpening)
                now.opening = openingOf(match.captured());
            else
                now.places << match.captured();
        }
        if (!now.opening.isEmpty())
            openings << now;
    }
    return openings;
}

bool isAt(const QString& word, qsizetype place, qsizetype count)
{
    const bool isFirst = place == 0, isLast = place == count - 1;
    if (says(word, u"^(лев|слева|верх|сверху|перв)"_s))
        return isFirst;
    if (says(word, u"^(прав|справа|ниж|снизу|последн)"_s))
        return isLast;
    if (says(word, u"^крайн"_s))
        return isFirst || isLast;
    return says(word, u"^втор"_s) ? place == 1 : says(word, u"^трет"_s) ? place == 2 : !isFirst && !isLast;
}

int countIn(const QString& text)
{
    static const std::pair<QString, int> words[] = {{u"(дв(е|ух|а|ой|умя)|2)[\\s-]*(х[\\s-]*)?(створ|секц|част)"_s, 2},
        {u"(тр(и|ех)|3)[\\s-]*(х[\\s-]*)?(створ|секц|част)"_s, 3},
        {u"(четыре(х)?|4)[\\s-]*(х[\\s-]*)?(створ|секц|част)"_s, 4},
        {u"(?<!еще )(одн(а|у|о|ой)|1)[\\s-]*(створ|секц)|без\\s+импост"_s, 1}};
    for (const auto& [pattern, count] : words)
        if (says(text, pattern))
            return count;
    return 0;
}

// "правая створка поворотная" speaks of two, "глухая и поворотная", too.
int countMeantBy(const QList<NamedOpening>& named, const QString& text)
{
    if (named.isEmpty())
        return 0;
    const auto unplaced = std::ranges::count_if(named, [](const NamedOpening& one) { return one.places.isEmpty(); });
    const bool hasPlaces = unplaced < named.size() || says(text, u"\\bоб(е|еих)\\b"_s);
    return std::clamp(int(unplaced), hasPlaces ? 2 : 1, 4);
}

// Where nothing was said of a section its text is empty.
QStringList openingsBySection(const QList<NamedOpening>& named, qsizetype count)
{
    QStringList openings(count);
    QStringList general;
    for (const NamedOpening& one : named)
        if (one.places.isEmpty())
            general << one.opening;
    if (general.size() == 1)
        openings.fill(general.first());
    else // "глухая и поворотная": one after the other
        std::copy_n(general.begin(), std::min(general.size(), count), openings.begin());
    for (const NamedOpening& one : named)
        for (qsizetype place = 0; place < count; ++place)
            if (std::ranges::any_of(one.places, [&](const QString& word) { return isAt(word, place, count); }))
                openings[place] = one.opening;
    return openings;
}

// Who names one sash that opens means that the others are fixed, and the other way round.
void completeOpenings(QStringList& openings)
{
    if (std::ranges::all_of(openings, &QString::isEmpty))
        openings.last() = u"turn_tilt"_s;
    const bool opensSomewhere =
        std::ranges::any_of(openings, [](const QString& one) { return !one.isEmpty() && one != "fixed"_L1; });
    for (QString& opening : openings)
        if (opening.isEmpty())
            opening = opensSomewhere ? u"fixed"_s : u"turn_tilt"_s;
}

QJsonObject sectionOf(const QString& opening, qsizetype place)
{
    // The handles of neighbours meet in the middle.
    return {{u"opening_type"_s, opening},
        {u"handle_side"_s, opening == "fixed"_L1 ? QJsonValue() : QJsonValue(place == 0 ? u"right"_s : u"left"_s)}};
}

QString dividedInto(int count)
{
    return u"Секций: %1"_s.arg(count);
}

void divide(IntentWriter& intent, int count, const QString& text)
{
    const QString summary = dividedInto(count);
    QJsonArray ratios;
    for (int place = 1; place < count; ++place)
        ratios.append(double(place) / count);
    intent.set(u"split_ratios"_s, ratios, summary, text);
    intent.set(u"equal_sections"_s, count > 1, summary, text);
    if (count > 1 && intent.intent().value("split_direction"_L1).isNull())
        intent.set(u"split_direction"_s, u"vertical"_s, summary, text);
}

void readDirection(IntentWriter& intent, const QString& text)
{
    if (says(text,
            u"горизонтал|друг над другом|одна над другой|сверху вниз|\\b(верх|ниж)н|фрамуг\\w*\\s+(сверху|снизу)|"
            u"(сверху|снизу)\\s+фрамуг"_s))
        intent.set(u"split_direction"_s, u"horizontal"_s, u"Деление горизонтальное"_s, text);
    else if (says(text, u"вертикал|рядом|слева направо"_s))
        intent.set(u"split_direction"_s, u"vertical"_s, u"Деление вертикальное"_s, text);
}

void readOpenings(IntentWriter& intent, const QString& text)
{
    const QList<NamedOpening> named = openingsIn(text);
    QJsonArray sections = listOf(intent.intent(), u"sections");
    int count = countIn(text);
    if (count == 0)
        count = sections.isEmpty() ? countMeantBy(named, text) : int(sections.size());
    const bool isNew = count != sections.size();
    if (count == 0 || (!isNew && named.isEmpty()))
        return;
    QStringList openings = openingsBySection(named, count);
    if (isNew) {
        divide(intent, count, text);
        completeOpenings(openings);
        sections = {};
    }
    QStringList labels;
    for (qsizetype place = 0; place < count; ++place) {
        if (isNew)
            sections.append(sectionOf(openings[place], place));
        else if (!openings[place].isEmpty())
            sections[place] = sectionOf(openings[place], place);
        labels << openingLabel(textOf(sections[place]["opening_type"_L1]));
    }
    const QString summary = named.isEmpty() ? dividedInto(count) : u"Открывание: "_s + labels.join(u", "_s);
    intent.set(u"sections"_s, sections, summary, text);
}

// "сверху фрамуга 400": one of two parts has a height of its own.
void readTransomHeight(IntentWriter& intent, const QString& text)
{
    static const auto pattern =
        wordPattern(u"фрамуг\\w*[^\\d,;.]{0,12}(\\d{3,4})(?!\\d)(?!\\s*(?:мм)?\\s*(?:на\\b|[xх×*]))"_s);
    const auto match = pattern.match(text);
    if (!match.hasMatch())
        return;
    const int transom = match.captured(1).toInt(), height = integerOf(intent.intent(), u"height_mm");
    const bool isOneOfTwo = listOf(intent.intent(), u"sections").size() == 2
        && textOf(intent.intent(), u"split_direction") == "horizontal"_L1;
    if (!isOneOfTwo || transom >= height)
        return intent.miss(u"Высоту фрамуги задайте в конструкторе: подвиньте импост."_s);
    const int above = says(text, u"снизу|нижн"_s) && !says(text, u"сверху|верхн"_s) ? height - transom : transom;
    const QString summary = u"Фрамуга %1 мм"_s.arg(transom);
    intent.set(u"split_ratios"_s, QJsonArray{double(above) / height}, summary, match.captured());
    intent.set(u"equal_sections"_s, false, summary, match.captured());
}

// Hinges on the left are a handle on the right.
void putHandles(IntentWriter& intent, const QString& side, const QString& text)
{
    QJsonArray sections = listOf(intent.intent(), u"sections");
    bool isChanged = false;
    for (QJsonValueRef section : sections) {
        QJsonObject sash = section.toObject();
        if (textOf(sash, u"opening_type") == "fixed"_L1)
            continue;
        sash.insert("handle_side"_L1, side);
        section = sash;
        isChanged = true;
    }
    if (isChanged)
        intent.set(u"sections"_s, sections, side == "left"_L1 ? u"Ручка слева"_s : u"Ручка справа"_s, text);
}

} // namespace

void readSectionWords(IntentWriter& intent, QString text)
{
    static const auto side = wordPattern(u"(открывани|петл|ручк)\\w*\\s+(?:на\\s+)?(лев|прав|слева|справа)\\w*|"
                                         u"(лев|прав)\\w*\\s+(открывани|петл|ручк)\\w*"_s);
    const QString handles = side.match(text).captured();
    text.remove(side);
    const bool hasSashesBeside = textOf(intent.intent(), u"split_direction") == "vertical"_L1
        && listOf(intent.intent(), u"sections").size() > 1 && says(text, u"сверху|снизу|верхн|нижн"_s);
    if (says(text, u"фрамуг"_s) && (hasSashesBeside || (says(text, u"створ"_s) && countIn(text) > 1))) {
        intent.miss(u"Фрамугу над створками добавьте в конструкторе: словами я делю окно только в одну сторону."_s);
        static const auto transom =
            wordPattern(u"(сверху|снизу|верхн\\w*|нижн\\w*)?\\s*фрамуг\\w*(\\s+(сверху|снизу))?"_s);
        text.remove(transom);
    }
    readDirection(intent, text);
    readOpenings(intent, text);
    readTransomHeight(intent, text);
    if (!handles.isEmpty())
        putHandles(intent, says(handles, u"лев"_s) == says(handles, u"ручк"_s) ? u"left"_s : u"right"_s, handles);
}
