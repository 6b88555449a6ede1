#include "core/json.h"
#include "glazing_bars/layout_result.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// One request, read for single panes. Without a request nothing is selected and everything counts as changed.
class RequestedPanes {
public:
    explicit RequestedPanes(const QJsonObject& body) : body_(body), itemIds_(textsOf(listOf(body, u"item_ids"))) { }

    bool hasItem(const QString& itemId) const { return itemIds_.contains(itemId); }
    bool isSelected(const PaneRef& pane) const
    {
        const QJsonValue chosen = objectOf(body_, u"selected_pane_keys_by_item").value(pane.itemId);
        return hasItem(pane.itemId) && (!chosen.isArray() || chosen.toArray().contains(pane.paneKey));
    }
    QJsonValue entry(QStringView map, const PaneRef& pane) const
    {
        return objectOf(objectOf(body_, map), pane.itemId).value(pane.paneKey);
    }
    bool isContinuous() const { return textOf(body_, u"layout_mode") == "continuous"_L1; }

private:
    const QJsonObject& body_;
    QStringList itemIds_;
};

// Which inputs of all panes differ between two requests.
struct LayoutChanges {
    bool uprights = true;
    bool continuousUprights = true;
    bool levels = true;

    static LayoutChanges between(const std::optional<LayoutRequest>& before, const LayoutRequest& now)
    {
        if (!before)
            return {};
        const auto differs = [&](std::initializer_list<QLatin1StringView> keys) {
            return std::ranges::any_of(
                keys, [&](QLatin1StringView key) { return before->body.value(key) != now.body.value(key); });
        };
        const bool isOther = differs({"decorative_bar_id"_L1, "layout_mode"_L1});
        const bool uprights = isOther || differs({"vertical_count"_L1});
        return {.uprights = uprights,
            .continuousUprights = RequestedPanes(now.body).isContinuous()
                && (uprights || differs({"item_ids"_L1, "selected_pane_keys_by_item"_L1})),
            .levels = isOther
                || differs({"horizontal_count"_L1, "reference_mode"_L1, "reference_item_id"_L1, "reference_pane_key"_L1,
                    "proposal_id"_L1})};
    }
};

BarWish wishOf(
    const LayoutRequest& request, const LayoutResult& known, const BarProfile& bar, const QList<BarTarget>& targets)
{
    const RequestedPanes panes(request.body);
    const QString proposal = trimmedOrNull(request.body, u"proposal_id").value_or(known.selectedProposalId);
    const QString mode = textOf(request.body, u"reference_mode");
    BarWish wish{.verticalCount = integerOf(request.body, u"vertical_count"),
        .horizontalCount = integerOf(request.body, u"horizontal_count"),
        .isContinuous = panes.isContinuous(),
        .referenceEdge = mode == "top"_L1 ? BarEdge::top : BarEdge::bottom,
        .isUniform = mode == "uniform"_L1,
        .strategy = barStrategyNamed(proposal),
        .barWidthMm = bar.widthMm,
        .minEdgeAxisMm = bar.minEdgeAxisMm,
        .minAxisSpacingMm = bar.minAxisSpacingMm,
        .reference = PaneRef{textOf(request.body, u"reference_item_id"), textOf(request.body, u"reference_pane_key")}};
    for (const BarTarget& target : targets)
        for (const GlazingBarPane& pane : target.panes) {
            if (!panes.isSelected(pane.ref))
                wish.excludedPanes << pane.ref;
            if (const QJsonValue own = panes.entry(u"horizontal_counts_by_item", pane.ref); own.isDouble())
                wish.horizontalCounts.insert(pane.ref, own.toInt());
        }
    return wish;
}

QList<GlazingBarAxisRecord> ofOrientation(const QList<GlazingBarAxisRecord>& axes, SplitDirection orientation)
{
    QList<GlazingBarAxisRecord> found = axes;
    found.removeIf([&](const GlazingBarAxisRecord& axis) { return axis.orientation != orientation; });
    return found;
}

