#pragma once

#include <QApplication>
#include <QEvent>
#include <QFile>
#include <QTimer>

#include <cstdio>
#include <unistd.h>

// Ends the program when a widget of that class has been painted for the first time, and says how many megabytes of
// memory it holds then.
class FirstPaint : public QObject {
public:
    explicit FirstPaint(const char* className) : className_(className) { qApp->installEventFilter(this); }

protected:
    bool eventFilter(QObject* watched, QEvent* event) override
    {
        if (event->type() == QEvent::Paint && watched->inherits(className_))
            QTimer::singleShot(0, [] { // the picture is on the screen by then
                QFile memory(QStringLiteral("/proc/self/statm"));
                memory.open(QFile::ReadOnly);
                const double pages = memory.readAll().split(' ').value(1).toDouble();
                std::printf("%.1f\n", pages * double(sysconf(_SC_PAGESIZE)) / 1e6);
                std::fflush(stdout);
                _exit(0);
            });
        return false;
    }

private:
    const char* className_;
};
