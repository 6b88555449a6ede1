/*
 * Compares the bodies that the client's forms write with those that the demo service expects.
 * Records go from JSON through the form of their kind and back to JSON, and faultsOf lists what
 * differs from expectedBodies. The first test covers many routes with sparse records, the second
 * sends a real change through changeKnowingly, and the last makes sure that faultsOf finds faults
 * at all.
 */
#include "catalog_data/changed_record.h"
#include "catalogs/glazing_bars/glazing_bar_form.h"
#include "catalogs/hardware/door_component_form.h"
#include "catalogs/profiles/profile_system_fields.h"
#include "demo/expected_bodies.h"
#include "installations/card/installation_draft.h"
#include "installations/records/planning_settings.h"
#include "installations/settings/external_installer_form.h"
#include "installations/settings/installation_material.h"
#include "installations/settings/work_fields.h"
#include "pricing/markup_profile.h"
#include "pricing/pricing_terms.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace written_bodies_test {

using namespace Qt::StringLiterals;

// Text that holds no object becomes an empty one.
static QJsonObject json(const QByteArray& text)
{
    return decodeJson(text).toObject();
}

// What a server has kept for years: keys that it only answers, and gaps where others came later. What the expected
// bodies are stands in the demo service, which refuses all others.
TEST(WrittenBodies, haveEveryKeyThatTheServerExpectsAndNoOther)
{
    // Serves several forms that have nothing to do with each other. None of these keys may come
    // back in a body unless the route expects it, and each form has to fill in all that is
    // missing.
    const QJsonObject strange = json(R"({"id": "7", "company_id": "c", "production_id": "p", "updated_at": "x"})");
    const QJsonObject emptyTerms = json(R"({"production_id": "p", "stock_bar_pricing": {}, "fake_discount": {},
        "total_adjustment": {}, "tax_terms": {"mode": "vat_22", "label": "НДС 22%", "rate_percent": 22}})");
    const QJsonObject profile = json(R"({"id": "7", "scope": "shared", "can_edit": true, "markup_terms": {}})");
    const QJsonObject installation = json(R"({"id": "5", "order_id": "7", "scheduled_start_date": "2026-03-12",
        "scheduled_start_time": "09:00", "technical_assignment": {"summary": "Окна", "safety": "Каска"}})");
    const InstallationDraft card = InstallationDraft::of(parseInstallation(installation));
    const auto shownProfile = MarkupProfileForm::of(profile);
    const struct {
        QByteArray method;
        QString path;
        QJsonObject body;
    } cases[] = {
        {"PUT", u"/api/orders/:id/pricing-terms"_s, pricingTermsRequestBody({})},
        {"PUT", u"/api/orders/:id/pricing-terms"_s, pricingTermsRequestBody(emptyTerms)},
        {"PUT", u"/api/order-pricing-profiles/:id"_s, shownProfile.requestBody(profile, shownProfile)},
        {"POST", u"/api/installations"_s, installationToJson(card, true, false)},
        {"PATCH", u"/api/installations/:id"_s, installationToJson(card, false, true)},
        {"PUT", u"/api/installations/schedule-settings"_s, planningSettingsToJson(parsePlanningSettings(strange))},
        {"PATCH", u"/api/installations/external-installers/:id"_s, externalInstallerToJson(strange)},
        {"PATCH", u"/api/installations/catalog-items/:id"_s,
            WorkFields::of(parseInstallationCatalogItem(strange)).record()},
        {"PATCH", u"/api/catalog/installation-materials/:id"_s, MaterialFields::of(strange).record()},
        {"PUT", u"/api/decorative-bars/:id"_s, GlazingBarForm::of(strange).record()},
        {"PUT", u"/api/hardware-catalog/door-components/:id"_s,
            doorComponentFormToJson(initDoorComponentEditor(strange, {}), strange)},
        {"PUT", u"/api/profile-systems/:id"_s, ProfileSystemFields::of(strange).record(strange)},
    };
    for (const auto& [method, path, body] : cases) {
        const QList<QStringList> expected = expectedBodies(method, path);
        // Catches a path or method for which the demo service knows no body; the case would
        // otherwise not be checked against anything.
        EXPECT_FALSE(expected.isEmpty()) << qPrintable(path);
        EXPECT_EQ(faultsOf(expected, encodeJson(body)), QJsonArray()) << qPrintable(path);
    }
}

