#include "assistant/contracts/product_draft.h"

#include "assistant/contracts/contract_table.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int deepestPreviewSection = 5; // the whole window is 0

constexpr Code<AiProductPreviewGeometrySource> previewGeometrySources[] = {
    {AiProductPreviewGeometrySource::neutralDraft, "neutral_draft"_L1},
    {AiProductPreviewGeometrySource::catalog, "catalog"_L1},
};
static_assert(isComplete(previewGeometrySources));

// The preview is drawn and opened in the constructor, so it may hold only what the service is allowed to design.
struct PreviewSection {
    QList<double> splitRatios;
    QList<PreviewSection> children;
};

struct PreviewWindow {
    double width = 0;
    double height = 0;
    double frameWidth = 0;
    double sashWidth = 0;
    double mullionWidth = 0;
    PreviewSection root;
};

struct PreviewProfiles {
    double frameVisible = 0;
    double frameBead = 0;
    double mullionVisible = 0;
    double mullionBead = 0;
    double glazingGap = 0;
    double sashVisible = 0;
    double sashOverlap = 0;
};

int depthOf(const PreviewSection& section)
{
    int depth = 0;
    for (const PreviewSection& child : section.children)
        depth = std::max(depth, 1 + depthOf(child));
    return depth;
}

template <typename Shape> QJsonObject readChecked(const QJsonValue& value, const ContractPlace& place)
{
    contract_detail::readValue<Shape>(value, place);
    return value.toObject();
}

} // namespace

template <> bool Contract<PreviewSection>::isConsistent(const PreviewSection& section)
{
    const auto isInside = [](double ratio) { return ratio > 0 && ratio < 1; };
    const qsizetype parts = section.splitRatios.isEmpty() ? 0 : section.splitRatios.size() + 1;
    return section.children.size() == parts && std::ranges::all_of(section.splitRatios, isInside);
}

template <> QList<Field<PreviewSection>> Contract<PreviewSection>::fields()
{
    using R = PreviewSection;
    return {
        checkedOnly<R, QString>("paneId"_L1),
        oneOf({"vertical"_L1, "horizontal"_L1}, checkedOnly<R, std::optional<QString>>("splitDirection"_L1)),
        atMost(4, field("splitRatios"_L1, &R::splitRatios)),
        atMost(5, field("children"_L1, &R::children)),
        oneOf({"fixed"_L1, "turn"_L1, "tilt"_L1, "turnTilt"_L1}, checkedOnly<R, QString>("openingType"_L1)),
        checkedOnly<R, QJsonValue>("hasMosquitoNet"_L1),
        checkedOnly<R, QJsonValue>("hingeSide"_L1),
    };
}

template <> bool Contract<PreviewWindow>::isConsistent(const PreviewWindow& window)
{
    const double sizes[] = {window.width, window.height, window.frameWidth, window.sashWidth, window.mullionWidth};
    return std::ranges::all_of(sizes, [](double size) { return size > 0 && size <= 20'000; })
        && depthOf(window.root) <= deepestPreviewSection;
}

template <> QList<Field<PreviewWindow>> Contract<PreviewWindow>::fields()
{
    using R = PreviewWindow;
    return {
        field("width"_L1, &R::width),
        field("height"_L1, &R::height),
        field("frameWidth"_L1, &R::frameWidth),
        field("sashWidth"_L1, &R::sashWidth),
        field("mullionWidth"_L1, &R::mullionWidth),
        oneOf({"none"_L1, "anthracite"_L1, "goldenOak"_L1, "mahogany"_L1}, checkedOnly<R, QString>("lamination"_L1)),
        oneOf({"none"_L1, "outside"_L1, "inside"_L1, "both"_L1}, checkedOnly<R, QString>("laminationType"_L1)),
        field("rootSection"_L1, &R::root),
    };
}

template <> bool Contract<PreviewProfiles>::isConsistent(const PreviewProfiles& profiles)
{
    const double visible[] = {
        profiles.frameVisible, profiles.frameBead, profiles.mullionVisible, profiles.mullionBead, profiles.sashVisible};
    return std::ranges::all_of(visible, [](double size) { return size > 0 && size <= 500; }) && profiles.glazingGap >= 0
        && profiles.glazingGap <= 20 && profiles.sashOverlap >= 0 && profiles.sashOverlap <= 500;
}

template <> QList<Field<PreviewProfiles>> Contract<PreviewProfiles>::fields()
{
    using R = PreviewProfiles;
    return {
        field("frame_profile_visible_mm"_L1, &R::frameVisible),
        field("frame_glazing_bead_mm"_L1, &R::frameBead),
        field("mullion_profile_visible_mm"_L1, &R::mullionVisible),
        field("mullion_glazing_bead_mm"_L1, &R::mullionBead),
        field("glazing_gap_mm"_L1, &R::glazingGap),
        field("sash_visible_mm"_L1, &R::sashVisible),
        field("sash_overlap_mm"_L1, &R::sashOverlap),
    };
}

template <> QList<Field<AiDraftPreview>> Contract<AiDraftPreview>::fields()
{
    using R = AiDraftPreview;
    return {
        constantText<R>("renderer"_L1, u"window_chart_painter_v1"_s),
        since(2, field("geometry_source"_L1, &R::geometrySource, previewGeometrySources)),
        field("window_config"_L1, &R::windowConfig, readChecked<PreviewWindow>),
        field("profile_drawing"_L1, &R::profileDrawing, readChecked<PreviewProfiles>),
    };
}
