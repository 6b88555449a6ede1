/*
 * Makes three sample price lists as CSV text, for profiles, hardware and fillings, with the
 * untidiness an import has to cope with: prices typed in several ways or unreadable, repeated
 * goods, missing goods and heading lines. Articles and formulas come from the demo data, so rows
 * can be matched to it later, while seeded dice choose the flaws. The lists differ in encoding
 * too: UTF-8 with a byte order mark, Windows-1251 and plain UTF-8.
 */
#include "demo/catalogs/price_lists.h"

#include "demo/checks/checks.h"
#include "demo/dice.h"

using namespace Qt::StringLiterals;

namespace {

struct Goods {
    QString article, name;
    double price;
    bool isNeeded = false; // stands there once, with a readable price
};

QString typedPrice(Dice& dice, double price)
{
    const QString text = QString::number(price, 'f', 2).replace(u'.', u',');
    switch (dice.below(4)) {
    case 0:
        return QString::number(std::round(price));
    case 1: // with a no-break space
        // The last six characters are three digits, the comma and two decimals, so 1234,50 becomes
        // 1 234,50. Below 1000 there is nothing to part.
        return price < 1000 ? text : text.left(text.size() - 6) + QChar(0xa0) + text.right(6);
    case 2:
        return text + u" р."_s;
    default:
        return text;
    }
}

QString spoiledPrice(Dice& dice)
{
    return dice.oneOf(QStringList{u"по запросу"_s, QString(), u"0"_s});
}

// One price list, written as somebody types it who has other things to do.
class PriceListWriter {
public:
    // The title and the blank line have fewer than two filled cells, so the import takes the third
    // line as the header. Its stray spaces belong to the column names, which are compared exactly
    // when a column is chosen.
    PriceListWriter(const QString& supplier, const QString& unit)
        : unit_(unit), lines_{supplier + u";;;;"_s, u";;;;"_s,
                           u" Артикул ;Наименование;Ед. изм.;Цена, руб.; Цена со скидкой "_s}
    {
    }

