#include "assistant/conversation/intent_rules.h"

#include "assistant/conversation/rule_text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using Pattern = QRegularExpression;

bool containsAny(const QString& text, const QList<Pattern>& patterns)
{
    return std::ranges::any_of(patterns, [&](const Pattern& pattern) { return containsPattern(text, pattern); });
}

// Where a part of the window and the window itself are first named; -1: not at all.
struct Mentions {
    qsizetype component = -1, product = -1;
    bool isComponentFirst() const { return component >= 0 && (product < 0 || component < product); }
};

Mentions mentionsIn(const QString& text, const Pattern& components, const Pattern& products)
{
    return {components.match(text).capturedStart(), products.match(text).capturedStart()};
}

// "сколько стоит стеклопакет": what one part costs, rather than the window.
bool asksForComponentPrice(const QString& text, bool namesPrice)
{
    static const Pattern components(
        u"(профил|рам|створк|импост|переплет|армир|усилител|штапик|стеклопакет|стекл|фурнитур|комплектующ|добор|"
        u"расширител|соединител|шпрос|порог|материал)"_s);
    static const Pattern products(u"(окн[а-я]*|издел[а-я]*|конструкц[а-я]*)"_s);
    static const Pattern purchase(u"(закуп|закупочн|себестоим)"_s);
    return mentionsIn(text, components, products).isComponentFirst() && (namesPrice || containsPattern(text, purchase));
}

// Things that no question about a draft says: it changes, chooses, or speaks of selling.
bool isNoPlainQuestion(const QString& text)
{
    static const QList<Pattern> patterns{
        Pattern(u"(продажн|розничн|наценк)"_s),
        Pattern(u"(^|[^а-я])(измени|измените|изменить|меняй|менять|замени|замените|заменить|выбери|выберите|выбрать|"
                u"поставь|поставьте|поставить|добавь|добавьте|добавить|убери|уберите|убрать|удали|удалите|удалить|"
                u"сделай|сделайте|сделать|задай|задайте|задать|установи|установите|установить|назначь|назначить|"
                u"раздели|разделите|разделить|отмени|отмените|отменить|верни|верните|вернуть)([^а-я]|$)"_s),
        Pattern(u"(^|[^а-я])(или|либо)([^а-я]|$)"_s),
        Pattern(u"не\\s+меняй|не\\s+изменяй|оставь\\s+прежн"_s),
    };
    return containsAny(text, patterns);
}

bool namesSomethingOfDraft(const QString& text)
{
    static const Pattern vocabulary(
        u"(размер|ширин|высот|створк|открыван|схем|готов|блокер|техническ|конфигурац|параметр|характеристик|профил|"
        u"стеклопакет|стекл|цвет|отделк|ламинац|логотип|фурнитур|комплектующ|артикул|петл|цапф|ответн|состав|закуп|"
        u"себестоим|рам|импост|переплет|армир|усилител|штапик|формул|производител|бренд|марк|систем|материал|добор|"
        u"расширител|соединител|шпрос|порог|окн|издел|конструкц)"_s);
    return containsPattern(text, vocabulary);
}

bool isAsking(const QString& text)
{
    static const QList<Pattern> patterns{
        Pattern(u"(^|[^а-я])(какой|какая|какое|какие|каков|какова|каково|каковы|сколько|почем|что|есть\\s+ли|"
                u"из\\s+чего)([^а-я]|$)"_s),
        Pattern(u"(^|[^а-я])(покажи|покажите|показать|перечисли|перечислите|перечислить|скажи|скажите|сказать|укажи|"
                u"укажите|указать|напомни|напомните|напомнить|проверь|проверьте|проверить)([^а-я]|$)"_s),
    };
    return containsAny(text, patterns);
}

// "какой профиль?" asks what there is in the catalog, "какой профиль выбран?" asks about this window.
bool speaksOfThisDraft(const QString& text)
{
    static const Pattern state(
        u"(выбран|выбрана|выбрано|выбраны|установлен|установлена|установлено|установлены|указан|указана|указано|"
        u"указаны|задан|задана|задано|заданы|текущ|открыт|сейчас|черновик|конфигурац|параметр|характеристик|состав|"
        u"готов|блокер)"_s);
    static const Pattern thisWindow(
        u"(?:эт(?:о|ого|ому|ом)|данн[а-я]*)\\s+(?:окн[а-я]*|издел[а-я]*|конструкц[а-я]*)"_s);
    static const Pattern catalogItems(
        u"(профил|стеклопакет|стекл|цвет|отделк|ламинац|фурнитур|комплектующ|артикул|петл|цапф|ответн)"_s);
    static const Pattern parts(
        u"(рам|створк|импост|переплет|армир|усилител|штапик|формул|производител|бренд|марк|материал|добор|расширител|"
        u"соединител|шпрос|порог)"_s);
    return !containsPattern(text, catalogItems) || containsPattern(text, state) || containsPattern(text, thisWindow)
        || containsPattern(text, parts);
}

