#include "ui/theme/fonts.h"
#include "ui/theme/style.h"

#include <benchmark/benchmark.h>

#include <QApplication>
#include <QStandardPaths>

int runFigures();

int main(int argc, char** argv)
{
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QStandardPaths::setTestModeEnabled(true);
    const QApplication application(argc, argv);
    QApplication::setStyle(new AppStyle);
    loadFonts();
    benchmark::Initialize(&argc, argv);
    return runFigures();
}
