/*
 * Registers the POST handlers below /api/glass-types/. Two of them check the JSON body, add an id
 * and other values of their own, and append the result to the lists in the service's DemoCatalogs.
 * One derives tags from a formula without touching the catalogs, and one passes an uploaded price
 * list to importFillings.
 */
#include "demo/catalogs/catalogs.h"
#include "demo/multipart.h"

#include <QUuid>

using namespace Qt::StringLiterals;

// New fillings and new types of them.

namespace {

DemoReply createFilling(DemoCatalogs& catalogs, const DemoRequest& request)
{
    QJsonObject filling = request.json();
    if (trimmedTextOf(filling, u"formula").isEmpty() || integerOf(filling, u"thickness_mm") < 1)
        return DemoReply::failure(422, u"Укажите формулу и толщину"_s);
    // These values are written after the body is read, so an id, state or usage count sent by the
    // client is overwritten.
    filling.insert("id"_L1, QUuid::createUuid().toString(QUuid::WithoutBraces));
    filling.insert("is_active"_L1, true);
    filling.insert("order_usage_count"_L1, 0);
    // Comes before the append, so that what it changes in the filling is both stored and returned.
    completeFilling(catalogs, filling);
    catalogs.fillings.append(filling);
    return {.status = 201, .json = filling};
}

// "МДФ" gives "custom_mdf".
QString codeOfOwnType(const QString& name)
{
    // The 32 entries follow the Unicode order of а to я and are found by a letter's distance from
    // а. Each "_" keeps the place of ъ or ь; ё lies outside that range and becomes "_" below.
    static const QStringList latin =
        u"a b v g d e zh z i y k l m n o p r s t u f kh ts ch sh shch _ y _ e yu ya"_s.split(u' ');
    QString code = u"custom_"_s;
    for (const QChar letter : name.toLower())
        if (letter >= u'а' && letter <= u'я')
            code += latin[letter.unicode() - u'а'];
        else
            code += letter.unicode() < 128 && letter.isLetterOrNumber() ? letter : u'_';
    return code;
}

DemoReply createType(DemoCatalogs& catalogs, const DemoRequest& request)
{
    QJsonObject type = request.json();
    const QString name = trimmedTextOf(type, u"name");
    // The new name is compared with the types of all productions, ignoring case.
    for (const QJsonObject& other : std::as_const(catalogs.fillingTypes))
        if (textOf(other, u"name").compare(name, Qt::CaseInsensitive) == 0)
            return DemoReply::failure(409, u"Такой тип уже есть"_s);
    type.insert("id"_L1, QUuid::createUuid().toString(QUuid::WithoutBraces));
    type.insert("system_code"_L1, codeOfOwnType(name));
    catalogs.fillingTypes.append(type);
    return {.status = 201, .json = type};
}

} // namespace

void addFillingWrites(DemoService& service)
{
    const QString fillings = u"/api/glass-types/"_s;
    service.on("POST", fillings,
        [&service](const DemoRequest& request) { return createFilling(service.data<DemoCatalogs>(), request); });
    service.on("POST", fillings + u"filling-types"_s,
        [&service](const DemoRequest& request) { return createType(service.data<DemoCatalogs>(), request); });
    service.on("POST", fillings + u"suggest-features"_s, [](const DemoRequest& request) -> DemoReply {
        return {.json = demoGlassFeatures(textOf(request.json(), u"formula"))};
    });
    service.on("POST", fillings + u"import-price-list"_s, [&service](const DemoRequest& request) {
        const auto form = formOf(request);
        return importFillings(
            service.data<DemoCatalogs>(), form.value("file"), QString::fromUtf8(form.value("production_id")));
    });
}
