/*
 * Builds the sample catalog of door parts and serves it for listing, adding, changing and
 * deleting. A compact table of part rows is expanded by demoDoorParts, one part for each variant,
 * with ids, articles and suppliers derived from a running number. The handlers work directly on
 * the doorParts list in DemoCatalogs, so a change shows in the next listing. Adding and changing
 * share one function, which tells them apart by whether the path carried an id.
 */
#include "demo/catalogs/catalogs.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

namespace {

// One line of the sample table, standing for several parts that share group, kind and base name
// and differ by variant.
struct PartRow {
    QString group;
    QString kind;
    QString name;
    QStringList variants; // one part each
    // How many a door needs, written to each part as "quantity_per_door". Rows that leave it out
    // get 1; the surface hinge asks for 3 and the hidden one for 2.
    double perDoor = 1;
};

// The order of rows and variants matters, because demoDoorParts numbers the parts by position.
// Inserting a variant in the middle shifts the id, article, supplier and sort order of the parts
// after it, so add at the end where those must stay the same.
const QList<PartRow>& partRows()
{
    static const QList<PartRow> rows{
        {u"handle"_s, u"lever_handle_set"_s, u"Нажимной гарнитур"_s,
            {u"белый"_s, u"коричневый"_s, u"серебро"_s, u"антрацит"_s, u"с пружиной, белый"_s}},
        {u"handle"_s, u"office_pull_handle"_s, u"Ручка-скоба"_s, {u"300 мм"_s, u"350 мм"_s, u"500 мм, изогнутая"_s}},
        {u"handle"_s, u"stainless_tube_handle"_s, u"Ручка-труба"_s,
            {u"600 мм"_s, u"800 мм"_s, u"1000 мм"_s, u"1200 мм, угловые стойки"_s}},
        {u"handle"_s, u"decorative_handle"_s, u"Ручка декоративная"_s, {u"латунь"_s}},
        {u"handle"_s, u"other_handle"_s, u"Ручка-кнопка"_s, {u"нержавеющая сталь"_s}},
        {u"lock"_s, u"latch_lock"_s, u"Замок с защёлкой"_s, {u"25 мм"_s, u"30 мм"_s, u"35 мм"_s, u"45 мм"_s}},
        {u"lock"_s, u"roller_lock"_s, u"Замок с роликом"_s, {u"25 мм"_s, u"30 мм"_s, u"35 мм"_s}},
        {u"lock"_s, u"multipoint_handle_drive"_s, u"Многозапорный замок от ручки"_s,
            {u"35 мм, 2 ригеля"_s, u"35 мм, 4 ригеля"_s, u"45 мм, 4 ригеля"_s}},
        {u"lock"_s, u"multipoint_roller"_s, u"Многозапорный замок с роликом"_s, {u"35 мм"_s, u"45 мм"_s}},
        {u"lock"_s, u"other_lock"_s, u"Замок электромеханический"_s, {u"12 В"_s, u"24 В"_s}},
        {u"lock"_s, u"cylinder_key_key"_s, u"Вставка ключ-ключ"_s, {u"35/35"_s, u"35/45"_s, u"40/50"_s, u"45/55"_s}},
        {u"lock"_s, u"cylinder_key_thumbturn"_s, u"Вставка ключ-барашек"_s,
            {u"35/35"_s, u"35/45"_s, u"40/50"_s, u"45/55"_s}},
        {u"lock"_s, u"other_cylinder"_s, u"Вставка половинная"_s, {u"35/10"_s}},
        {u"hinge"_s, u"surface_hinge"_s, u"Петля дверная"_s,
            {u"80 кг, белая"_s, u"80 кг, коричневая"_s, u"100 кг, белая"_s, u"120 кг, белая"_s, u"120 кг, серебро"_s,
                u"140 кг, чёрная"_s},
            3},
        {u"hinge"_s, u"other_hinge"_s, u"Петля скрытая"_s, {u"60 кг"_s, u"100 кг"_s, u"160 кг"_s}, 2},
        {u"closer"_s, u"door_closer"_s, u"Доводчик"_s,
            {u"40–60 кг"_s, u"60–80 кг"_s, u"80–100 кг"_s, u"60–80 кг, с фиксацией"_s, u"80–100 кг, морозостойкий"_s,
                u"скользящая тяга"_s}},
        {u"closer"_s, u"other_closer"_s, u"Доводчик напольный"_s, {u"120 кг"_s, u"200 кг"_s}},
        {u"custom"_s, u"custom"_s, u"Отбойная пластина"_s, {u"нержавеющая сталь"_s, u"белая"_s}},
        {u"custom"_s, u"custom"_s, u"Дверной глазок"_s, {u"200°"_s}},
        {u"custom"_s, u"custom"_s, u"Ограничитель открывания"_s, {u"напольный"_s, u"настенный"_s}},
        {u"custom"_s, u"custom"_s, u"Порог-автомат"_s, {u"900 мм"_s}},
    };
    return rows;
}

// The group tells who makes it; nobody known for the rest.
QJsonValue makerOf(const QString& group)
{
    // Groups missing here, "handle" and "custom", look up as an empty string, which is then passed
    // to textOrNull.
    static const QHash<QString, QString> makers{
        {u"lock"_s, u"Ригель"_s}, {u"hinge"_s, u"Ось"_s}, {u"closer"_s, u"Тихий ход"_s}};
    return textOrNull(makers.value(group));
}

// Serves both POST and PUT. The checks run in the order rights, article, existence, so a PUT to an
// unknown id with an article already taken answers 422 and not 404. Nothing is written until the
// checks have passed.
DemoReply writeDoorPart(QList<QJsonObject>& parts, const DemoRequest& request)
{
    if (!mayManageMasterCatalog(*request.member))
        return DemoReply::failure(403, u"Мастер-каталог меняют только его разработчики"_s);
    const QJsonObject changes = request.json();
    const QString article = trimmedTextOf(changes, u"article");
    // An article may occur once in the catalog, but empty ones may repeat. The part being changed
    // is skipped by its id, so sending back its own article is no conflict. as_const keeps the
    // loop from detaching the shared list.
    for (const QJsonObject& other : std::as_const(parts))
        if (!article.isEmpty() && other["id"_L1] != request.id() && textOf(other, u"article") == article)
            return DemoReply::failure(422, u"Артикул %1 уже есть в справочнике"_s.arg(article));
    if (request.ids.isEmpty()) {
        // The new part is given its id first and then filled in place at the end of the list, so
        // the reply is the stored record.
        parts.append({{u"id"_s, newDemoId()}});
        applyChanges(parts.last(), changes);
        return {.status = 201, .json = parts.constLast()};
    }
    QJsonObject* part = withId(parts, request.id());
    if (!part)
        return DemoReply::failure(404, u"Комплектующая не найдена"_s);
    applyChanges(*part, changes);
    return {.json = *part};
}

DemoReply removeDoorPart(QList<QJsonObject>& parts, const DemoRequest& request)
{
    if (!mayManageMasterCatalog(*request.member))
        return DemoReply::failure(403, u"Мастер-каталог меняют только его разработчики"_s);
    // removeIf returns how many parts it removed, so zero means that the id was unknown and one
    // pass both searches and deletes.
    if (!parts.removeIf([&](const QJsonObject& part) { return part[u"id"] == request.id(); }))
        return DemoReply::failure(404, u"Комплектующая не найдена"_s);
    return {.json = QJsonObject{{u"success"_s, true}}};
}

} // namespace

