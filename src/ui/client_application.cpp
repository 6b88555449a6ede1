#include "ui/client_application.h"

#include "core/task.h"
#include "core/toolkit_error.h"
#include "ui/fields/text_menu.h"

#include <QContextMenuEvent>
#include <QPixmapCache>
#include <QThreadPool>

using namespace Qt::StringLiterals;

static void initToolkitTexts()
{
    Q_INIT_RESOURCE(ui_texts);
}

ClientApplication::ClientApplication(int& argc, char** argv) : QApplication(argc, argv)
{
    initToolkitTexts();
    if (toolkitTexts_.load(u":/texts/toolkit_ru.qm"_s))
        installTranslator(&toolkitTexts_);
    // Qt keeps 10 MB: eight profile drawings on a fine screen push each other out and are drawn anew at every paint.
    constexpr int keptPicturesKb = 64 * 1024;
    QPixmapCache::setCacheLimit(keptPicturesKb);
}

ClientApplication::~ClientApplication()
{
    QThreadPool::globalInstance()
        ->waitForDone(); // the toolkit does so, too, but after its fonts and printers have gone
}

bool ClientApplication::notify(QObject* receiver, QEvent* event)
{
    try {
        if (event->type() == QEvent::ContextMenu && openTextMenu(receiver, *static_cast<QContextMenuEvent*>(event)))
            return true;
        return QApplication::notify(receiver, event);
    } catch (const Abandoned&) {
    } catch (...) {
        if (!reportToolkitError)
            throw;
        reportToolkitError(std::current_exception());
    }
    return true;
}
