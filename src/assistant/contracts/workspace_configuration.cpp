#include "assistant/contracts/workspace_configuration.h"

#include "assistant/contracts/contract_table.h"

using namespace Qt::StringLiterals;

namespace {

// An id is taken as it comes, and goes back like that.
std::optional<QString> idOf(const QJsonValue& value)
{
    return value.isNull() || value.isUndefined() ? std::nullopt : std::optional(textOf(value));
}

Field<AiWorkspaceConfiguration> idField(QLatin1StringView key, std::optional<QString> AiWorkspaceConfiguration::*member)
{
    Field<AiWorkspaceConfiguration> id = field(key, member);
    id.read = [member](AiWorkspaceConfiguration& record, const QJsonValue& value, const ContractPlace&) {
        record.*member = idOf(value);
    };
    return id;
}

QJsonObject sashJson(const QJsonObject& sash)
{
    return {{u"sash_index"_s, sash.value("sash_index"_L1)}, {u"opening_type"_s, sash.value("opening_type"_L1)},
        {u"has_mosquito_net"_s, isTrue(sash, u"has_mosquito_net")}, {u"handle_side"_s, sash.value("handle_side"_L1)}};
}

Field<AiWorkspaceConfiguration> sashesField()
{
    Field<AiWorkspaceConfiguration> sashes = field("sashes"_L1, &AiWorkspaceConfiguration::sashes);
    sashes.write = [](const AiWorkspaceConfiguration& configuration) {
        QJsonArray list;
        for (const QJsonObject& sash : configuration.sashes)
            list.append(sashJson(sash));
        return QJsonValue(list);
    };
    return sashes;
}

} // namespace

template <> QList<Field<AiWorkspaceConfiguration>> Contract<AiWorkspaceConfiguration>::fields()
{
    using R = AiWorkspaceConfiguration;
    return {
        constant<R>("contract_version"_L1, u"1"_s), constant<R>("product_type"_L1, u"window"_s),
        field("width_mm"_L1, &R::widthMm), field("height_mm"_L1, &R::heightMm),
        idField("profile_system_id"_L1, &R::profileSystemId), idField("glass_type_id"_L1, &R::glassTypeId),
        field("lamination"_L1, &R::lamination), field("lamination_type"_L1, &R::laminationType),
        constant<R>("quantity"_L1, 1), field("configuration"_L1, &R::configuration), sashesField(),
        checkedOnly<R, QString>("construction_type"_L1), // only the server knows it
    };
}

AiWorkspaceConfiguration workspaceConfigurationFromConstructor(const QJsonObject& payload)
{
    if (!payload.value("configuration"_L1).isObject())
        throw FormatError(u"Конструктор не вернул configuration"_s);
    if (!payload.value("sashes"_L1).isArray())
        throw FormatError(u"Конструктор не вернул sashes"_s);
    const ContractPlace place;
    const auto inside = [&](QLatin1StringView key) { return place.member(key); };
    return {.widthMm = readContractInt(payload.value("width_mm"_L1), inside("width_mm"_L1)),
        .heightMm = readContractInt(payload.value("height_mm"_L1), inside("height_mm"_L1)),
        .profileSystemId = idOf(payload.value("profile_system_id"_L1)),
        .glassTypeId = idOf(payload.value("glass_type_id"_L1)),
        .lamination = readContractText(payload.value("lamination"_L1), inside("lamination"_L1)),
        .laminationType = readContractText(payload.value("lamination_type"_L1), inside("lamination_type"_L1)),
        .configuration = objectOf(payload, u"configuration"),
        .sashes = objectsOf(listOf(payload, u"sashes"))};
}

QByteArray canonicalWorkspaceJson(const AiWorkspaceConfiguration& configuration)
{
    return canonicalJsonText(writeContract(configuration));
}
