#include "assistant/conversation/shape_rule.h"

#include "assistant/conversation/rule_text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using Words = QRegularExpression;

const QString shapes = u"(?:нестандарт[а-я]*|ароч[а-я]*|полукругл[а-я]*|трапец[а-я]*|треугол[а-я]*|кругл[а-я]*|"
                       u"овальн[а-я]*|эллиптич[а-я]*|ромбовид[а-я]*|многоугол[а-я]*|пятиугол[а-я]*|шестиугол[а-я]*|"
                       u"фигурн[а-я]*|криволин[а-я]*)"_s;
const QString shapeNouns = u"(?:арк[а-я]*|полукруг[а-я]*|трапец[а-я]*|треугольник[а-я]*|круг[а-я]*|овал[а-я]*|"
                           u"эллипс[а-я]*|ромб[а-я]*|многоугольник[а-я]*|пятиугольник[а-я]*|шестиугольник[а-я]*)"_s;
const QString products = u"(?:окн[а-я]*|окон[а-я]*|издел[а-я]*|конструкц[а-я]*)"_s;
const QString pointers = u"(?:его|ее|это|этот|эту|текущее|текущий|текущую)"_s;
const QString makingVerbs = u"(?:нарис[а-я]*|сдела[а-я]*|созда[а-я]*|собер[а-я]*|спроект[а-я]*|посчит[а-я]*|"
                            u"измени[а-я]*|поменя[а-я]*)"_s;
const QString questionsBeforeProfile = u"как|какой|какая|какое|какие|где|почему|покаж[а-я]*|посмотр[а-я]*|узна[а-я]*|"
                                       u"расскаж[а-я]*|объясн[а-я]*|подскаж[а-я]*|справочник[а-я]*|схем[а-я]*|"
                                       u"каталог[а-я]*|информац[а-я]*"_s;
const QString questionsAfterProfile = u"|цен[а-я]*|стоимост[а-я]*|площад[а-я]*|радиус[а-я]*|диаметр[а-я]*"_s;

// Whole words: `\b` knows no Cyrillic letters.
Words words(const QString& choice)
{
    return Words(u"(?:^|[^а-я])(?:"_s + choice + u")(?=$|[^а-я])"_s);
}

// "арочное окно", "окно арочное", "окно в форме арки"
const Words& shapeMention()
{
    static const Words pattern = words(shapes + u"\\s+"_s + products + u'|' + products + u"\\s+"_s + shapes + u'|'
        + products + u"\\s+(?:в\\s+)?форм[а-я]*\\s+"_s + shapeNouns);
    return pattern;
}

// "его арочным", "сделай это окно круглым"
const Words& contextShapeMention()
{
    static const Words pattern = words(pointers + u"\\s+"_s + shapes + u'|' + makingVerbs + u"(?:\\s+[а-я]+){0,2}\\s+"_s
        + pointers + u"(?:\\s+[а-я]+){0,2}\\s+"_s + shapes);
    return pattern;
}

const Words& action()
{
    static const Words pattern = words(makingVerbs + u"|хоч[а-я]*|нуж[а-я]*|надо|давай|с\\s+нуля"_s);
    return pattern;
}

const Words& question()
{
    static const Words pattern = words(questionsBeforeProfile + questionsAfterProfile);
    return pattern;
}

const Words& questionOrProfile()
{
    static const Words pattern = words(questionsBeforeProfile + u"|профил[а-я]*"_s + questionsAfterProfile);
    return pattern;
}

// Lower-case words; "|" stands where a clause ends.
QString clausesOf(const QString& text)
{
    static const Words marks(u"[,;.!?]+"_s), others(u"[^a-z0-9а-я\\s|]+"_s);
    return normalizedRuleText(text).replace(marks, u" | "_s).replace(others, u" "_s).simplified();
}

struct Span {
    qsizetype start, end; // with the one character before the word
};

QList<Span> spansOf(const QString& text, const Words& pattern)
{
    QList<Span> spans;
    for (auto matches = pattern.globalMatch(text); matches.hasNext();) {
        const auto match = matches.next();
        spans.append({match.capturedStart(), match.capturedEnd()});
    }
    return spans;
}

