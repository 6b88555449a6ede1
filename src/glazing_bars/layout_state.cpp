#include "glazing_bars/layout_state.h"

#include "catalog_data/constructor_requests.h"
#include "core/json.h"
#include "order_data/order_requests.h"

#include <algorithm>

using namespace Qt::StringLiterals;

GlazingBarLayoutState::GlazingBarLayoutState(
    ApiClient& api, const QJsonObject& order, const QList<QJsonObject>& bars, QObject* parent)
    : State(parent), api_(api), order_(OrderBars::fromOrder(order)), catalog_(barCatalogFor(order_, bars)),
      plan_(firstLayoutPlan(order_, catalog_)),
      previews_(api, order_.orderId, [this](const LayoutResult& answer) { return adopt(answer); })
{
    constexpr int untilTold = 300; // ms
    draftShown_.setSingleShot(true);
    draftShown_.setInterval(untilTold);
    connect(&draftShown_, &QTimer::timeout, this, [this] {
        isDraftTold_ = true;
        touch();
    });
    connect(&previews_, &State::changed, this, [this] { touch(); });
    ask();
    if (request_)
        previews_.requestLayoutPreview(*request_); // at once: nobody is choosing yet
    readThresholds(textOf(order, u"production_id"));
}

Task<> GlazingBarLayoutState::readThresholds(QString productionId)
{
    try {
        for (const QJsonObject& system : co_await fetchConstructorProfileSystems(api_, productionId))
            production_.catalogs.profileSystems.append(parseProfileSystemCatalogItem(system));
    } catch (const std::exception&) { // the usual ones are nearly right, and the server places the bars
        co_return;
    }
    order_.settleThresholds(production_);
    touch();
}

Task<OrderBars> GlazingBarLayoutState::readOrder()
{
    OrderBars order = OrderBars::fromOrder(co_await fetchOrderFull(api_, order_.orderId));
    order.settleThresholds(production_); // else the glass of a door would seem to be another one
    co_return order;
}

void GlazingBarLayoutState::setPlan(LayoutPlan plan)
{
    plan_ = std::move(plan);
    errorText_.clear();
    ask();
}

void GlazingBarLayoutState::replaceOrder(OrderBars order, LayoutPlan plan)
{
    known_.removeIf([&](const auto& item) { // somebody has changed the window: its glass may lie elsewhere
        const GlazingBarLayoutTarget* target = order.targetOfItem(item.key());
        return !target || !hasSameGlass(order_, order, *target);
    });
    plan.placed.removeIf([this](const auto& bars) { return !known_.contains(bars.key().itemId); });
    for (const QString& itemId : known_.keys())
        order.items[itemId].hasGlassForBars = order_.items.value(itemId).hasGlassForBars;
    order_ = std::move(order);
    doubtOrder();
    setPlan(std::move(plan));
}

// At once, not in `settle`: an answer to what was wanted before must not arrive in between.
void GlazingBarLayoutState::ask()
{
    // New bars are of a profile that is offered.
    if (const BarProfile* bar = barProfileById(catalog_, plan_.barId);
        bar && !bar->isOffered && !keepsBar(order_, plan_, bar->id))
        plan_.barId = usualBarId(catalog_);
    const std::optional<LayoutRequest> before = std::exchange(request_, buildLayoutPreviewRequest(order_, plan_));
    if (request_ != before)
        isErrorRead_ = false;
    if (replacement_ && request_ != replacedRequest_)
        replacement_.reset();
    previews_.scheduleLayoutPreview(replacement_ ? std::nullopt : request_);
    touch();
}

const LayoutResult* GlazingBarLayoutState::verified() const
{
    return request_ && previews_.isVerified(*request_) ? &previews_.verified()->result : nullptr;
}

void GlazingBarLayoutState::setReplacement(std::optional<ProfileReplacement> replacement)
{
    replacement_ = std::move(replacement);
    replacedRequest_ = request_;
    ask();
}

// The panes, the reference and the proposal are the server's choice when the member made none. Bars that were moved by
// hand come back corrected; those of a refused pane stay with the member.
LayoutRequest GlazingBarLayoutState::adopt(const LayoutResult& answer)
{
    for (const ItemResult& item : answer.items) {
        known_.insert(item.itemId, item);
        const auto bars = order_.items.find(item.itemId);
        if (bars != order_.items.end())
            bars->hasGlassForBars =
                std::ranges::any_of(item.panes, [&](const PaneResult& pane) { return canHaveBars(*bars, pane); });
        const GlazingBarLayoutTarget* target = order_.targetOfItem(item.itemId);
        const auto edit = target ? plan_.edits.find(target->key) : plan_.edits.end();
        QSet<QString> selected;
        for (const PaneResult& pane : item.panes) {
            if (!pane.isExcluded)
                selected.insert(pane.paneKey);
            const PaneRef ref{item.itemId, pane.paneKey};
            if (!pane.isExcluded && bars != order_.items.end() && canHaveBars(*bars, pane))
                plan_.placed.insert(ref, pane.axes);
            if (edit != plan_.edits.end() && edit->axes.contains(ref) && pane.status == "applied"_L1)
                edit->axes[ref] = pane.axes;
        }
        if (!plan_.selectedPanes.contains(item.itemId))
            plan_.selectedPanes.insert(item.itemId, selected);
        if (plan_.reference.itemId == item.itemId
            && !plan_.selectedPanes.value(item.itemId).contains(plan_.reference.paneKey))
            plan_.reference.paneKey.clear();
    }
    plan_.proposalId = answer.selectedProposalId;
    if (!answer.reference.itemId.isEmpty())
        plan_.reference.itemId = answer.reference.itemId;
    if (!answer.reference.paneKey.isEmpty())
        plan_.reference.paneKey = answer.reference.paneKey;
    request_ = buildLayoutPreviewRequest(order_, plan_);
    return *request_;
}

