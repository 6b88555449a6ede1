#pragma once

#include "assistant/contracts/product_draft.h"
#include "ui/display/status_chip.h"

QString draftStatusLabel(AiProductDraftStatus status, bool isExpired);

// How sure the service is of a draft.
class DraftStatusChip : public StatusChip {
    Q_OBJECT

public:
    DraftStatusChip(AiProductDraftStatus status, bool isExpired, QWidget* parent = nullptr);

    void set(AiProductDraftStatus status, bool isExpired);
};
