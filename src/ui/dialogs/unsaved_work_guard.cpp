#include "ui/dialogs/unsaved_work_guard.h"

#include "api/session_requests.h"
#include "core/busy.h"
#include "core/pause.h"
#include "core/text.h"
#include "ui/dialogs/questions.h"
#include "ui/dialogs/toast.h"
#include "ui/navigation.h"
#include "ui/overlays/overlay_layer.h"

#include <QDeadlineTimer>
#include <QEvent>
#include <QGuiApplication>
#include <QSessionManager>

using namespace Qt::StringLiterals;

UnsavedWorkGuard::UnsavedWorkGuard(QWidget& window, ApiClient& api) : QObject(&window), window_(window), api_(api)
{
    window.installEventFilter(this);
    // The system ends a program that agrees at once. It goes on by itself when this one has ended on its own.
    connect(qGuiApp, &QGuiApplication::commitDataRequest, this, [this](QSessionManager& system) {
        if (!hasUnsavedWork() && !isSaving())
            return;
        system.allowsInteraction(); // Windows would keep keys and clicks from the question
        system.cancel();
        window_.close();
    });
}

bool UnsavedWorkGuard::eventFilter(QObject* /*watched*/, QEvent* event)
{
    if (event->type() != QEvent::Close || isSure_ || !hasUnsavedWork())
        return false;
    event->ignore();
    closeWhenSure();
    return true;
}

QList<Dialog*> UnsavedWorkGuard::openDialogs() const
{
    QList<Dialog*> dialogs = window_.findChildren<Dialog*>();
    dialogs.removeIf([](const Dialog* dialog) { return !OverlayLayer::of(dialog)->isOpen(); });
    return dialogs;
}

bool UnsavedWorkGuard::hasUnsavedWork() const
{
    return std::ranges::any_of(openDialogs(), &Dialog::hasUnsavedWork)
        || std::ranges::any_of(window_.findChildren<Page*>(), &Page::hasUnsavedWork);
}

// A save of several steps reads between its writes: its dialog is busy up to the last one.
bool UnsavedWorkGuard::isSaving() const
{
    return api_.writesUnderWay() > 0 || std::ranges::any_of(openDialogs(), &Dialog::isBusy);
}

// Waits for it, but not for ever. False: it was refused, and there stands what has become of it.
Task<bool> UnsavedWorkGuard::finishSaving()
{
    const QDeadlineTimer limit(std::chrono::seconds(3));
    while (co_await finishLastWrites(api_)) {
        if (!isSaving() || limit.hasExpired())
            co_return true;
        co_await pause(std::chrono::milliseconds(50));
    }
    co_return false;
}

Task<> UnsavedWorkGuard::closeWhenSure()
{
    if (!co_await confirmEnd(u"Закрыть"_s))
        co_return;
    isSure_ = true;
    window_.close();
    isSure_ = false; // the window may come back
}

Task<bool> UnsavedWorkGuard::confirmEnd(QString deed)
{
    if (window_.isMinimized()) // nobody would see the question
        window_.setWindowState((window_.windowState() & ~Qt::WindowMinimized) | Qt::WindowActive);
    if (std::exchange(isAsking_, true))
        co_return false;
    const BusyGuard asking(this, [this] { isAsking_ = false; });
    const Task<bool> saving = finishSaving();
    if (!saving.isReady() && !co_await within(std::chrono::milliseconds(400), saving))
        showSnackBar(window_, u"Сохраняем последние изменения…"_s);
    if (!co_await saving)
        co_return false;
    if (isSaving())
        co_return co_await confirmEndWhileSaving(deed);
    co_return !hasUnsavedWork() || co_await confirmLeaving(window_, deed);
}

// True also when it has ended well meanwhile, and the question with it. When it was refused, there stands what has
// become of it.
Task<bool> UnsavedWorkGuard::confirmEndWhileSaving(QString deed)
{
    bool isRefused = false;
    const QObject watch; // ends before what it sets
    connect(&api_, &ApiClient::writeFailed, &watch, [&isRefused] { isRefused = true; });
    const QString text = u"Последнее изменение ещё сохраняется. Если "_s + uncapitalized(deed)
        + u" сейчас, проверьте потом, сохранилось ли оно."_s;
    const std::optional<bool> answer = co_await confirmWhile(window_, [this] { return isSaving(); },
        {.title = deed + u", не дождавшись сервера?"_s,
            .text = hasUnsavedWork() ? text + u" Остальные несохранённые изменения будут потеряны."_s : text,
            .confirmText = deed,
            .cancelText = u"Вернуться"_s,
            .isDestructive = true});
    if (answer)
        co_return *answer;
    co_return !isRefused && (!hasUnsavedWork() || co_await confirmLeaving(window_, deed));
}
