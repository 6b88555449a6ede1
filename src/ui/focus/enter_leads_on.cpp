#include "ui/focus/enter_leads_on.h"

#include <QKeyEvent>
#include <QWidget>

namespace {

class EnterStep : public QObject {
public:
    EnterStep(QWidget& field, QWidget& next) : QObject(&field), next_(next)
    {
        (field.focusProxy() ? field.focusProxy() : &field)->installEventFilter(this);
    }

protected:
    bool eventFilter(QObject* /*watched*/, QEvent* event) override
    {
        if (event->type() != QEvent::KeyPress)
            return false;
        const auto* key = static_cast<QKeyEvent*>(event);
        const bool isEnter = key->key() == Qt::Key_Return || key->key() == Qt::Key_Enter;
        if (isEnter && !key->isAutoRepeat())
            next_.setFocus(Qt::TabFocusReason);
        return isEnter;
    }

private:
    QWidget& next_;
};

} // namespace

void enterLeadsOn(const QList<QWidget*>& fields)
{
    for (qsizetype i = 1; i < fields.size(); ++i)
        new EnterStep(*fields[i - 1], *fields[i]);
}
