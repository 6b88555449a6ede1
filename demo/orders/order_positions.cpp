#include "demo/dice.h"
#include "demo/orders/glazing_bars.h"
#include "demo/orders/order_operations.h"
#include "demo/orders/order_prices.h"
#include "demo/orders/order_products.h"

using namespace Qt::StringLiterals;

// What an order gets when somebody first looks at it: its positions, its offers and the rest of its details.

namespace {

const QStringList rooms{u"Кухня"_s, u"Спальня"_s, u"Детская"_s, u"Гостиная"_s, u"Балкон"_s, u"Лоджия"_s, u"Кабинет"_s,
    u"Терраса, вид на сад"_s, u"Подъезд"_s};
const QStringList notes{u"Звонить после 18:00"_s, u"Домофон не работает, позвонить заранее"_s,
    u"Старые рамы вывезти, подоконники оставить. Клиент просит не пылить: в квартире маленький ребёнок."_s,
    u"Нужен пропуск на машину"_s};

QString itemId(const DemoOrder& order, qsizetype place)
{
    return u"e0000000-0000-0000-%1-%2"_s.arg(order.number % 10000, 4, 10, QChar(u'0'))
        .arg(place + 1, 12, 10, QChar(u'0'));
}

QJsonObject& addItem(DemoOrder& order, QJsonObject item, int number, int quantity, const QString& label = {})
{
    item.insert("id"_L1, itemId(order, order.items.size()));
    item.insert("quantity"_L1, quantity);
    setPosition(item, number, label);
    priceItem(item, order.terms);
    order.items.append(item);
    return order.items.last();
}

void addAssembly(DemoOrder& order, QJsonObject group, int number)
{
    QJsonArray modules;
    for (const QJsonValue& entry : group.value("modules"_L1).toArray()) {
        QJsonObject module = entry.toObject();
        const QJsonObject& item = addItem(order, module.take("item"_L1).toObject(), number, 1);
        module.insert("order_item_id"_L1, item.value("id"_L1));
        module.insert("position_number"_L1, number);
        modules.append(module);
    }
    group.insert("modules"_L1, modules);
    group.insert("id"_L1, u"f1000000-0000-0000-0000-%1"_s.arg(order.number * 100 + number, 12, 10, QChar(u'0')));
    setPosition(group, number, {});
    order.groups.append(group);
}

void addUsualPositions(DemoOrder& order, Dice& dice, int count)
{
    for (int number = 1; number <= count; ++number) {
        if (dice.isLucky(6))
            addAssembly(order, dice.oneOf(demoAssemblies()), number);
        else
            addItem(order, dice.oneOf(usualDemoProducts()).item, number, dice.isLucky(70) ? 1 : dice.between(2, 6),
                dice.isLucky(60) ? dice.oneOf(rooms) : QString());
    }
}

void addInstalledPositions(DemoOrder& order, Dice& dice)
{
    int left = sampleWindowsOf(order);
    for (int number = 1; left > 0; ++number) {
        const int quantity = dice.isLucky(70) ? 1 : std::min(left, 2);
        addItem(order, dice.oneOf(usualDemoProducts()).item, number, quantity, dice.oneOf(rooms));
        left -= quantity;
    }
}

// The street side of a house, with everything that stands in the way of glazing bars.
void addFacade(DemoOrder& order)
{
    const QStringList facade{u"two-parts"_s, u"two-parts"_s, u"transom"_s, u"three-parts"_s, u"fixed"_s, u"tilt-turn"_s,
        u"six-sashes"_s, u"trapezoid-sashes"_s, u"arch"_s, u"office-door"_s, u"mixed-fillings"_s, u"smallest"_s};
    int number = 0;
    for (const QString& sample : facade)
        for (const DemoProduct& product : demoProducts())
            if (product.sample == sample)
                addItem(order, product.item, ++number, 1);
    for (const QJsonObject& assembly : demoAssemblies())
        if (listOf(assembly, u"modules").size() == 3)
            addAssembly(order, assembly, ++number);
    const DemoCatalogs& catalogs = demoCatalogsAtFirst();
    for (int place = 0; place < 2; ++place) // by two bars
        storeGlazingBars(catalogs, order,
            {{u"item_ids"_s, QJsonArray{order.items[place].value("id"_L1)}},
                {u"decorative_bar_id"_s, catalogs.glazingBars[place]["id"_L1]}, {u"vertical_count"_s, 1},
                {u"horizontal_count"_s, 2}, {u"reference_mode"_s, u"bottom"_s}, {u"layout_mode"_s, u"continuous"_s}});
}

void addSamplePositions(DemoOrder& order, Dice& dice)
{
    int number = 0;
    switch (*order.sample) {
    case SampleOrder::everyConstruction:
        for (const DemoProduct& product : demoProducts())
            addItem(order, product.item, ++number, dice.between(1, 3), dice.oneOf(rooms));
        break;
    case SampleOrder::assemblies:
        addUsualPositions(order, dice, number = 2);
        for (const QJsonObject& assembly : demoAssemblies())
            addAssembly(order, assembly, ++number);
        break;
    case SampleOrder::hundredPositions:
        while (++number <= 100)
            addItem(order, usualDemoProducts()[number % usualDemoProducts().size()].item, number, 1, dice.oneOf(rooms));
        break;
    case SampleOrder::missingPrices:
        addUsualPositions(order, dice, 4);
        leaveWithoutPrice(order.items[0]);
        leaveWithoutPrice(order.items[1]);
        order.items[2].insert("unpriced_material"_L1, u"Москитная сетка"_s);
        priceItem(order.items[2], order.terms);
        break;
    case SampleOrder::badNumbering:
        for (const int given : {1, 2, 2, 5, 9})
            addItem(order, dice.oneOf(usualDemoProducts()).item, given, 1);
        break;
    case SampleOrder::empty:
        break;
    case SampleOrder::glazingBars:
        addFacade(order);
        break;
    default:
        addUsualPositions(order, dice, 5);
    }
}

void addOffer(DemoOrder& order, int version)
{
    DemoOffer offer{.id = u"f2000000-0000-0000-0000-%1"_s.arg(order.number * 100 + version, 12, 10, QChar(u'0')),
        .version = version,
        .issuedAt = order.createdAt.addSecs(version * 1200),
        .total = totalsOf(order).price(),
        .terms = order.terms};
    offer.validUntil = offer.issuedAt.addDays(14);
    for (const QJsonObject& item : std::as_const(order.items))
        offer.lines.insert(textOf(item, u"id"), item);
    offer.groups = order.groups;
    offer.facts = order.facts;
    order.offers.append(offer);
}

// Offers of a time when everything was cheaper. Since then the first position has changed in number, the last one came
// and another one went.
void addOutdatedOffers(DemoOrder& order, int count)
{
    for (QJsonObject& item : order.items)
        priceItem(item, order.terms, 0.95);
    priceAssemblies(order);
    QJsonObject& first = order.items.first();
    const int quantity = integerOf(first, u"quantity");
    changeQuantity(first, quantity + 1);
    for (int version = 1; version <= count; ++version)
        addOffer(order, version);
    changeQuantity(first, quantity);
    const QJsonObject last = positionsOf(order).last();
    if (last.contains("modules"_L1))
        return; // its modules would stay behind
    auto& lines = order.offers.last().lines;
    QJsonObject gone = lines.take(textOf(last, u"id"));
    gone.insert("id"_L1, itemId(order, 90));
    lines.insert(itemId(order, 90), gone);
}

void addOffers(DemoOrder& order, Dice& dice)
{
    const bool isEarly = order.status == "measurement"_L1 || order.status == "calculation"_L1;
    if (order.sample && isEarly) {
        if (*order.sample == SampleOrder::changedSinceOffer) {
            addOutdatedOffers(order, 2);
        } else if (*order.sample == SampleOrder::expiredOffer) {
            addOffer(order, 1);
            order.offers.last().validUntil = order.offers.last().issuedAt.addSecs(3600);
        } else if (*order.sample == SampleOrder::badNumbering) {
            addOffer(order, 1);
        }
        return;
    }
    if (order.items.isEmpty() || order.status == "measurement"_L1 || (isEarly && dice.isLucky(40)))
        return;
    if (isEarly && dice.isLucky(30) && order.items.size() > 1)
        addOutdatedOffers(order, 1);
    else
        addOffer(order, 1);
}

// Some pay a tax; one order dates from a year with another rate.
QJsonObject termsOf(const DemoOrder& order, Dice& dice)
{
    QJsonObject terms = usualPricingTerms();
    if (order.sample == SampleOrder::expiredOffer)
        terms.insert(
            "tax_terms"_L1, QJsonObject{{u"mode"_s, u"vat_20"_s}, {u"label"_s, u"НДС 20%"_s}, {u"rate_percent"_s, 20}});
    else if (dice.isLucky(15) && !order.sample)
        terms.insert("tax_terms"_L1, *taxTermsOf(dice.isLucky(50) ? u"vat_22"_s : u"usn_vat_5"_s));
    return terms;
}

void addFacts(DemoOrder& order, Dice& dice)
{
    order.facts = {{u"production_id"_s, u"f0000000-0000-0000-0000-000000000001"_s},
        {u"discount_percent"_s, dice.isLucky(20) ? u"5.00"_s : u"0.00"_s}};
    if (order.address.contains(u"кв."_s)) {
        order.facts.insert("floor"_L1, dice.between(1, 16));
        order.facts.insert("has_elevator"_L1, dice.isLucky(60));
    }
    if (dice.isLucky(25))
        order.facts.insert("notes"_L1, dice.oneOf(notes));
    if (const std::optional<bool> scenario = sampleScenarioOf(order))
        order.facts.insert("installation_required"_L1, *scenario);
}

// Those that it has gone through; a cancelled one got no further than its offer. When an order was installed, its
// installation tells.
QStringList stagesOf(const DemoOrder& order, const QJsonArray& all)
{
    const bool isCancelled = order.status == "cancelled"_L1;
    QStringList stages;
    for (const QJsonValue& stage : all) {
        const bool isLast = stage["status_code"_L1] == order.status;
        const bool isInstallation = stage["status_code"_L1] == "on_installation"_L1;
        if (isInstallation && sampleScenarioOf(order).value_or(false))
            break;
        if (isLast || (!isInstallation && !(isCancelled && stages.size() == 2)))
            stages.append(stage["label"_L1].toString());
        if (isLast)
            break;
    }
    return stages;
}

void addHistory(DemoOrder& order, const QStringList& stages)
{
    const auto add = [&](const QDateTime& time, const OrderEvent& event) {
        QJsonObject entry = historyEntry(time, event);
        entry.insert("actor_id"_L1, order.managerId);
        order.history.prepend(entry);
    };
    const auto move = [&](qsizetype place, const QDateTime& time) {
        add(time,
            {.action = u"status_changed"_s, .changes = {changeOf(u"Статус"_s, stages[place - 1], stages[place])}});
    };
    add(order.createdAt, {.action = u"created"_s});
    if (stages.size() > 1)
        move(1, order.createdAt.addSecs(1200)); // with the first offer
    for (const DemoOffer& offer : std::as_const(order.offers))
        add(offer.issuedAt, {.action = u"commercial_offer_issued"_s, .title = u"Выдано КП v%1"_s.arg(offer.version)});
    for (const QJsonObject& item : std::as_const(order.items)) {
        const QJsonObject offered =
            order.offers.isEmpty() ? item : order.offers.last().lines.value(textOf(item, u"id"), item);
        if (const QJsonArray changes = changesOfPosition(offered, item); !changes.isEmpty())
            add(order.offers.last().issuedAt.addSecs(600),
                {.action = u"updated"_s, .title = u"Позиция изменена"_s, .position = item, .changes = changes});
    }
    const QDateTime calculated = order.createdAt.addSecs(3600);
    const qint64 days = std::min<qint64>(7, calculated.daysTo(QDateTime::currentDateTimeUtc()) / stages.size());
    for (qsizetype place = 2; place < stages.size(); ++place) // a week for each, or less in a young order
        move(place, calculated.addSecs((place - 1) * (days > 0 ? days * 24 : 1) * 3600));
    if (order.status == "completed"_L1 && sampleScenarioOf(order) == false)
        order.facts.insert("released_at"_L1, order.history.first().value("occurred_at"_L1));
    if (order.archivedAt.isValid())
        add(order.archivedAt, {.action = u"archived"_s});
}

} // namespace