// The two systems that the sample parts belong to. Their ids are repeated as "system_code" and are
// written out again in demoDoorParts, so renaming one here means renaming it there too.
QList<QJsonObject> demoDoorHardwareSystems()
{
    const auto system = [](const QString& id, const QString& brand, const QString& series) {
        return QJsonObject{{u"id"_s, id}, {u"brand"_s, brand}, {u"series"_s, series}, {u"system_code"_s, id},
            {u"application_scope"_s, u"door"_s}, {u"catalog_role"_s, u"base"_s}, {u"is_active"_s, true}};
    };
    return {system(u"door-hardware-office"_s, u"Тамбур"_s, u"Офис"_s),
        system(u"door-hardware-entrance"_s, u"Тамбур"_s, u"Вход"_s)};
}

void addDoorPartCatalog(DemoService& service)
{
    using Answer = DemoReply (*)(QList<QJsonObject>&, const DemoRequest&);
    const QString parts = u"/api/hardware-catalog/door-components"_s;
    // Wraps a handler that knows only the parts list into one that the service can call. The list
    // is fetched anew for each request; the function pointer is captured by value because the
    // parameter is gone when the request comes.
    const auto on = [&service](const QByteArray& method, const QString& path, Answer answer) {
        service.on(method, path, [&service, answer](const DemoRequest& request) {
            return answer(service.data<DemoCatalogs>().doorParts, request);
        });
    };
    on("GET", parts,
        [](QList<QJsonObject>& all, const DemoRequest&) -> DemoReply { return {.json = listToJson(all)}; });
    on("POST", parts, writeDoorPart);
    on("PUT", parts + u"/:id"_s, writeDoorPart);
    on("DELETE", parts + u"/:id"_s, removeDoorPart);
}

