/*
 * Answers the finance requests that bring a supplier's price list into the demo catalogs. An
 * upload is split into lines and kept under a new id; a preview matches its rows to catalog items
 * and remembers the matches; applying writes their prices, and confirming records which items the
 * supplier delivers. Imports and catalogs live in the service's data and are shared between
 * requests. Applying and confirming read the matches of the last preview, so a preview has to come
 * first.
 */
#include "demo/catalogs/price_lists.h"

#include "demo/catalogs/prices.h"
#include "demo/checks/checks.h"
#include "demo/multipart.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

namespace {

// The price is already per unit of the catalog, divided by the stick length where one applies, and
// rounded to two decimals.
struct FoundPrice {
    QString item; // of the catalog
    double price;
};

// One uploaded file, kept between requests. The upload fills everything but the matches, which a
// preview replaces as a whole.
struct PriceImport {
    PricedGoods goods = PricedGoods::hardware;
    QString productionId, systemId, fileName;
    QStringList headers;
    QList<QStringList> lines; // below them
    int firstLine = 0; // its number in the file
    QHash<QString, FoundPrice> matches; // by row, since the last check
};

struct PriceImports {
    QHash<QString, PriceImport> byId;
};

// What the rows of a price list are looked up in.
struct PricedItem {
    // Articles of a hardware system have no separate id here, so both fields hold the article;
    // profiles, door parts and fillings have their own id.
    QString id, key; // article or formula
    QJsonObject shown; // in the rows that match
    QString thickness = {}; // of fillings
    bool isRestricted = true; // components of profiles are not: members switch them off one by one
};

// Confirmed assortments are stored, read and removed under this key, so the three uses must build
// it in the same way.
QString assortmentKey(const QString& productionId, const QString& systemId)
{
    return productionId + u'|' + systemId;
}

QString systemCodeOf(const DemoCatalogs& catalogs, const QString& hardwareSystemId)
{
    for (const QJsonObject& entry : catalogs.hardwareSystems)
        if (textOf(entry, u"hardware_system_id") == hardwareSystemId)
            return textOf(objectOf(entry, u"hardware_system"), u"system_code");
    return {};
}

QList<PricedItem> profileItems(const DemoCatalogs& catalogs, const QString& systemId)
{
    QList<PricedItem> items;
    for (const QJsonObject& element : catalogs.elements)
        if (textOf(element, u"system_id") == systemId && isTrue(element, u"is_active"))
            items.append({.id = textOf(element, u"id"),
                .key = textOf(element, u"article"),
                .shown = {{u"element_name"_s, element["name"_L1]}},
                .isRestricted = textOf(element, u"role") != "component"_L1});
    return items;
}

// Joins two sources: the articles of the hardware system, found through its code, and the active
// door parts of the same system. Door parts come second, so one that shares an article with a
// hardware item replaces it in the lookup by key.
QList<PricedItem> hardwareItems(const DemoCatalogs& catalogs, const QString& systemId)
{
    QList<PricedItem> items;
    for (const QJsonObject& article : demoHardwareArticles(systemCodeOf(catalogs, systemId)))
        items.append({textOf(article, u"article"), textOf(article, u"article"),
            {{u"article_display_name"_s, article["name"_L1]}}});
    for (const QJsonObject& part : catalogs.doorParts)
        if (textOf(part, u"system_id") == systemId && isTrue(part, u"is_active"))
            items.append(
                {textOf(part, u"id"), textOf(part, u"article"), {{u"article_display_name"_s, part["name"_L1]}}});
    return items;
}

// Fillings belong to a production and not to a system, so the system of the import plays no part
// here.
QList<PricedItem> fillingItems(const DemoCatalogs& catalogs, const QString& productionId)
{
    QList<PricedItem> items;
    for (const QJsonObject& filling : catalogs.fillings)
        if (textOf(filling, u"production_id") == productionId && isTrue(filling, u"is_active"))
            items.append({.id = textOf(filling, u"id"),
                .key = textOf(filling, u"formula"),
                .shown = {{u"glass_formula"_s, filling["formula"_L1]},
                    {u"glass_thickness_mm"_s, filling["thickness_mm"_L1]},
                    {u"filling_type_name"_s, filling["filling_type_name"_L1]}},
                .thickness = textOf(filling, u"thickness_mm")});
    return items;
}

// Builds a new list from the catalogs on each call. Pointers into it, such as those of itemsByKey,
// are good only while the caller keeps that list.
QList<PricedItem> itemsOf(const DemoCatalogs& catalogs, const PriceImport& import)
{
    switch (import.goods) {
    case PricedGoods::profiles:
        return profileItems(catalogs, import.systemId);
    case PricedGoods::fillings:
        return fillingItems(catalogs, import.productionId);
    case PricedGoods::hardware:
        break;
    }
    return hardwareItems(catalogs, import.systemId);
}

// The kind of goods is read from the path, with hardware for whatever has neither prefix. The
// routes registered in addPriceLists have to keep these prefixes.
PricedGoods goodsOf(const DemoRequest& request)
{
    if (request.path.startsWith("/api/finance/profile-"_L1))
        return PricedGoods::profiles;
    return request.path.startsWith("/api/finance/glass-"_L1) ? PricedGoods::fillings : PricedGoods::hardware;
}

// Names the field that holds the system, both in the upload form and in the query of the
// attachment requests. Glass shares the hardware name, but its items are not looked up by system.
QString systemKeyIn(const DemoRequest& request)
{
    return goodsOf(request) == PricedGoods::profiles ? u"profile_system_id"_s : u"hardware_system_id"_s;
}

DemoReply upload(DemoService& service, const DemoRequest& request)
{
    const auto form = formOf(request);
    const auto lines = readPriceList(form.value("file"));
    if (!lines)
        return unreadablePriceList();
    // The header is the first line with at least two filled cells; whatever stands above it is
    // dropped from the import.
    const auto head = std::ranges::find_if(*lines, [](const QStringList& cells) { // titles have one cell
        return std::ranges::count_if(cells, [](const QString& cell) { return !cell.trimmed().isEmpty(); }) > 1;
    });
    if (head == lines->end())
        return DemoReply::failure(422, u"В файле нет таблицы с артикулами и ценами"_s);
    const auto textOfField = [&form](const QByteArray& name) { return QString::fromUtf8(form.value(name)); };
    const int headLine = int(head - lines->begin());
    const PriceImport import{.goods = goodsOf(request),
        .productionId = textOfField("production_id"),
        .systemId = textOfField(systemKeyIn(request).toUtf8()),
        .fileName = textOfField("file.name"),
        .headers = *head,
        .lines = lines->mid(headLine + 1),
        .firstLine = headLine + 2};
    const QString id = newDemoId();
    service.data<PriceImports>().byId.insert(id, import);
    return {.json = QJsonObject{{u"import_id"_s, id}, {u"file_name"_s, import.fileName},
                {u"headers"_s, QJsonArray::fromStringList(import.headers)}}};
}

// "1 250,00 р." is 1250.
std::optional<double> priceOf(QString text)
{
    // Spaces, no-break spaces and letters go, while the dot of "р." stays: "1 250,00 р." is first
    // "1250,00." and then loses its last dot. The minus is kept so that a negative price is
    // refused below and not read as a positive one.
    text.removeIf([](QChar letter) { return !letter.isDigit() && !u"-,."_s.contains(letter); });
    if (text.endsWith(u'.'))
        text.chop(1);
    const auto price = parseNumericText(QStringView(text));
    // Zero counts as no price, which is how some lists mark goods they cannot price.
    return price && *price > 0 ? price : std::nullopt;
}

struct Verdict {
    QString status, message = {};
};

// The order of the tests decides the status. A missing price is reported before a duplicate, so a
// row without a price does not use up its item: if row 12 has none and row 40 has one, row 40 is
// the match. Among rows with a price the first one wins. An earlier row of 0 means there was none.
Verdict verdictOf(const QString& key, const PricedItem* item, std::optional<double> price, int earlierRow)
{
    if (key.isEmpty())
        return {u"invalid"_s, u"нет артикула"_s};
    if (!item)
        return {u"unmatched"_s, u"нет в каталоге этой системы"_s};
    if (!price)
        return {u"invalid"_s, u"нет цены"_s};
    if (earlierRow > 0)
        return {u"duplicate"_s, u"уже есть в строке %1"_s.arg(earlierRow)};
    return {u"matched"_s};
}

// Positions in the cells of a row, or -1 for a column that was not chosen or not found; reading
// such a cell gives an empty string.
struct ReadColumns {
    qsizetype key, name, thickness, price;
    double unitsPerPrice; // metres in a stick
};

// Headers are compared exactly, spaces included, so the client has to send them back as the upload
// returned them. Of two equal headers the first is used.
ReadColumns columnsIn(const PriceImport& import, const QJsonObject& wanted)
{
    const auto columnOf = [&](QStringView key) {
        const QString header = textOf(wanted, key); // some columns of a file have none
        return header.isEmpty() ? -1 : import.headers.indexOf(header);
    };
    // Profile prices may be given per stick. The length then divides them, with 6 metres as the
    // fallback.
    const bool isPerStick = import.goods == PricedGoods::profiles && textOf(wanted, u"unit_mode") == "stick"_L1;
    return {.key = columnOf(import.goods == PricedGoods::fillings ? u"formula_column" : u"article_column"),
        .name = columnOf(u"name_column"),
        .thickness = columnOf(u"thickness_column"),
        .price = columnOf(u"price_column"),
        .unitsPerPrice = isPerStick ? numberOf(wanted, u"stick_length_m", 6) : 1};
}

// Lower case makes the lookup ignore how the supplier typed an article or formula. Without a
// thickness the key still ends in the separator.
QString withThickness(const QString& key, const QString& thickness)
{
    return key.toLower() + u'|' + thickness;
}

// Each item is entered with and without its thickness: a formula 4-16-4 of 24 mm is found as
// "4-16-4|24" and as "4-16-4|". Where several items share a formula, the key without thickness
// leads to the last of them. The values point into the given list, which must outlive the result
// unchanged.
QHash<QString, const PricedItem*> itemsByKey(const QList<PricedItem>& items)
{
    QHash<QString, const PricedItem*> known;
    for (const PricedItem& item : items) {
        known.insert(withThickness(item.key, item.thickness), &item);
        known.insert(withThickness(item.key, {}), &item);
    }
    return known;
}

// Clients may name any column.
QString thicknessIn(const QStringList& cells, const ReadColumns& columns)
{
    // Text that is not a number is treated as no thickness, so the row is looked up by its formula
    // alone instead of failing on a wrongly chosen column.
    const QString text = cells.value(columns.thickness).trimmed();
    return parseNumericText(QStringView(text)) ? text : QString();
}

// Uses the same measure as the search for the header: titles, group headings and blank lines have
// fewer than two filled cells.
bool isHeading(const QStringList& cells) // or nothing at all
{
    return std::ranges::count_if(cells, [](const QString& cell) { return !cell.trimmed().isEmpty(); }) < 2;
}

QString sentPriceKey(PricedGoods goods)
{
    if (goods == PricedGoods::profiles)
        return u"price_per_meter"_s;
    return goods == PricedGoods::fillings ? u"price_per_sqm"_s : u"price_per_unit"_s;
}

// Turns the lines into rows for the preview and, along the way, records the matched ones in the
// import. The caller empties the old matches first; otherwise rows from an earlier choice of
// columns could still be applied.
QJsonArray checkedRows(const QList<PricedItem>& items, PriceImport& import, const ReadColumns& columns)
{
    const auto known = itemsByKey(items);
    const QString keyAsTyped = import.goods == PricedGoods::fillings ? u"raw_formula"_s : u"raw_article"_s;
    QHash<QString, int> rowsOfItems;
    QJsonArray rows;
    // Starts one too low because the loop counts before it skips headings. Skipped lines thus keep
    // their numbers, and a row is shown with its line as the reader split the file.
    int number = import.firstLine - 1;
    for (const QStringList& cells : std::as_const(import.lines)) {
        ++number;
        if (isHeading(cells))
            continue;
        const QString key = cells.value(columns.key).trimmed();
        const PricedItem* item = known.value(withThickness(key, thicknessIn(cells, columns)));
        const auto price = priceOf(cells.value(columns.price));
        // The map gives 0 for an item not yet matched, which the verdict reads as no earlier row.
        const Verdict verdict = verdictOf(key, item, price, item ? rowsOfItems.value(item->id) : 0);
        QJsonObject row{{u"id"_s, u"row-%1"_s.arg(number)}, {u"row_number"_s, number}, {u"status"_s, verdict.status},
            {keyAsTyped, key}, {u"raw_name"_s, cells.value(columns.name).trimmed()},
            {u"message"_s, textOrNull(verdict.message)}};
        // Adds the catalog's own names to the row, also when it is a duplicate or lacks a price,
        // so that the item can be recognised.
        if (item)
            applyChanges(row, item->shown);
        const double units =
            item && !item->isRestricted ? 1 : columns.unitsPerPrice; // components are sold by the piece
        // A stick of 6 metres for 100 gives 16.666 and is kept as 16.67. An unreadable price
        // counts as 0 here, but is neither sent nor matched.
        const double unitPrice = std::round(price.value_or(0) / units * 100) / 100;
        if (price)
            row.insert(sentPriceKey(import.goods), unitPrice);
        // Duplicates stay out of both maps, so an item has at most one matched row and later
        // repeats name that first row.
        if (verdict.status == "matched"_L1) {
            import.matches.insert(textOf(row, u"id"), {item->id, unitPrice});
            rowsOfItems.insert(item->id, number);
        }
        rows.append(row);
    }
    return rows;
}

QStringList itemsIn(const QHash<QString, FoundPrice>& matches)
{
    QStringList items;
    for (const FoundPrice& found : matches)
        items.append(found.item);
    return items;
}

// What is still without a price once this list has been applied.
QJsonArray coverageGaps(const DemoCatalogs& catalogs, const PriceImport& import)
{
    // The coverage below is that of the catalogs as they stand, before the prices are applied, so
    // the matched items have to be taken out of its gaps here.
    const QStringList matched = itemsIn(import.matches);
    const QSet<QString> priced(matched.begin(), matched.end());
    const QJsonObject coverage = demoPriceCoverage(catalogs, import.goods, import.productionId, import.systemId);
    QJsonArray gaps;
    // The kinds of goods name their missing items and fields differently; trying the names in turn
    // lets one loop serve them.
    for (const QString& list : {u"missing_elements"_s, u"missing_glass_types"_s, u"missing_articles"_s})
        for (const QJsonObject& item : objectsOf(listOf(coverage, list)))
            if (!priced.contains(textOf(firstOf(item, {"element_id"_L1, "glass_type_id"_L1, "article_id"_L1}))))
                gaps.append(QJsonObject{{u"article"_s, firstOf(item, {"article"_L1, "article_code"_L1, "formula"_L1})},
                    {u"name"_s, firstOf(item, {"name"_L1, "display_name"_L1, "filling_type_name"_L1})},
                    {u"group"_s, firstOf(item, {"family_name"_L1, "supplier_name"_L1})},
                    {u"reason"_s, u"В прайсе нет строки с ценой"_s},
                    {u"recommendation"_s, u"Уточните у поставщика или введите цену вручную"_s}});
    return gaps;
}

// Takes rows whose key is unknown to the catalog. Duplicates and rows without a price or key are
// left to their own status.
QJsonArray unusedRows(const QJsonArray& rows)
{
    QJsonArray unused;
    for (const QJsonObject& row : objectsOf(rows))
        if (textOf(row, u"status") == "unmatched"_L1)
            unused.append(QJsonObject{{u"row_number"_s, row["row_number"_L1]},
                {u"raw_key"_s, firstOf(row, {"raw_article"_L1, "raw_formula"_L1})}, {u"raw_name"_s, row["raw_name"_L1]},
                {u"reason"_s, u"Нет в каталоге"_s}});
    return unused;
}

// Counts catalog items and not rows: repeated ids collapse in the set, and components are passed
// over, as in restrictedCount, so that the two numbers can be subtracted.
int countOf(const QList<PricedItem>& items, const QStringList& delivered)
{
    const QSet<QString> ids(delivered.begin(), delivered.end());
    return int(std::ranges::count_if(
        items, [&ids](const PricedItem& item) { return item.isRestricted && ids.contains(item.id); }));
}

int restrictedCount(const QList<PricedItem>& items)
{
    return int(std::ranges::count_if(items, &PricedItem::isRestricted));
}

QJsonObject countsOfStatuses(const QJsonArray& rows)
{
    // The four statuses of verdictOf start at zero, so the answer names them even when no row has
    // them.
    QJsonObject counts{{u"matched"_s, 0}, {u"duplicate"_s, 0}, {u"unmatched"_s, 0}, {u"invalid"_s, 0}};
    for (const QJsonValue& row : rows) {
        const QString status = row["status"_L1].toString();
        counts.insert(status, counts[status].toInt() + 1);
    }
    return counts;
}

DemoReply check(const DemoCatalogs& catalogs, PriceImport& import, const DemoRequest& request)
{
    const ReadColumns columns = columnsIn(import, request.json());
    // The key and the price are required, while name and thickness may be missing. A refusal here
    // leaves the matches of the previous preview in place.
    if (columns.key < 0 || columns.price < 0)
        return DemoReply::failure(422, u"В файле нет выбранной колонки"_s);
    import.matches.clear();
    const QList<PricedItem> items = itemsOf(catalogs, import);
    const QJsonArray rows = checkedRows(items, import, columns);
    const QString item = import.goods == PricedGoods::profiles ? u"element"_s : u"article"_s;
    // Has to follow checkedRows, which fills the matches counted here. With 120 restricted items
    // and 90 of them matched, 30 are reported as excluded.
    const int all = restrictedCount(items), matched = countOf(items, itemsIn(import.matches));
    QJsonObject preview{{u"import_id"_s, request.id()}, {u"counts"_s, countsOfStatuses(rows)}, {u"rows"_s, rows},
        {u"catalog_%1_count"_s.arg(item), all}, {u"matched_%1_count"_s.arg(item), matched},
        {u"excluded_catalog_%1_count"_s.arg(item), all - matched},
        {u"diagnostics"_s,
            QJsonObject{
                {u"coverage_gaps"_s, coverageGaps(catalogs, import)}, {u"unused_price_rows"_s, unusedRows(rows)}}}};
    if (import.goods == PricedGoods::fillings)
        preview.insert(
            "pricing_policy"_L1, QJsonObject{{u"min_area_sqm"_s, 0.45}, {u"source_file_name"_s, import.fileName}});
    return {.json = preview};
}

DemoReply applyPrices(DemoCatalogs& catalogs, const PriceImport& import, const DemoRequest& request)
{
    const QStringList rows = textsOf(listOf(request.json(), u"row_ids"));
    // One unknown row refuses the whole request before a price is written, so prices are not
    // applied in part. An empty list would pass this test, hence the separate check below.
    const bool isChecked = std::ranges::all_of(rows, [&](const QString& row) { return import.matches.contains(row); });
    if (rows.isEmpty() || !isChecked)
        return DemoReply::failure(422, u"Сначала проверьте прайс: таких строк в нём нет"_s);
    for (const QString& row : rows) {
        const FoundPrice found = import.matches.value(row);
        // Writes the price from the last preview; the request names rows and cannot bring prices
        // of its own.
        setPurchasePrice(catalogs, import.productionId, found.item, found.price);
    }
    return {.json = QJsonObject{{u"applied_count"_s, rows.size()}}};
}

// Switches off the components that the list does not deliver and returns how many were on until
// now. Other items are left alone, since the confirmed assortment restricts those.
int switchComponentsOff(DemoCatalogs& catalogs, const PriceImport& import, const QSet<QString>& delivered)
{
    int count = 0;
    for (const PricedItem& item : itemsOf(catalogs, import)) {
        if (item.isRestricted || delivered.contains(item.id))
            continue;
        // The lookup creates a row for a component the production has no settings for. Such a
        // component counts as enabled until now.
        QJsonObject& row = catalogs.productionRows[import.productionId + u'|' + item.id];
        count += boolOf(row, u"is_enabled", true) ? 1 : 0;
        row.insert("is_enabled"_L1, false);
    }
    return count;
}

DemoReply confirmAssortment(DemoCatalogs& catalogs, const PriceImport& import, const DemoRequest& request)
{
    QStringList delivered;
    // Unlike applying, confirming skips rows that were not matched and refuses only when nothing
    // is left.
    for (const QString& row : textsOf(listOf(request.json(), u"row_ids")))
        if (const auto match = import.matches.constFind(row); match != import.matches.constEnd())
            delivered.append(match->item);
    if (delivered.isEmpty())
        return DemoReply::failure(422, u"Сначала проверьте прайс: подтверждать нечего"_s);
    const QList<PricedItem> items = itemsOf(catalogs, import);
    const int count = countOf(items, delivered);
    // Both numbers leave components out, so together they make up the restricted items of the
    // catalog.
    const QJsonObject attachment{{u"file_name"_s, import.fileName},
        {import.goods == PricedGoods::profiles ? u"element_count"_s : u"article_count"_s, count},
        {u"catalog_missing_count"_s, restrictedCount(items) - count},
        {u"confirmed_at"_s, QDateTime::currentDateTimeUtc().toString(Qt::ISODateWithMs)}};
    DemoAssortment& assortment = catalogs.assortments[assortmentKey(import.productionId, import.systemId)];
    // A new confirmation replaces the earlier one instead of adding to it. The set keeps delivered
    // components too, although the counts above do not, because switching off needs them.
    assortment = {attachment, QSet<QString>(delivered.begin(), delivered.end())};
    QJsonObject answer{{u"attachment"_s, attachment}};
    if (isTrue(request.json(), u"disable_unlisted_components"))
        answer.insert("component_availability_sync"_L1,
            QJsonObject{{u"disabled_count"_s, switchComponentsOff(catalogs, import, assortment.delivered)}});
    return {.json = answer};
}

// Finds the import named in the path and hands it to the given step together with the catalogs. As
// the step is a template argument, the result is a plain function that fits the route table. The
// import is passed by reference, so the matches of a preview stay for the next request.
template <auto answer> DemoReply onImport(DemoService& service, const DemoRequest& request)
{
    auto& imports = service.data<PriceImports>().byId;
    const auto import = imports.find(request.id());
    return import == imports.end() ? DemoReply::failure(404, u"Загрузите прайс ещё раз"_s)
                                   : answer(service.data<DemoCatalogs>(), *import, request);
}

// Takes production and system from the query, where the upload takes them from the form. Both must
// name the same pair for a confirmed list to be found.
QString assortmentKeyIn(const DemoRequest& request)
{
    return assortmentKey(
        request.query.queryItemValue(u"production_id"_s), request.query.queryItemValue(systemKeyIn(request)));
}

DemoReply attachment(DemoService& service, const DemoRequest& request)
{
    const auto& assortments = service.data<DemoCatalogs>().assortments;
    const auto known = assortments.constFind(assortmentKeyIn(request));
    // Having no confirmed list is a normal answer with a null attachment, not an error.
    const QJsonValue found = known == assortments.constEnd() ? QJsonValue() : QJsonValue(known->attachment);
    return {.json = QJsonObject{{u"attachment"_s, found}}};
}

// Lifts the restriction by forgetting the confirmed list. Prices already applied and components
// switched off stay as they are.
DemoReply removeAttachment(DemoService& service, const DemoRequest& request)
{
    service.data<DemoCatalogs>().assortments.remove(assortmentKeyIn(request));
    return {.json = QJsonObject{{u"success"_s, true}}};
}

} // namespace

