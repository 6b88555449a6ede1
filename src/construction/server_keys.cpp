#include "construction/server_keys.h"

#include <QSet>

using namespace Qt::StringLiterals;

namespace {

// Each of them also comes as `orderId`.
const QString serverKeys = uR"(
    id order_id created_at position_number position_label position_display_label position_status profile_system
    glass_type assembly_group_id assembly_module_index
    reasons reason_codes reason_display info_messages info_codes issues
    size_label product_type_label construction_label profile_label glass_label hardware_label lamination_label
    lamination_type_label
    configuration_hash resolved_snapshot resolved_snapshot_source resolved_snapshot_version
    resolved_snapshot_schema_version resolved_snapshot_builder_version snapshot_version builder_version source_mode
    audit document_audit calculation_snapshot calculation_engine_version
    pricing_result pricing_context_snapshot pricing_terms pricing_terms_mode pricing_summary pricing_status
    pricing_issues price_input_provenance breakdown materials production_specification
    commercial_state commercial_offer line_states_by_item_id line_change_details_by_item_id commercial_line_state
    commercial_line_details unit_cost unit_price total_cost total_price)"_s;

QString inCamelCase(const QString& key)
{
    QStringList words = key.split(u'_');
    for (qsizetype i = 1; i < words.size(); ++i)
        words[i][0] = words[i][0].toUpper();
    return words.join(QString());
}

QSet<QString> allServerKeys()
{
    QSet<QString> keys{u"commercialLineDetailsByItemId"_s};
    for (const QString& key : serverKeys.simplified().split(u' ')) {
        keys.insert(key);
        keys.insert(inCamelCase(key));
    }
    return keys;
}

} // namespace

bool isServerOnlyKey(const QString& key)
{
    static const QSet<QString> keys = allServerKeys();
    return keys.contains(key);
}

bool isServerOnlyConfigurationKey(const QString& key)
{
    return isServerOnlyKey(key) || key == "constructor_preview_data_url"_L1 || key == "constructorPreviewDataUrl"_L1;
}

QJsonObject withoutServerKeys(const QJsonObject& configuration)
{
    QJsonObject kept;
    for (auto member = configuration.begin(); member != configuration.end(); ++member)
        if (!isServerOnlyConfigurationKey(member.key()))
            kept.insert(member.key(), *member);
    return kept;
}

QJsonObject stripServerOnlyKeys(QJsonObject item)
{
    for (const QString& key : item.keys())
        if (isServerOnlyKey(key))
            item.remove(key);
    if (const QJsonValue configuration = item.value(u"configuration"); configuration.isObject())
        item.insert(u"configuration", withoutServerKeys(configuration.toObject()));
    return item;
}
