#include "first_paint.h"

#include <QLabel>

// The least that a program does whose window says something: linking, and the system reading its fonts.
int main(int argc, char** argv)
{
    const QApplication application(argc, argv);
    const FirstPaint watch("QWidget");
    QWidget window;
    const QLabel text(QStringLiteral("Rivton"), &window);
    window.resize(1280, 800);
    window.show();
    return QApplication::exec();
}
