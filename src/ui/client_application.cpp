#include "ui/client_application.h"

#include "core/task.h"
#include "core/toolkit_error.h"

bool ClientApplication::notify(QObject* receiver, QEvent* event)
{
    try {
        return QApplication::notify(receiver, event);
    } catch (const Abandoned&) {
    } catch (...) {
        if (!reportToolkitError)
            throw;
        reportToolkitError(std::current_exception());
    }
    return true;
}