// "сколько стоит стекло", "каталог профилей": for the chat, unless the window itself is named first.
bool asksAboutCatalog(const QString& text)
{
    static const Pattern components(u"(профил|фурнитур|стеклопакет|стекл|материал|комплектующ)"_s);
    static const Pattern products(u"(окн|издел|конструкц)"_s);
    static const Pattern price(u"(посчит|рассчит|сколько\\s+(будет\\s+)?сто|стоимост|цен|прайс)"_s);
    static const Pattern choice(u"(^|[^а-я])(выбери|выберите|выбрать|замени|замените|заменить|поставь|поставьте|"
                                u"поставить|измени|измените|изменить|укажи|укажите|указать)([^а-я]|$)"_s);
    const bool namesPrice = containsPattern(text, price);
    return mentionsIn(text, components, products).isComponentFirst()
        && (namesPrice || (text.contains(u"каталог"_s) && !containsPattern(text, choice)));
}

// Wider than `isNewProductRequest`: "хочу новое окно" is no edit, but nothing to start drawing from either.
bool speaksOfAnotherProduct(const QString& text)
{
    static const Pattern pattern(
        u"^\\s*((давай\\s+)?(нов[а-я]*|друг[а-я]*)\\s+(окн[а-я]*|издел[а-я]*|конструкц[а-я]*)|с\\s+нуля)([^а-я]|$)|"
        u"(^|[^а-я])(нарисуй|нарисовать|создай|создать|начни|начать|сделай|сделать|посчитай|рассчитай|хочу|нужно)\\s+"
        u"(мне\\s+)?(нов(ое|ый|ая)|друг(ое|ой|ая))\\s+(окно|изделие|конструкция)([^а-я]|$)"_s);
    return containsPattern(text, pattern);
}

// "Сделай, пожалуйста, вертикально!" is "вертикально".
QString barePhrase(const QString& text)
{
    static const Pattern end(u"[.!?]+$"_s), marks(u"[,;:—-]+"_s), courtesy(u"(^|\\s)пожалуйста(?=\\s|$)"_s);
    static const Pattern verb(
        u"^(сделай|сделать|деление|раздели|разделить|расположи|расположить|поставь|поставить)\\s+"_s);
    QString phrase = text.trimmed();
    phrase = phrase.remove(end).replace(marks, u" "_s).simplified();
    phrase = phrase.replace(courtesy, u" "_s).simplified();
    return phrase.remove(verb).trimmed();
}

bool isSplitPhrase(const QString& phrase)
{
    static const QStringList phrases{u"рядом"_s, u"слева направо"_s, u"вертикально"_s, u"вертекально"_s, u"вертикаль"_s,
        u"по вертикали"_s, u"по вертикале"_s, u"по вертикалке"_s, u"вертикалкой"_s, u"вертикальное деление"_s,
        u"вертикальный импост"_s, u"вертикальная разбивка"_s, u"друг над другом"_s, u"одна над другой"_s,
        u"сверху вниз"_s, u"горизонтально"_s, u"гаризонтально"_s, u"горизонталь"_s, u"по горизонтали"_s,
        u"по горизонтале"_s, u"по горизонталке"_s, u"горизонталкой"_s, u"горизонтальное деление"_s,
        u"горизонтальный импост"_s, u"горизонтальная разбивка"_s, u"vertical"_s, u"horizontal"_s};
    return phrases.contains(phrase);
}

// Answers to what the service may have asked, and everything that windows are described with.
bool describesWindow(const QString& text)
{
    static const QList<Pattern> patterns{
        Pattern(u"^\\s*(да|нет|верно|правильно|оставь|измени)\\s*[.!?]*$"_s),
        Pattern(u"^\\s*(лев(ая|ую|ой|ое)|прав(ая|ую|ой|ое))\\s*[.!?]*$"_s),
        Pattern(u"(окн|издел|конструкц|ширин|высот|мм|секц|част|створк|импост|глух|поворот|откид|ручк|петл|профил|"
                u"стекл|фурнитур|цвет|слева|справа|средн|центр|пополам|поровну|понят|уточн|направлен|рядом|вертик|"
                u"горизонт|делен|раздел|одна\\s+над\\s+другой|друг\\s+над\\s+другом|\\d{3,5})"_s),
    };
    return containsAny(text, patterns) || isSplitPhrase(barePhrase(text));
}

} // namespace

