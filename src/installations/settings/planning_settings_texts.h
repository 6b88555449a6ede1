#pragma once

#include <QString>

class ElidedLabel;

QString weekdayName(int day); // 1: "Пн"; a number that no day has stays one
QString formatDurationMinutes(int minutes); // "1 ч 30 мин"
ElidedLabel* workingDaysLabel();
