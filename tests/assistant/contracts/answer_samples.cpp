/*
 * Builds the JSON answers of the assistant's service that tests read as contracts. Small builders
 * return one object each, and larger answers are put together from them with the with helper, so a
 * change in a shared piece reaches the answers that embed it. Ids, fingerprints, revisions and
 * amounts are repeated across the objects on purpose and have to be changed together. Nothing is
 * cached: each call decodes its text again and returns a fresh object that a test may alter
 * freely.
 */
#include "answer_samples.h"

#include "core/json.h"

#include <QJsonArray>

using namespace Qt::StringLiterals;

namespace answer_samples {
namespace {

// Text whose top level is not an object comes out as an empty object, because that is what
// toObject returns for other values. A mistake in a literal may therefore show up later as absent
// keys.
QJsonObject json(const char* text)
{
    return decodeJson(text).toObject();
}

// Takes the object by value and returns the changed copy, so calls can be nested and the caller's
// object stays as it was. A key that is already present is overwritten.
QJsonObject with(QJsonObject object, const QString& key, const QJsonValue& value)
{
    object.insert(key, value);
    return object;
}

// Describes a window of 1300 by 1400 mm split vertically. One ratio, 0.5, separates two sections,
// so sections has one entry more than split_ratios: a fixed one and a turn-and-tilt one with the
// handle on the left. The excerpt in source_refs is the text of width_mm, so the two change
// together.
QJsonObject intent()
{
    return json(R"({
        "contract_version": "2", "normalizer_version": "product_intent_normalizer.v3", "product_type": "window",
        "width_mm": 1300, "height_mm": 1400, "split_direction": "vertical", "split_ratios": [0.5],
        "equal_sections": true,
        "sections": [{"opening_type": "fixed", "handle_side": null}, {"opening_type": "turn_tilt", "handle_side": "left"}],
        "profile_query": "Профиль 70", "glass_query": "стеклопакет", "glass_thickness_mm": 32, "glass_energy_saving": true,
        "hardware_query": "Фурнитура А", "hardware_microvent_policy": true, "hardware_microvent": false,
        "finish_query": "белый",
        "source_refs": [{"field": "width_mm", "source_type": "user_text",
            "verification": "server_verified_current_turn", "request_id": "product-interpret-1", "excerpt": "1300"}]
    })");
}

// Draws the same window as intent, so size, split and openings have to agree in both. The opening
// pane has its hinges on the right, opposite the left handle given there.
QJsonObject preview()
{
    // Keys inside window_config are in camel case, while those around it are in snake case. The
    // widths agree with profile_drawing: 45 + 18 = 63 for the frame, and 46 + 18 + 18 = 82 for the
    // mullion with a bead on both sides.
    return json(R"({
        "renderer": "window_chart_painter_v1", "geometry_source": "catalog",
        "window_config": {
            "width": 1300, "height": 1400, "frameWidth": 63, "sashWidth": 77, "mullionWidth": 82,
            "lamination": "goldenOak", "laminationType": "outside",
            "rootSection": {
                "paneId": "root", "splitDirection": "vertical", "splitRatios": [0.5], "openingType": "fixed",
                "hasMosquitoNet": false, "hingeSide": null,
                "children": [
                    {"paneId": "a", "splitDirection": null, "splitRatios": [], "openingType": "fixed",
                        "hasMosquitoNet": false, "hingeSide": null, "children": []},
                    {"paneId": "b", "splitDirection": null, "splitRatios": [], "openingType": "turnTilt",
                        "hasMosquitoNet": true, "hingeSide": "right", "children": []}]}},
        "profile_drawing": {"frame_profile_visible_mm": 45, "frame_glazing_bead_mm": 18,
            "mullion_profile_visible_mm": 46, "mullion_glazing_bead_mm": 18, "glazing_gap_mm": 0, "sash_visible_mm": 59,
            "sash_overlap_mm": 8}
    })");
}

} // namespace

