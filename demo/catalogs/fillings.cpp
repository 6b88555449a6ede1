/*
 * Makes the sample fillings and reads features back from a formula. Glass units are computed from
 * a running number that selects one entry from each table of panes, coatings, thicknesses, gases,
 * spacers and suppliers; panels and single glasses come from nested loops. demoFillings joins them
 * into one list. demoGlassFeatures goes the other way and uses the same coating and spacer tables,
 * so a mark added to a table is both written into formulas and recognised in them.
 */
#include "demo/catalogs/catalogs.h"

#include <QRegularExpression>

#include <numeric>

using namespace Qt::StringLiterals;

namespace {

struct Coating {
    QString mark; // on the innermost glass
    QStringList tags;
};

struct Spacer {
    QString mark; // on the gaps
    QString tag;
};

const QStringList suppliers{u"Стеклодом"_s, u"Гласс-Сервис"_s, u"Светлый проём"_s, u"Первый стекольный"_s};
// The first one is what the samples are filled with.
const QList<QList<int>> glassPanes{
    {4, 4, 4}, {4, 4}, {6, 4, 4}, {6, 4}, {6, 4, 6}, {5, 4, 4}, {5, 4}, {4, 4, 6}, {4, 6}};
const QList<Coating> coatings{{u"И"_s, {u"Энергосберегающий"_s}}, {u"М1"_s, {u"Обычный"_s}},
    {u"МФ"_s, {u"Мультифункциональный"_s, u"Энергосберегающий"_s}}, {u"Зак"_s, {u"Закалённое"_s}},
    {u"Тон"_s, {u"Тонированный"_s, u"Солнцезащитный"_s}}, {u"Трп"_s, {u"Триплекс"_s}}};
// The empty entry stands for a gap without a gas mark, and gives no tag.
const QStringList gases{QString(), u"Ar"_s};
const QList<Spacer> spacers{{}, {u"ТР"_s, u"Тёплая рамка"_s}, {u"ЧР"_s, u"Чёрная рамка"_s}};

// Gives the fields that all kinds of filling share. Colour mode and tags start as "none" and
// empty; the callers replace them by inserting the same key again.
QJsonObject filling(const QString& id, const QString& typeId, const QString& typeName, const QString& typeCode,
    const QString& formula, int thicknessMm)
{
    return {{u"id"_s, id}, {u"filling_type_id"_s, typeId}, {u"filling_type_name"_s, typeName},
        {u"filling_type_system_code"_s, typeCode}, {u"formula"_s, formula}, {u"thickness_mm"_s, thicknessMm},
        {u"filling_color_mode"_s, u"none"_s}, {u"feature_tags"_s, QJsonArray()}, {u"is_active"_s, true},
        {u"production_id"_s, demoMainProduction}};
}

// Any number from 0 up is allowed, since it wraps around the list: 5 gives place 1 and so
// "supplier-2".
void setSupplier(QJsonObject& filling, int number)
{
    const int place = number % int(suppliers.size());
    filling.insert("supplier_id"_L1, u"supplier-%1"_s.arg(place + 1));
    filling.insert("supplier_name"_L1, suppliers[place]);
}

// "4М1-10-4М1-10-4И": the gaps share what the panes leave of the thickness, the outer one gets the odd rest.
QString formulaOf(const QList<int>& panes, int thicknessMm, const QString& coating, const QString& filledWith)
{
    const int free = thicknessMm - std::accumulate(panes.begin(), panes.end(), 0);
    const int gaps = int(panes.size()) - 1;
    // Rounded down to an even number, so the outer gap takes the remainder. Panes 6, 4, 4 in 32 mm
    // leave 18 for two gaps: the inner one gets 18 / 2 = 9, cut to 8, and the outer one 10.
    const int inner = free / gaps / 2 * 2;
    QString formula = QString::number(panes.first()) + u"М1"_s;
    for (int i = 1; i <= gaps; ++i) {
        const int gap = i == 1 ? free - inner * (gaps - 1) : inner;
        // The coating goes on the last pane, the others get "М1". The filling text follows the
        // width of a gap directly, as in "10ArТР".
        formula += u"-%1%2-%3%4"_s.arg(gap).arg(filledWith).arg(panes[i]).arg(i == gaps ? coating : u"М1"_s);
    }
    return formula;
}

// Reads the number like one with mixed digits: the remainder picks an entry, the quotient goes on
// to the next table. 2503 gives panes 4, 4, then МФ, 28 mm, Ar, ЧР and supplier-2, so the formula
// is "4М1-20ArЧР-4МФ". The order of the picks decides which number means which unit.
QJsonObject glassUnit(int number)
{
    const auto next = [&number](const auto& list) {
        const auto& chosen = list[number % int(list.size())];
        number /= int(list.size());
        return chosen;
    };
    const QList<int> panes = next(glassPanes);
    // Both lists have four entries, which the factor 4 in glassUnits relies on. The first entries
    // give number 0 its 32 mm.
    const QList<int> thicknesses = panes.size() == 2 ? QList{24, 20, 28, 32} : QList{32, 36, 40, 44};
    const Coating coating = next(coatings);
    const int thicknessMm = next(thicknesses);
    const QString gas = next(gases);
    const Spacer spacer = next(spacers);
    QStringList tags = coating.tags;
    if (!gas.isEmpty())
        tags.append(u"Аргон"_s);
    if (!spacer.tag.isEmpty())
        tags.append(spacer.tag);
    const QString formula = formulaOf(panes, thicknessMm, coating.mark, gas + spacer.mark);
    QJsonObject unit = filling({}, u"glass-unit"_s, u"Стеклопакет"_s, u"glass_unit"_s, formula, thicknessMm);
    unit.insert("feature_tags"_L1, QJsonArray::fromStringList(tags));
    // What is left of the number after the other picks chooses the supplier.
    setSupplier(unit, number);
    return unit;
}

// Each one differs from all others; the step spreads even a few of them over everything that can be made.
QList<QJsonObject> glassUnits(int count)
{
    // 9 * 6 * 4 * 2 * 3 * 4 = 5184 combinations. The step shares no divisor with that, so numbers
    // repeat only after 5184 units. If a table grows, the step must still have no common divisor
    // with the new product.
    const auto kinds = glassPanes.size() * coatings.size() * 4 * gases.size() * spacers.size() * suppliers.size();
    constexpr int step = 2503;
    QList<QJsonObject> units;
    for (int i = 0; i < count; ++i) {
        QJsonObject unit = glassUnit(int(i * step % kinds));
        // Number 0 takes the first entry of each table and so becomes the 32 mm unit with the
        // fixed id "glass-32".
        unit.insert("id"_L1, i == 0 ? u"glass-32"_s : u"glass-unit-%1"_s.arg(i));
        // Usage falls from 400 over 200 and 133 to 10 for the fortieth unit, and is 0 from there
        // on.
        unit.insert("order_usage_count"_L1, i < 40 ? 400 / (i + 1) : 0);
        units.append(unit);
    }
    return units;
}

QList<QJsonObject> panels()
{
    QList<QJsonObject> panels;
    // 24 comes first because the first panel made gets the fixed id "panel-24"; later ids add the
    // position in the list, as in "panel-24-1".
    for (const int thicknessMm : {24, 32, 36, 40, 20})
        for (const auto& [mode, color] : {std::pair{u"white"_s, QString()}, {u"one_sided"_s, u"Золотой дуб"_s},
                 {u"two_sided"_s, u"Золотой дуб"_s}, {u"two_sided"_s, u"Антрацит"_s}}) {
            const QString id = panels.isEmpty() ? u"panel-24"_s : u"panel-%1-%2"_s.arg(thicknessMm).arg(panels.size());
            const QString name = panels.isEmpty() ? QString() : u"Сэндвич-панель"_s; // the one of the samples has none
            QJsonObject panel = filling(id, u"panel"_s, u"Сэндвич-панель"_s, u"sandwich_panel"_s, name, thicknessMm);
            panel.insert("filling_color_mode"_L1, mode);
            if (!color.isEmpty()) {
                panel.insert(
                    "filling_color_id"_L1, color == u"Антрацит" ? u"color-anthracite"_s : u"color-golden-oak"_s);
                panel.insert("filling_color_name"_L1, color);
            }
            setSupplier(panel, int(panels.size()));
            panels.append(panel);
        }
    return panels;
}

QList<QJsonObject> singleGlasses()
{
    QList<QJsonObject> glasses;
    for (const int thicknessMm : {4, 5, 6})
        for (const auto& [mark, tag] : {std::pair{u"М1"_s, u"Обычный"_s}, {u"Мат"_s, u"Архитектурное"_s},
                 {u"Зак"_s, u"Закалённое"_s}, {u"Тон"_s, u"Тонированный"_s}}) {
            // The position in the list makes the id unique: the first is "single-4-0", the last
            // "single-6-11".
            QJsonObject glass = filling(u"single-%1-%2"_s.arg(thicknessMm).arg(glasses.size()), u"single-glass"_s,
                u"Одиночное стекло"_s, u"single_glass"_s, QString::number(thicknessMm) + mark, thicknessMm);
            glass.insert("feature_tags"_L1, QJsonArray{tag});
            setSupplier(glass, int(glasses.size()));
            glasses.append(glass);
        }
    return glasses;
}

} // namespace

