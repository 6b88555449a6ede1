#pragma once

#include "core/task.h"

#include <QDate>

#include <optional>

class QWidget;

struct DateRange {
    QDate from, to;
};

struct DatePick {
    QDate first, last; // what can be chosen
    QDate initial = {};
    QString helpText = QStringLiteral("Выберите дату");
    QString cancelText = QStringLiteral("Отмена");
    QString confirmText = QStringLiteral("Выбрать");
};

struct DateRangePick {
    QDate first, last;
    std::optional<DateRange> initial = {};
    bool keepsLength = false; // another first day moves the whole period, until another last day is chosen
    QString helpText = QStringLiteral("Выберите период");
    QString confirmText = QStringLiteral("Выбрать");
    QString saveText = {}; // in place of the confirm text
};

// A month to pick a day from, or two for a period: its first day, then its last. Nothing when the dialog was closed
// otherwise.
Task<std::optional<QDate>> showDatePickerDialog(QWidget& opener, DatePick pick);
Task<std::optional<DateRange>> showDateRangeDialog(QWidget& opener, DateRangePick pick);