// A draft that still needs answers, which is why its status is ambiguous and a question plan is
// present. The constraint ids in the batch are made of a prefix and a name from the lists above:
// "missing:" with the code of a missing field, "ambiguous:" with the field of an ambiguous one.
// Renaming an entry in a list means renaming its constraint too.
QJsonObject draft()
{
    const QJsonObject draft = json(R"({
        "contract_version": "4", "draft_id": "draft-1", "conversation_id": "conversation-1",
        "production_id": "production-1",
        "profile_system": {"id": "p-1", "label": "Профиль 70", "details": null, "match_type": "explicit"},
        "glass_type": {"id": "g-1", "label": "4-16-4", "details": null, "match_type": "exact"},
        "hardware_system": {"id": "h-1", "label": "Фурнитура А", "details": null, "match_type": "exact"},
        "finish_option": {"code": "golden_oak", "label": "Золотой дуб", "details": null, "match_type": "exact"},
        "finish_code": "golden_oak", "finish_label": "Золотой дуб",
        "missing_fields": [{"code": "height_mm", "label": "Высота", "question": "Какая высота окна?"}],
        "ambiguous_fields": [{"field": "glass_type", "label": "Стеклопакет", "query": "стеклопакет",
            "candidates": [{"id": "g-1", "label": "4-16-4", "details": null}]}],
        "validation_issues": [{"code": "wide", "message": "Створка широкая", "severity": "warning"}],
        "status": "ambiguous",
        "question_plan": {"contract_version": "1", "plan_id": "plan-1", "draft_fingerprint": "fingerprint-1",
            "batch": {"batch_id": "batch-1", "constraint_ids": ["missing:height_mm", "ambiguous:glass_type"],
                "text": "Какая высота и какой стеклопакет?", "phrasing_source": "provider", "wording_hash": "hash-1"}},
        "expires_at": "2027-01-01T12:30:00Z"
    })");
    // The nested objects are attached after decoding, since the raw text cannot call the other
    // builders.
    return with(with(draft, u"intent"_s, intent()), u"preview"_s, preview());
}

// Says which tab and which state an answer belongs to. The ids in state are those of draft, while
// the tab id and generation 3 come back in the receipts of readAnswer and replacedWorkspace. The
// workspace fingerprint is also their candidate fingerprint, and the state fingerprint is the base
// fingerprint in replacedWorkspace.
QJsonObject origin()
{
    return json(R"({
        "contract_version": "1", "kind": "product_draft",
        "correlation": {"contract_version": "1", "tab_id": "0b0e3a52-2d0c-4c52-9d6a-3f2f6a1c9a01", "workspace_generation": 3},
        "state": {"draft_id": "draft-1", "conversation_id": "conversation-1", "production_id": "production-1",
            "state_fingerprint": "aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa",
            "workspace_fingerprint": "bbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbb"}
    })");
}

// A turn that changed the draft although the provider is reported as degraded, so the two statuses
// are independent of each other. The receipt repeats the ids of the turn, with request_id under
// the name turn_request_id, and its applied_fields match accepted_fields.
QJsonObject turn()
{
    // The rejected_fields list mixes a real field name with two markers: a plain one saying that
    // clarification is required, and one that carries an id after a colon. A reader must not treat
    // every entry as a field.
    const QJsonObject turn = json(R"({
        "contract_version": "2", "conversation_id": "conversation-1", "request_id": "request-1",
        "production_id": "production-1", "outcome": "applied", "provider_status": "degraded",
        "assistant_text": "Ширина теперь 1300 мм.",
        "applied_receipt": {"contract_version": "1", "conversation_id": "conversation-1",
            "turn_request_id": "request-1", "production_id": "production-1", "draft_id": "draft-1",
            "base_intent_fingerprint": "cccccccccccccccccccccccccccccccccccccccccccccccccccccccccccccccc",
            "resolved_intent_fingerprint": "dddddddddddddddddddddddddddddddddddddddddddddddddddddddddddddddd",
            "artifact_fingerprint": "eeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeee",
            "applied_fields": ["width_mm"], "summaries": ["Ширина 1300 мм"]},
        "accepted_fields": ["width_mm"],
        "rejected_fields": ["glass_query", "clarification_required",
            "clarification_id:0123456789abcdef0123456789abcdef"],
        "unavailable": null
    })");
    return with(with(turn, u"draft"_s, draft()), u"origin"_s, origin());
}

