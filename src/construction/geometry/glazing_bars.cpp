#include "construction/geometry/glazing_bars.h"

#include "construction/geometry/glazing_bar_geometry.h"
#include "core/codes.h"
#include "core/json.h"
#include "core/strict_json.h"

#include <algorithm>
#include <cmath>
#include <tuple>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<BarEdge> barEdges[] = {
    {BarEdge::left, "left"_L1}, {BarEdge::bottom, "bottom"_L1}, {BarEdge::top, "top"_L1}};
static_assert(isComplete(barEdges));

QString orientationCode(SplitDirection orientation)
{
    return orientation == SplitDirection::horizontal ? u"horizontal"_s : u"vertical"_s;
}

std::optional<double> numberAt(const QJsonObject& json, QStringView key, QStringView twin)
{
    return parseNumericText(valueOf(json, key, twin));
}

std::optional<QSizeF> paneSizeMm(const QJsonObject& pane)
{
    const auto width = numberAt(pane, u"widthMm", u"width_mm");
    const auto height = numberAt(pane, u"heightMm", u"height_mm");
    return width && height ? std::optional(QSizeF(*width, *height)) : std::nullopt;
}

// The height of a bar above the bottom of its pane.
double heightInPane(const GlazingBarPane& pane, BarEdge edge, double offsetMm)
{
    return edge == BarEdge::top ? pane.sizeMm.height() - offsetMm : offsetMm;
}

// How an overlay bar looks on both sides: like the frame.
void addOverlayFinish(QJsonObject& variant, const Construction& construction)
{
    const LaminationColor color = construction.lamination;
    const bool isWhite = color == LaminationColor::none || color == LaminationColor::white;
    const QString frame = isWhite ? u"white"_s : QString(recordCodeOf(color));
    const auto finish = [&](LaminationType side) {
        const LaminationType laminated = construction.laminationType;
        return laminated == side || laminated == LaminationType::both ? frame : u"white"_s;
    };
    const auto label = [](const QString& code) {
        return code == "anthracite"_L1 ? u"Антрацит"_s
            : code == "golden_oak"_L1  ? u"Золотой дуб"_s
            : code == "mahogany"_L1    ? u"Махагон"_s
                                       : u"Белый"_s;
    };
    variant.insert("finishMode"_L1, u"matching_frame"_s);
    const QString inside = finish(LaminationType::inside);
    const QString outside = finish(LaminationType::outside);
    variant.insert("insideColor"_L1, inside);
    variant.insert("insideColorLabel"_L1, label(inside));
    variant.insert("outsideColor"_L1, outside);
    variant.insert("outsideColorLabel"_L1, label(outside));
}

} // namespace

QString codeOf(BarEdge edge)
{
    return codeOf(barEdges, edge);
}

std::optional<BarEdge> barEdgeNamed(QStringView code)
{
    return memberOf(barEdges, code);
}

GlazingBarAxisRecord GlazingBarAxisRecord::fromJson(const QJsonObject& json, BarEdge usualEdge, double usualLengthMm)
{
    const bool isLevel = textOf(json, u"orientation") == "horizontal"_L1;
    const auto edge = barEdgeNamed(textOf(valueOf(json, u"reference_edge", u"referenceEdge")));
    const bool namesEdge = edge == BarEdge::bottom || edge == BarEdge::top;
    return {.orientation = isLevel ? SplitDirection::horizontal : SplitDirection::vertical,
        .referenceEdge = !isLevel ? BarEdge::left
            : namesEdge           ? *edge
                                  : usualEdge,
        .offsetMm = numberAt(json, u"offset_mm", u"offsetMm").value_or(0),
        .lengthMm = numberAt(json, u"length_mm", u"lengthMm").value_or(usualLengthMm),
        .placementSource = textOr(valueOf(json, u"placement_source", u"placementSource"), u"manual"_s),
        .constructionOffsetMm = numberAt(json, u"construction_offset_mm", u"constructionOffsetMm")};
}

QJsonObject GlazingBarAxisRecord::toJson() const
{
    QJsonObject json{{u"orientation"_s, orientationCode(orientation)}, {u"offset_mm"_s, offsetMm},
        {u"reference_edge"_s, codeOf(referenceEdge)}, {u"length_mm"_s, lengthMm},
        {u"placement_source"_s, placementSource}};
    insertIfSet(json, u"construction_offset_mm", constructionOffsetMm);
    return json;
}

QJsonObject GlazingBarAxisRecord::toStoredJson() const
{
    QJsonObject json{{u"orientation"_s, orientationCode(orientation)}, {u"offsetMm"_s, offsetMm},
        {u"referenceEdge"_s, codeOf(referenceEdge)}, {u"lengthMm"_s, lengthMm},
        {u"placementSource"_s, placementSource}};
    insertIfSet(json, u"constructionOffsetMm", constructionOffsetMm);
    return json;
}

bool compareGlazingBarAxes(const GlazingBarAxisRecord& a, const GlazingBarAxisRecord& b)
{
    const auto rank = [](const GlazingBarAxisRecord& axis) {
        return std::tuple(axis.orientation == SplitDirection::vertical, axis.offsetMm);
    };
    return rank(a) < rank(b);
}

