#include "demo/assistant/intent_writer.h"

using namespace Qt::StringLiterals;

namespace {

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

void setSize(IntentWriter& intent, const QString& field, int size)
{
    const QString name = field == "width_mm"_L1 ? u"Ширина"_s : u"Высота"_s;
    if (size >= 1 && size <= 20000)
        intent.set(field, size, u"%1 %2 мм"_s.arg(name).arg(size), QString::number(size));
}

// "шире на 100", "на 10 см ниже", "уменьши высоту на 50". Gives the text without them.
QString readSizeChanges(IntentWriter& intent, QString text)
{
    static const auto behind = wordPattern(u"\\bна\\s+(\\d+\\s*(?:мм|см)?)\\s*(шире|уже|выше|ниже)"_s);
    static const auto change = wordPattern(u"(шире|уже|выше|ниже|(?:увелич|уменьш)\\w*\\s+(?:ширин|высот)\\w*)"
                                           u"\\s+на\\s+(\\d+)(\\s*см)?"_s);
    text.replace(behind, u"\\2 на \\1"_s);
    for (auto changes = change.globalMatch(text); changes.hasNext();) {
        const auto match = changes.next();
        const QString how = match.captured(1);
        const QString field = says(how, u"шир|уже"_s) ? u"width_mm"_s : u"height_mm"_s;
        const int step = match.captured(2).toInt() * (match.captured(3).isEmpty() ? 1 : 10);
        if (const int size = integerOf(intent.intent(), field); size > 0)
            setSize(intent, field, says(how, u"уже|ниже|уменьш"_s) ? size - step : size + step);
    }
    return text.remove(change);
}

// "1300 на 1400", "90 см х 120 см", "1300 1400", "ширина 1500"; a number alone answers the question for the size that
// is missing.
void readSizes(IntentWriter& intent, const QString& words)
{
    // Neither the glass of "пакет 24 на 32" nor the telephone 8 927 123-45-67.
    static const auto both =
        wordPattern(u"(?|(?<!пакет | с |\\d)(\\d{2,5})\\s*(?:[мс]м)?\\s*(?:на|[xх×*])\\s*(\\d{2,5})|"
                    u"(?<!\\d|\\d )(\\d{3,5})\\s*(?:мм)?[\\s,и]+(\\d{3,5}))"_s);
    static const auto one = wordPattern(u"(ширин|высот)\\w*(?: с \\d+ на)?\\D{0,12}?(\\d{3,5})"_s);
    static const auto alone = wordPattern(u"^\\D{0,4}(\\d{3,5})\\s*(?:мм|см)?\\W*$"_s);
    const QString text = readSizeChanges(intent, words);
    // Nobody makes a window of 130 mm: who measures in centimetres says "130 на 140".
    const auto millimetres = [isExact = says(text, u"\\d\\s*мм"_s)](const QString& digits) {
        return digits.toInt() < 300 && !isExact ? digits.toInt() * 10 : digits.toInt();
    };
    if (const auto match = both.match(text); match.hasMatch()) {
        setSize(intent, u"width_mm"_s, millimetres(match.captured(1)));
        setSize(intent, u"height_mm"_s, millimetres(match.captured(2)));
    }
    for (auto matches = one.globalMatch(text); matches.hasNext();) {
        const auto match = matches.next();
        const QString field = match.captured(1) == u"ширин"_s ? u"width_mm"_s : u"height_mm"_s;
        setSize(intent, field, millimetres(match.captured(2)));
    }
    for (const QString& missing : {u"width_mm"_s, u"height_mm"_s})
        if (const auto match = alone.match(text); match.hasMatch() && intent.intent().value(missing).isNull()) {
            setSize(intent, missing, millimetres(match.captured(1)));
            break;
        }
}

// The series of a system is what people say: "онега 72", "профиль 70".
void readProfile(IntentWriter& intent, const QList<QJsonObject>& systems, const QString& text)
{
    QStringList names;
    for (const QJsonObject& system : systems) {
        const QString brand = textOf(system, u"brand"), series = textOf(system, u"series");
        const QString number = series.section(u' ', 0, 0).toLower();
        names << brand + u' ' + series;
        if (!says(text, u"\\b(профил|%1)\\w*\\s+%2\\b|\\b%2\\w*\\s+профил"_s.arg(brand.toLower(), number)))
            continue;
        intent.set(u"profile_query"_s, names.last(), u"Профиль: "_s + names.last(), text);
        return;
    }
    if (says(text, u"профил"_s))
        intent.miss(u"Такого профиля нет в работе. Есть: %1."_s.arg(names.join(u", "_s)));
}

void readHardware(IntentWriter& intent, const QList<QJsonObject>& entries, const QString& text)
{
    if (says(text, u"без\\s+фурнитур"_s)) // no maker has this name
        intent.set(u"hardware_query"_s, u"без фурнитуры"_s, u"Фурнитура: не нужна"_s, u"без фурнитуры"_s);
    for (const QJsonObject& entry : entries) {
        const QString brand = textOf(objectOf(entry, u"hardware_system"), u"brand");
        if (says(text, u"\\b"_s + brand.toLower() + u"\\b"_s))
            intent.set(u"hardware_query"_s, brand, u"Фурнитура: "_s + brand, brand);
    }
}

// With a formula it is one filling, without one the member has to choose: among those of the kind that he named.
void readGlass(IntentWriter& intent, const QList<QJsonObject>& fillings, const QString& text)
{
    // a phone number looks much the same
    static const auto formula = wordPattern(u"(?<![\\d-])\\d{1,2}(?!\\d)\\w*(?:-\\d{1,2}(?!\\d)\\w*){2,}"_s);
    if (const auto match = formula.match(text); match.hasMatch()) {
        QString name = match.captured();
        for (const QJsonObject& filling : fillings)
            if (const QString known = textOf(filling, u"formula"); known.compare(name, Qt::CaseInsensitive) == 0)
                name = known;
        intent.set(u"glass_query"_s, name, u"Стеклопакет: "_s + name, match.captured());
        return;
    }
    static const std::pair<QString, QString> kinds[] = {{u"закал"_s, u"Закалённое"_s}, {u"тонир"_s, u"Тонированный"_s},
        {u"триплекс"_s, u"Триплекс"_s}, {u"энергосбер"_s, u"Энергосберегающий"_s},
        {u"мультифункц"_s, u"Мультифункциональный"_s}};
    for (const auto& [pattern, tag] : kinds)
        if (says(text, pattern)) {
            intent.set(u"glass_query"_s, tag, u"Стеклопакет: %1, нужен выбор"_s.arg(tag.toLower()), text);
            return;
        }
    if (says(text, u"стеклопакет|\\w+камерн"_s))
        intent.set(u"glass_query"_s, u"стеклопакет"_s, u"Стеклопакет: нужен выбор"_s, u"стеклопакет"_s);
}

void readFinish(IntentWriter& intent, const QString& text)
{
    static const std::pair<QString, QString> finishes[] = {{u"антрацит"_s, u"Антрацит"_s},
        {u"золот\\w*\\s+дуб"_s, u"Золотой дуб"_s}, {u"махагон"_s, u"Махагон"_s}, {u"\\bбел[аоуы]"_s, u"Белый"_s}};
    for (const auto& [pattern, name] : finishes)
        if (says(text, pattern)) {
            intent.set(u"finish_query"_s, name, u"Цвет: "_s + name, text);
            return;
        }
    if (says(text, u"\\bцвет|ламинац"_s))
        intent.miss(u"Такого цвета нет. Есть: белый, антрацит, золотой дуб, махагон."_s);
}

// What a draft has no place for is said, or the member would believe it is there.
void tellWhatIsLeftOut(IntentWriter& intent, const QString& text)
{
    static const std::pair<QString, QString> wishes[] = {
        {u"(?s)(\\d{2,5}\\s*([мс]м)?\\s*(на|[xх×*])\\s*\\d{2,5}.*){2}|"
         "\\b([2-9]|дв[ае]|три|четыре|пять)\\s+([а-я-]+[иы]х\\s+)?окн"_s,
            u"Я рисую по одному окну: количество поставьте в заказе, а другое опишите следом, начав с «новое окно»."_s},
        {u"(?<!без )(?<!без москитной )сетк"_s,
            u"Москитную сетку поставьте в конструкторе: словами я её не добавлю."_s},
        {u"снаружи|изнутри|внутри\\b|одной\\s+сторон|наружн|внутренн"_s,
            u"Цвет одинаковый с обеих сторон: разные стороны выбирают в конструкторе."_s},
        {u"подоконник|отлив|откос|нащельник"_s, u"Подоконник, отлив и откосы добавьте в заказ отдельно."_s},
        {u"шпрос|раскладк"_s, u"Шпросы раскладывают в заказе."_s}};
    for (const auto& [pattern, answer] : wishes)
        if (says(text, pattern))
            intent.miss(answer);
}

} // namespace

DemoReading readWindowWords(const DemoCatalogs& catalogs, const QJsonObject& question)
{
    const QJsonObject known = objectOf(question, u"current_intent");
    const QString production = textOf(question, u"production_id");
    QList<QJsonObject> systems = catalogs.profileSystems, hardware = hardwareOf(catalogs, production);
    systems.removeIf([&](const QJsonObject& one) {
        return textOf(one, u"system_type") != "window"_L1 || !listOf(one, u"production_ids").contains(production);
    });
    hardware.removeIf([](const QJsonObject& one) { return !isTrue(one, u"is_enabled"); });
    DemoReading reading{.intent = known.isEmpty() ? emptyIntent() : known};
    IntentWriter writer(reading, textOf(question, u"request_id"));
    const QString words = textOf(question, u"text").toLower().replace(u'ё', u'е');
    readSizes(writer, words);
    readSectionWords(writer, words);
    readProfile(writer, systems, words);
    readHardware(writer, hardware, words);
    readGlass(writer, catalogs.fillings, words);
    readFinish(writer, words);
    tellWhatIsLeftOut(writer, words);
    return reading;
}