// The counterpart of turn: the draft, the text and the receipt are null, both field lists are
// empty, and the unavailable object is filled in instead. It has contract version 1 where turn has
// 2, and no origin key at all.
QJsonObject unavailableTurn()
{
    return json(R"({
        "contract_version": "1", "conversation_id": "conversation-1", "request_id": "request-1",
        "production_id": "production-1", "outcome": "unavailable", "provider_status": "unavailable",
        "assistant_text": null, "draft": null, "applied_receipt": null, "accepted_fields": [], "rejected_fields": [],
        "unavailable": {"code": "provider_unavailable", "message": "Попробуйте позже.", "retryable": true}
    })");
}

// The draft and the origin belong together because both name draft-1, conversation-1 and
// production-1.
QJsonObject resolvedContext()
{
    return {{u"contract_version"_s, u"2"_s}, {u"draft"_s, draft()}, {u"origin"_s, origin()}};
}

// A finished price with a warning but no blockers, so a warning does not stop the card from being
// ready. With a quantity of 1 the total equals the unit price, 21500.5. The system ids in
// provenance are the ones chosen in draft. There is no block_id here, as chat adds it, while
// preparedOrder embeds the card without one.
QJsonObject calculationCard()
{
    return json(R"({
        "contract_version": "1", "type": "calculation_card", "conversation_id": "conversation-1",
        "request_id": "request-1", "draft_id": "draft-1", "production_id": "production-1", "status": "ready",
        "resolved_status": "ready", "pricing_status": "price_ready",
        "amount": {"currency": "RUB", "unit_price": 21500.5, "quantity": 1, "total_price": 21500.5},
        "warnings": [{"code": "wide", "message": "Створка широкая", "severity": "warning", "source": "resolved_core"}],
        "blockers": [],
        "provenance": {"resolved_builder_version": "7", "pricing_engine": "pricing_engine_v2",
            "pricing_category": "standard", "production_id": "production-1", "profile_system_id": "p-1",
            "glass_type_id": "g-1", "hardware_system_id": "h-1"},
        "calculated_at": "2027-01-01T12:00:00Z"
    })");
}

// A preview of an offer for an order that has changed since the last issue: the base offer is
// version 2 at 41000, and the new total is 43001. That total is two pieces at 21500.5, the unit
// price in calculationCard. The order id and revision 12 are given both at the top and in the
// context, where the revision is named observed_order_revision.
QJsonObject previewArtifact()
{
    return json(R"({
        "kind": "commercial_offer_preview", "order_id": "7d1c2f4e-5a6b-4c7d-8e9f-0a1b2c3d4e5f",
        "order_number_display": "ФП-14280", "order_revision": 12, "status": "calculation", "currency": "RUB",
        "total_amount": 43001, "active_line_count": 1,
        "lines": [{"position_number": 1, "quantity": 2, "line_total": 43001, "width_mm": 1300, "height_mm": 1400,
            "product_type": "window", "status": "changed"}],
        "base_offer": {"offer_id": "1a2b3c4d-5e6f-4a1b-9c2d-3e4f5a6b7c8d", "version": 2, "status": "issued",
            "total_amount": 41000},
        "changed_line_count": 1, "removed_line_count": 0, "filename": "КП ФП-14280.pdf",
        "context": {"contract_version": "1", "kind": "commercial_offer_preview",
            "correlation": {"contract_version": "1", "tab_id": "3c9f1f60-7a7e-4b59-8f0e-6f3c1d2b4a02",
                "workspace_generation": 0},
            "conversation_id": "conversation-1", "order_id": "7d1c2f4e-5a6b-4c7d-8e9f-0a1b2c3d4e5f",
            "observed_order_revision": 12,
            "current_state_fingerprint": "ffffffffffffffffffffffffffffffffffffffffffffffffffffffffffffffff",
            "receipt": "receipt-1", "expires_at": "2027-01-01T12:30:00Z"}
    })");
}