QList<QJsonObject> demoFillings(int count)
{
    // A type that the company has defined itself.
    const QJsonObject grille = filling(
        u"grille-24"_s, u"grille"_s, u"Вентиляционная решётка"_s, u"custom_grille"_s, u"Решётка алюминиевая 24"_s, 24);
    const QList<QJsonObject> others = panels() + singleGlasses() + QList{grille};
    // The other fillings number 20 + 12 + 1 = 33 and are always included. A count of 33 or less
    // therefore gives these 33 and no glass units.
    return glassUnits(count - int(others.size())) + others;
}

QJsonObject demoGlassFeatures(const QString& formula)
{
    // Splits a part into its leading number and the mark behind it, so "10ArТР" gives 10 and
    // "ArТР". The mark may be absent.
    static const QRegularExpression partPattern(u"^\\s*(\\d+)\\s*(\\D.*)?$"_s);
    const QStringList parts = formula.split(u'-');
    int thicknessMm = 0;
    QStringList marks, tags;
    for (const QString& part : parts) {
        const QRegularExpressionMatch match = partPattern.match(part);
        // Panes and gaps alternate and a pane stands at both ends, so a complete formula has an
        // odd number of parts. An even number, or a part without a leading number, gives no tags
        // and a null thickness; an empty formula ends here too.
        if (!match.hasMatch() || parts.size() % 2 == 0)
            return {{u"feature_tags"_s, QJsonArray()}, {u"thickness_mm"_s, QJsonValue()}};
        thicknessMm += match.captured(1).toInt();
        marks.append(match.captured(2).trimmed());
    }
    // A bare last pane counts as ordinary glass: "4-16-4" gives the tag of М1 and 24 mm.
    const QString innermost = marks.last().isEmpty() ? u"М1"_s : marks.last();
    for (const Coating& coating : coatings)
        if (coating.mark.compare(innermost, Qt::CaseInsensitive) == 0)
            tags += coating.tags;
    // The first gap speaks for the others. A single pane has no gap, and value() then gives an
    // empty string.
    const QString gap = marks.value(1);
    if (gap.startsWith(u"Ar", Qt::CaseInsensitive))
        tags.append(u"Аргон"_s);
    for (const Spacer& spacer : spacers)
        if (!spacer.mark.isEmpty() && gap.endsWith(spacer.mark, Qt::CaseInsensitive))
            tags.append(spacer.tag);
    return {{u"feature_tags"_s, QJsonArray::fromStringList(tags)}, {u"thickness_mm"_s, thicknessMm}};
}
