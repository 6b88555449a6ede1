#include "assistant/contracts/commercial_artifact.h"

#include "assistant/contracts/contract_table.h"
#include "core/text.h"

using namespace Qt::StringLiterals;

namespace {

constexpr auto previewKind = "commercial_offer_preview"_L1;
constexpr auto frozenKind = "commercial_offer_frozen"_L1;
constexpr Code<AiCommercialArtifactKind> commercialArtifactKinds[] = {
    {AiCommercialArtifactKind::preview, previewKind}, {AiCommercialArtifactKind::frozen, frozenKind}};
static_assert(isComplete(commercialArtifactKinds));

// The lines are shown by nobody, only counted: what is no line is not worth refusing the offer.
QList<AiCommercialArtifactLine> readLines(const QJsonValue& value, const ContractPlace& place)
{
    QList<AiCommercialArtifactLine> lines;
    for (const QJsonObject& line : objectsOf(value.toArray()))
        lines.append(readContract<AiCommercialArtifactLine>(line, place.item(lines.size())));
    return lines;
}

} // namespace

template <> QList<Field<AiCommercialArtifactContext>> Contract<AiCommercialArtifactContext>::fields()
{
    using R = AiCommercialArtifactContext;
    const auto isTime = [](const QJsonValue& value) { return tryParseDateTime(value.toString()).has_value(); };
    return QList<Field<R>>{constantText<R>("contract_version"_L1, u"1"_s),
               field("kind"_L1, &R::kind, commercialArtifactKinds), field("correlation"_L1, &R::correlation),
               field("conversation_id"_L1, &R::conversationId), uuid(field("order_id"_L1, &R::orderId)),
               field("receipt"_L1, &R::receipt), checked(isTime, "is no time", field("expires_at"_L1, &R::expiresAt))}
    + inCase<R>("kind"_L1, previewKind,
        {field("observed_order_revision"_L1, &R::observedOrderRevision),
            fingerprint(field("current_state_fingerprint"_L1, &R::currentStateFingerprint))})
        + inCase<R>("kind"_L1, frozenKind,
            {uuid(field("offer_id"_L1, &R::offerId)), field("offer_version"_L1, &R::offerVersion),
                fingerprint(field("artifact_fingerprint"_L1, &R::artifactFingerprint))});
}

template <> bool Contract<AiCommercialArtifactContext>::isConsistent(const AiCommercialArtifactContext& context)
{
    const bool isPreview = context.kind == AiCommercialArtifactKind::preview;
    return (isPreview ? context.observedOrderRevision : context.offerVersion) > 0;
}

template <> QList<Field<AiCommercialArtifactLine>> Contract<AiCommercialArtifactLine>::fields()
{
    using R = AiCommercialArtifactLine;
    return {
        field("position_number"_L1, &R::positionNumber),
        checkedOnly<R, double>("quantity"_L1),
        checkedOnly<R, std::optional<double>>("line_total"_L1),
        checkedOnly<R, std::optional<int>>("width_mm"_L1),
        checkedOnly<R, std::optional<int>>("height_mm"_L1),
        checkedOnly<R, std::optional<QString>>("product_type"_L1),
        checkedOnly<R, std::optional<QString>>("status"_L1),
    };
}

template <> QList<Field<AiCommercialBaseOffer>> Contract<AiCommercialBaseOffer>::fields()
{
    using R = AiCommercialBaseOffer;
    return {
        uuid(checkedOnly<R, QString>("offer_id"_L1)),
        checkedOnly<R, int>("version"_L1),
        checkedOnly<R, QString>("status"_L1),
        checkedOnly<R, std::optional<double>>("total_amount"_L1),
    };
}

template <> QList<Field<AiCommercialArtifact>> Contract<AiCommercialArtifact>::fields()
{
    using R = AiCommercialArtifact;
    return QList<Field<R>>{field("kind"_L1, &R::kind, commercialArtifactKinds), uuid(field("order_id"_L1, &R::orderId)),
               field("order_number_display"_L1, &R::orderNumberDisplay), field("status"_L1, &R::status),
               field("currency"_L1, &R::currency), field("total_amount"_L1, &R::totalAmount),
               field("active_line_count"_L1, &R::activeLineCount), field("lines"_L1, &R::lines, readLines),
               field("filename"_L1, &R::fileName), field("context"_L1, &R::context)}
    + inCase<R>("kind"_L1, previewKind,
        {field("order_revision"_L1, &R::orderRevision), field("base_offer"_L1, &R::baseOffer),
            field("changed_line_count"_L1, &R::changedLineCount), field("removed_line_count"_L1, &R::removedLineCount)})
        + inCase<R>("kind"_L1, frozenKind,
            {uuid(field("offer_id"_L1, &R::offerId)), field("offer_version"_L1, &R::offerVersion),
                field("issued_at"_L1, &R::issuedAt), field("valid_until"_L1, &R::validUntil)});
}

template <> bool Contract<AiCommercialArtifact>::isConsistent(const AiCommercialArtifact& artifact)
{
    const bool isPreview = artifact.kind == AiCommercialArtifactKind::preview;
    return artifact.context.kind == artifact.kind && artifact.orderRevision.has_value() == isPreview;
}