QList<GlazingBarPane> glazingBarPanes(const GlazingBarEditorModule& module, double targetHeightMm)
{
    const auto turned = [&](const QRectF& box) { // from its module, downwards
        const double left = module.cornerMm.x() + box.left();
        const double bottom = targetHeightMm - module.cornerMm.y() - box.bottom();
        return MmBox{left, bottom, left + box.width(), bottom + box.height()};
    };
    const auto outlineOf = [&](const DecorativeBarPane& pane) {
        QList<QPointF> outline;
        for (const QPointF& point : pane.contour.value_or(Contour()))
            outline.append({module.cornerMm.x() + point.x(), targetHeightMm - module.cornerMm.y() - point.y()});
        return outline;
    };
    const QJsonObject stored = objectOf(module.construction.decorativeBars, u"panes");
    const auto rects = decorativeBarRects(module.construction.decorativeBars, layoutPanes(module.construction));
    QList<GlazingBarPane> panes;
    for (auto rect = rects.begin(); rect != rects.end(); ++rect)
        if (const auto size = paneSizeMm(objectOf(stored, rect.key()))) // nothing can be measured in one without
            panes.append({.ref = {module.itemId, rect.key()},
                .sizeMm = *size,
                .bounds = turned(rect->frameBounds),
                .light = turned(rect->rect),
                .outline = outlineOf(*rect)});
    return panes;
}

BarAxes barAxesOf(const GlazingBarEditorModule& module, BarEdge usualEdge, int& nextNumber)
{
    const QJsonObject panes = objectOf(module.construction.decorativeBars, u"panes");
    BarAxes axes;
    for (auto pane = panes.begin(); pane != panes.end(); ++pane) {
        if (!pane->isObject())
            continue;
        const QSizeF size =
            paneSizeMm(pane->toObject()).value_or(QSizeF(1, 1)); // its bars are written back all the same
        QList<GlazingBarAxisRecord>& read = axes[{module.itemId, pane.key()}];
        for (const QJsonObject& json : objectsOf(listOf(pane->toObject(), u"axes"))) {
            const bool isLevel = textOf(json, u"orientation") == "horizontal"_L1;
            read.append(GlazingBarAxisRecord::fromJson(json, usualEdge, isLevel ? size.width() : size.height()));
            read.last().id = module.itemId + u'-' + QString::number(nextNumber++);
        }
    }
    return axes;
}

QJsonObject withBarAxes(QJsonObject decorativeBars, const QString& itemId, const BarAxes& axes, double barWidthMm)
{
    QJsonObject panes = objectOf(decorativeBars, u"panes");
    for (const QString& key : panes.keys()) {
        if (!panes.value(key).isObject()) {
            panes.remove(key);
            continue;
        }
        QList<GlazingBarAxisRecord> sorted = axes.value({itemId, key});
        std::ranges::sort(sorted, compareGlazingBarAxes);
        QJsonArray list;
        for (const GlazingBarAxisRecord& axis : std::as_const(sorted))
            list.append(axis.toStoredJson());
        QJsonObject pane = panes.value(key).toObject();
        pane.insert("axes"_L1, list);
        panes.insert(key, pane);
    }
    QJsonObject variant = objectOf(decorativeBars, u"variant");
    variant.insert("widthMm"_L1, barWidthMm);
    decorativeBars.insert("variant"_L1, variant);
    decorativeBars.insert("panes"_L1, panes);
    return decorativeBars;
}

QJsonObject glazingBarVariant(const QJsonObject& profile, const Construction& construction)
{
    const bool isOverlay = textOf(profile, u"kind") == "overlay"_L1;
    QJsonObject variant{{u"widthMm"_s, numberOf(profile, u"width_mm", 8)}, {u"sideMultiplier"_s, isOverlay ? 2 : 1}};
    for (const QLatin1StringView key : {"id"_L1, "kind"_L1, "article"_L1, "name"_L1, "color"_L1}) {
        const QJsonValue value = profile.value(key);
        variant.insert(key, value.isUndefined() ? QJsonValue() : value);
    }
    if (isOverlay)
        addOverlayFinish(variant, construction);
    return variant;
}

bool followsFrame(const QJsonObject& decorativeBars)
{
    return textOf(objectOf(decorativeBars, u"variant"), u"finishMode") == "matching_frame"_L1;
}

QJsonObject withFinishOfFrame(QJsonObject decorativeBars, const Construction& construction)
{
    if (followsFrame(decorativeBars)) {
        QJsonObject variant = objectOf(decorativeBars, u"variant");
        addOverlayFinish(variant, construction);
        decorativeBars.insert("variant"_L1, variant);
    }
    return decorativeBars;
}

double paneToConstructionOffset(
    const GlazingBarPane& pane, SplitDirection orientation, BarEdge edge, double paneOffsetMm)
{
    if (orientation == SplitDirection::vertical)
        return pane.bounds.left + paneOffsetMm;
    return pane.bounds.bottom + heightInPane(pane, edge, paneOffsetMm);
}

double constructionToPaneOffset(
    const GlazingBarPane& pane, SplitDirection orientation, BarEdge edge, double constructionOffsetMm)
{
    if (orientation == SplitDirection::vertical)
        return constructionOffsetMm - pane.bounds.left;
    return heightInPane(pane, edge, constructionOffsetMm - pane.bounds.bottom); // its own inverse
}

QString axisValueKey(const GlazingBarAxisRecord& axis)
{
    constexpr double noOffset = 0.0001; // mm; else a key may begin with "-0.00"
    const double offset = std::abs(axis.offsetMm) < noOffset ? 0 : axis.offsetMm;
    return orientationCode(axis.orientation) + u':' + codeOf(axis.referenceEdge) + u':'
        + QString::number(offset, 'f', 2);
}

double roundTo001Mm(double mm)
{
    return std::round(mm * 100) / 100;
}
