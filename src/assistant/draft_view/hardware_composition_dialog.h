#pragma once

#include "assistant/contracts/workspace_read.h"
#include "ui/dialogs/dialog.h"
#include "ui/display/elided_label.h"

class AiAssistantController;

// What the hardware of a draft consists of, and what it costs in purchase. It is only read.
class AiHardwareCompositionDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    explicit AiHardwareCompositionDialog(const AiWorkspaceHardwareBom& hardware);

private:
    void addComposition(const AiWorkspaceHardwareBom& hardware);
    void addPurchase(const AiWorkspacePurchase& purchase);
    void addText(int space, const QString& text, const QString& key = {}, TextLook look = {});
};

// Asks for the draft in front, and shows it over the screen until the draft changes.
Task<> showHardwareComposition(QWidget& screen, AiAssistantController& assistant);
