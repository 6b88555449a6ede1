#include "demo/dice.h"
#include "demo/orders/order_operations.h"

#include <array>

using namespace Qt::StringLiterals;

// The long list of orders: who ordered, where the house stands, how far the work is. Positions come when somebody
// looks.

namespace {

constexpr int orderCount = 3000;
constexpr int highestNumber = 14280;
constexpr int ordersPerDay = 4;

const QStringList surnames{u"Иванов"_s, u"Смирнов"_s, u"Кузнецов"_s, u"Попов"_s, u"Васильев"_s, u"Соколов"_s,
    u"Новиков"_s, u"Фёдоров"_s, u"Морозов"_s, u"Волков"_s, u"Алексеев"_s, u"Лебедев"_s, u"Семёнов"_s, u"Егоров"_s,
    u"Павлов"_s, u"Козлов"_s, u"Степанов"_s, u"Николаев"_s, u"Орлов"_s, u"Андреев"_s, u"Макаров"_s, u"Никитин"_s,
    u"Захаров"_s, u"Зайцев"_s, u"Соловьёв"_s, u"Борисов"_s, u"Яковлев"_s, u"Григорьев"_s, u"Романов"_s, u"Воробьёв"_s,
    u"Сергеев"_s, u"Кузьмин"_s, u"Фролов"_s, u"Александров"_s, u"Дмитриев"_s, u"Королёв"_s, u"Гусев"_s, u"Киселёв"_s,
    u"Ильин"_s, u"Максимов"_s, u"Хабибуллин"_s, u"Сафин"_s, u"Галеев"_s, u"Мордвинов"_s, u"Преображенский"_s};
const QStringList men{u"Александр Сергеевич"_s, u"Дмитрий Иванович"_s, u"Алексей Петрович"_s, u"Сергей Николаевич"_s,
    u"Андрей Викторович"_s, u"Михаил Юрьевич"_s, u"Игорь Анатольевич"_s, u"Виктор Павлович"_s, u"Руслан Маратович"_s,
    u"Олег Геннадьевич"_s, u"Николай Фёдорович"_s, u"Артём Олегович"_s};
const QStringList women{u"Елена Владимировна"_s, u"Ольга Александровна"_s, u"Наталья Сергеевна"_s,
    u"Татьяна Ивановна"_s, u"Ирина Викторовна"_s, u"Светлана Юрьевна"_s, u"Марина Алексеевна"_s, u"Галина Петровна"_s,
    u"Алина Рустамовна"_s, u"Екатерина Андреевна"_s, u"Людмила Николаевна"_s, u"Анна Дмитриевна"_s};
const QStringList firms{u"ООО «Волга-Девелопмент»"_s, u"ООО «СтройИнвест»"_s, u"ТСЖ «Набережная, 14»"_s,
    u"Детский сад № 47 «Родничок»"_s, u"ИП Мельникова О. В."_s, u"ООО «Уютный квартал»"_s,
    u"Гостиница «Жигулёвские ворота»"_s, u"МБУ «Центральная городская библиотека имени Карамзина»"_s};
const QStringList towns{u"Самара"_s, u"Самара"_s, u"Самара"_s, u"Тольятти"_s, u"Тольятти"_s, u"Новокуйбышевск"_s,
    u"Сызрань"_s, u"Чапаевск"_s, u"Жигулёвск"_s, u"пос. Красная Глинка"_s};
const QStringList streets{u"ул. Ленинградская"_s, u"ул. Ново-Садовая"_s, u"Московское шоссе"_s, u"ул. Победы"_s,
    u"пр-т Кирова"_s, u"ул. Молодогвардейская"_s, u"ул. Гагарина"_s, u"Волжский проспект"_s, u"ул. Садовая"_s,
    u"б-р Королёва"_s, u"ул. Дзержинского"_s, u"ул. Советской Армии"_s, u"пер. Тургенева"_s, u"ул. Фрунзе"_s,
    u"ул. Мичурина"_s, u"ул. Физкультурная"_s};

QString numbered(const QString& pattern, int number)
{
    return pattern.arg(number, 12, 10, QChar(u'0'));
}

QString userId(int number)
{
    return numbered(u"a0000000-0000-0000-0000-%1"_s, number);
}

QString clientId(int number)
{
    return numbered(u"c1000000-0000-0000-0000-%1"_s, number);
}

DemoClient clientOf(int number)
{
    Dice dice{quint32(number)};
    const bool isWoman = dice.isLucky(55);
    QString name = dice.oneOf(surnames);
    if (isWoman)
        name = name.endsWith(u"ий"_s) ? name.chopped(2) + u"ая"_s : name + u'а';
    name += u' ' + dice.oneOf(isWoman ? women : men);
    if (dice.isLucky(7))
        name = dice.oneOf(firms);
    const QString phone = u"+7 9%1 %2-%3-%4"_s.arg(dice.between(2, 98), 2, 10, QChar(u'0'))
                              .arg(dice.between(100, 999))
                              .arg(dice.between(10, 99))
                              .arg(dice.between(10, 99));
    return {.id = clientId(number), .name = name, .phone = phone};
}

QString addressOf(Dice& dice)
{
    const QString town = dice.oneOf(towns);
    const QString address = u"%1, %2, д. %3"_s.arg(town, dice.oneOf(streets)).arg(dice.between(1, 180));
    return dice.isLucky(70) ? address + u", кв. %1"_s.arg(dice.between(1, 240)) : address;
}

// Most orders move on as they grow older; some offers are never accepted, and some orders are cancelled.
QString statusAfter(int days, Dice& dice)
{
    if (dice.isLucky(6))
        return u"cancelled"_s;
    if (days > 10 && dice.isLucky(9))
        return u"calculation"_s;
    const int progress = days + dice.between(-8, 8);
    constexpr std::pair<int, QStringView> stages[] = {{4, u"measurement"}, {14, u"calculation"}, {24, u"in_work"},
        {40, u"production"}, {50, u"ready"}, {51, u"on_installation"}};
    for (const auto& [end, status] : stages)
        if (progress < end)
            return status.toString();
    return u"completed"_s;
}

QString managerOf(Dice& dice)
{
    constexpr std::array shares{3, 3, 3, 3, 2, 2, 8, 8, 1, 0}; // 0: nobody yet
    const int manager = dice.oneOf(shares);
    return manager ? userId(manager) : QString();
}

QString sampleStatus(SampleOrder sample)
{
    switch (sample) {
    case SampleOrder::readyUndecided:
    case SampleOrder::readyForPickup:
    case SampleOrder::readyForInstallation:
        return u"ready"_s;
    case SampleOrder::cancelled:
        return u"cancelled"_s;
    case SampleOrder::archived:
        return u"completed"_s;
    case SampleOrder::empty:
        return u"measurement"_s;
    default:
        return u"calculation"_s;
    }
}

DemoOrder orderOf(int place, QDate today)
{
    const int number = highestNumber - place;
    Dice dice{quint32(number)};
    const int days = place / ordersPerDay;
    DemoOrder order{
        .id = numbered(u"d0000000-0000-0000-0000-%1"_s, number),
        .companyId = numbered(u"c0000000-0000-0000-0000-%1"_s, 1),
        .number = number,
        .revision = dice.between(2, 30),
        .status = statusAfter(days, dice),
        .managerId = managerOf(dice),
        .address = addressOf(dice),
        .createdAt = QDateTime(today.addDays(-1 - days), QTime(17 - place % ordersPerDay * 2, 0))
                         .addSecs(dice.below(3600))
                         .toUTC(),
    };
    if (order.status == "completed"_L1 && days > 300 && dice.isLucky(60))
        order.archivedAt = order.createdAt.addDays(120);
    if (place >= sampleOrderCount)
        return order;
    order.sample = SampleOrder(place);
    order.status = sampleStatus(*order.sample);
    order.managerId = userId(*order.sample == SampleOrder::ofColleague ? 2 : 3);
    order.archivedAt = *order.sample == SampleOrder::archived ? order.createdAt.addDays(2) : QDateTime();
    return order;
}

// Made once for all services of the program: tests start hundreds of them.
struct LongList {
    QList<DemoOrder> orders;
    QHash<QString, DemoClient> clients;