// The issued offer that previewArtifact refers to as its base, with the same offer id, version 2
// and total of 41000. Its context is tied to the offer's id, version and fingerprint, where the
// preview is tied to an order revision.
QJsonObject frozenArtifact()
{
    // The details of the line are null although the offer has a total, so readers have to accept a
    // line with nothing but its position and quantity.
    return json(R"({
        "kind": "commercial_offer_frozen", "order_id": "7d1c2f4e-5a6b-4c7d-8e9f-0a1b2c3d4e5f",
        "order_number_display": "ФП-14280", "offer_id": "1a2b3c4d-5e6f-4a1b-9c2d-3e4f5a6b7c8d", "offer_version": 2,
        "status": "issued", "issued_at": "2026-12-30T09:00:00Z", "valid_until": "2027-01-13T09:00:00Z",
        "currency": "RUB", "total_amount": 41000, "active_line_count": 1,
        "lines": [{"position_number": 1, "quantity": 2, "line_total": null, "width_mm": null, "height_mm": null,
            "product_type": null, "status": null}],
        "filename": "КП ФП-14280.pdf",
        "context": {"contract_version": "1", "kind": "commercial_offer_frozen",
            "correlation": {"contract_version": "1", "tab_id": "3c9f1f60-7a7e-4b59-8f0e-6f3c1d2b4a02",
                "workspace_generation": 0},
            "conversation_id": "conversation-1", "order_id": "7d1c2f4e-5a6b-4c7d-8e9f-0a1b2c3d4e5f",
            "offer_id": "1a2b3c4d-5e6f-4a1b-9c2d-3e4f5a6b7c8d", "offer_version": 2,
            "artifact_fingerprint": "ffffffffffffffffffffffffffffffffffffffffffffffffffffffffffffffff",
            "receipt": "receipt-1", "expires_at": "2027-01-01T12:30:00Z"}
    })");
}

// Wraps the issued offer in the answer to a request to open it. The route ends with the order id
// of that offer, so both change together.
QJsonObject openedArtifact()
{
    const QJsonObject answer = json(R"({
        "contract_version": "1", "conversation_id": "conversation-1", "request_id": "request-1", "status": "ready",
        "issues": [], "message": "Готово", "order_detail_route": "/orders/7d1c2f4e-5a6b-4c7d-8e9f-0a1b2c3d4e5f"
    })");
    return with(answer, u"artifact"_s, frozenArtifact());
}

// Lists one version, the same offer as in frozenArtifact: the id, version, dates, total and line
// count are equal. The revision 12 is that of the order and not of the offer.
QJsonObject offerVersions()
{
    return json(R"({
        "contract_version": "1", "conversation_id": "conversation-1", "request_id": "request-1",
        "order_id": "7d1c2f4e-5a6b-4c7d-8e9f-0a1b2c3d4e5f", "order_number_display": "ФП-14280", "order_revision": 12,
        "items": [{"offer_id": "1a2b3c4d-5e6f-4a1b-9c2d-3e4f5a6b7c8d", "version": 2, "status": "issued",
            "issued_at": "2026-12-30T09:00:00Z", "valid_until": "2027-01-13T09:00:00Z", "total_amount": 41000,
            "active_line_count": 1, "current": true, "printable": true}]
    })");
}

