#include "assistant/chat_view/workspace_answer_lines.h"

#include "assistant/draft_view/hardware_line_row.h"
#include "core/text.h"

#include <QMap>

using namespace Qt::StringLiterals;

namespace {

using Lines = QList<WorkspaceAnswerLine>;

void addElements(Lines& lines, const AiWorkspaceSummary& summary)
{
    for (const AiWorkspaceElement& element : summary.selectedElements)
        if (element.resolutionStatus == "resolved"_L1)
            lines.append(
                {element.label + u": "_s + element.article.value_or(element.name.value_or(u"без артикула"_s))});
}

void addMaterialCosts(Lines& lines, const AiWorkspaceMaterialCosts& costs)
{
    if (costs.isHidden)
        return;
    for (const AiWorkspaceMaterialCostLine& line : costs.lines)
        lines.append({line.label + u": "_s
            + (line.purchaseTotal ? formatNumber(*line.purchaseTotal, 2, 2, false) + u" ₽"_s
                                  : u"цена не подтверждена"_s)});
}

void addHardwareGroup(Lines& lines, const QString& heading, const QList<AiWorkspaceHardwareBomLine>& group)
{
    lines.append({heading, true});
    for (const AiWorkspaceHardwareBomLine& line : group) {
        const QString article = line.article ? *line.article + u" — "_s : QString();
        lines.append({u"• %1%2 · %3 %4"_s.arg(article, line.name, formatHardwareQuantity(line.quantity), line.unit)});
    }
}

void addHardware(Lines& lines, const AiWorkspaceHardwareBom& hardware)
{
    QMap<int, QList<AiWorkspaceHardwareBomLine>> sashes;
    QList<AiWorkspaceHardwareBomLine> common;
    for (const AiWorkspaceHardwareBomLine& line : hardware.lines)
        (line.sashIndex ? sashes[*line.sashIndex] : common).append(line);
    for (auto sash = sashes.cbegin(); sash != sashes.cend(); ++sash) {
        const AiWorkspaceHardwareBomLine& first = sash->first();
        const QString heading = u"Створка %1 — KLG %2 × KLY %3 мм"_s.arg(sash.key() + 1)
                                    .arg(first.klgMm.value_or(0))
                                    .arg(first.klyMm.value_or(0));
        addHardwareGroup(lines, heading, *sash);
    }
    if (!common.isEmpty())
        addHardwareGroup(lines, u"Общие позиции"_s, common);
    if (hardware.lines.isEmpty())
        lines.append({u"Подтверждённых строк фурнитуры пока нет."_s});
}

} // namespace

Lines workspaceAnswerLines(const AiWorkspaceReadResponse& answer)
{
    Lines lines;
    if (answer.questionKind == "materials"_L1)
        addElements(lines, answer.summary);
    else if (answer.questionKind == "material_purchase_prices"_L1)
        addMaterialCosts(lines, answer.materialCosts);
    else if (answer.questionKind.startsWith("hardware_"_L1))
        addHardware(lines, answer.hardwareBom);
    if (answer.questionKind == "hardware_purchase_prices"_L1 && answer.hardwareBom.purchase.isHidden)
        lines.append({hiddenPurchaseMessage});
    return lines;
}