// Without a confirmed list nothing is restricted and every id counts as delivered. Once there is
// one, the id must be in it.
bool isDelivered(const DemoCatalogs& catalogs, const QString& productionId, const QString& systemId, const QString& id)
{
    const auto assortment = catalogs.assortments.constFind(assortmentKey(productionId, systemId));
    return assortment == catalogs.assortments.constEnd() || assortment->delivered.contains(id);
}

void addPriceLists(DemoService& service)
{
    using Answer = DemoReply (*)(DemoService&, const DemoRequest&);
    // Puts the same permission check before each handler. The service is captured by reference and
    // so has to outlive the routes.
    const auto on = [&service](const QByteArray& method, const QString& path, Answer answer) {
        service.on(method, path, [&service, answer](const DemoRequest& request) {
            return mayUseFinance(request)
                ? answer(service, request)
                : DemoReply::failure(403, u"Производство настраивает руководитель компании"_s);
        });
    };
    // The kind becomes part of the path, from which goodsOf later reads it back.
    for (const QString& kind : {u"profile"_s, u"glass"_s, u"hardware"_s}) {
        const QString imports = u"/api/finance/%1-price-imports/"_s.arg(kind);
        on("POST", imports + u"upload"_s, upload);
        on("POST", imports + u":id/preview"_s, onImport<check>);
        on("POST", imports + u":id/apply"_s, onImport<applyPrices>);
        if (kind == "glass"_L1)
            continue; // fillings are chosen one by one
        on("POST", imports + u":id/confirm-assortment"_s, onImport<confirmAssortment>);
        const QString attached = u"/api/finance/%1-price-list-attachment"_s.arg(kind);
        on("GET", attached, attachment);
        on("DELETE", attached, removeAttachment);
    }
}
