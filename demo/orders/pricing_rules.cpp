#include "demo/orders/pricing_rules.h"

#include "demo/catalogs/catalogs.h"
#include "demo/orders/order_prices.h"

using namespace Qt::StringLiterals;

namespace {

struct StartingMarkups {
    double general = 56.25;
    QMap<QString, double> own{// by "category|group"; every other rule takes the markup of the level above
        {u"standard_windows|window_hardware"_s, 45}, {u"doors|category_default"_s, 60}};
};

struct DemoPricingRules {
    QHash<QString, StartingMarkups> ofProduction;
};

struct MarkupGroup {
    QString key, label;
    bool isEnabled = true;
};

struct MarkedUpCategory {
    QString key, label;
    QList<MarkupGroup> groups; // none: it is still to come
};

const QList<MarkedUpCategory>& markedUpCategories()
{
    const MarkupGroup base{u"category_default"_s, u"Базовая наценка категории"_s};
    const MarkupGroup profiles{u"profiles"_s, u"Профили"_s}, reinforcements{u"reinforcements"_s, u"Армирование"_s};
    const MarkupGroup fillings{u"glass_units"_s, u"Заполнения"_s};
    static const QList<MarkedUpCategory> categories{
        {u"global"_s, u"Общая наценка"_s, {{u"default"_s, u"Общая наценка производства"_s}}},
        {u"standard_windows"_s, u"Стандартные окна"_s,
            {base, profiles, reinforcements, fillings, {u"window_hardware"_s, u"Фурнитура"_s},
                {u"installation"_s, u"Монтаж"_s, false}}},
        {u"doors"_s, u"Двери"_s,
            {base, profiles, reinforcements, fillings, {u"door_hardware"_s, u"Дверная фурнитура"_s}}},
        {u"portals"_s, u"Порталы"_s, {}},
    };
    return categories;
}

double markupInForce(const StartingMarkups& markups, const QString& category, const QString& group)
{
    const double base = markups.own.value(category + "|category_default"_L1, markups.general);
    return markups.own.value(category + u'|' + group, base);
}

QJsonObject ruleJson(const StartingMarkups& markups, const QString& category, const MarkupGroup& group)
{
    const auto own = markups.own.constFind(category + u'|' + group.key);
    const bool isGeneral = category == "global"_L1, hasOwn = own != markups.own.constEnd();
    return {{u"category_key"_s, category}, {u"group_key"_s, group.key}, {u"label"_s, group.label},
        {u"use_default"_s, !isGeneral && !hasOwn}, {u"markup_percent"_s, hasOwn ? QJsonValue(*own) : QJsonValue()},
        {u"effective_markup_percent"_s, markupInForce(markups, category, group.key)}, {u"enabled"_s, group.isEnabled}};
}

QJsonObject rulesAnswer(const StartingMarkups& markups, const QString& wanted)
{
    QJsonArray categories, rules;
    for (const MarkedUpCategory& category : markedUpCategories()) {
        categories.append(QJsonObject{{u"category_key"_s, category.key}, {u"label"_s, category.label},
            {u"enabled"_s, !category.groups.isEmpty()}});
        if (category.key == wanted)
            for (const MarkupGroup& group : category.groups)
                rules.append(ruleJson(markups, wanted, group));
    }
    return {{u"categories"_s, categories}, {u"rules"_s, rules}, {u"default_markup_percent"_s, markups.general},
        {u"selected_category_key"_s, wanted}};
}

// The general markup and every rule that is sent; the others stay.
DemoReply writeRules(StartingMarkups& markups, const QJsonObject& body, const QString& category)
{
    const auto isMarkup = [](const QJsonValue& value) { return value.isDouble() && value.toDouble() >= 0; };
    StartingMarkups written = markups;
    bool isGood = isMarkup(body.value("default_markup_percent"_L1));
    written.general = numberOf(body, u"default_markup_percent");
    for (const QJsonObject& rule : objectsOf(listOf(body, u"rules"))) {
        const QString key = textOf(rule, u"category_key") + u'|' + textOf(rule, u"group_key");
        written.own.remove(key);
        if (isTrue(rule, u"use_default"))
            continue;
        isGood = isGood && isMarkup(rule.value("markup_percent"_L1));
        written.own.insert(key, numberOf(rule, u"markup_percent"));
    }
    if (!isGood)
        return DemoReply::failure(422, u"Наценка должна быть числом не меньше 0"_s);
    markups = written;
    return {.json = rulesAnswer(markups, category)};
}

} // namespace

// Orders know a markup as their own or as the general one, so a group that follows its category gets the category's.
QJsonObject startingTermsOf(DemoService& service, const QString& productionId)
{
    const StartingMarkups markups = service.data<DemoPricingRules>().ofProduction.value(productionId);
    const QJsonObject even = evenMarkups(markups.general, u"order.pricing_terms.default_markup_percent"_s);
    QJsonObject categories = objectOf(even, u"category_rules");
    const QString windows = u"standard_windows"_s;
    QJsonObject rules = objectOf(objectOf(categories, windows), u"rules");
    for (const QString& group : rules.keys())
        if (const double percent = markupInForce(markups, windows, group); percent != markups.general)
            rules.insert(group,
                QJsonObject{{u"group_key"_s, group}, {u"use_default"_s, false}, {u"markup_percent"_s, percent},
                    {u"effective_markup_percent"_s, percent}, {u"source"_s, u"order.pricing_terms.category_rules"_s}});
    categories.insert(windows, QJsonObject{{u"rules"_s, rules}});
    QJsonObject terms = usualPricingTerms();
    terms.remove("pricing_profile"_L1); // nobody has chosen one
    terms.insert("default_markup_percent"_L1, markups.general);
    terms.insert("category_rules"_L1, categories);
    return terms;
}

QJsonObject startingTerms(DemoService& service, const DemoMember& member, const QString& productionId)
{
    return startingTermsOf(service,
        productionId.isEmpty() ? mainProductionOf(service.data<DemoCatalogs>(), member.companyId) : productionId);
}

void addPricingRules(DemoService& service)
{
    const auto on = [&service](const QByteArray& method, const QString& path,
                        DemoReply (*answer)(StartingMarkups&, const DemoRequest&)) {
        service.on(method, u"/api/finance/"_s + path, [&service, answer](const DemoRequest& request) {
            if (!mayUseFinance(request))
                return DemoReply::failure(
                    403, u"Наценки видят руководитель, старший менеджер и начальник производства"_s);
            const QString production = productionOf(service.data<DemoCatalogs>(), request);
            return answer(service.data<DemoPricingRules>().ofProduction[production], request);
        });
    };
    on("GET", u"pricing-rules"_s, [](StartingMarkups& markups, const DemoRequest& request) {
        return DemoReply{.json = rulesAnswer(markups, request.query.queryItemValue(u"category_key"_s))};
    });
    on("PUT", u"pricing-rules"_s, [](StartingMarkups& markups, const DemoRequest& request) {
        return writeRules(markups, request.json(), request.query.queryItemValue(u"category_key"_s));
    });
    on("GET", u"pricing-readiness"_s, [](StartingMarkups&, const DemoRequest&) {
        return DemoReply{.json = QJsonObject{{u"is_ready"_s, true}}};
    });
}
