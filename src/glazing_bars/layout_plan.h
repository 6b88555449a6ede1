#pragma once

#include "construction/geometry/glazing_bar_measurement.h"
#include "drawing/glazing_bars/glazing_bar_marks.h"
#include "drawing/glazing_bars/glazing_bar_overlay.h"
#include "glazing_bars/bar_profile.h"

#include <QSet>

// What a member wants on the screen for glazing bars. Request, draft, drawn bars and warnings follow from it.

// What the editor of a single position gave back for one target.
struct TargetEdit {
    BarAxes axes = {};
    bool hasAxes = false; // else only its dimensions were changed
    std::optional<QList<GlazingBarMeasurement>> pinnedMeasurements = {};
    QList<GlazingBarMeasurement> openedMeasurements = {}; // that stood there before those
    std::optional<QString> referenceMode = {}, layoutMode = {}; // "individual" after edits of single panes
    // How many bars somebody else has left there since: the member is told before his own replace them.
    std::optional<int> barsOfOthers = {};

    bool operator==(const TargetEdit&) const = default;
};

// How a target hangs on the guides across the whole order.
struct GuidePlace {
    SprossReferenceGuideAttachment attachment = SprossReferenceGuideAttachment::bottom;
    double offsetMm = 0; // of a custom one

    bool operator==(const GuidePlace&) const = default;
};

struct LayoutPlan {
    QSet<QString> targetKeys; // ticked
    QSet<QString> relayoutItemIds = {}; // whose stored bars give way to new ones
    QString barId = {};
    bool isBarChosen = false; // by the member; until then it follows the stored layouts
    QString templateKey = QStringLiteral("two_by_one"); // empty: the bars are nobody's template any more
    int verticalCount = 2;
    int horizontalCount = 1;
    QString referenceMode = QStringLiteral("bottom"); // "top"; "uniform" where each pane is laid out by itself
    QString layoutMode = QStringLiteral("continuous"); // or "per_pane"
    PaneRef reference = {}; // whose lines the others follow; either part may be empty
    QString proposalId = {};
    QHash<QString, QSet<QString>> selectedPanes = {}; // by item; what a result named first
    QMap<PaneRef, int> horizontalCounts = {}; // of single panes
    QHash<QString, TargetEdit> edits = {}; // by target
    BarAxes placed = {}; // by these rules, as the server answered last
    QString guideBaseTargetKey = {};
    QHash<QString, GuidePlace> guides = {}; // by target; `bottom` without an entry
};

LayoutPlan firstLayoutPlan(const OrderBars& order, const QList<BarProfile>& catalog); // everything is ticked
QStringList selectedLayoutItemIds(const OrderBars& order, const LayoutPlan& plan); // in the order of the targets
// Those of them that have bars or can get some: what a member decides about bars concerns no other.
QStringList selectedItemIdsForBars(const OrderBars& order, const LayoutPlan& plan);
// Whether all of these have this bar and keep it: they may also when it is offered no more.
bool keepsBar(const OrderBars& order, const LayoutPlan& plan, const QString& barId);
bool isItemLayoutChanged(const OrderBars& order, const LayoutPlan& plan, const QString& itemId);

const QList<GlazingBarLayoutTemplate>& glazingBarLayoutTemplates();
const GlazingBarLayoutTemplate* layoutTemplate(const QString& key); // or null
QString describeLayoutTemplateCounts(const GlazingBarLayoutTemplate& layout); // "2 вертикали · 1 горизонталь"
