/*
 * Reads glass formulas and names as people write them, in Latin or Cyrillic letters, and turns
 * them into thicknesses, kinds and a Russian description. A formula is split into tokens that are
 * read in turn as glass and gap, beginning and ending with glass. Kinds come from the feature tags
 * or, without any, from words and marks in the name. glassUnitDescription puts both together and
 * also searches the name itself for marks. Texts are lowercased with ё turned into е before they
 * are compared, so the word lists must be written that way.
 */
#include "construction/filling/glass_formula.h"

#include "construction/filling/glass_snapshot.h"

#include <QJsonArray>
#include <QRegularExpression>

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// classifyGlassKinds hands these out and glassUnitDescription looks for them again by exact text,
// so a change of wording has to cover the feature tags that use them too.
const QString energySaving = u"Энергосберегающий"_s;
const QString multifunctional = u"Мультифункциональный"_s;
const QString solarControl = u"Солнцезащитный"_s;
const QString ordinary = u"Обычный"_s;

using Words = std::initializer_list<QStringView>;

// Finds a word anywhere, even inside a longer one. Marks of one letter need hasToken instead,
// which compares whole tokens.
bool containsAny(const QString& text, Words words)
{
    return std::any_of(words.begin(), words.end(), [&](QStringView word) { return text.contains(word); });
}

bool isAnyOf(const QString& token, Words words)
{
    return std::any_of(words.begin(), words.end(), [&](QStringView word) { return token == word; });
}

bool hasToken(const QStringList& tokens, Words words)
{
    return std::any_of(tokens.begin(), tokens.end(), [&](const QString& token) { return isAnyOf(token, words); });
}

bool startsWithDigit(QStringView text)
{
    return !text.isEmpty() && text.front() >= u'0' && text.front() <= u'9';
}

// The pieces between the separators. Laminated glass may have been torn apart: "4 4.1" is 4.4.1.
QStringList formulaTokens(QString formula)
{
    static const QRegularExpression separators(u"[\\\\/;×xхХ\\s\\p{Z}-]+"_s);
    static const QRegularExpression tornSheets(u"^(\\d{1,2})\\.(\\d+)$"_s);

    // Commas become points first, so that a decimal such as 6,4 stays in one piece.
    const QStringList pieces = formula.replace(u',', u'.').split(separators, Qt::SkipEmptyParts);
    QStringList tokens;
    for (qsizetype at = 0; at < pieces.size(); ++at) {
        const QString& piece = pieces[at];
        const bool isOneDigit = piece.size() == 1 && startsWithDigit(piece);
        // Joined only if the next piece starts with the same number: "4 4.1" does, "4 6.4" does
        // not. For "4 4.1-16-4" this gives 4.4.1, 16 and 4. Left apart, 4.1 would be read as the
        // gap and 16 as glass, and the formula would end on a gap and be refused.
        if (isOneDigit && at + 1 < pieces.size() && tornSheets.match(pieces[at + 1]).captured(1) == piece)
            tokens.append(piece + u'.' + pieces[++at]);
        else
            tokens.append(piece);
    }
    return tokens;
}

// "и4" and "k4" mark a coated glass of 4 mm.
QStringView withoutGlassMark(QStringView token)
{
    // A mark is taken off only if a digit follows; otherwise the token stays whole and has no
    // number at its start. The result is a view into the caller's text and must not outlive it.
    for (QStringView mark : {u"си", u"si", u"и", u"i", u"к", u"k"})
        if (token.startsWith(mark))
            return startsWithDigit(token.sliced(mark.size())) ? token.sliced(mark.size()) : token;
    return token;
}

// The sheets of one glass: 44.1 and 4.4.1 are two sheets of 4 mm with a film between them. Empty without a number.
QList<double> glassSheets(const QString& token)
{
    static const QRegularExpression twoDigits(u"^(\\d)(\\d)\\.\\d"_s);
    static const QRegularExpression threeNumbers(u"^(\\d+)\\.(\\d+)\\.\\d"_s);
    static const QRegularExpression oneNumber(u"^\\d+(?:\\.\\d+)?"_s);

    for (const QRegularExpression* pattern : {&twoDigits, &threeNumbers})
        if (const auto match = pattern->match(token); match.hasMatch())
            return {match.captured(1).toDouble(), match.captured(2).toDouble()};
    // Reads just the number at the start and ignores what follows, so 4i gives 4, and 6.38 stays
    // one sheet of 6.38.
    const auto match = oneNumber.match(token);
    return match.hasMatch() ? QList{match.captured().toDouble()} : QList<double>();
}

} // namespace

// Answers the different glass thicknesses in whole millimetres, in the order they first appear:
// 4-16-4 gives 4, and 4-10-4-10-6 gives 4 and 6. The answer is empty if a token does not fit its
// turn, or if the formula is empty or ends on a gap, as in 4-16.
QList<int> parseGlassFormula(const QString& formula)
{
    constexpr double thickestMm = 1000; // anything above is no glass, and need not fit an int
    QList<int> thicknesses;
    bool isGlassNext = true;
    for (const QString& piece : formulaTokens(formula)) {
        const QString token = normalizeYoLowercase(piece);
        // A gas written on its own is skipped without changing whose turn it is, so "4-16-Ar-4"
        // reads like "4-16-4".
        if (isAnyOf(token, {u"ar", u"ар", u"argon", u"аргон", u"air", u"воздух"}))
            continue;
        if (!isGlassNext) {
            if (!startsWithDigit(token))
                return {};
            isGlassNext = true;
            continue;
        }
        const QList<double> sheets = glassSheets(withoutGlassMark(token).toString());
        if (sheets.isEmpty())
            return {};
        for (double sheet : sheets)
            if (const double whole = std::round(sheet); whole > 0 && whole <= thickestMm)
                if (!thicknesses.contains(int(whole)))
                    thicknesses.append(int(whole));
        isGlassNext = false;
    }
    return isGlassNext ? QList<int>() : thicknesses;
}

