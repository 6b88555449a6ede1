#include "ui/display/spoken_label.h"
#include "ui/platform/announce.h"

#include <QApplication>
#include <QTimer>
#include <QWidget>

// Readers speak a notification when it appears, and of all roles only this one. A busy one asks for its text seconds
// later.
void sayAloud(const QString& text)
{
    QWidget* window = QApplication::activeWindow();
    if (!window)
        return;
    auto* said = new QWidget(window);
    said->resize(0, 0);
    setSpokenLabel(said, text, QAccessible::Notification);
    said->show();
    QTimer::singleShot(std::chrono::seconds(10), said, &QObject::deleteLater);
}
