/*
 * Fetches the hardware of the draft in front and shows it in a dialog. showHardwareComposition()
 * waits for the answer, builds the dialog from it and ties it to the tab before showing it. The
 * constructor fills the body from top to bottom, so the order of its calls is the order on the
 * screen: parts with their prices, blockers, the state of the purchase prices, and a closing note
 * on the source.
 */
#include "assistant/draft_view/hardware_composition_dialog.h"

#include "assistant/assistant_controller.h"
#include "assistant/draft_view/hardware_line_row.h"
#include "ui/element_key.h"

#include <QVBoxLayout>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// A status other than the three named ones, an empty one included, reads as no hardware chosen.
QString compositionText(const QString& status)
{
    if (status == "selected_complete"_L1)
        return u"Состав подтверждён"_s;
    if (status == "selected_partial"_L1)
        return u"Состав подтверждён частично"_s;
    return status == "blocked"_L1 ? u"Состав заблокирован Core"_s : u"Фурнитура не выбрана"_s;
}

// Whatever is neither complete nor missing is described as partly filled.
QString purchaseText(const QString& status)
{
    if (status == "complete"_L1)
        return u"Закупочные цены подтверждены Core."_s;
    return status == "missing"_L1 ? u"Закупочные цены отсутствуют."_s : u"Закупочные цены заполнены частично."_s;
}

std::optional<AiWorkspacePurchaseLine> priceOf(const AiWorkspacePurchase& purchase, const QString& lineKey)
{
    // Parts and prices come as separate lists that share a line key. If a key occurs twice, the
    // first price line wins.
    const auto found = std::ranges::find(purchase.lines, lineKey, &AiWorkspacePurchaseLine::lineKey);
    // Hidden prices yield nothing even if lines are present, so no row can show an amount. The
    // found line is read only after both conditions have been ruled out.
    return purchase.isHidden || found == purchase.lines.end() ? std::nullopt : std::optional(*found);
}

} // namespace

AiHardwareCompositionDialog::AiHardwareCompositionDialog(const AiWorkspaceHardwareBom& hardware)
    : DialogOf({.title = u"Состав фурнитуры"_s, .width = 720, .gap = 0, .mostHeight = 720})
{
    setElementKey(this, u"ai-hardware-bom-dialog"_s);
    addComposition(hardware);
    addPurchase(hardware.purchase);
    addText(14, u"Источник: подтверждённая transient-проекция Core. Позиция не сохранена."_s, {},
        {.size = 12, .color = &UiColors::secondaryText});
    body()->addSpacing(16);
}

void AiHardwareCompositionDialog::addComposition(const AiWorkspaceHardwareBom& hardware)
{
    addText(0, hardware.system.label.value_or(u"Фурнитурная система не выбрана"_s), u"ai-hardware-bom-system"_s,
        {.size = 16, .weight = Weight::medium});
    addText(6, compositionText(hardware.status));
    // The blockers below are listed in either case, for they can explain why there are no lines.
    if (hardware.lines.isEmpty())
        addText(16, u"Core не вернул подтверждённых строк состава."_s);
    for (const AiWorkspaceHardwareBomLine& line : hardware.lines) {
        body()->addSpacing(12);
        body()->addWidget(new HardwareLineRow(line, priceOf(hardware.purchase, line.lineKey)));
    }
    for (const AiWorkspaceIssue& blocker : hardware.blockers)
        addText(
            10, u"• "_s + blocker.message, u"ai-hardware-bom-blocker-"_s + blocker.code, {.color = &UiColors::error});
}

void AiHardwareCompositionDialog::addPurchase(const AiWorkspacePurchase& purchase)
{
    // Hiding is tested before any status, so a member without access is not told the status
    // either. The next two cases have no prices to describe; the last one does.
    if (purchase.isHidden) {
        addText(16, hiddenPurchaseMessage, u"ai-hardware-bom-no-price-access"_s);
    } else if (purchase.status == "not_requested"_L1) {
        addText(16, u"Закупочные цены не запрашивались."_s);
    } else if (purchase.status == "not_applicable"_L1) {
        addText(16, u"Фурнитура не выбрана; закупочные цены не рассчитывались."_s,
            u"ai-hardware-bom-price-not-applicable"_s);
    } else {
        addText(16, purchaseText(purchase.status), u"ai-hardware-bom-price-status"_s);
        // A total needs both the complete status and a value, so partly filled prices do not get a
        // sum that looks final. 1234.5 is written as 1234.50.
        if (purchase.status == "complete"_L1 && purchase.totalPurchasePrice)
            addText(8, u"Итого закупка по Core: %1 RUB"_s.arg(*purchase.totalPurchasePrice, 0, 'f', 2),
                u"ai-hardware-bom-core-total"_s, {.weight = Weight::bold});
    }
}

void AiHardwareCompositionDialog::addText(int space, const QString& text, const QString& key, TextLook look)
{
    // Overrides the number of lines in whatever look the caller passed, so every text of the
    // dialog is treated alike.
    look.lines = 0;
    body()->addSpacing(space);
    body()->addWidget(setElementKey(new ElidedLabel(text, look), key));
}

Task<> showHardwareComposition(QWidget& screen, AiAssistantController& assistant)
{
    // The coroutine pauses here and holds only references, so the screen and the controller have
    // to live until the answer has come.
    const std::optional<AiWorkspaceReadResponse> answer = co_await assistant.askHardwareCompositionAndPrices();
    // Without an answer no dialog opens.
    if (!answer)
        co_return;
    auto* dialog = new AiHardwareCompositionDialog(answer->hardwareBom);
    // The dialog shows one answer and is not updated, so it closes once the tab says its dialogs
    // are outdated.
    QObject::connect(assistant.activeProductDraftTab(), &AiProductDraftTab::dialogsOutdated, dialog,
        [dialog] { closeDialog(dialog); });
    showDialog(screen, dialog);
}
