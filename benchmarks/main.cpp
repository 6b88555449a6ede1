#include "ui/theme/fonts.h"
#include "ui/theme/style.h"

#include <benchmark/benchmark.h>

#include <QApplication>
#include <QStandardPaths>

int runFigures();

// What the program does, and what the offscreen platform cannot do, would stand between the figures.
static QtMessageHandler usualHandler = nullptr;
static void printMessage(QtMsgType type, const QMessageLogContext& context, const QString& text)
{
    if (type != QtDebugMsg && !text.startsWith(u"This plugin does not support"))
        usualHandler(type, context, text);
}

int main(int argc, char** argv)
{
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    usualHandler = qInstallMessageHandler(printMessage);
    QStandardPaths::setTestModeEnabled(true);
    const QApplication application(argc, argv);
    QApplication::setStyle(new AppStyle);
    loadFonts();
    benchmark::Initialize(&argc, argv);
    return runFigures();
}
