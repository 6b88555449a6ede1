#include "assistant/draft_view/calculation_status_chip.h"

using namespace Qt::StringLiterals;

QColor UiColors::*calculationStatusColor(AiProductCalculationStatus status)
{
    switch (status) {
    case AiProductCalculationStatus::ready:
        return &UiColors::main;
    case AiProductCalculationStatus::partial:
        return &UiColors::attention;
    case AiProductCalculationStatus::incomplete:
        break;
    }
    return &UiColors::error;
}

static QString calculationStatusLabel(AiProductCalculationStatus status)
{
    switch (status) {
    case AiProductCalculationStatus::ready:
        return u"Готов"_s;
    case AiProductCalculationStatus::partial:
        return u"Частично"_s;
    case AiProductCalculationStatus::incomplete:
        break;
    }
    return u"Неполный"_s;
}

CalculationStatusChip::CalculationStatusChip(AiProductCalculationStatus status, QWidget* parent)
    : StatusChip(
        {.text = calculationStatusLabel(status), .isPill = true, .role = calculationStatusColor(status)}, parent)
{
}
