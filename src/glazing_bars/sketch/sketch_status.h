#pragma once

#include "glazing_bars/layout_result.h"

#include <functional>

// What the card of one target says besides its drawing.

// Partly: some of the panes that could have bars are left out.
Qt::CheckState tickOfTarget(const LayoutPlan& plan, const LayoutResult* shown, const GlazingBarLayoutTarget& target);

enum class CardBadgeTone { quiet, none, some, all }; // of the panes that get bars
struct CardBadge {
    QString text = {}; // empty: there is none
    QString icon = {}; // in place of the text where the card is narrow
    QString hint = {};
    CardBadgeTone tone = CardBadgeTone::quiet;
    QString key = {};

    bool operator==(const CardBadge&) const = default;
};
CardBadge cardBadgeOf(
    const LayoutPlan& plan, const LayoutResult* shown, bool isPending, const GlazingBarLayoutTarget& target);

// Why a pane of it gets no bars, in the server's words; empty: all do, or nobody has looked yet.
QString firstNotApplicableReason(const LayoutResult* shown, const GlazingBarLayoutTarget& target);

// As much of its name as `fits`: "Позиция 12 · Кухня", "12 · Кухня", "Позиция 12", "12".
QString fittingTitle(const GlazingBarLayoutTarget& target, const std::function<bool(const QString&)>& fits);
