#pragma once

#include <QHashFunctions>
#include <QList>
#include <QString>

#include <optional>

enum class DivisionKind {
    mullion, // between two sections
    impost, // inside of a sash
    meetingLine, // where the two sashes of a shtulp leaf close on each other
};

// Names one line that divides a construction, for whatever outlives a change of it: a selection, a drag, an open size
// field. Look the node up again after each change: undo replaces the whole tree.
struct DivisionKey {
    DivisionKind kind = DivisionKind::mullion;
    QString leafId; // of an impost or a meeting line
    int sash = 0; // of an impost: 1 in the right half of a shtulp leaf
    // The node that it cuts: a section, or one of the sash's inner layout. Empty in the half of a shtulp leaf, which
    // has a plain list of cuts, and for a meeting line.
    QString nodeId;
    int index = 0; // among that node's cuts

    bool operator==(const DivisionKey&) const = default;
};

// What a new size moves: divisions that stand in one line. The size counts from its fixed end, which lies on the line
// at `fixedEndMm` from the frame's left or top edge.
struct SizedDivisions {
    QList<DivisionKey> divisions; // none: the size belongs to something else
    double fixedEndMm = 0;
    int direction = 1; // -1: the size grows to the left or upwards
    // The line at that end. It moves along when it stands inside of a part that gets wider or narrower. None: an edge.
    std::optional<DivisionKey> fixedEnd = {};

    double placeFor(double sizeMm) const { return fixedEndMm + direction * sizeMm; }
    bool operator==(const SizedDivisions&) const = default;
};

inline size_t qHash(const DivisionKey& key, size_t seed = 0)
{
    return qHashMulti(seed, int(key.kind), key.leafId, key.sash, key.nodeId, key.index);
}
