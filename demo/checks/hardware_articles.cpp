#include "demo/checks/checks.h"

using namespace Qt::StringLiterals;

// The articles of a hardware system: what is ordered for sashes of all kinds and sizes.

namespace {

struct Order {
    DemoSash sash;
    HardwareSelection selection;
};

DemoSash sashOf(const QString& opening, int edgeMm, double weightKg = 30)
{
    return {.opening = opening, .klgMm = edgeMm, .klyMm = edgeMm, .weightKg = weightKg};
}

QList<Order> ordersOfAllKinds(const QString& systemCode)
{
    const HardwareSelection usual{.systemCode = systemCode};
    HardwareSelection fixedHeight = usual, secure = usual, hidden = usual, special = usual, bolts = usual;
    fixedHeight.handleMode = HardwareHandleMode::kys;
    secure.antiBurglary = true;
    hidden.hiddenHinges = true;
    special.microvent = special.mishandlingDevice = special.adjustableTiltHinge = true;
    bolts.shtulpPassiveStrategy = HardwareShtulpPassiveStrategy::twoEspagnolette;

    QList<Order> orders;
    for (const int edgeMm : {450, 1000, 1700, 2350}) { // their neighbours come along
        for (const QString& opening : {u"tilt"_s, u"turn_tilt"_s})
            orders.append({sashOf(opening, edgeMm), usual});
        orders.append({sashOf(u"turn"_s, edgeMm), fixedHeight});
        orders.append({sashOf(u"turn"_s, edgeMm), secure});
    }
    for (const QString& opening : {u"tilt"_s, u"turn_tilt"_s})
        for (const HardwareSelection& selection : {usual, hidden, special})
            orders.append({sashOf(opening, 1000, 100), selection});
    for (const HardwareSelection& selection : {usual, bolts})
        for (const int edgeMm : {1400, 2300}) {
            orders.append({sashOf(u"turn"_s, edgeMm), selection});
            orders.last().sash.isPassive = true;
        }
    return orders;
}

QList<QJsonObject> articlesOf(const QString& systemCode)
{
    QMap<QString, QJsonObject> articles;
    for (const Order& order : ordersOfAllKinds(systemCode))
        for (const QJsonObject& part : objectsOf(listOf(hardwareKit(order.sash, order.selection), u"bindings")))
            for (const QJsonObject& variant : objectsOf(listOf(part, u"candidates"))) {
                const QString article = textOf(variant, u"article_code"), length = article.section(u'-', 2);
                const QString name = demoHardwareTypeName(textOf(part, u"component_type_code"));
                articles.insert(
                    article, {{u"article"_s, article}, {u"name"_s, length.isEmpty() ? name : name + u' ' + length}});
            }
    return articles.values();
}

// The first of those that are left stands in for one that is missing.
QJsonObject withDelivered(QJsonObject part, const QSet<QString>& delivered)
{
    QJsonArray left;
    QString usual;
    for (QJsonObject variant : objectsOf(listOf(part, u"candidates"))) {
        const QString article = textOf(variant, u"article_code");
        if (!delivered.contains(article))
            continue;
        if (usual.isEmpty() || isTrue(variant, u"default_selected"))
            usual = article;
        left.append(variant);
    }
    for (QJsonValueRef variant : left) {
        QJsonObject one = variant.toObject();
        one.insert("default_selected"_L1, textOf(one, u"article_code") == usual);
        variant = one;
    }
    part.insert("candidates"_L1, left);
    part.insert("resolved_default_article_code"_L1, textOrNull(usual));
    return part;
}

} // namespace

QString demoHardwareTypeName(const QString& type)
{
    static const QHash<QString, QString> names{{u"drive"_s, u"Привод"_s}, {u"scissors"_s, u"Ножницы"_s},
        {u"corner_transfer"_s, u"Угловая передача"_s}, {u"middle_lock"_s, u"Средний запор"_s},
        {u"stulp_drive"_s, u"Штульповой привод"_s}, {u"stulp_espagnolette"_s, u"Штульповый шпингалет"_s},
        {u"hinge"_s, u"Петля"_s}, {u"strike_plate"_s, u"Ответная планка"_s}, {u"hinge_cover"_s, u"Накладки петель"_s},
        {u"mishandling_device"_s, u"Блокиратор"_s}};
    return names.value(type, type);
}

const QList<QJsonObject>& demoHardwareArticles(const QString& systemCode)
{
    static QHash<QString, QList<QJsonObject>> known;
    QList<QJsonObject>& articles = known[systemCode];
    if (articles.isEmpty())
        articles = articlesOf(systemCode);
    return articles;
}

void leaveDeliveredArticles(QJsonObject& hardwarePreview, const QSet<QString>& delivered)
{
    QJsonArray sashes, blockers = listOf(hardwarePreview, u"blockers");
    for (QJsonObject sash : objectsOf(listOf(hardwarePreview, u"sashes"))) {
        QJsonArray parts;
        for (const QJsonObject& part : objectsOf(listOf(sash, u"bindings"))) {
            parts.append(withDelivered(part, delivered));
            if (listOf(parts.last().toObject(), u"candidates").isEmpty())
                blockers.append(QJsonObject{{u"severity"_s, u"warning"_s},
                    {u"code"_s, u"hardware_article_not_delivered"_s},
                    {u"message"_s,
                        u"Створка %1: артикула %2 нет в рабочем ассортименте"_s.arg(integerOf(sash, u"sash_index") + 1)
                            .arg(textOf(part, u"resolved_default_article_code"))}});
        }
        sash.insert("bindings"_L1, parts);
        sashes.append(sash);
    }
    hardwarePreview.insert("sashes"_L1, sashes);
    if (!blockers.isEmpty())
        hardwarePreview.insert("status"_L1, u"blocked"_s);
    hardwarePreview.insert("blockers"_L1, blockers);
}