int sampleWindowsOf(const DemoOrder& order)
{
    return 1 + order.number % mostSampleWindows;
}

std::optional<bool> sampleScenarioOf(const DemoOrder& order)
{
    if (order.status == "on_installation"_L1)
        return true;
    if (order.status != "ready"_L1 && order.status != "completed"_L1)
        return std::nullopt;
    if (order.sample)
        return *order.sample == SampleOrder::readyUndecided
            ? std::nullopt
            : std::optional(*order.sample == SampleOrder::readyForInstallation);
    Dice dice{quint32(order.number) + 900000};
    return order.status == "ready"_L1 && dice.isLucky(25) ? std::nullopt : std::optional(dice.isLucky(75));
}

DemoOrder& DemoOrders::open(DemoOrder& order)
{
    if (std::exchange(order.isOpened, true))
        return order;
    Dice dice{quint32(order.number) + 500000};
    addFacts(order, dice);
    order.terms = termsOf(order, dice);
    if (order.sample)
        addSamplePositions(order, dice);
    else if (sampleScenarioOf(order).value_or(false))
        addInstalledPositions(order, dice);
    else if (order.status != "measurement"_L1 || dice.isLucky(50))
        addUsualPositions(order, dice, dice.isLucky(80) ? dice.between(1, 6) : dice.between(7, 18));
    priceAssemblies(order);
    addOffers(order, dice);
    addHistory(order, stagesOf(order, systemStatuses));
    return order;
}
