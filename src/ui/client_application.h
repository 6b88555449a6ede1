#pragma once

#include <QApplication>
#include <QTranslator>

// The program's QApplication. An error that leaves the handling of a click, a key or a timer is reported and ends
// there: Qt would end the whole program, and with it everything that the member has typed.
class ClientApplication : public QApplication {
public:
    ClientApplication(int& argc, char** argv);
    ~ClientApplication() override; // waits for files that are being written and pages that are being printed
    bool notify(QObject* receiver, QEvent* event) override;

private:
    QTranslator toolkitTexts_; // Qt's own texts in Russian: of menus, print and file dialogs
};