QList<GlazingBarAxisRecord> manualAxes(const QJsonArray& list, QSizeF size)
{
    QList<GlazingBarAxisRecord> axes;
    for (const QJsonObject& json : objectsOf(list)) {
        const bool isLevel = textOf(json, u"orientation") == "horizontal"_L1;
        axes << GlazingBarAxisRecord::fromJson(json, BarEdge::bottom, isLevel ? size.width() : size.height());
        axes.last().placementSource = u"local_draft"_s;
    }
    return axes;
}

// Lays those panes out anew whose inputs have changed.
class LayoutDraft {
public:
    LayoutDraft(const std::optional<LayoutRequest>& answered, const LayoutRequest& wanted, const BarAxes& placed)
        : changes_(LayoutChanges::between(answered, wanted)), before_(answered ? answered->body : QJsonObject()),
          wanted_(wanted.body), was_(before_), is_(wanted_), placed_(placed)
    {
    }

    void update(ItemResult& item) const
    {
        bool hasChanged = false;
        for (PaneResult& pane : item.panes)
            hasChanged |= update(pane, {item.itemId, pane.paneKey});
        if (hasChanged)
            item.appliedCount = item.skippedCount = item.totalCount = std::nullopt;
    }

private:
    bool update(PaneResult& pane, const PaneRef& ref) const
    {
        const auto differs = [&](QStringView map) { return was_.entry(map, ref) != is_.entry(map, ref); };
        const bool isOther = !was_.hasItem(ref.itemId) || was_.isSelected(ref) != is_.isSelected(ref);
        // Where no line goes through all panes of a window, those stay that the server has found for it.
        const bool hasLines = !ofOrientation(placed_.value(ref), SplitDirection::vertical).isEmpty();
        const bool hasOtherUprights = isOther || changes_.uprights || (changes_.continuousUprights && hasLines);
        const bool hasOtherLevels = isOther || changes_.levels || differs(u"horizontal_counts_by_item");
        const bool hasOtherEdit = differs(u"manual_axes_by_item");
        if (hasObstacle(pane) ? !hasOtherEdit : !hasOtherUprights && !hasOtherLevels && !hasOtherEdit)
            return false;
        pane.status = u"draft_unverified"_s;
        pane.reason.clear();
        pane.reasonCode.clear();
        pane.isExcluded = !is_.isSelected(ref);
        if (pane.isExcluded) {
            pane.axes.clear();
        } else if (const QJsonValue manual = is_.entry(u"manual_axes_by_item", ref); manual.isArray()) {
            pane.axes = manualAxes(manual.toArray(), pane.sizeMm);
        } else {
            const QList<GlazingBarAxisRecord> own = placed_.value(ref);
            const auto levels = ofOrientation(hasOtherLevels ? own : pane.axes, SplitDirection::horizontal);
            if (hasOtherLevels)
                pane.horizontalCount = int(levels.size());
            pane.axes = ofOrientation(hasOtherUprights ? own : pane.axes, SplitDirection::vertical) + levels;
        }
        return true;
    }

    LayoutChanges changes_;
    QJsonObject before_, wanted_;
    RequestedPanes was_, is_;
    const BarAxes& placed_;
};

} // namespace

LayoutResult buildLocalLayoutDraft(const OrderBars& order, const LayoutResult& known,
    const std::optional<LayoutRequest>& answered, const LayoutRequest& wanted, const BarProfile& bar)
{
    LayoutResult draft = known;
    const QString proposalId = textOf(wanted.body, u"proposal_id");
    const auto proposal = std::ranges::find(known.proposals, proposalId, &LayoutProposal::id);
    if (!proposalId.isEmpty() && proposal != known.proposals.end())
        draft.items = proposal->items;
    const RequestedPanes requested(wanted.body);
    draft.items.removeIf([&](const ItemResult& item) { return !requested.hasItem(item.itemId); });

    const QList<BarTarget> targets = barTargetsOf(order, draft.items);
    const BarAxes placed = placeBars(targets, wishOf(wanted, known, bar, targets));
    const LayoutDraft changed(answered, wanted, placed);
    for (ItemResult& item : draft.items)
        changed.update(item);
    draft.bar = bar;
    draft.selectedProposalId = proposalId;
    draft.appliedCount = draft.skippedCount = std::nullopt;
    draft.unusedLineCount = 0;
    draft.isDraft = true;
    return draft;
}
