#include "ui/dialogs/toast.h"

#include "ui/dialogs/notice.h"
#include "ui/theme/theme.h"

#include <algorithm>
#include <ranges>

using namespace Qt::StringLiterals;

namespace {

constexpr int toastLines = 6; // a failure with its reason and what to do next: cut after two lines it helps nobody

struct TopToastStyle {
    QColor background;
    QString icon;
};

TopToastStyle styleOf(TopToastType type)
{
    switch (type) {
    case TopToastType::success:
        return {0xff43a047, u"check"_s};
    case TopToastType::warning:
        return {0xfff57c00, u"warning"_s};
    case TopToastType::error:
        return {0xffc62828, u"error_outline"_s};
    case TopToastType::info:
        break;
    }
    return {0xff2f3b46, u"info_outline"_s};
}

const QString toastKey = u"top-toast"_s, snackBarKey = u"snack-bar"_s;

// A failure told once more is the newer one alone.
void makeRoom(const QWidget& context, const QString& key, const QString& message)
{
    for (Notice* older : Notice::shownIn(context)) {
        if (older->objectName() != key)
            continue;
        if (older->isFailure() && older->message() != message)
            older->letGo();
        else
            older->end();
    }
}

Notice* failureInFront(const QWidget& context)
{
    for (Notice* notice : Notice::shownIn(context) | std::views::reverse)
        if (notice->isLasting() && notice->isInFront())
            return notice;
    return nullptr;
}

} // namespace

void dismissTopToast(const QWidget& context)
{
    for (Notice* notice : Notice::shownIn(context))
        if (notice->objectName() == toastKey && !notice->isFailure())
            notice->end();
}

void dismissNotices(const QWidget& context)
{
    for (Notice* notice : Notice::shownIn(context))
        notice->end();
}

void letFailuresGo(const QWidget& context)
{
    for (Notice* notice : Notice::shownIn(context))
        notice->letGo();
}

void endFailuresOf(const QWidget& teller)
{
    for (Notice* notice : Notice::shownIn(teller))
        if (notice->isFailure() && notice->teller() == &teller)
            notice->end();
}

bool isFailureInFront(const QWidget& context)
{
    return failureInFront(context);
}

void closeFailure(const QWidget& context)
{
    if (Notice* failure = failureInFront(context))
        failure->end();
}

void showTopToast(const QWidget& context, const QString& message, const TopToastOptions& options)
{
    OverlayHost* host = OverlayHost::of(&context);
    if (!host)
        return;
    makeRoom(context, toastKey, message);
    const TopToastStyle style = styleOf(options.type);
    auto* toast = new Notice(message,
        {.background = style.background,
            .text = Qt::white,
            .mostWidth = std::clamp(host->width() - 32, 220, 360),
            .isFailure = options.isFailure.value_or(options.type == TopToastType::error),
            .duration = options.duration});
    toast->setObjectName(toastKey);
    toast->addIcon(style.icon);
    toast->addMessage(Weight::bold, toastLines);
    if (!options.action.label.isEmpty())
        toast->addAction(options.action.label, options.action.onPressed);
    toast->stand(*host, context);
}

void showSnackBar(const QWidget& context, const QString& message, bool isError)
{
    OverlayHost* host = OverlayHost::of(&context);
    if (!host)
        return;
    makeRoom(context, snackBarKey, message);
    const UiColors& colors = host->colors();
    auto* bar = new Notice(message,
        {.background = isError ? colors.error : mixed(colors.text, colors.surface, 0.08),
            .text = isError ? colors.onError : colors.surface,
            .mostWidth = std::min(640, host->width() - 48),
            .place = OverlayHost::Place::snackBar,
            .isFailure = isError});
    bar->setObjectName(snackBarKey);
    bar->addMessage(Weight::normal, 4);
    bar->stand(*host, context);
}
