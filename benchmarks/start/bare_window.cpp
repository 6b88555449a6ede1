#include "first_paint.h"

#include <QWidget>

// The least that a program with a window does.
int main(int argc, char** argv)
{
    const QApplication application(argc, argv);
    const FirstPaint watch("QWidget");
    QWidget window;
    window.resize(1280, 800);
    window.show();
    return QApplication::exec();
}
