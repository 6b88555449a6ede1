#include "ui/pages/shortcut.h"

#include "ui/overlays/overlay_host.h"

#include <QEvent>
#include <QShortcut>

// Switched off rather than ignored while something lies over the page: a dialog may use the same keys.
class PageShortcut : public QShortcut {
public:
    PageShortcut(QWidget* page, const QKeySequence& keys) : QShortcut(keys, page), page_(page)
    {
        page->installEventFilter(this);
        follow();
    }

protected:
    bool eventFilter(QObject* watched, QEvent* event) override
    {
        if (event->type() == QEvent::Show)
            follow();
        return QShortcut::eventFilter(watched, event);
    }

private:
    void follow() // a page is built before it is put into its window
    {
        const OverlayHost* host = OverlayHost::of(page_);
        if (!host)
            return;
        connect(host, &OverlayHost::topChanged, this, &PageShortcut::follow, Qt::UniqueConnection);
        setEnabled(host->isOnTop(page_));
    }

    QWidget* page_;
};

void addPageShortcut(QWidget* page, const QKeySequence& keys, std::function<void()> action, bool repeats)
{
    auto* shortcut = new PageShortcut(page, keys);
    shortcut->setAutoRepeat(repeats);
    QObject::connect(shortcut, &QShortcut::activated, page, std::move(action));
}
