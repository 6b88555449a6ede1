#include "demo/catalogs/price_lists.h"

#include "demo/checks/checks.h"
#include "demo/multipart.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

namespace {

struct PriceImport {
    bool isOfProfiles = false; // else of hardware
    QString productionId, systemId, fileName;
    QStringList headers;
    QList<QStringList> lines; // below them
    int firstLine = 0; // its number in the file
    QHash<QString, QString> matches; // row → item of the catalog, since the last check
};

struct PriceImports {
    QHash<QString, PriceImport> byId;
};

// What the rows of a price list are looked up in.
struct PricedItem {
    QString id, article, name;
    bool isRestricted = true; // components of profiles are not: members switch them off one by one
};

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

QList<PricedItem> itemsOf(const DemoCatalogs& catalogs, const PriceImport& import)
{
    QList<PricedItem> items;
    if (!import.isOfProfiles)
        for (const QJsonObject& article : demoHardwareArticles(systemCodeOf(catalogs, import.systemId)))
            items.append({textOf(article, u"article"), textOf(article, u"article"), textOf(article, u"name")});
    else
        for (const QJsonObject& element : catalogs.elements)
            if (textOf(element, u"system_id") == import.systemId && isTrue(element, u"is_active"))
                items.append({textOf(element, u"id"), textOf(element, u"article"), textOf(element, u"name"),
                    textOf(element, u"role") != "component"_L1});
    return items;
}

bool isOfProfiles(const DemoRequest& request)
{
    return request.path.startsWith("/api/finance/profile-"_L1);
}

DemoReply upload(DemoService& service, const DemoRequest& request)
{
    const auto form = formOf(request);
    const auto lines = readPriceList(form.value("file"));
    if (!lines)
        return unreadablePriceList();
    const auto head = std::ranges::find_if(*lines, [](const QStringList& cells) { // titles have one cell
        return std::ranges::count_if(cells, [](const QString& cell) { return !cell.trimmed().isEmpty(); }) > 1;
    });
    if (head == lines->end())
        return DemoReply::failure(422, u"В файле нет таблицы с артикулами и ценами"_s);
    const auto textOfField = [&form](const QByteArray& name) { return QString::fromUtf8(form.value(name)); };
    const int headLine = int(head - lines->begin());
    const PriceImport import{.isOfProfiles = isOfProfiles(request),
        .productionId = textOfField("production_id"),
        .systemId = textOfField(isOfProfiles(request) ? "profile_system_id" : "hardware_system_id"),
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
    text.removeIf([](QChar letter) { return !letter.isDigit() && !u"-,."_s.contains(letter); });
    if (text.endsWith(u'.'))
        text.chop(1);
    const auto price = parseNumericText(QStringView(text));
    return price && *price > 0 ? price : std::nullopt;
}

struct Verdict {
    QString status, message = {};
};

Verdict verdictOf(const QString& article, const PricedItem* item, std::optional<double> price, int earlierRow)
{
    if (article.isEmpty())
        return {u"invalid"_s, u"нет артикула"_s};
    if (!item)
        return {u"unmatched"_s, u"нет в каталоге этой системы"_s};
    if (!price)
        return {u"invalid"_s, u"нет цены"_s};
    if (earlierRow > 0)
        return {u"duplicate"_s, u"уже есть в строке %1"_s.arg(earlierRow)};
    return {u"matched"_s};
}

struct ReadColumns {
    qsizetype article, name, price;
    double unitsPerPrice; // metres in a stick
};

QJsonArray checkedRows(const QList<PricedItem>& items, PriceImport& import, const ReadColumns& columns)
{
    QHash<QString, const PricedItem*> known;
    for (const PricedItem& item : items)
        known.insert(item.article.toLower(), &item);
    QHash<QString, int> rowsOfArticles;
    QJsonArray rows;
    int number = import.firstLine - 1;
    for (const QStringList& cells : std::as_const(import.lines)) {
        ++number;
        const QString article = cells.value(columns.article).trimmed(), name = cells.value(columns.name).trimmed();
        const auto price = priceOf(cells.value(columns.price));
        if (!price && (article.isEmpty() || name.isEmpty())) // a heading, or nothing
            continue;
        const PricedItem* item = known.value(article.toLower());
        const Verdict verdict = verdictOf(article, item, price, rowsOfArticles.value(article.toLower()));
        QJsonObject row{{u"id"_s, u"row-%1"_s.arg(number)}, {u"row_number"_s, number}, {u"status"_s, verdict.status},
            {u"raw_article"_s, article}, {u"raw_name"_s, name}, {u"message"_s, textOrNull(verdict.message)}};
        if (item)
            row.insert(import.isOfProfiles ? "element_name"_L1 : "article_display_name"_L1, item->name);
        if (price)
            row.insert(
                import.isOfProfiles ? "price_per_meter"_L1 : "price_per_unit"_L1, *price / columns.unitsPerPrice);
        if (verdict.status == "matched"_L1) {
            import.matches.insert(textOf(row, u"id"), item->id);
            rowsOfArticles.insert(article.toLower(), number);
        }
        rows.append(row);
    }
    return rows;
}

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

DemoReply check(const DemoCatalogs& catalogs, PriceImport& import, const DemoRequest& request)
{
    const QJsonObject wanted = request.json();
    const auto columnOf = [&](QStringView key) { return import.headers.indexOf(textOf(wanted, key)); };
    const bool isPerStick = import.isOfProfiles && textOf(wanted, u"unit_mode") == "stick"_L1;
    const ReadColumns columns{.article = columnOf(u"article_column"),
        .name = columnOf(u"name_column"),
        .price = columnOf(u"price_column"),
        .unitsPerPrice = isPerStick ? numberOf(wanted, u"stick_length_m", 6) : 1};
    if (columns.article < 0 || columns.price < 0)
        return DemoReply::failure(422, u"В файле нет выбранной колонки"_s);
    import.matches.clear();
    const QList<PricedItem> items = itemsOf(catalogs, import);
    const QJsonArray rows = checkedRows(items, import, columns);
    QJsonObject counts{{u"matched"_s, 0}, {u"duplicate"_s, 0}, {u"unmatched"_s, 0}, {u"invalid"_s, 0}};
    for (const QJsonValue& row : rows) {
        const QString status = row["status"_L1].toString();
        counts.insert(status, counts[status].toInt() + 1);
    }
    const QString item = import.isOfProfiles ? u"element"_s : u"article"_s;
    const int all = restrictedCount(items), matched = countOf(items, import.matches.values());
    return {.json = QJsonObject{{u"import_id"_s, request.id()}, {u"counts"_s, counts}, {u"rows"_s, rows},
                {u"catalog_%1_count"_s.arg(item), all}, {u"matched_%1_count"_s.arg(item), matched},
                {u"excluded_catalog_%1_count"_s.arg(item), all - matched}}};
}

int switchComponentsOff(DemoCatalogs& catalogs, const PriceImport& import, const QSet<QString>& delivered)
{
    int count = 0;
    for (const PricedItem& item : itemsOf(catalogs, import)) {
        if (item.isRestricted || delivered.contains(item.id))
            continue;
        QJsonObject& row = catalogs.productionRows[import.productionId + u'|' + item.id];
        count += boolOf(row, u"is_enabled", true) ? 1 : 0;
        row.insert("is_enabled"_L1, false);
    }
    return count;
}

DemoReply confirmAssortment(DemoCatalogs& catalogs, const PriceImport& import, const DemoRequest& request)
{
    QStringList delivered;
    for (const QString& row : textsOf(listOf(request.json(), u"row_ids")))
        if (const QString id = import.matches.value(row); !id.isEmpty())
            delivered.append(id);
    if (delivered.isEmpty())
        return DemoReply::failure(422, u"Сначала проверьте прайс: подтверждать нечего"_s);
    const QList<PricedItem> items = itemsOf(catalogs, import);
    const int count = countOf(items, delivered);
    const QJsonObject attachment{{u"file_name"_s, import.fileName},
        {import.isOfProfiles ? u"element_count"_s : u"article_count"_s, count},
        {u"catalog_missing_count"_s, restrictedCount(items) - count},
        {u"confirmed_at"_s, QDateTime::currentDateTimeUtc().toString(Qt::ISODateWithMs)}};
    DemoAssortment& assortment = catalogs.assortments[assortmentKey(import.productionId, import.systemId)];
    assortment = {attachment, QSet<QString>(delivered.begin(), delivered.end())};
    QJsonObject answer{{u"attachment"_s, attachment}};
    if (isTrue(request.json(), u"disable_unlisted_components"))
        answer.insert("component_availability_sync"_L1,
            QJsonObject{{u"disabled_count"_s, switchComponentsOff(catalogs, import, assortment.delivered)}});
    return {.json = answer};
}

template <auto answer> DemoReply onImport(DemoService& service, const DemoRequest& request)
{
    auto& imports = service.data<PriceImports>().byId;
    const auto import = imports.find(request.id());
    return import == imports.end() ? DemoReply::failure(404, u"Загрузите прайс ещё раз"_s)
                                   : answer(service.data<DemoCatalogs>(), *import, request);
}

QString assortmentKeyIn(const DemoRequest& request)
{
    return assortmentKey(request.query.queryItemValue(u"production_id"_s),
        request.query.queryItemValue(isOfProfiles(request) ? u"profile_system_id"_s : u"hardware_system_id"_s));
}

DemoReply attachment(DemoService& service, const DemoRequest& request)
{
    const auto& assortments = service.data<DemoCatalogs>().assortments;
    const auto known = assortments.constFind(assortmentKeyIn(request));
    const QJsonValue found = known == assortments.constEnd() ? QJsonValue() : QJsonValue(known->attachment);
    return {.json = QJsonObject{{u"attachment"_s, found}}};
}

DemoReply removeAttachment(DemoService& service, const DemoRequest& request)
{
    service.data<DemoCatalogs>().assortments.remove(assortmentKeyIn(request));
    return {.json = QJsonObject{{u"success"_s, true}}};
}

} // namespace

bool isDelivered(const DemoCatalogs& catalogs, const QString& productionId, const QString& systemId, const QString& id)
{
    const auto assortment = catalogs.assortments.constFind(assortmentKey(productionId, systemId));
    return assortment == catalogs.assortments.constEnd() || assortment->delivered.contains(id);
}

void addPriceLists(DemoService& service)
{
    using Answer = DemoReply (*)(DemoService&, const DemoRequest&);
    const auto on = [&service](const QByteArray& method, const QString& path, Answer answer) {
        service.on(method, path, [&service, answer](const DemoRequest& request) {
            return request.method == "GET" || mayManageProduction(*request.member)
                ? answer(service, request)
                : DemoReply::failure(403, u"Производство настраивает руководитель компании"_s);
        });
    };
    for (const QString& kind : {u"profile"_s, u"hardware"_s}) {
        const QString imports = u"/api/finance/%1-price-imports/"_s.arg(kind);
        on("POST", imports + u"upload"_s, upload);
        on("POST", imports + u":id/preview"_s, onImport<check>);
        on("POST", imports + u":id/confirm-assortment"_s, onImport<confirmAssortment>);
        const QString attached = u"/api/finance/%1-price-list-attachment"_s.arg(kind);
        on("GET", attached, attachment);
        on("DELETE", attached, removeAttachment);
    }
}
