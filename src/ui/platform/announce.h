#pragma once

#include <QString>

#include <functional>

class QObject;

// Says a text aloud to whoever listens to a screen reader. Readers keep silent when a name or a description changes, so
// whoever shows what a press, a key or the server has changed announces it, too. What comes at once is said together;
// of several texts about the same thing the newest counts.
//
//     announce(u"Заказ сохранён"_s);
//     announce(u"Позиция 2: 3 шт."_s, this); // the number of a row, however often "+" is pressed
void announce(const QString& text, const QObject* about = nullptr);

void sayAloud(const QString& text); // the system's part
inline std::function<void(const QString&)> voice = sayAloud; // tests listen here