QString clausePrefixBefore(const QString& text, qsizetype place)
{
    const QString before = text.first(place);
    return before.sliced(before.lastIndexOf(u'|') + 1);
}

QStringList wordsOf(const QString& text)
{
    return text.split(u' ', Qt::SkipEmptyParts);
}

bool isNegatedMention(const QString& text, const Span& mention)
{
    const QStringList before = wordsOf(clausePrefixBefore(text, mention.start));
    return !before.isEmpty() && (before.last() == u"не"_s || before.last() == u"без"_s);
}

// "с профилем 70": names the window, asks nothing.
bool isProfilePhrase(const QString& text)
{
    static const Words pattern(u"^с(?:о)?\\s+(?:[0-9a-zа-я]+\\s+){0,2}профил[а-я]*(?=$|[^а-я])"_s);
    return containsPattern(text, pattern);
}

// "арочное окно, какой профиль …": the action belongs to a question that follows.
bool leadsToQuestion(const QString& text, const Span& verb)
{
    static const Words leading(
        u"^(?:"_s + questionsBeforeProfile + u"|профил[а-я]*"_s + questionsAfterProfile + u")(?=$|[^а-я])"_s);
    const QString rest = text.sliced(verb.end).section(u'|', 0, 0).trimmed();
    return containsPattern(rest, leading) && !isProfilePhrase(rest);
}

bool followsQuestion(const QString& text, const Span& verb)
{
    const QStringList before = wordsOf(clausePrefixBefore(text, verb.start));
    return containsPattern(before.sliced(std::max<qsizetype>(0, before.size() - 3)).join(u' '), question());
}

bool isActionFor(const QString& text, const Span& mention, const Span& verb)
{
    if (isNegatedMention(text, verb))
        return false;
    const bool isMentionFirst = mention.start < verb.end;
    if (isMentionFirst && verb.start < mention.end)
        return true; // the mention holds the verb
    if (isMentionFirst
            ? containsPattern(clausePrefixBefore(text, mention.start), action()) || leadsToQuestion(text, verb)
            : followsQuestion(text, verb))
        return false;
    const QString between = (isMentionFirst ? text.sliced(mention.end, verb.start - mention.end)
                                            : text.sliced(verb.end, mention.start - verb.end))
                                .trimmed();
    if (between.contains(u'|') || wordsOf(between).size() > (isMentionFirst ? 3 : 5))
        return false;
    return !containsPattern(between, questionOrProfile())
        || (isProfilePhrase(between) && !containsPattern(between, question()));
}

bool hasNearbyAction(const QString& text, const Span& mention, const QList<Span>& actions)
{
    return std::ranges::any_of(actions, [&](const Span& verb) { return isActionFor(text, mention, verb); });
}

// "арочное окно 1500 мм": nothing else is said.
bool isWholeRequest(const QString& text, const Span& mention)
{
    static const Words negation = words(u"не|без"_s);
    return mention.start == 0 && !text.contains(u'|') && !containsPattern(text, questionOrProfile())
        && !containsPattern(text, negation);
}

bool hasQuestionBefore(const QString& text, const Span& mention)
{
    const qsizetype clause = text.lastIndexOf(u'|', mention.start) + 1;
    return std::ranges::any_of(spansOf(text, question()),
        [&](const Span& asked) { return asked.start >= clause && asked.start < mention.end; });
}

} // namespace

bool isNonstandardShapeRequest(const QString& text, bool hasProductContext)
{
    const QString clauses = clausesOf(text);
    const QList<Span> actions = spansOf(clauses, action());
    const auto asksFor = [&](const Span& mention) {
        return !isNegatedMention(clauses, mention)
            && (hasNearbyAction(clauses, mention, actions) || isWholeRequest(clauses, mention));
    };
    if (std::ranges::any_of(spansOf(clauses, shapeMention()), asksFor))
        return true;
    return hasProductContext && std::ranges::any_of(spansOf(clauses, contextShapeMention()), [&](const Span& mention) {
        return !isNegatedMention(clauses, mention) && !hasQuestionBefore(clauses, mention)
            && hasNearbyAction(clauses, mention, actions);
    });
}
