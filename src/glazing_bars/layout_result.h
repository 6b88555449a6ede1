#pragma once

#include "construction/geometry/bar_placement.h"
#include "glazing_bars/layout_request.h"

// A layout as the server answers it, or as a draft has it until then.

struct PaneResult {
    QString paneKey;
    QString status; // "applied", "not_applicable"; "draft_unverified" in a draft
    bool isExcluded = false; // the member has left it out
    QString reason = {}; // why it gets no bars, in words
    QString reasonCode = {};
    QString sectionLabel = {};
    QSizeF sizeMm = {};
    std::optional<QRectF> boundsMm = {}; // in its position, y downwards
    QList<GlazingBarAxisRecord> axes = {};
    int horizontalCount = 0;

    bool operator==(const PaneResult&) const = default;
};

struct ItemResult {
    QString itemId;
    QList<PaneResult> panes;
    // Panes with bars and without; a draft does not know.
    std::optional<int> appliedCount = {}, skippedCount = {}, totalCount = {};

    const PaneResult* pane(const QString& key) const; // or null
    bool operator==(const ItemResult&) const = default;
};

struct LayoutProposal {
    QString id;
    QString title;
    QList<ItemResult> items;
    std::optional<int> appliedCount = {}, skippedCount = {};
};

struct LayoutResult {
    QList<ItemResult> items;
    BarProfile bar = {};
    QString selectedProposalId = {};
    QList<LayoutProposal> proposals = {};
    PaneRef reference = {}; // that the server has chosen; either part may be empty
    std::optional<int> appliedCount = {}, skippedCount = {};
    int unusedLineCount = 0; // common lines that meet no glass: such a layout cannot be applied
    bool isDraft = false;

    static LayoutResult fromJson(const QJsonObject& json);
    const ItemResult* item(const QString& itemId) const; // or null
};

// The panes of these results at their places in the targets; without those where the wanted bars don't fit.
QList<BarTarget> barTargetsOf(const OrderBars& order, const QList<ItemResult>& items);
// The same with every pane that can have bars, whatever was said of the wanted ones.
QList<BarTarget> editableTargetsOf(const OrderBars& order, const QList<ItemResult>& items);
bool hasObstacle(const PaneResult& pane); // the server has said why these bars don't fit there
bool hasUnknownGeometry(const PaneResult& pane); // nobody has confirmed where this glass begins
bool canHaveBars(const ItemBars& item, const PaneResult& pane); // others might fit

// An answer, and the request that it answers.
struct VerifiedLayout {
    LayoutRequest request;
    LayoutResult result;
};

// Until the server answers: the last layout with what has changed since. `known` may be an older draft without a
// request; without it every pane is laid out anew.
LayoutResult buildLocalLayoutDraft(const OrderBars& order, const LayoutResult& known,
    const std::optional<LayoutRequest>& answered, const LayoutRequest& wanted, const BarProfile& bar);

// The `decorativeBars` of a position with this result, as they would be stored.
QJsonObject storedLayoutOf(
    const Construction& construction, const ItemResult& item, const LayoutResult& result, const LayoutPlan& plan);