    LongList()
    {
        constexpr int clientCount = 1900; // some come back
        for (int number = 1; number <= clientCount; ++number) {
            const DemoClient client = clientOf(number);
            clients.insert(client.id, client);
        }
        const QDate today = QDate::currentDate();
        for (int place = 0; place < orderCount; ++place) {
            DemoOrder order = orderOf(place, today);
            order.clientId = clientId(1 + Dice{quint32(place) + 7000}.below(clientCount));
            orders.append(order);
        }
        const auto waiting = std::ranges::find_if(orders, [](const DemoOrder& order) {
            return order.status == "ready"_L1 && !order.sample && sampleScenarioOf(order).value_or(false);
        });
        clients[waiting->clientId].name = // as long as they come
            u"Муниципальное бюджетное учреждение культуры «Детская библиотека имени Карамзина»"_s;
    }
};

} // namespace

QString sampleOrderId(SampleOrder order)
{
    return numbered(u"d0000000-0000-0000-0000-%1"_s, highestNumber - int(order));
}

DemoOrders::DemoOrders()
{
    static const LongList list;
    orders = list.orders;
    clients = list.clients;
    prepareStatuses(*this);
}

DemoOrder* DemoOrders::find(const QString& id)
{
    const auto found = std::ranges::find(orders, id, &DemoOrder::id);
    return found == orders.end() ? nullptr : &open(*found);
}