QString glassThicknessPhrase(const QString& formula)
{
    QStringList numbers;
    for (int thickness : parseGlassFormula(formula))
        numbers.append(QString::number(thickness));
    if (numbers.isEmpty())
        return u"стёкла"_s;
    // The last number is set apart for the "и": 4, 6 and 8 become "4, 6 и 8", while a single 4
    // stands alone.
    const QString last = numbers.takeLast();
    return u"стёкла толщиной "_s + (numbers.isEmpty() ? last : numbers.join(u", "_s) + u" и "_s + last) + u" мм"_s;
}

QString normalizeYoLowercase(const QString& text)
{
    // Lowercasing comes first, so the one replacement covers Ё as well.
    return text.toLower().replace(u'ё', u'е');
}

QStringList glassNameTokens(const QString& text)
{
    // Digits and letters stay together, so "16Ar" is one token. Ё and ё are listed separately
    // because they lie outside the range А to я.
    static const QRegularExpression others(u"[^0-9A-Za-zА-Яа-яЁё]+"_s);
    return text.split(others, Qt::SkipEmptyParts);
}

QStringList classifyGlassKinds(const QString& name)
{
    const QString lower = normalizeYoLowercase(name);
    const QStringList tokens = glassNameTokens(lower);
    // Counts twice below: solar glass is multifunctional as well, so "Suncool 6" gives both kinds.
    const bool isSolar = containsAny(lower, {u"solar", u"sun", u"4s", u"guardian sun", u"stopsol", u"suncool"});

    QStringList kinds;
    if (containsAny(lower, {u"энерго", u"lowe", u"low-e", u"top", u"energy", u"el"})
        || hasToken(tokens, {u"e", u"и", u"i", u"k", u"к"}))
        kinds.append(energySaving);
    if (isSolar || containsAny(lower, {u"мульти", u"мф", u"multi", u"multifunction", u"mf"}))
        kinds.append(multifunctional);
    if (isSolar)
        kinds.append(solarControl);
    // Ordinary is a conclusion from finding nothing else, and needs a name with at least one
    // letter or digit. An empty name has no kind at all.
    if (kinds.isEmpty() && !tokens.isEmpty())
        kinds.append(ordinary);
    return kinds;
}

QStringList glassCharacteristics(const QString& name, const QStringList& featureTags)
{
    // Tags that survive normalizing take precedence, and the name is then not looked at.
    const QStringList tags = normalizeFeatureTags(QJsonArray::fromStringList(featureTags));
    return tags.isEmpty() ? classifyGlassKinds(name) : tags;
}

QString glassUnitDescription(const QString& name, const QStringList& characteristics)
{
    // One digit beside the letter is enough to know, and keeps a long run of digits from being tried again and again.
    static const QRegularExpression energyMark(u"\\d\\s*[eеиi]\\b|\\b[eеиi]\\s*\\d"_s);
    static const QRegularExpression argonMark(u"\\d\\s*ar\\b|\\bar\\s*\\d"_s);

    const QString lower = normalizeYoLowercase(name);
    const QStringList tokens = glassNameTokens(lower);
    const bool hasArgon =
        containsAny(lower, {u"argon", u"аргон"}) || hasToken(tokens, {u"ar"}) || lower.contains(argonMark);
    // Taken from the characteristics alone, while the other two kinds may also be read from the
    // name.
    const bool isSolar = characteristics.contains(solarControl);
    const bool isMultifunctional = characteristics.contains(multifunctional)
        || containsAny(lower, {u"мульти", u"мф", u"multi", u"multifunction", u"solar", u"energy light"});
    const bool isEnergySaving = characteristics.contains(energySaving)
        || containsAny(lower, {u"энерго", u"lowe", u"low-e", u"top"}) || hasToken(tokens, {u"e", u"и", u"i"})
        || lower.contains(energyMark);

    // Only one opening is used, the more special kind first, so energy saving is mentioned only if
    // the glass is neither multifunctional nor solar. "4-16Ar-4i" without characteristics gives
    // "энергосберегающий стеклопакет, стёкла толщиной 4 мм, с заполнением газом аргон".
    QString opening = u"обычные "_s;
    if (isMultifunctional && isSolar)
        opening = u"мультифункциональный солнцезащитный стеклопакет, "_s;
    else if (isMultifunctional)
        opening = u"мультифункциональный стеклопакет, "_s;
    else if (isSolar)
        opening = u"солнцезащитный стеклопакет, "_s;
    else if (isEnergySaving)
        opening = u"энергосберегающий стеклопакет, "_s;
    return opening + glassThicknessPhrase(name) + (hasArgon ? u", с заполнением газом аргон"_s : QString());
}
