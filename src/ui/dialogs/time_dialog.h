#pragma once

#include "core/task.h"

#include <QString>

#include <optional>

class QWidget;

struct TimePick {
    QString initial; // "09:30"
    QString helpText = QStringLiteral("Выберите время");
    QString cancelText = QStringLiteral("Отмена");
    QString confirmText = QStringLiteral("Выбрать");
};

// A dial, and fields to type in. Answers "HH:MM", or nothing when the dialog was closed otherwise.
Task<std::optional<QString>> showTimePickerDialog(QWidget& opener, TimePick pick);
