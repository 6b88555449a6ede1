#include "catalog_data/door_components.h"
#include "catalog_data/hardware_systems.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace door_components_test {

using namespace Qt::StringLiterals;

TEST(DoorComponents, areSortedByKindThenOrderThenName)
{
    const auto part = [](const QString& name, const QString& kind, const QString& group, QJsonValue order = {}) {
        return QJsonObject{
            {u"name"_s, name}, {u"component_kind"_s, kind}, {u"component_group"_s, group}, {u"sort_order"_s, order}};
    };
    QList<QJsonObject> parts{part(u"1"_s, u"cylinder_key_thumbturn"_s, u"lock"_s), part(u"2"_s, u"?"_s, {}),
        part(u"3"_s, u"other_lock"_s, u"lock"_s), part(u"5"_s, u"surface_hinge"_s, u"hinge"_s, u"7.5"_s),
        part(u"4"_s, u"new"_s, u"hinge"_s), part(u"6"_s, u"surface_hinge"_s, u"hinge"_s, u"7"_s)};
    sortDoorComponents(parts);
    QString order;
    for (const QJsonObject& each : parts)
        order += each.value("name"_L1).toString();
    EXPECT_EQ(order, u"645312"_s);
}

TEST(DoorComponents, knowTheirSupplier)
{
    EXPECT_EQ(doorSupplierFilterOptions({{{u"supplier_name"_s, u" tbm-сервис"_s}}, {{u"supplier_name"_s, u"ТБМ "_s}},
                  {{u"supplier_name"_s, u"Замки  и К"_s}}, {{u"supplier_name"_s, u"замки и к"_s}}, {}}),
        (QList<SupplierFilterOption>{{u"tbm"_s, u"TBM"_s}, {u"замки и к"_s, u"Замки и К"_s}}));
    const QList<QJsonObject> parts{{{u"supplier_name"_s, u""_s}, {u"supplierName"_s, u"Б"_s}},
        {{u"supplier"_s, u"б"_s}}, {{u"supplier_name"_s, u""_s}, {u"notes"_s, u"склад ТБМ"_s}},
        {{u"supplierName"_s, u"А"_s}}};
    EXPECT_EQ(doorComponentSupplierOptions(parts), (QStringList{u"А"_s, u"б"_s, u"ТБМ"_s, u"Без поставщика"_s}));
}

TEST(DoorComponents, areOfferedAsTheCatalogHasThem)
{
    DemoService service;
    service.takeAnyBody();
    SignedInClient api(service, u"technologist@rivton.test"_s);
    const auto nameOffered = [&](const QString& id) {
        const QList<QJsonObject> parts = finished(fetchDoorHardwareComponents(api, demoMainProduction));
        const QJsonObject* part = withId(parts, id);
        return part ? textOf(*part, u"name") : QString();
    };
    const QString id = textOf(
        finished(createDoorHardwareCatalogComponent(api, {{u"name"_s, u"Ручка"_s}, {u"is_active"_s, true}})), u"id");
    EXPECT_EQ(nameOffered(id), u"Ручка"_s);
    finished(updateDoorHardwareCatalogComponent(api, id, {{u"is_active"_s, false}}));
    EXPECT_EQ(nameOffered(id), QString());
    const QList<QJsonObject> catalog = finished(fetchDoorHardwareCatalogComponents(api));
    EXPECT_TRUE(withId(catalog, id));
    EXPECT_EQ(nameOffered(u"door-part-1"_s), u"Нажимной гарнитур, белый"_s);
    finished(deleteDoorHardwareCatalogComponent(api, u"door-part-1"_s));
    EXPECT_EQ(nameOffered(u"door-part-1"_s), QString());
    EXPECT_EQ(finished(fetchHardwareCatalogSystems(api, u"door"_s)).size(), 2);
}

} // namespace door_components_test
