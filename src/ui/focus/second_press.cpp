#include "ui/focus/second_press.h"

#include <QApplication>
#include <QMouseEvent>
#include <QWidget>

#include <optional>

namespace {

class SecondPressFilter : public QObject {
public:
    using QObject::QObject;

protected:
    bool eventFilter(QObject* /*control*/, QEvent* event) override
    {
        if (event->type() != QEvent::MouseButtonPress && event->type() != QEvent::MouseButtonDblClick)
            return false;
        const quint64 now = static_cast<const QMouseEvent*>(event)->timestamp();
        if (pressed_ && now - *pressed_ < quint64(QApplication::doubleClickInterval()))
            return true;
        pressed_ = now;
        return false;
    }

private:
    std::optional<quint64> pressed_;
};

} // namespace

void ignoreSecondPress(QWidget* control)
{
    control->installEventFilter(new SecondPressFilter(control));
}
