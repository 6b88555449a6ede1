#pragma once

#include "core/newest_load.h"
#include "glazing_bars/layout_state.h"
#include "glazing_bars/layout_writes.h"

// The dimensions that members have pinned in the editor, each target's in a record of its own. The server drops them
// with the layout, so that they are written again after each one.
class PinnedDimensions : public QObject {
    Q_OBJECT

public:
    explicit PinnedDimensions(GlazingBarLayoutState& state) : state_(state) { }

    Task<bool> load(); // false: they are not known
    bool areKnown() const { return known_.has_value(); }
    QList<GlazingBarMeasurement> storedFor(const QString& targetKey) const;

    // What a layout has to write after itself. `withoutWritten`: an earlier attempt may have done some of it.
    QList<DimensionsWrite> toWrite(LayoutWriteKind kind) const;
    QList<DimensionsWrite> withoutWritten(QList<DimensionsWrite> writes) const;

    Task<> save(QString targetKey, QList<GlazingBarMeasurement> measurements); // without a layout

    // That the last write left behind.
    bool areOwed() const { return !owed_.isEmpty(); }
    void owe(const QList<DimensionsWrite>& writes) { owed_ = writes; }
    Task<bool> writeOwed(); // false: the state tells why not

private:
    const GlazingBarEditorAnnotation* recordFor(const DimensionsWrite& write) const;
    void bringUpToDate(DimensionsWrite& write) const;
    DimensionsWrite pinnedOf(const GlazingBarLayoutTarget& target) const;
    void forgetPinned(const DimensionsWrite& written);

    GlazingBarLayoutState& state_;
    std::optional<QHash<QString, GlazingBarEditorAnnotation>> known_; // by target
    NewestLoad load_;
    QList<DimensionsWrite> owed_;
};