void GlazingBarLayoutState::settle()
{
    if (isPreviewPending())
        isErrorRead_ = false;
    if (const LayoutResult* answer = verified()) {
        shown_ = *answer;
    } else if (const BarProfile* bar = barProfileById(catalog_, plan_.barId);
               bar && request_ && !replacement_ && previews_.verified()) {
        const VerifiedLayout& known = *previews_.verified();
        shown_ = buildLocalLayoutDraft(order_, known.result, known.request, *request_, *bar);
    }
    drawLayouts();
    const LayoutResult* answer = verified();
    mismatches_ = answer ? findHorizontalMismatches(order_, plan_, drawn_, *answer) : QList<HorizontalMismatch>();
    tellDraft();
}

void GlazingBarLayoutState::tellDraft()
{
    if (!isPreviewStale() || !isPreviewPending()) {
        draftShown_.stop();
        isDraftTold_ = isPreviewStale(); // nobody checks it: that is worth a word at once
    } else if (!isDraftTold_ && !draftShown_.isActive()) {
        draftShown_.start();
    }
}

const HorizontalMismatch* GlazingBarLayoutState::mismatchOf(const QString& targetKey) const
{
    const auto found = std::ranges::find(mismatches_, targetKey, &HorizontalMismatch::targetKey);
    return found == mismatches_.end() ? nullptr : &*found;
}

void GlazingBarLayoutState::drawLayouts()
{
    for (auto item = order_.items.begin(); item != order_.items.end(); ++item) {
        const QJsonObject layout = layoutOf(item.key(), *item);
        if (drawn_.value(item.key()) != layout) // else the picture of the position stays
            drawn_.insert(item.key(), layout);
    }
}

QJsonObject GlazingBarLayoutState::layoutOf(const QString& itemId, const ItemBars& item) const
{
    if (replacement_ && replacement_->layouts.contains(itemId))
        return replacement_->layouts.value(itemId);
    // The last answer stays while nothing is ticked, but then it is nobody's wish any more.
    const ItemResult* result = shown_ && !plan_.targetKeys.isEmpty() ? shown_->item(itemId) : nullptr;
    if (const auto edit = result ? std::nullopt : waitingEdit(itemId, item))
        return *edit;
    const bool showsStored = !item.storedLayout.isEmpty() && !isItemLayoutChanged(order_, plan_, itemId);
    return showsStored || !result ? item.storedLayout : storedLayoutOf(item.construction, *result, *shown_, plan_);
}

// Bars that were moved by hand stay in sight while their position is not ticked.
std::optional<QJsonObject> GlazingBarLayoutState::waitingEdit(const QString& itemId, const ItemBars& item) const
{
    const GlazingBarLayoutTarget* target = order_.targetOfItem(itemId);
    const auto edit = target ? plan_.edits.constFind(target->key) : plan_.edits.constEnd();
    if (edit == plan_.edits.constEnd() || !edit->hasAxes || !known_.contains(itemId))
        return std::nullopt;
    ItemResult result = known_.value(itemId);
    for (PaneResult& pane : result.panes)
        pane.axes = edit->axes.value({itemId, pane.paneKey});
    const BarProfile* stored = barProfileById(catalog_, storedBarId(order_, itemId));
    const BarProfile* bar = stored ? stored : barProfileById(catalog_, plan_.barId);
    return storedLayoutOf(item.construction, result, {.bar = bar ? *bar : BarProfile(), .isDraft = true}, plan_);
}

BusyGuard GlazingBarLayoutState::beginOperation()
{
    ++operations_;
    touch();
    return BusyGuard(this, [this] {
        --operations_;
        touch();
    });
}

void GlazingBarLayoutState::markWritten()
{
    isWritten_ = true;
    touch();
}

QString GlazingBarLayoutState::errorText() const
{
    if (!errorText_.isEmpty() || isErrorRead_)
        return errorText_;
    if (plan_.verticalCount == 0 && plan_.horizontalCount == 0)
        return u"Укажите хотя бы один шпрос."_s;
    return previews_.errorText();
}

void GlazingBarLayoutState::tellError(const QString& text)
{
    errorText_ = text;
    isErrorRead_ = text.isEmpty();
    touch();
}