// A chat answer with four blocks of different types, numbered b-1 to b-4, for tests that read a
// whole message. The conversation and request ids of the envelope are repeated inside the
// calculation card.
QJsonObject chat()
{
    const QJsonObject route = json(R"({
        "block_id": "b-1", "type": "workspace_route", "artifact_kind": "product_draft", "transition": "edit_current"})");
    const QJsonObject issue = json(R"({
        "block_id": "b-2", "type": "commercial_core_route", "action": "issue_commercial_offer",
        "order_id": "7d1c2f4e-5a6b-4c7d-8e9f-0a1b2c3d4e5f",
        "route": "/orders/7d1c2f4e-5a6b-4c7d-8e9f-0a1b2c3d4e5f", "label": "Выпустить КП"})");
    // Written as an initializer list because the artifact comes from another builder.
    const QJsonObject open{
        {u"block_id"_s, u"b-3"_s}, {u"type"_s, u"commercial_artifact_open"_s}, {u"artifact"_s, frozenArtifact()}};
    // The card has no block id of its own, so it gets one here, which it needs to stand beside the
    // other blocks.
    const QJsonObject card = with(calculationCard(), u"block_id"_s, u"b-4"_s);
    const QJsonObject envelope = json(R"({
        "contract_version": "3", "conversation_id": "conversation-1", "request_id": "request-1",
        "message_id": "message-1", "created_at": "2027-01-01T12:00:00Z", "provider_status": "available",
        "provenance": null})");
    // The array keeps the order given here, so a test may reach a block by its index: 0 for the
    // workspace route, 3 for the card.
    return with(with(envelope, u"origin"_s, origin()), u"blocks"_s, QJsonArray{route, issue, open, card});
}

namespace {

// The common part of the two answers about purchase prices. It is incomplete by itself:
// question_kind, material_costs and the purchase part of hardware_bom are added by hardwarePrices
// and materialPrices. The receipt repeats the ids, both fingerprints, the outcome and the message
// from the rest of the answer, so an edit to one of them has to be made twice.
QJsonObject readAnswer()
{
    // The finish is not selected, and its other values are null, in contrast to the three selected
    // parts. The key line-1 in the hardware list is what the purchase lines refer to.
    const QJsonObject answer = json(R"({
        "contract_version": "2", "conversation_id": "conversation-1", "request_id": "request-1",
        "production_id": "production-1", "draft_id": "draft-1", "outcome": "answered", "message": "Вот что внутри.",
        "summary": {
            "width_mm": 1300, "height_mm": 1400, "construction_type": "double_sash", "split_scheme": "1 × 2",
            "openings": [{"index": 0, "opening_type": "turnTilt", "label": "Поворотно-откидная", "handle_side": "left"}],
            "profile": {"status": "selected", "id": "p-1", "code": "p70", "label": "Профиль 70", "brand": "Профиль",
                "article": "70", "logo": {"asset_key": "profile_grain", "semantic_label": "Профиль"}},
            "glass": {"status": "selected", "id": "g-1", "code": "32", "label": "4-16-4", "brand": null,
                "article": null, "logo": null},
            "hardware": {"status": "selected", "id": "h-1", "code": "a", "label": "Фурнитура А", "brand": null,
                "article": null, "logo": null},
            "finish": {"status": "not_selected", "id": null, "code": null, "label": null, "brand": null,
                "article": null, "logo": null},
            "selected_elements": [{"role": "frame", "label": "Рама", "resolution_status": "resolved", "article": "70-1",
                "name": "Рама 63"}],
            "readiness": {"status": "review", "topology_kind": "split", "supported_topology": true,
                "production_sizing_ready": true, "canonical_inputs_consistent": true,
                "reasons": [{"code": "wide", "severity": "warning", "message": "Створка широкая", "blocking": false,
                    "related_role": "sash"}]},
            "issues": [{"code": "wide", "severity": "warning", "message": "Створка широкая", "blocking": false,
                "related_role": null}]},
        "hardware_bom": {
            "status": "selected_complete", "usable_for_purchase": true,
            "system": {"status": "selected", "id": "h-1", "code": "a", "label": "Фурнитура А", "brand": null,
                "article": null, "logo": null},
            "lines": [{"line_key": "line-1", "article": "A-1", "name": "Ручка", "manufacturer": "А",
                "component_role": "handle", "quantity": 1, "unit": "шт", "sash_index": 0, "klg_mm": 1, "kly_mm": 1}],
            "blockers": []},
        "provenance": {"source": "transient_core_workspace",
            "candidate_fingerprint": "bbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbb",
            "technical_projection_fingerprint": "cccccccccccccccccccccccccccccccccccccccccccccccccccccccccccccccc",
            "resolved_schema_version": "3", "resolved_builder_version": "7"},
        "receipt": {"contract_version": "1", "conversation_id": "conversation-1", "request_id": "request-1",
            "production_id": "production-1", "draft_id": "draft-1", "tab_id": "0b0e3a52-2d0c-4c52-9d6a-3f2f6a1c9a01",
            "workspace_generation": 3,
            "candidate_fingerprint": "bbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbb",
            "technical_projection_fingerprint": "cccccccccccccccccccccccccccccccccccccccccccccccccccccccccccccccc",
            "outcome": "answered", "message": "Вот что внутри."}
    })");
    // The receipt above names the same tab and generation 3 as this origin.
    return with(answer, u"origin"_s, origin());
}

