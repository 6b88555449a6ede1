/*
 * Maps a draft's status and its expiry to a label and a colour and hands both to the base chip.
 * Expiry outranks the status in both mappings, so an expired draft that was valid reads "Устарел"
 * in the error colour.
 */
#include "assistant/draft_view/draft_status_chip.h"

using namespace Qt::StringLiterals;

QString draftStatusLabel(AiProductDraftStatus status, bool isExpired)
{
    if (isExpired)
        return u"Устарел"_s;
    switch (status) {
    case AiProductDraftStatus::valid:
        return u"Проверен"_s;
    case AiProductDraftStatus::invalid:
        return u"Есть ошибка"_s;
    case AiProductDraftStatus::ambiguous:
        return u"Нужен выбор"_s;
    // Leaves for the shared return below, which also answers for a value outside the enumerators.
    case AiProductDraftStatus::collecting:
        break;
    }
    return u"Нужно уточнить"_s;
}

static QColor UiColors::*draftStatusColor(AiProductDraftStatus status, bool isExpired)
{
    if (isExpired || status == AiProductDraftStatus::invalid)
        return &UiColors::error;
    return status == AiProductDraftStatus::valid ? &UiColors::main : &UiColors::attention;
}

// The base starts empty and is filled through the same path as later updates.
DraftStatusChip::DraftStatusChip(AiProductDraftStatus status, bool isExpired, QWidget* parent) : StatusChip({}, parent)
{
    set(status, isExpired);
}

void DraftStatusChip::set(AiProductDraftStatus status, bool isExpired)
{
    StatusChip::set(
        {.text = draftStatusLabel(status, isExpired), .isPill = true, .role = draftStatusColor(status, isExpired)});
}
