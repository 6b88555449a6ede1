#pragma once

#include "core/busy.h"
#include "glazing_bars/layout_previews.h"
#include "glazing_bars/sketch/sketch_mismatches.h"

// Another bar in the places of the stored ones. It ends when anything else about the layout changes.
struct ProfileReplacement {
    QString barId;
    QStringList itemIds; // of the ticked positions
    QHash<QString, QJsonObject> layouts = {}; // their `decorativeBars` with it; empty while the server is asked
};

// The screen for the glazing bars of a whole order. The plan is what the member wants; the request, what is drawn and
// what is warned of follow from it, in `settle`.
class GlazingBarLayoutState : public State {
    Q_OBJECT

public:
    // `order` as the server sent it, whole; `bars` of the production's catalog, those that are switched off, too.
    GlazingBarLayoutState(
        ApiClient& api, const QJsonObject& order, const QList<QJsonObject>& bars, QObject* parent = nullptr);

    ApiClient& api() const { return api_; }
    const OrderBars& order() const { return order_; }
    const QList<BarProfile>& catalog() const { return catalog_; }

    const LayoutPlan& plan() const { return plan_; }
    void setPlan(LayoutPlan plan); // shows the bars at once and asks the server; what went wrong before is forgotten
    Task<OrderBars> readOrder(); // as it is at the server now
    // Read again, because somebody else has changed it. The plan keeps what still fits.
    void replaceOrder(OrderBars order, LayoutPlan plan);

    // What the plan asks for; nothing when it asks for no bars.
    const std::optional<LayoutRequest>& request() const { return request_; }
    LayoutPreviews& previews() { return previews_; }
    const LayoutResult* verified() const; // the server's answer to just this plan, or null
    const LayoutResult* shown() const { return shown_ ? &*shown_ : nullptr; } // that, or a draft; null at first
    bool isPreviewStale() const { return request_ && !replacement_ && !verified(); }
    bool isPreviewPending() const { return previews_.isPending(); }
    // Whether the member is told that it is a draft. An answer that comes quickly changes no words in between.
    bool isDraftTold() const { return isPreviewStale() && isDraftTold_; }
    bool isAnswerNear() const { return isPreviewStale() && !isDraftTold_; } // what was said of the last one stays

    // The `decorativeBars` of each position as they show now; without an entry it has none.
    const QHash<QString, QJsonObject>& drawnLayouts() const { return drawn_; }
    // The newest result of each position since the screen was opened, also of those that are ticked no more.
    QList<ItemResult> knownItems() const { return known_.values(); }

    // Level bars that nearly meet; none while a draft is shown.
    const QList<HorizontalMismatch>& mismatches() const { return mismatches_; }
    const HorizontalMismatch* mismatchOf(const QString& targetKey) const; // or null

    const std::optional<ProfileReplacement>& replacement() const { return replacement_; }
    void setReplacement(std::optional<ProfileReplacement> replacement); // after the plan has its bar
    bool isReplacementReady() const { return replacement_ && !replacement_->layouts.isEmpty(); }

    // Writing. Nobody changes the plan while that goes on.
    [[nodiscard]] BusyGuard beginOperation();
    bool isBusy() const { return operations_ > 0; }
    bool isWritten() const { return isWritten_; } // a layout was: the screen is only there to be closed
    void markWritten();
    void doubtOrder() { isOrderDoubtful_ = true; } // it may be another one than the page before this screen shows
    bool hasChangedOrder() const { return isWritten_ || isOrderDoubtful_; } // what the screen answers

    // The banner: what went wrong, or what the plan lacks.
    QString errorText() const;
    void tellError(const QString& text); // empty: it was read

protected:
    void settle() override;

private:
    Task<> readThresholds(QString productionId);
    LayoutRequest adopt(const LayoutResult& answer);
    void ask();
    void drawLayouts();
    void tellDraft();
    QJsonObject layoutOf(const QString& itemId, const ItemBars& item) const;
    std::optional<QJsonObject> waitingEdit(const QString& itemId, const ItemBars& item) const;

    ApiClient& api_;
    OrderBars order_;
    ProductionData production_; // its profile systems, which say how high a door's threshold is
    QList<BarProfile> catalog_;
    LayoutPlan plan_;
    std::optional<LayoutRequest> request_;
    LayoutPreviews previews_;
    std::optional<LayoutResult> shown_;
    QHash<QString, ItemResult> known_;
    QHash<QString, QJsonObject> drawn_;
    QList<HorizontalMismatch> mismatches_;
    QTimer draftShown_; // runs from the moment on when a draft is shown
    bool isDraftTold_ = false;
    std::optional<ProfileReplacement> replacement_;
    std::optional<LayoutRequest> replacedRequest_; // as the plan was when another bar was chosen
    QString errorText_;
    bool isErrorRead_ = false;
    int operations_ = 0;
    bool isWritten_ = false;
    bool isOrderDoubtful_ = false;
};