// QJsonObject hands out copies of nested values, so a change inside hardware_bom has to be made on
// a copy that is then put back under the same key. The existing lines and status are kept.
QJsonObject withPurchase(const QJsonObject& answer, const QJsonObject& purchase)
{
    return with(answer, u"hardware_bom"_s, with(objectOf(answer, u"hardware_bom"), u"purchase"_s, purchase));
}

} // namespace

// The answer in which hardware prices are visible and material costs are hidden. The single priced
// line refers to line-1 of the hardware list, where the quantity is 1, so the unit price, the line
// total and the overall total are all 350.
QJsonObject hardwarePrices()
{
    const QJsonObject purchase = json(R"({
        "access": "visible", "status": "complete", "currency": "RUB",
        "lines": [{"line_key": "line-1", "status": "priced", "unit_purchase_price": 350, "line_purchase_total": 350,
            "provenance_code": "resolved_hardware_line"}],
        "total_purchase_price": 350,
        "projection_fingerprint": "dddddddddddddddddddddddddddddddddddddddddddddddddddddddddddddddd"})");
    // A hidden part has just the access mark and a message, with no status, lines or totals, so a
    // reader has to look at access first.
    const QJsonObject hidden{
        {u"access"_s, u"hidden"_s}, {u"message"_s, u"Себестоимость материалов недоступна для вашей роли."_s}};
    return withPurchase(
        with(with(readAnswer(), u"question_kind"_s, u"hardware_purchase_prices"_s), u"material_costs"_s, hidden),
        purchase);
}

// The reverse of hardwarePrices: material costs are visible, and the purchase part of the hardware
// is hidden. The total is the sum of its lines, 4200.5 + 3100 = 7300.5, and has to follow if one
// of them changes.
QJsonObject materialPrices()
{
    const QJsonObject costs = json(R"({
        "access": "visible", "status": "complete", "currency": "RUB",
        "lines": [{"category": "profiles", "label": "Профили", "status": "priced", "purchase_total": 4200.5},
            {"category": "glass_units", "label": "Стеклопакеты", "status": "priced", "purchase_total": 3100}],
        "total_purchase_price": 7300.5,
        "projection_fingerprint": "dddddddddddddddddddddddddddddddddddddddddddddddddddddddddddddddd"})");
    const QJsonObject hidden{
        {u"access"_s, u"hidden"_s}, {u"message"_s, u"Закупочные цены недоступны для вашей роли."_s}};
    // The inner calls add the question kind and the costs at the top level, while withPurchase
    // reaches into hardware_bom.
    return withPurchase(
        with(with(readAnswer(), u"question_kind"_s, u"material_purchase_prices"_s), u"material_costs"_s, costs),
        hidden);
}