    qsizetype count() const { return lines_.size(); }
    void addHeading(const QString& text) { lines_.append(text + u";;;;"_s); }
    void add(const Goods& goods)
    {
        // Needed goods skip this roll and the two below, so they get a readable discounted price,
        // their article and no second line.
        const bool isSpoiled = !goods.isNeeded && dice_.isLucky(5);
        const QString discounted = isSpoiled ? spoiledPrice(dice_) : typedPrice(dice_, goods.price * 0.93);
        const bool hasArticle = goods.isNeeded || !dice_.isLucky(1);
        lines_.append(u"%1;\"%2\";%3;%4;%5"_s.arg(
            hasArticle ? goods.article : QString(), goods.name, unit_, typedPrice(dice_, goods.price), discounted));
        if (!goods.isNeeded && dice_.isLucky(4))
            lines_.append(
                u"%1;%2;%3;%4;%4"_s.arg(goods.article, goods.name, unit_, typedPrice(dice_, goods.price * 1.04)));
    }
    // Whatever else the supplier sells.
    void fillUp(int count)
    {
        static const QStringList kinds{u"Подоконник"_s, u"Отлив"_s, u"Нащельник"_s, u"Москитная сетка"_s,
            u"Сэндвич-панель"_s, u"Соединитель балконный"_s, u"Саморез оконный"_s, u"Уплотнитель"_s};
        static const QStringList colors{u"белый"_s, u"коричневый"_s, u"антрацит"_s, u"золотой дуб"_s};
        // The count covers lines already written, headings included, and may be passed by up to
        // two, as one round can add three lines. Number 61 opens the second group with its
        // heading, Отлив, and gets the article 11-1061.
        for (int number = 1; this->count() < count; ++number) {
            if (number % 60 == 1)
                addHeading(kinds[number / 60 % kinds.size()]);
            add({u"%1-%2"_s.arg(number / 60 + 10).arg(1000 + number),
                u"%1 %2 мм, %3"_s.arg(kinds[number / 60 % kinds.size()])
                    .arg(dice_.between(4, 60) * 10)
                    .arg(dice_.oneOf(colors)),
                dice_.between(12, 4000) / 1.25});
        }
    }
    QString text() const { return lines_.join(u"\r\n"_s) + u"\r\n"_s; }

private:
    QString unit_;
    QStringList lines_;
    Dice dice_{49};
};

QString headingOf(const QString& role)
{
    static const QHash<QString, QString> headings{{u"frame"_s, u"Рамы"_s}, {u"sash"_s, u"Створки"_s},
        {u"stulp"_s, u"Штульпы"_s}, {u"mullion"_s, u"Импосты"_s}, {u"glazing_bead"_s, u"Штапики"_s},
        {u"reinforcement"_s, u"Армирование"_s}, {u"additional"_s, u"Доборные профили"_s}};
    return headings.value(role, u"Комплектующие"_s);
}

QString profilePriceList(const DemoCatalogs& catalogs)
{
    PriceListWriter list(u"Прайс-лист «Профильный склад», оптовые цены"_s, u"м"_s);
    QString role;
    int place = 0;
    for (const QJsonObject& element : catalogs.elements) {
        if (textOf(element, u"system_id") != "system-70"_L1)
            continue;
        // The exchange stores the new role and returns the old one, so a heading is written where
        // the role changes between neighbours.
        if (std::exchange(role, textOf(element, u"role")) != role)
            list.addHeading(headingOf(role));
        const bool isUsual = isTrue(element, u"is_default");
        // The place is counted before the test for usual elements, so it moves on for those as
        // well. Places 2, 9 and 16 are left out unless usual.
        if (++place % 7 != 2 || isUsual) // the others are not delivered
            list.add({textOf(element, u"article"), textOf(element, u"name"), numberOf(element, u"price_per_meter", 45),
                isUsual});
    }
    list.fillUp(1200);
    return list.text();
}

QString hardwarePriceList()
{
    PriceListWriter list(u"Прайс-лист «Фурнитура и крепёж»"_s, u"шт"_s);
    list.addHeading(u"Roto NX"_s);
    int place = 0;
    for (const QJsonObject& article : demoHardwareArticles(u"roto-nx-pvc-v1"_s))
        if (++place % 9 != 4)
            list.add({textOf(article, u"article"), textOf(article, u"name"), 60 + place * 17.35});
    list.fillUp(4000);
    return list.text();
}

QString fillingPriceList()
{
    Dice dice(50);
    QStringList lines{u"Стеклопакеты и панели: оптовые цены;;;"_s, u" Формула ;Толщина, мм;Поставщик;Цена за м²"_s};
    for (const QJsonObject& filling : demoFillings(2500)) {
        if (lines.size() % 400 == 0)
            lines.append(u"Продолжение прайса;;;"_s);
        // The price follows the number of lines so far: with two it is 900 + 2 * 25.5 = 951, and
        // after 70 lines it starts again from 900.
        const double price = 900 + int(lines.size()) % 70 * 25.5;
        const QString line = u"%1;%2;%3;"_s.arg(
            textOf(filling, u"formula"), textOf(filling, u"thickness_mm"), textOf(filling, u"supplier_name"));
        lines.append(line + (dice.isLucky(5) ? spoiledPrice(dice) : typedPrice(dice, price)));
        // If the line above got an unreadable price, this one becomes the match instead of a
        // duplicate.
        if (dice.isLucky(3))
            lines.append(line + typedPrice(dice, price * 1.04));
    }
    return lines.join(u"\r\n"_s);
}

QByteArray inWindows1251(const QString& text)
{
    // Reverses the decoding of the price list reader: А goes to 0xc0 and я to 0xff. Characters
    // below 0x100, such as «, keep their code, and the rest become question marks, except ё.
    QByteArray bytes;
    for (const QChar letter : text)
        if (letter >= u'А' && letter <= u'я')
            bytes += char(0xc0 + letter.unicode() - u'А');
        else
            bytes += letter.unicode() < 0x100 ? char(letter.unicode()) : letter == u'ё' ? char(0xb8) : '?';
    return bytes;
}

} // namespace

QList<DemoPriceList> demoPriceLists(const DemoCatalogs& catalogs)
{
    return {{u"Прайс профилей 70 мм.csv"_s, "\xef\xbb\xbf" + profilePriceList(catalogs).toUtf8()},
        {u"Прайс фурнитуры Roto NX.csv"_s, inWindows1251(hardwarePriceList())},
        {u"Прайс заполнений.csv"_s, fillingPriceList().toUtf8()}};
}
