#pragma once

#include "core/task.h"

#include <QWidget>

#include <functional>

// Name and colour of a stage or substatus.
struct StatusLook {
    QString label;
    quint32 color; // 0xAARRGGBB

    bool operator==(const StatusLook&) const = default;
};

struct StatusLookQuestion {
    QString title;
    QString note = {}; // "Этап: Замер"
    StatusLook look;
    std::function<QString(const QString& label)> check; // what is wrong with the trimmed name, or nothing
};

Task<std::optional<StatusLook>> askStatusLook(QWidget& opener, StatusLookQuestion question);