// The answer to a workspace check, with the checked candidate and a receipt for it. The candidate
// and projection fingerprints appear at the top and again in the receipt, and the size is given in
// both the candidate and the summary. The single entry in sashes goes with an opening_count of 1.
QJsonObject replacedWorkspace()
{
    const QJsonObject answer = json(R"({
        "contract_version": "1", "conversation_id": "conversation-1", "request_id": "request-1",
        "production_id": "production-1", "draft_id": "draft-1",
        "candidate": {"contract_version": "1", "product_type": "window", "width_mm": 1300, "height_mm": 1400,
            "profile_system_id": "p-1", "glass_type_id": "", "lamination": "none", "lamination_type": "none",
            "quantity": 1, "configuration": {}, "construction_type": "double_sash",
            "sashes": [{}]},
        "candidate_fingerprint": "bbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbb",
        "projection_fingerprint": "cccccccccccccccccccccccccccccccccccccccccccccccccccccccccccccccc",
        "resolved_schema_version": "3", "resolved_builder_version": "7", "resolved_status": "ready",
        "readiness": {"status": "ready", "topology_kind": "split", "supported_topology": true,
            "production_sizing_ready": true, "canonical_inputs_consistent": true, "reasons": []},
        "summary": {"width_mm": 1300, "height_mm": 1400, "construction_type": "double_sash",
            "profile_label": "Профиль 70", "glass_label": null, "opening_count": 1},
        "issues": [],
        "applied_receipt": {"contract_version": "1", "conversation_id": "conversation-1", "request_id": "request-1",
            "production_id": "production-1", "draft_id": "draft-1", "tab_id": "0b0e3a52-2d0c-4c52-9d6a-3f2f6a1c9a01",
            "workspace_generation": 3,
            "base_fingerprint": "aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa",
            "candidate_fingerprint": "bbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbb",
            "projection_fingerprint": "cccccccccccccccccccccccccccccccccccccccccccccccccccccccccccccccc",
            "outcome": "unchanged", "message": "Рабочий черновик проверен Core и не сохранён."}
    })");
    // The candidate fingerprint equals the workspace fingerprint of this origin, so the answer
    // describes the state the origin points to.
    return with(answer, u"origin"_s, origin());
}

// What the user is asked to confirm before a position is added to an existing order. The effect
// flags say so: an item is created and the order changes, but no client or order is created and no
// offer is issued. The product is also used by preparedOrder and the target by eligibleOrders, so
// edits here reach both.
QJsonObject preparedAddition()
{
    // The origin is written out in place of a call to origin() because its state has to name this
    // object's own draft and production ids. The order total is the 43001 from previewArtifact
    // plus the new position: 43001 + 21500.5 = 64501.5.
    return json(R"({
        "contract_version": "1", "type": "workspace_order_action_confirmation", "operation": "add_to_order",
        "conversation_id": "conversation-1", "request_id": "request-1",
        "production_id": "f0000000-0000-0000-0000-000000000001", "draft_id": "d0000000-0000-0000-0000-000000000001",
        "idempotency_key": "e0000000-0000-0000-0000-000000000001",
        "origin": {"contract_version": "1", "kind": "product_draft",
            "correlation": {"contract_version": "1", "tab_id": "0b0e3a52-2d0c-4c52-9d6a-3f2f6a1c9a01",
                "workspace_generation": 3},
            "state": {"draft_id": "d0000000-0000-0000-0000-000000000001", "conversation_id": "conversation-1",
                "production_id": "f0000000-0000-0000-0000-000000000001",
                "state_fingerprint": "aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa",
                "workspace_fingerprint": "bbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbb"}},
        "candidate_fingerprint": "bbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbb",
        "projection_fingerprint": "cccccccccccccccccccccccccccccccccccccccccccccccccccccccccccccccc",
        "resolved_fingerprint": "dddddddddddddddddddddddddddddddddddddddddddddddddddddddddddddddd",
        "calculation_fingerprint": "eeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeeee",
        "status": "ready",
        "product": {"product_type": "window", "width_mm": 1300, "height_mm": 1400, "profile_label": "Профиль 70",
            "glass_label": "4-16-4", "hardware_label": "Фурнитура А", "finish_label": "Белый"},
        "calculation": {"status": "ready", "resolved_status": "ready", "pricing_status": "ready",
            "unit_price": 21500.5, "line_total": 21500.5, "order_total": 64501.5, "blockers": []},
        "target": {"order_id": "7d1c2f4e-5a6b-4c7d-8e9f-0a1b2c3d4e5f", "order_number": 14280,
            "order_number_display": "ФП-14280", "client_display_name": "Анна Орлова", "status": "Расчёт",
            "production_id": "f0000000-0000-0000-0000-000000000001", "revision": 12},
        "effect": {"creates_client": false, "creates_order": false, "creates_item": true,
            "changes_existing_order": true, "issues_commercial_offer": false, "commercial_offer_unchanged": true,
            "message": "В заказ ФП-14280 добавится позиция."},
        "confirmation_token": "token-1", "expires_at": "2027-01-01T12:10:00Z"
    })");
}