// Columns that came later are empty there, and numbers may be texts: who changes the name sends what the form shows.
TEST(WrittenBodies, ofFormerRecordsHaveThePresentForm)
{
    DemoService service;
    SignedInClient api(service);
    // Opens the stored record in its form, changes the name, and returns the body that `update`
    // was given. The body is kept behind a shared pointer, because the coroutine gets its own copy
    // of the capture and the result is read out here afterwards.
    const auto sentWithNewName = [&api](const QJsonObject& stored, std::function<QJsonObject(QJsonObject)> formOf) {
        const auto sent = std::make_shared<QJsonObject>();
        const auto update = [sent](QJsonObject body) -> Task<QJsonObject> {
            *sent = body;
            co_return body;
        };
        // The server's record is still the one that was opened, so nobody else's change comes
        // between.
        const auto read = [stored]() -> Task<QList<QJsonObject>> { co_return QList{stored}; };
        QJsonObject typed = formOf(stored);
        const auto change = std::make_shared<RecordChange>(
            RecordChange{.update = update, .read = read, .formOf = formOf, .opened = stored});
        for (const QString& key : typed.keys())
            change->labels.insert(key, key);
        typed.insert("name"_L1, u"Новый"_s);
        // Runs the change to its end before the body is read. If `update` were never called, the
        // returned object would be empty and the expectations below would fail.
        finished(changeKnowingly(api, change, typed));
        return *sent;
    };
    // The text "18.50" must go out as the number 18.5, the empty is_active as true and the empty
    // min_edge_axis_mm as 50. The spacing keeps all its digits, the id is left out, and the cavity
    // widths, which the record lacks, are sent as null.
    const QJsonObject bar = sentWithNewName(json(R"({"id": "7", "kind": "overlay", "name": "Старый", "is_active": null,
        "width_mm": "18.50", "min_edge_axis_mm": null, "min_axis_spacing_mm": 33.333333})"),
        [](const QJsonObject& stored) { return GlazingBarForm::of(stored).record(); });
    EXPECT_EQ(bar,
        json(R"({"kind": "overlay", "name": "Новый", "article": "", "color": "", "is_active": true, "width_mm": 18.5,
        "min_edge_axis_mm": 50, "min_axis_spacing_mm": 33.333333, "min_cavity_width_mm": null,
        "max_cavity_width_mm": null})"));
    // One system is on offer, and the form must not pick it for a part whose system_id is empty.
    const QJsonObject doorPart = sentWithNewName(json(R"({"id": "7", "system_id": null})"), [](QJsonObject stored) {
        return doorComponentFormToJson(initDoorComponentEditor(stored, {json(R"({"id": "first"})")}), stored);
    });
    // A key that is missing would be undefined and not null, so this also proves that it was sent.
    EXPECT_TRUE(doorPart.value("system_id"_L1).isNull()) << "it still fits all systems";
}

TEST(WrittenBodies, areRefusedWithWhatIsWrongWithThem)
{
    const QList<QStringList> expected = expectedBodies("PUT", u"/api/orders/:id/pricing-terms"_s);
    // Starts from a body that the first test finds to be in order and spoils it in three ways: a
    // key too many inside tax_terms, a null where none may be, and a key that is missing.
    QJsonObject body = pricingTermsRequestBody({});
    body.insert("tax_terms"_L1, json(R"({"mode": "none", "label": "Без НДС"})"));
    body.insert("default_markup_percent"_L1, QJsonValue());
    body.remove("fake_discount"_L1);
    QStringList faults;
    // Makes one line of each fault, its place joined by dots and then its type: body, tax_terms
    // and label become "body.tax_terms.label extra_forbidden".
    for (const QJsonValue& fault : faultsOf(expected, encodeJson(body)))
        faults << textsOf(fault["loc"_L1].toArray()).join(u'.') + u' ' + fault["type"_L1].toString();
    // The lists are compared in order, and the faults are expected by key and not in the order of
    // the changes above.
    EXPECT_EQ(faults,
        (QStringList{u"body.default_markup_percent none_forbidden"_s, u"body.fake_discount missing"_s,
            u"body.tax_terms.label extra_forbidden"_s}));
}

} // namespace written_bodies_test
