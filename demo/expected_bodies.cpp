#include "demo/expected_bodies.h"

#include "core/json.h"

#include <QJsonObject>
#include <QMap>

using namespace Qt::StringLiterals;

namespace {

// "total.kind" stands inside "total", "lines.*.name" in each entry of a list. "?": it may be missing; "!": it may not
// be null.
struct ExpectedBody {
    const char* operation;
    const char* keys;
};
constexpr ExpectedBody expectedBodyTable[]{
    {"PUT /api/orders/:id", "production_id? address? notes? installation_required? substatus_id?"},
    {"POST /api/orders/", "client_id! production_id? address? notes?"},
    {"POST /api/clients/", "name! phone"},
    {"PUT /api/clients/:id", "name! phone"},
    {"PUT /api/orders/:id/statics-settings",
        "enabled! wind_region wind_region_override! installation_height_m terrain_category control_policy!"},
    {"PUT /api/orders/:id/responsible-manager", "manager_id!"},
    {"PUT /api/order-statuses/system",
        "statuses! statuses.*.status_code! statuses.*.label! statuses.*.color_value! statuses.*.sort_order!"},
    {"POST /api/order-statuses/substatuses", "system_status! label! color_value! sort_order!"},
    {"PATCH /api/order-statuses/substatuses/:id", "label! color_value! sort_order! is_active!"},

    {"PUT /api/orders/:id/pricing-terms",
        "pricing_profile_id default_markup_percent! category_rules "
        "total_adjustment! total_adjustment.kind! total_adjustment.percent! total_adjustment.amount! "
        "tax_terms! tax_terms.mode! fake_discount! fake_discount.enabled! fake_discount.percent! "
        "stock_bar_pricing! stock_bar_pricing.mode!"},
    {"POST /api/order-pricing-profiles", "default_markup_percent! category_rules! production_id! name! scope!"},
    {"PUT /api/order-pricing-profiles/:id", "name! default_markup_percent! category_rules!"},
    {"PUT /api/finance/pricing-rules",
        "default_markup_percent! category_key! rules! rules.*.category_key! rules.*.group_key! rules.*.use_default! "
        "rules.*.markup_percent?"},
    {"PUT /api/finance/profile-prices/:id", "price_per_meter"},
    {"PUT /api/finance/profile-prices/:id", "price_per_unit"},
    {"PUT /api/finance/hardware-prices/:id", "price_per_unit"},
    {"PUT /api/finance/glass-prices/:id", "price_per_sqm"},
    {"PUT /api/finance/decorative-bar-prices/:id", "price_per_meter"},
    {"PATCH /api/finance/installation-materials/:id/purchase-price", "purchase_price"},
    {"PUT /api/finance/installation-materials/markup", "markup_percent!"},

    {"POST /api/installations",
        "order_id! assignee assignee.kind! assignee.id! scheduled_start_date! scheduled_end_date "
        "scheduled_start_time! scheduled_end_time address_override floor_override has_elevator_override "
        "contact_phone_override technical_assignment! technical_assignment.version! technical_assignment.work_scope? "
        "technical_assignment.access_conditions? technical_assignment.special_requirements? "
        "technical_assignment.additional_notes? technical_assignment.acceptance_requirements? "
        "technical_assignment.checklist? notes allow_conflict!"},
    {"POST /api/installations",
        "order_id! assignee? assignee.kind! assignee.id! scheduled_start_date! scheduled_end_date? "
        "scheduled_start_time! scheduled_end_time? technical_assignment! technical_assignment.version! "
        "allow_conflict!"},
    {"PATCH /api/installations/:id",
        "assignee assignee.kind! assignee.id! scheduled_start_date! scheduled_end_date scheduled_start_time! "
        "scheduled_end_time address_override floor_override has_elevator_override contact_phone_override "
        "technical_assignment! technical_assignment.version! technical_assignment.work_scope? "
        "technical_assignment.access_conditions? technical_assignment.special_requirements? "
        "technical_assignment.additional_notes? technical_assignment.acceptance_requirements? "
        "technical_assignment.checklist? notes allow_conflict!"},
    {"PUT /api/installations/:id/lines",
        "lines! lines.*.id? lines.*.catalog_item_id? lines.*.item_type! lines.*.name! lines.*.description? "
        "lines.*.unit! lines.*.quantity! lines.*.unit_sale_price? lines.*.unit_cost_price? lines.*.notes? "
        "lines.*.sort_order!"},
    {"POST /api/installations/:id/reschedule",
        "scheduled_start_date! scheduled_end_date? scheduled_start_time! scheduled_end_time? assignee assignee.kind! "
        "assignee.id! allow_conflict!"},
    {"PUT /api/installations/schedule-settings",
        "working_days! day_start_time! day_end_time! default_duration_minutes! slot_step_minutes!"},
    {"POST /api/installations/external-installers", "display_name! phone organization notes is_active!"},
    {"PATCH /api/installations/external-installers/:id", "display_name! phone organization notes is_active!"},
    {"POST /api/installations/catalog-items",
        "item_type! name! description unit! default_sale_price default_cost_price suggestion_rule! coefficient! "
        "waste_percent! rounding_step sort_order! is_active!"},
    {"PATCH /api/installations/catalog-items/:id",
        "item_type! name! description unit! default_sale_price default_cost_price suggestion_rule! coefficient! "
        "waste_percent! rounding_step sort_order! is_active!"},
    {"POST /api/catalog/installation-materials",
        "name! description unit! suggestion_rule! coefficient! waste_percent! rounding_step sort_order! is_active! "
        "production_id!"},
    {"PATCH /api/catalog/installation-materials/:id",
        "name! description unit! suggestion_rule! coefficient! waste_percent! rounding_step sort_order! is_active!"},
    {"PATCH /api/catalog/installation-materials/:id", "is_active!"},

    {"POST /api/decorative-bars",
        "kind! article! name! color! width_mm! min_edge_axis_mm! min_axis_spacing_mm! min_cavity_width_mm "
        "max_cavity_width_mm is_active! production_id!"},
    {"PUT /api/decorative-bars/:id",
        "kind! article! name! color! width_mm! min_edge_axis_mm! min_axis_spacing_mm! min_cavity_width_mm "
        "max_cavity_width_mm is_active!"},
    {"PUT /api/decorative-bars/:id", "is_default!"},
    {"POST /api/glass-types/",
        "filling_type_id formula! thickness_mm! filling_color_mode filling_color_id feature_tags! is_energy_saving! "
        "is_multifunctional! is_tinted! notes production_id!"},
    {"PUT /api/glass-types/:id",
        "filling_type_id formula! thickness_mm! filling_color_mode filling_color_id feature_tags! is_energy_saving! "
        "is_multifunctional! is_tinted! notes production_id!"},
    {"PUT /api/glass-types/:id", "is_active!"},
    {"POST /api/glass-types/filling-types", "production_id! name! is_active!"},
    {"POST /api/hardware-catalog/door-components",
        "system_id? component_group! component_kind! name! article! manufacturer supplier_name quantity_per_door! "
        "unit! backset_mm notes is_active! sort_order!"},
    {"PUT /api/hardware-catalog/door-components/:id",
        "system_id? component_group! component_kind! name! article! manufacturer supplier_name quantity_per_door! "
        "unit! backset_mm notes is_active! sort_order!"},
    {"PUT /api/hardware-catalog/door-components/:id", "is_active!"},
    {"POST /api/profile-systems/",
        "brand! series! system_type! hardware_groove_axis_mm profile_strike_seal_thickness_mm is_active! notes?"},
    {"PUT /api/profile-systems/:id",
        "brand! series! system_type! hardware_groove_axis_mm profile_strike_seal_thickness_mm is_active! notes?"},
    {"PUT /api/profile-systems/elements/:id", "is_active! is_enabled_for_production?"},
    {"PUT /api/profile-systems/elements/:id", "is_enabled_for_production! notes?"},
    {"PUT /api/productions/:id/profile-systems/:id",
        "stock_length_mm! reinforcement_stock_length_mm! weld_allowance_per_end_mm "
        "mullion_machining_allowance_per_end_mm notes"},
    {"PUT /api/productions/:id/profile-systems/:id", "is_enabled! is_default? notes"},
    {"PUT /api/productions/:id/profile-elements/:id",
        "is_enabled! is_default! price_per_meter price_per_meter_colored notes"},
    {"PUT /api/productions/:id/profile-element-links/:id", "is_enabled! is_default! quantity unit notes"},
    {"PUT /api/productions/:id/profile-systems/:id/strike-plates",
        "selections! selections.*.hardware_system_id! selections.*.setting_key! selections.*.choice_code!"},
    {"PUT /api/productions/:id/profile-systems/:id/aluminum-threshold-settings",
        "is_enabled! notes rules! rules.*.frame_element_id! rules.*.threshold_variant_id! "
        "rules.*.side_frame_reduction_mm rules.*.threshold_length_deduction_mm rules.*.notes"},
    {"PUT /api/productions/:id/hardware-systems/:id", "is_enabled! is_default? default_microvent? notes"},
    {"PUT /api/settings/production", "updates! updates.*.key! updates.*.value"},
    {"PUT /api/settings/profile-overrides/:id", "*.setting_key! *.value"},

    {"PUT /api/company/document-design",
        "expected_revision! template_code! company_name! tagline phone email website address accent_color!"},
    {"PUT /api/company/order-access-policy", "mode!"},
    {"POST /api/company/invitations", "email! role! full_name? phone?"},
};

QJsonObject faultAt(const QJsonArray& place, const QString& type, const QString& text)
{
    return {{u"type"_s, type}, {u"loc"_s, place}, {u"msg"_s, text}};
}

void addFaults(QJsonArray& faults, const QJsonValue& value, const QStringList& expected, const QJsonArray& place)
{
    const auto inside = [&place](const QJsonValue& key) {
        QJsonArray path = place;
        path.append(key);
        return path;
    };
    QMap<QString, QStringList> below; // of each key, in order
    QStringList optional, filled;
    for (const QString& path : expected) {
        const QString key = path.section(u'.', 0, 0);
        const QString name = key.endsWith(u'?') || key.endsWith(u'!') ? key.chopped(1) : key;
        if (key.endsWith(u'?'))
            optional.append(name);
        if (key.endsWith(u'!'))
            filled.append(name);
        const QString rest = path.section(u'.', 1);
        below[name] += rest.isEmpty() ? QStringList() : QStringList(rest);
    }
    if (below.contains(u"*"_s)) {
        const QJsonArray list = value.toArray();
        for (qsizetype i = 0; i < list.size(); ++i)
            addFaults(faults, list[i], below[u"*"_s], inside(i));
        return;
    }
    if (below.isEmpty() || value.isNull())
        return;
    const QJsonObject object = value.toObject();
    for (auto key = below.begin(); key != below.end(); ++key) {
        const QJsonValue part = object.value(key.key());
        if (part.isUndefined() && !optional.contains(key.key()))
            faults.append(faultAt(inside(key.key()), u"missing"_s, u"Field required"_s));
        else if (part.isNull() && filled.contains(key.key()))
            faults.append(faultAt(inside(key.key()), u"none_forbidden"_s, u"Input should not be null"_s));
        else if (!part.isUndefined())
            addFaults(faults, part, *key, inside(key.key()));
    }
    for (const QString& key : object.keys())
        if (!below.contains(key))
            faults.append(faultAt(inside(key), u"extra_forbidden"_s, u"Extra inputs are not permitted"_s));
}

} // namespace

QList<QStringList> expectedBodies(const QByteArray& method, const QString& pattern)
{
    QList<QStringList> bodies;
    for (const ExpectedBody& one : expectedBodyTable)
        if (QString::fromLatin1(one.operation) == QString::fromLatin1(method) + u' ' + pattern)
            bodies.append(QString::fromLatin1(one.keys).split(u' '));
    return bodies;
}

QJsonArray faultsOf(const QList<QStringList>& expected, const QByteArray& body)
{
    QJsonArray fewest;
    for (const QStringList& keys : expected) {
        QJsonArray faults;
        addFaults(faults, decodeJson(body), keys, {u"body"_s});
        if (faults.isEmpty())
            return {};
        if (fewest.isEmpty() || faults.size() < fewest.size())
            fewest = faults;
    }
    return fewest;
}
