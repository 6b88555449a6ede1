#include "glazing_bars/screen/pinned_dimensions.h"

#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static auto isOfSameOwner(const DimensionsWrite& write)
{
    return [write](
               const DimensionsWrite& one) { return one.ownerKind == write.ownerKind && one.ownerId == write.ownerId; };
}

Task<bool> PinnedDimensions::load()
{
    const int load = load_.begin();
    QString error;
    std::optional<QHash<QString, GlazingBarEditorAnnotation>> loaded;
    try {
        QHash<QString, GlazingBarEditorAnnotation> known;
        for (const GlazingBarEditorAnnotation& one :
            co_await fetchEditorAnnotations(state_.api(), state_.order().orderId))
            known.insert(one.targetKey(), one);
        loaded = known;
    } catch (const std::exception& failure) {
        if (isRefusedForGood(failure))
            loaded = known_.value_or(QHash<QString, GlazingBarEditorAnnotation>()); // he may have seen them before
        else
            error = failureText(failure); // asked for again before anything depends on them
    }
    if (load_.end(load, error))
        known_ = loaded;
    co_return known_.has_value();
}

QList<GlazingBarMeasurement> PinnedDimensions::storedFor(const QString& targetKey) const
{
    return known_ ? known_->value(targetKey).measurements : QList<GlazingBarMeasurement>();
}

const GlazingBarEditorAnnotation* PinnedDimensions::recordFor(const DimensionsWrite& write) const
{
    if (!known_)
        return nullptr;
    const auto record = std::ranges::find_if(*known_, [&](const GlazingBarEditorAnnotation& one) {
        return one.ownerKind == write.ownerKind && one.ownerId == write.ownerId;
    });
    return record == known_->end() ? nullptr : &*record;
}

// On top of what a colleague may have pinned since.
void PinnedDimensions::bringUpToDate(DimensionsWrite& write) const
{
    if (!known_)
        return;
    const GlazingBarEditorAnnotation* record = recordFor(write);
    const QList<GlazingBarMeasurement> now = record ? record->measurements : QList<GlazingBarMeasurement>();
    if (!record) // a layout has taken the record away: what stood in it is to be written again
        write.opened.clear();
    write.measurements = mergedMeasurements(write.opened, write.measurements, now);
    write.opened = now;
    write.expectedRevision = record ? record->revision : 0;
}

// What was pinned just now, by a write that has failed, or in an earlier session.
DimensionsWrite PinnedDimensions::pinnedOf(const GlazingBarLayoutTarget& target) const
{
    const TargetEdit edit = state_.plan().edits.value(target.key);
    const QList<GlazingBarMeasurement> stored = storedFor(target.key);
    DimensionsWrite own = dimensionsWriteOf(target, edit.pinnedMeasurements.value_or(stored));
    own.opened = edit.pinnedMeasurements ? edit.openedMeasurements : stored;
    const auto owed = std::ranges::find_if(owed_, isOfSameOwner(own));
    return edit.pinnedMeasurements || owed == owed_.end() ? own : *owed;
}

// With new bars the dimensions of their targets are written anew; those that an earlier write left behind go along.
QList<DimensionsWrite> PinnedDimensions::toWrite(LayoutWriteKind kind) const
{
    QList<DimensionsWrite> writes = owed_;
    for (DimensionsWrite& write : writes)
        bringUpToDate(write);
    if (kind == LayoutWriteKind::replaceProfile)
        return writes; // the bars stay, and so do their dimensions
    for (const GlazingBarLayoutTarget& target : state_.order().targets) {
        if (!state_.plan().targetKeys.contains(target.key))
            continue;
        DimensionsWrite own = pinnedOf(target);
        bringUpToDate(own);
        own.expectedRevision = 0;
        own.opened.clear();
        writes.removeIf(isOfSameOwner(own));
        if (kind == LayoutWriteKind::apply)
            writes << own;
    }
    return writes;
}

QList<DimensionsWrite> PinnedDimensions::withoutWritten(QList<DimensionsWrite> writes) const
{
    writes.removeIf([this](const DimensionsWrite& one) {
        const GlazingBarEditorAnnotation* record = recordFor(one);
        return record && pinnedMeasurementsToJson(record->measurements) == pinnedMeasurementsToJson(one.measurements);
    });
    return writes;
}

Task<> PinnedDimensions::save(QString targetKey, QList<GlazingBarMeasurement> measurements)
{
    const GlazingBarLayoutTarget* target = state_.order().target(targetKey);
    if (!target || !known_)
        co_return;
    DimensionsWrite write = dimensionsWriteOf(*target, measurements);
    write.opened = state_.plan().edits.value(targetKey).openedMeasurements;
    write.expectedRevision = known_->value(targetKey).revision;
    owed_.removeIf(isOfSameOwner(write));
    if (pinnedMeasurementsToJson(write.opened) == pinnedMeasurementsToJson(measurements))
        co_return forgetPinned(write);
    if (co_await load())
        bringUpToDate(write);
    try {
        const GlazingBarEditorAnnotation now = co_await putGlazingBarEditorAnnotation(state_.api(),
            state_.order().orderId, write.ownerKind, write.ownerId, write.expectedRevision, write.measurements);
        if (known_)
            known_->insert(targetKey, now);
        forgetPinned(write);
    } catch (const std::exception& failure) {
        owed_ << write;
        state_.tellError(u"Закреплённые размеры не записаны: "_s + failureText(failure));
    }
}

// They are written: what the editor opens with next time is the server's again.
void PinnedDimensions::forgetPinned(const DimensionsWrite& written)
{
    const bool isAssembly = written.ownerKind == SprossEditorAnnotationOwnerKind::assemblyGroup;
    const QString targetKey = isAssembly ? u"group:"_s + written.ownerId : written.ownerId;
    LayoutPlan plan = state_.plan();
    if (!plan.edits.contains(targetKey) || plan.edits[targetKey].hasAxes)
        return; // they wait for the layout
    plan.edits.remove(targetKey);
    state_.setPlan(plan);
}

Task<bool> PinnedDimensions::writeOwed()
{
    state_.tellError({});
    if (!co_await load()) {
        state_.tellError(u"Не удалось загрузить текущие размеры шпросов. Повторите попытку."_s);
        co_return false;
    }
    for (DimensionsWrite& write : owed_)
        bringUpToDate(write);
    const QList<DimensionsWrite> writes = owed_;
    const LayoutWriteOutcome outcome = co_await writeDimensions(state_.api(), state_.order().orderId, writes);
    owed_ = outcome.unwrittenDimensions;
    for (const DimensionsWrite& write : writes)
        if (std::ranges::none_of(owed_, isOfSameOwner(write)))
            forgetPinned(write);
    if (!outcome.errorText.isEmpty())
        state_.tellError(u"Закреплённые размеры не записаны: "_s + outcome.errorText);
    co_return outcome.errorText.isEmpty();
}