bool isNonProductTopic(const QString& normalizedText)
{
    static const QList<Pattern> patterns{
        Pattern(u"(заказ|кп|коммерческ|документ|договор|счет|смет|фото|спецификац|техкарт|раскро|монтаж|клиент|"
                u"производств|вниман|площад|периметр|объем|ветров|нагрузк|статик|теплотех|статич|сопротивлен|масс|"
                u"прочност|жесткост|прогиб|доставк|ремонт|регулиров|демонтаж|замер)"_s),
        Pattern(u"(^|[^а-я0-9])фп\\s*[-–—]?\\s*\\d+([^а-я0-9]|$)"_s),
        Pattern(u"(^|[^а-я])акт(а|у|ом|е|ы|ов|ам|ами|ах)?([^а-я]|$)"_s),
        Pattern(u"(^|[^а-я])вес(а|у|ом|е)?([^а-я]|$)"_s),
        Pattern(u"установ\\w*\\s+(нов\\w+\\s+)?окн"_s),
        Pattern(u"(сколько\\s+(будет\\s+)?сто\\w*.*замен|стоимост\\w*.*замен|"
                u"(^|[^а-я])замена(ы|е|у|ой|ами|ах)?([^а-я]|$))"_s),
    };
    return containsAny(normalizedText, patterns);
}

bool isNewProductRequest(const QString& text)
{
    static const Pattern anotherWindow(
        u"^\\s*(?:(?:давай\\s+)?(?:нов[а-я]*|друг[а-я]*)\\s+(?:окн[а-я]*|издел[а-я]*|конструкц[а-я]*)|с\\s+нуля)"
        u"(?:[^а-я]|$)|(^|[^а-я])(?:нарисуй|нарисовать|создай|создать|начни|начать|сделай|сделать)\\s+(?:мне\\s+)?"
        u"(?:нов(?:ое|ый|ая)|друг(?:ое|ой|ая))\\s+(?:окно|изделие|конструкция)(?:[^а-я]|$)"_s);
    // "и ещё одно глухое окно": as a change it would take the place of the window that is drawn already
    static const Pattern furtherWindow(
        u"(^|[^а-я])еще\\s+(?:одно|одну|1)\\s+(?:[а-я-]+(?:ое|ую)\\s+)*(?:окно|изделие|конструкцию)(?:[^а-я]|$)"_s);
    const QString words = normalizedRuleText(text);
    const bool asksAboutOrder = isAsking(words) && isNonProductTopic(words);
    return containsPattern(words, anotherWindow) || (containsPattern(words, furtherWindow) && !asksAboutOrder);
}

std::optional<QString> matchResumeCommand(const QString& text)
{
    static const Pattern pattern(
        u"^\\s*(?:давай\\s+)?(?:верн[её]мся|вернуться|продолжим|продолжить)(?:\\s+(?:к|с))?\\s+(?:этому\\s+)?"
        u"(?:окну|окном|черновик(?:у)?(?:\\s+окна)?|оконной\\s+конструкции)(?:\\s*[:—-]\\s*(.*?))?\\s*[.!?]?\\s*$"_s,
        Pattern::CaseInsensitiveOption);
    const auto match = pattern.match(plainRuleText(text));
    return match.hasMatch() ? std::optional(match.captured(1).trimmed()) : std::nullopt;
}

std::optional<ConstructorMullionDistribution> matchEqualizeCommand(const QString& text)
{
    static const Pattern pattern(
        u"^(?:(?:сделай|сделайте|выровняй|выровняйте|распредели|распределите)\\s+)?(?:(?:деление|импосты?)\\s+)?"
        u"(?:равн[а-я]*|поровну)\\s+по\\s+(стекл[а-я]*|оси)(?:\\s+(?:окна|изделия|черновика))?[.!]?$"_s);
    const auto match = pattern.match(normalizedRuleText(text).simplified());
    if (!match.hasMatch())
        return std::nullopt;
    return match.captured(1).startsWith(u"стекл"_s) ? ConstructorMullionDistribution::equalGlass
                                                    : ConstructorMullionDistribution::equalAxis;
}

bool isDraftQuestion(const QString& text)
{
    static const Pattern price(u"(^|[^а-я])(?:цен(?:а|у|ой|е|ы|ам|ами|ах|ник[а-я]*)?|стоимост[а-я]*|прайс[а-я]*|почем|"
                               u"сколько\\s+(?:он[аои]?\\s+)?стоит)([^а-я]|$)"_s);
    static const Pattern number(u"\\b\\d+(?:[.,]\\d+)?\\b"_s);
    const QString words = normalizedRuleText(text);
    const bool namesPrice = containsPattern(words, price);
    const bool isAboutComponentPrice = asksForComponentPrice(words, namesPrice);
    if (isNonProductTopic(words) || isNewProductRequest(words) || isNoPlainQuestion(words)
        || !namesSomethingOfDraft(words))
        return false;
    if (isAboutComponentPrice)
        return true;
    return !namesPrice && !containsPattern(words, number) && isAsking(words) && speaksOfThisDraft(words);
}

bool isDraftEditMessage(const QString& text, bool hasLiveDraft)
{
    const QString words = normalizedRuleText(text);
    if (asksAboutCatalog(words) || isNonProductTopic(words) || speaksOfAnotherProduct(words))
        return false;
    return hasLiveDraft || describesWindow(words);
}
