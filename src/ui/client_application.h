#pragma once

#include <QApplication>

// The program's QApplication. An error that leaves the handling of a click, a key or a timer is reported and ends
// there: Qt would end the whole program, and with it everything that the member has typed.
class ClientApplication : public QApplication {
public:
    using QApplication::QApplication;
    bool notify(QObject* receiver, QEvent* event) override;
};
