#pragma once

#include "glazing_bars/layout_requests.h"

// Writing layouts. What is written goes on although the screen has gone.

// The pinned dimensions of one target.
struct DimensionsWrite {
    QString label; // of the target, for what the member reads
    SprossEditorAnnotationOwnerKind ownerKind = SprossEditorAnnotationOwnerKind::orderItem;
    QString ownerId = {};
    int expectedRevision = 0; // of the record; 0: there is none
    QList<GlazingBarMeasurement> measurements = {};
    QList<GlazingBarMeasurement> opened = {}; // that the member has changed into those; none when the record is new
};
DimensionsWrite dimensionsWriteOf(const GlazingBarLayoutTarget& target, QList<GlazingBarMeasurement> measurements);

enum class LayoutWriteKind { apply, replaceProfile, remove };
QString doneText(LayoutWriteKind kind); // "Раскладка применена"

struct LayoutWrite {
    LayoutWriteKind kind = LayoutWriteKind::apply;
    QString orderId;
    std::optional<int> revision = {}; // of the order that the member sees
    QJsonObject request = {}; // of an applied layout
    QStringList itemIds = {}; // of the others
    QString barId = {}; // of another profile
    QList<DimensionsWrite> dimensions = {}; // when the layout is written: the server has dropped their records
};

struct LayoutWriteOutcome {
    bool isWritten = false;
    bool mustReadOrder = false; // a colleague was faster, or nobody knows whether it is written
    QString errorText = {};
    QList<DimensionsWrite> unwrittenDimensions = {}; // can be written again
};
Task<LayoutWriteOutcome> writeLayouts(ApiClient& api, LayoutWrite write);

// One after the other. Answers those that failed and, in `errorText`, why.
Task<LayoutWriteOutcome> writeDimensions(ApiClient& api, QString orderId, QList<DimensionsWrite> writes);

// Bars of different profiles were moved by hand, and one request has one profile.
bool hasMixedManualBars(const OrderBars& order, const LayoutPlan& plan, const QList<BarProfile>& catalog);
// The ticked positions that have to be applied by themselves, or not at all.
QStringList itemIdsInTheWay(const OrderBars& order, const LayoutPlan& plan, const QList<BarProfile>& catalog);
// Why the layout cannot be applied as it is; empty: it can.
QString refusalToApply(
    const OrderBars& order, const LayoutPlan& plan, const QList<BarProfile>& catalog, const LayoutResult* answer);
// Whose bars the member's own would replace, though he has seen others there; empty: nobody's.
QString barsOfOthersText(const OrderBars& order, const LayoutPlan& plan);
QString applyQuestionText(
    const OrderBars& order, const LayoutPlan& plan, const QList<BarProfile>& catalog, const LayoutResult& answer);

// Another profile for ticked positions: in their stored layouts, or in new ones. Not in both at once.
enum class ProfileChange { ofStoredLayouts, ofNewLayouts, impossible };
ProfileChange profileChangeFor(const OrderBars& order, const LayoutPlan& plan);
QString targetTitles(const OrderBars& order, const QStringList& itemIds);
