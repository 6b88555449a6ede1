#pragma once

#include "ui/dialogs/questions.h"

// Asks why a cancelled order goes back to work. The archive and the orders list ask it alike.
inline Prompt reopenOrderPrompt(const QString& orderNumber, const Sending<QString>& sending)
{
    return {.title = QStringLiteral("Вернуть заказ в работу?"),
        .text = QStringLiteral("Заказ %1 вернётся на последний рабочий этап перед отменой.\n"
                               "Причина сохранится в истории изменений.\n"
                               "Если прежний этап определить нельзя, заказ вернётся на «Замер».")
                    .arg(orderNumber),
        .label = QStringLiteral("Причина"),
        .hint = QStringLiteral("Например: заказ отменён по ошибке"),
        .confirmText = QStringLiteral("Вернуть в работу"),
        .cancelText = QStringLiteral("Назад"),
        .fieldKey = QStringLiteral("order-reopen-reason"),
        .confirmKey = QStringLiteral("confirm-order-reopen"),
        .missingText = QStringLiteral("Укажите причину"),
        .sending = sending};
}