// Expands the table the same way on every call, with no random values, so other sample data can
// rely on ids such as "door-part-1".
QList<QJsonObject> demoDoorParts()
{
    static const QStringList suppliers{
        u"ТБМ"_s, u"Дверной двор"_s, u"Фурнитура-Опт"_s, u"Замкнём"_s, u"Петля и ключ"_s};
    QList<QJsonObject> parts;
    for (const PartRow& row : partRows())
        for (const QString& variant : row.variants) {
            // Counts from 1 across all rows. Part 3, the silver lever handle, gets the id
            // "door-part-3", article DP-1021 (1000 + 3 * 7) and sort order 30, and since 3 divides
            // by 3 it goes to the entrance system. Parts 1 and 2 go to the office system.
            const int number = int(parts.size()) + 1;
            const bool isFirstOfKind = variant == row.variants.first();
            QJsonObject part{{u"id"_s, u"door-part-%1"_s.arg(number)},
                {u"system_id"_s, number % 3 ? u"door-hardware-office"_s : u"door-hardware-entrance"_s},
                {u"component_group"_s, row.group}, {u"component_kind"_s, row.kind},
                {u"name"_s, u"%1, %2"_s.arg(row.name, variant)}, {u"article"_s, u"DP-%1"_s.arg(1000 + number * 7)},
                {u"manufacturer"_s, makerOf(row.group)}, {u"supplier_name"_s, suppliers[number % suppliers.size()]},
                {u"quantity_per_door"_s, row.perDoor}, {u"unit"_s, u"шт"_s}, {u"is_active"_s, true},
                {u"sort_order"_s, number * 10}};
            // Takes the first two characters as the number, so "35 мм, 2 ригеля" gives 35. Lock
            // variants measured in mm must therefore start with two digits. The group check keeps
            // out handles, where "300 мм" would be read as 30.
            if (row.group == "lock"_L1 && variant.contains(u" мм"_s))
                part.insert("backset_mm"_L1, variant.first(2).toInt());
            if (row.kind.startsWith("multipoint"_L1))
                part.insert("notes"_L1, u"Ответные планки заказываются отдельно."_s);
            if (isFirstOfKind) // the samples name their parts by the kind
                part.insert("legacy_component_ids"_L1, QJsonArray{row.kind});
            parts.append(part);
        }
    return parts;
}
