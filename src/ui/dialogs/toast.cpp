#include "ui/dialogs/toast.h"

#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/spoken_label.h"
#include "ui/overlays/overlay_host.h"
#include "ui/theme/painting.h"
#include "ui/theme/shadow.h"
#include "ui/theme/theme.h"

#include <QHBoxLayout>
#include <QPainter>
#include <QTimer>

using namespace Qt::StringLiterals;

namespace {

constexpr int shadowRoom = 16;
constexpr int toastLines = 6; // a failure with its reason and what to do next: cut after two lines it helps nobody

// The box of a toast or a snack bar. Its timer and its place on the screen end together with it.
class Notice : public QWidget, public ColorSource {
public:
    Notice(const QColor& background, const QColor& text, std::chrono::milliseconds duration)
    {
        colors_.surface = background;
        colors_.text = colors_.main = colors_.secondaryText = text;
        setPalette(paletteOf(colors_));
        content_ = new QHBoxLayout(this);
        content_->setContentsMargins(shadowRoom + 16, shadowRoom + 10, shadowRoom + 16, shadowRoom + 10);
        content_->setSpacing(12);
        QTimer::singleShot(duration, this, [this] { delete this; });
    }

    const UiColors& colors() const override { return colors_; }

    void addIcon(const QString& name) { content_->addWidget(new IconView(name, 20, &UiColors::text)); }
    void addMessage(const QString& message, Weight weight, int lines)
    {
        content_->addWidget(new ElidedLabel(message, {.weight = weight, .lines = lines}), 1);
        setSpokenLabel(this, message, QAccessible::AlertMessage);
    }
    void addAction(const TopToastAction& action)
    {
        auto* button = new Button({.text = action.label, .kind = ButtonKind::text, .height = 32});
        button->setFocusPolicy(Qt::TabFocus); // a click leaves the focus where the work is
        content_->addWidget(button);
        content_->setContentsMargins(shadowRoom + 16, shadowRoom + 6, shadowRoom + 8, shadowRoom + 6);
        connect(button, &Button::clicked, this, [this, run = action.onPressed] {
            dismissTopToast(*this);
            if (run)
                run();
        });
    }

    // Keeps the box centred at that distance from the upper or lower edge.
    void stand(OverlayHost& host, int mostWidth, std::optional<int> top)
    {
        const auto place = [this, &host, mostWidth, top] {
            const int width = std::min(sizeHint().width(), mostWidth + 2 * shadowRoom);
            const int height = hasHeightForWidth() ? heightForWidth(width) : sizeHint().height();
            const int y = top ? *top : host.height() - 24 - height + 2 * shadowRoom;
            setGeometry((host.width() - width) / 2, y - shadowRoom, width, height);
        };
        connect(&host, &OverlayHost::resized, this, place);
        place();
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        QPainter painter(this);
        const QRectF box = rect().adjusted(shadowRoom, shadowRoom, -shadowRoom, -shadowRoom);
        drawShadow(painter, box, 8, shadowRoom, 4, 0.28);
        drawBox(painter, box, 8, colors_.surface);
    }

private:
    UiColors colors_;
    QHBoxLayout* content_;
};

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

void dismiss(const QWidget& context, const QString& key)
{
    if (OverlayHost* host = OverlayHost::of(&context))
        if (auto* shown = host->findChild<QWidget*>(key, Qt::FindDirectChildrenOnly)) {
            shown->setObjectName({});
            shown->hide();
            shown->deleteLater(); // its own button may have asked for this
        }
}

void present(OverlayHost& host, OverlayHost::Place place, Notice* notice)
{
    host.put(place, notice);
    QAccessibleEvent isNew(notice, QAccessible::Alert); // screen readers say it aloud
    QAccessible::updateAccessibility(&isNew);
}

const QString toastKey = u"top-toast"_s, snackBarKey = u"snack-bar"_s;

} // namespace

void dismissTopToast(const QWidget& context)
{
    dismiss(context, toastKey);
}

void dismissNotices(const QWidget& context)
{
    dismiss(context, toastKey);
    dismiss(context, snackBarKey);
}

void showTopToast(const QWidget& context, const QString& message, const TopToastOptions& options)
{
    OverlayHost* host = OverlayHost::of(&context);
    if (!host)
        return;
    dismissTopToast(context);
    const TopToastStyle style = styleOf(options.type);
    auto* toast = new Notice(style.background, Qt::white, options.duration);
    toast->setObjectName(toastKey);
    toast->addIcon(style.icon);
    toast->addMessage(message, Weight::bold, toastLines);
    if (options.action.label.isEmpty())
        toast->setAttribute(Qt::WA_TransparentForMouseEvents);
    else
        toast->addAction(options.action);
    toast->stand(*host, std::clamp(host->width() - 32, 220, 360), 20);
    present(*host, OverlayHost::Place::toast, toast);
}

void showSnackBar(const QWidget& context, const QString& message, bool isError)
{
    OverlayHost* host = OverlayHost::of(&context);
    if (!host)
        return;
    dismiss(context, snackBarKey);
    const UiColors& colors = host->colors();
    auto* bar = new Notice(isError ? colors.error : mixed(colors.text, colors.surface, 0.08),
        isError ? colors.onError : colors.surface, std::chrono::seconds(4));
    bar->setObjectName(snackBarKey);
    bar->setAttribute(Qt::WA_TransparentForMouseEvents);
    bar->addMessage(message, Weight::normal, 4);
    bar->stand(*host, std::min(640, host->width() - 48), std::nullopt);
    present(*host, OverlayHost::Place::snackBar, bar);
}
