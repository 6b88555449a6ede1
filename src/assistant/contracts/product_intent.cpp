#include "assistant/contracts/product_intent.h"

#include "assistant/contracts/contract_table.h"

using namespace Qt::StringLiterals;

template <> QList<Field<AiIntentSection>> Contract<AiIntentSection>::fields()
{
    using R = AiIntentSection;
    return {
        blankIsNothing(
            oneOf({"fixed"_L1, "turn"_L1, "tilt"_L1, "turn_tilt"_L1}, field("opening_type"_L1, &R::openingType))),
        blankIsNothing(oneOf({"left"_L1, "right"_L1}, field("handle_side"_L1, &R::handleSide))),
    };
}

template <> QList<Field<AiIntentSourceRef>> Contract<AiIntentSourceRef>::fields()
{
    using R = AiIntentSourceRef;
    return {
        field("field"_L1, &R::field),
        oneOf({"user_text"_L1}, field("source_type"_L1, &R::sourceType)),
        oneOf({"server_verified_current_turn"_L1, "client_transient"_L1}, field("verification"_L1, &R::verification)),
        field("request_id"_L1, &R::requestId),
        field("excerpt"_L1, &R::excerpt),
    };
}

template <> QList<Field<AiProductIntent>> Contract<AiProductIntent>::fields()
{
    using R = AiProductIntent;
    return {
        version({1, 2}, &R::contractVersion),
        oneOf({"product_intent_normalizer.v1"_L1, "product_intent_normalizer.v2"_L1, "product_intent_normalizer.v3"_L1},
            field("normalizer_version"_L1, &R::normalizerVersion)),
        blankIsNothing(oneOf({"window"_L1}, field("product_type"_L1, &R::productType))),
        loose(field("width_mm"_L1, &R::widthMm)),
        loose(field("height_mm"_L1, &R::heightMm)),
        blankIsNothing(oneOf({"vertical"_L1, "horizontal"_L1}, field("split_direction"_L1, &R::splitDirection))),
        atMost(4, field("split_ratios"_L1, &R::splitRatios)),
        field("equal_sections"_L1, &R::equalSections),
        atMost(5, field("sections"_L1, &R::sections)),
        blankIsNothing(field("profile_query"_L1, &R::profileQuery)),
        blankIsNothing(field("glass_query"_L1, &R::glassQuery)),
        loose(field("glass_thickness_mm"_L1, &R::glassThicknessMm)),
        field("glass_energy_saving"_L1, &R::glassEnergySaving),
        blankIsNothing(field("hardware_query"_L1, &R::hardwareQuery)),
        since(2, field("hardware_microvent_policy"_L1, &R::hardwareMicroventPolicy)),
        since(2, field("hardware_microvent"_L1, &R::hardwareMicrovent)),
        blankIsNothing(field("finish_query"_L1, &R::finishQuery)),
        atMost(50, field("source_refs"_L1, &R::sourceRefs)),
    };
}

template <> bool Contract<AiProductIntent>::isConsistent(const AiProductIntent& intent)
{
    const auto isPossible = [](std::optional<int> size) { return !size || (*size >= 1 && *size <= 20'000); };
    return isPossible(intent.widthMm) && isPossible(intent.heightMm);
}
