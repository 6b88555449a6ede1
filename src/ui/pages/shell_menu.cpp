/*
 * Makes a menu button that shows itself only while a `ShellMenuScope` above it has a drawer. It
 * watches its parent for resizing and showing, and looks up the scope each time, so it can be
 * built before it is put into a page.
 */
#include "ui/pages/shell_menu.h"

#include <QEvent>
#include <QPointer>

using namespace Qt::StringLiterals;

namespace {

class MenuButton : public IconButton {
public:
    MenuButton() : IconButton({.icon = u"menu"_s, .hint = u"Меню"_s})
    {
        hide();
        connect(this, &IconButton::clicked, this, [this] {
            if (ShellMenuScope* shell = scope())
                shell->openDrawer();
        });
    }

protected:
    bool event(QEvent* event) override
    {
        // After a move to another parent the old one must no longer steer the visibility; it may
        // also be gone, hence the `QPointer`.
        if (event->type() == QEvent::ParentChange && parentWidget()) {
            if (watched_)
                watched_->removeEventFilter(this);
            watched_ = parentWidget(); // the page bar: it hears of every change of the window's width
            watched_->installEventFilter(this);
        }
        return IconButton::event(event);
    }
    bool eventFilter(QObject* watched, QEvent* event) override
    {
        const auto type = event->type();
        if (watched == watched_ && (type == QEvent::Resize || type == QEvent::Show)) {
            const ShellMenuScope* shell = scope();
            // Without a scope the button stays hidden.
            setVisible(shell && shell->hasDrawer());
        }
        return IconButton::eventFilter(watched, event);
    }

private:
    ShellMenuScope* scope() const
    {
        // `ShellMenuScope` is no `QObject`, so `qobject_cast` cannot find it.
        for (QWidget* widget = parentWidget(); widget; widget = widget->parentWidget())
            if (auto* shell = dynamic_cast<ShellMenuScope*>(widget))
                return shell;
        return nullptr;
    }

    QPointer<QWidget> watched_;
};

} // namespace

IconButton* buildShellMenuButton()
{
    return new MenuButton;
}
