#pragma once

#include <QJsonObject>
#include <QList>
#include <QString>

#include <optional>
#include <vector>

// `vertical` cuts along the width (parts side by side, the first one leftmost), `horizontal` along the height
// (parts stacked, the first one on top).
enum class SplitDirection { vertical, horizontal };

QLatin1StringView nameOf(SplitDirection direction); // "vertical"
std::optional<SplitDirection> splitDirectionNamed(QStringView name);

// A prefix, the time and a running number: unique for the whole run.
QString generatedNodeId(QStringView prefix);

// The division of one sash by imposts, as a tree. A node without children is a cell.
struct InnerLayoutNode {
    QString paneId = generatedNodeId(u"inner");
    std::optional<SplitDirection> splitDirection;
    QList<double> splitRatios; // cut positions 0..1 of the node's own extent, ascending; one fewer than children
    std::vector<InnerLayoutNode> children;

    QJsonObject toJson() const;
    bool operator==(const InnerLayoutNode&) const = default;
};

bool innerLayoutHasSplits(const InnerLayoutNode& node); // it or a descendant is cut

// Two short lists make a large grid: a damaged construction must not fill the memory with cells.
inline constexpr qsizetype mostCellsOfSash = 2'500;

// One list alone gives one row of cells; both give a grid, cut first along `outer`. No ratios give nothing. The ids of
// the nodes follow from `paneId`: the same ratios always give the same layout.
// Throws FormatError for a grid that no window could hold.
std::optional<InnerLayoutNode> buildInnerLayoutGrid(const QList<double>& horizontal, SplitDirection outer,
    const QList<double>& vertical, const QString& paneId = QStringLiteral("inner"));
