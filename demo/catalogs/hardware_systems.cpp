#include "demo/catalogs/catalogs.h"

using namespace Qt::StringLiterals;

QList<QJsonObject> demoHardwareSystems()
{
    const struct {
        QString brand;
        QString series;
        QString code;
        bool isEnabled;
        bool canMicrovent;
    } rows[] = {
        {u"ACCADO"_s, QString(), u"accado-v1"_s, true, true},
        {u"MACO"_s, u"MULTI-MATIC"_s, u"maco-multi-matic-v1"_s, true, true},
        {u"Roto"_s, u"NX"_s, u"roto-nx-pvc-v1"_s, true, false},
        {u"Futuruss"_s, QString(), u"futuruss-v1"_s, true, true},
        {u"Winkhaus"_s, u"activPilot"_s, u"winkhaus-activpilot-concept-v1"_s, false, false},
    };
    QList<QJsonObject> entries;
    for (const auto& row : rows) {
        const QString id = u"hardware-"_s + row.code;
        const QJsonObject system{{u"id"_s, id}, {u"brand"_s, row.brand}, {u"series"_s, row.series},
            {u"system_code"_s, row.code}, {u"application_scope"_s, u"window"_s}, {u"catalog_role"_s, u"base"_s},
            {u"is_active"_s, true}};
        entries.append({{u"hardware_system_id"_s, id}, {u"hardware_system"_s, system}, {u"is_enabled"_s, row.isEnabled},
            {u"is_default"_s, entries.isEmpty()}, {u"default_microvent"_s, false},
            {u"default_microvent_supported"_s, row.canMicrovent}, {u"notes"_s, QJsonValue()}});
    }
    return entries;
}