// The outcome of confirming preparedAddition, with the same idempotency key, order and unchanged
// offer. The revision moves from 12 to 13 because the order has changed, and client_id is null as
// no client was created. The creation time lies before the expiry of the confirmation.
QJsonObject addedPosition()
{
    return json(R"({
        "contract_version": "1", "type": "workspace_order_action_result", "operation": "add_to_order",
        "status": "added", "idempotency_key": "e0000000-0000-0000-0000-000000000001", "client_id": null,
        "order_id": "7d1c2f4e-5a6b-4c7d-8e9f-0a1b2c3d4e5f", "order_item_id": "1a2b3c4d-5e6f-4a1b-9c2d-3e4f5a6b7c8d",
        "order_number": 14280, "order_number_display": "ФП-14280", "position_number": 3, "order_revision": 13,
        "route": "/orders/7d1c2f4e-5a6b-4c7d-8e9f-0a1b2c3d4e5f", "commercial_offer_unchanged": true,
        "created_at": "2027-01-01T12:05:00Z"
    })");
}

// A page of orders to choose from, holding the very target that preparedAddition confirms. The
// total of 1 matches the single item, and skip and limit describe the first page.
QJsonObject eligibleOrders()
{
    return {{u"contract_version"_s, u"1"_s}, {u"items"_s, QJsonArray{preparedAddition().value("target"_L1)}},
        {u"total"_s, 1}, {u"skip"_s, 0}, {u"limit"_s, 20}};
}

// What the user confirms before a new client, order and first position are created, so here three
// flags of the effect are true and no existing order changes. Several customer and order details
// are null, which readers have to accept as not given.
QJsonObject preparedOrder()
{
    const QJsonObject prepared = json(R"({
        "contract_version": "1", "type": "order_creation_confirmation", "conversation_id": "conversation-1",
        "request_id": "request-1", "draft_id": "draft-1", "production_id": "production-1",
        "idempotency_key": "e0000000-0000-0000-0000-000000000001", "status": "ready",
        "customer": {"name": "Анна Орлова", "phone": "+7 900 000-00-00", "phone2": null, "email": "anna@rivton.test",
            "address": null, "city": null, "notes": null},
        "order": {"address": "Лесная, 5", "floor": 5, "has_elevator": true, "delivery_date": null, "notes": null,
            "installation_required": false},
        "effect": {"creates_client": true, "creates_order": true, "creates_first_item": true,
            "issues_commercial_offer": false, "changes_existing_orders": false,
            "message": "Появятся клиент, заказ и его первая позиция."},
        "confirmation_token": "token-1", "expires_at": "2027-01-01T12:10:00Z"
    })");
    // The calculation is the whole card, including its own type and ids, and not the short form
    // found in preparedAddition. Its draft, production and request ids match those of the
    // confirmation around it.
    return with(
        with(prepared, u"product"_s, preparedAddition().value("product"_L1)), u"calculation"_s, calculationCard());
}

// The outcome of confirming preparedOrder, under the same idempotency key. Unlike addedPosition it
// has a client_id, since the client is new, and it has no position number or order revision. The
// route is built on the order id, so the two change together.
QJsonObject createdOrder()
{
    return json(R"({
        "contract_version": "1", "type": "order_creation_result", "status": "created",
        "idempotency_key": "e0000000-0000-0000-0000-000000000001", "client_id": "c0000000-0000-0000-0000-000000000001",
        "order_id": "7d1c2f4e-5a6b-4c7d-8e9f-0a1b2c3d4e5f", "order_item_id": "1a2b3c4d-5e6f-4a1b-9c2d-3e4f5a6b7c8d",
        "order_number": 14280, "order_number_display": "ФП-14280",
        "route": "/orders/7d1c2f4e-5a6b-4c7d-8e9f-0a1b2c3d4e5f", "created_at": "2027-01-01T12:05:00Z"
    })");
}

} // namespace answer_samples
