#include "construction/geometry/inner_layout.h"

#include "core/codes.h"
#include "core/json.h"

#include <algorithm>
#include <atomic>
#include <chrono>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<SplitDirection> directions[] = {
    {SplitDirection::vertical, "vertical"_L1},
    {SplitDirection::horizontal, "horizontal"_L1},
};
static_assert(isComplete(directions));

InnerLayoutNode rowOfCells(SplitDirection direction, const QList<double>& ratios, const QString& paneId)
{
    InnerLayoutNode row{.paneId = paneId, .splitDirection = direction, .splitRatios = ratios};
    for (qsizetype number = 1; number <= ratios.size() + 1; ++number)
        row.children.push_back({.paneId = paneId + u':' + QString::number(number)});
    return row;
}

} // namespace

QLatin1StringView nameOf(SplitDirection direction)
{
    return codeOf(directions, direction);
}
std::optional<SplitDirection> splitDirectionNamed(QStringView name)
{
    return memberOf(directions, name);
}

QString generatedNodeId(QStringView prefix)
{
    static std::atomic<quint64> lastNumber = 0;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    const auto microseconds = std::chrono::duration_cast<std::chrono::microseconds>(now).count();
    return prefix.toString() + u'-' + QString::number(microseconds) + u'-' + QString::number(++lastNumber);
}

QJsonObject InnerLayoutNode::toJson() const
{
    return {
        {u"children"_s, listToJson(children)},
        {u"paneId"_s, paneId},
        {u"splitDirection"_s, splitDirection ? QJsonValue(nameOf(*splitDirection)) : QJsonValue()},
        {u"splitRatios"_s, listToJson(splitRatios)},
    };
}

bool innerLayoutHasSplits(const InnerLayoutNode& node)
{
    return !node.splitRatios.isEmpty() || std::ranges::any_of(node.children, innerLayoutHasSplits);
}

std::optional<InnerLayoutNode> buildInnerLayoutGrid(
    const QList<double>& horizontal, SplitDirection outer, const QList<double>& vertical, const QString& paneId)
{
    if (horizontal.isEmpty() && vertical.isEmpty())
        return std::nullopt;
    if ((horizontal.size() + 1) * (vertical.size() + 1) > mostCellsOfSash)
        throw FormatError(u"Створка разделена на слишком много ячеек"_s);
    if (horizontal.isEmpty())
        return rowOfCells(SplitDirection::vertical, vertical, paneId);
    if (vertical.isEmpty())
        return rowOfCells(SplitDirection::horizontal, horizontal, paneId);

    const bool isVertical = outer == SplitDirection::vertical;
    InnerLayoutNode grid = rowOfCells(outer, isVertical ? vertical : horizontal, paneId);
    for (InnerLayoutNode& part : grid.children)
        part = isVertical ? rowOfCells(SplitDirection::horizontal, horizontal, part.paneId)
                          : rowOfCells(SplitDirection::vertical, vertical, part.paneId);
    return grid;
}
