/*
 * Gives a widget a role, a name and a selected state for screen readers. Role and selection are
 * kept as dynamic properties of the widget, and an accessibility factory wraps widgets that have
 * the role in an interface that reads them at each query.
 */
#include "ui/display/spoken_label.h"

#include "ui/platform/announce.h"

#include <QAccessibleWidget>
#include <QWidget>

static constexpr const char *roleProperty = "spokenRole", *selectedProperty = "isSpokenSelected";

class SpokenWidget : public QAccessibleWidget {
public:
    using QAccessibleWidget::QAccessibleWidget;

    QAccessible::Role role() const override { return QAccessible::Role(widget()->property(roleProperty).toInt()); }
    QAccessible::State state() const override
    {
        QAccessible::State state = QAccessibleWidget::state();
        state.selectable = state.selected = widget()->property(selectedProperty).toBool();
        return state;
    }
};

static QAccessibleInterface* makeSpoken(const QString& /*className*/, QObject* object)
{
    // Null leaves the object to Qt's other factories.
    if (!object || !object->isWidgetType() || !object->property(roleProperty).isValid())
        return nullptr;
    return new SpokenWidget(static_cast<QWidget*>(object));
}

void setSpokenLabel(QWidget* widget, const QString& text, QAccessible::Role role, bool isSelected)
{
    // A static is initialised once, so further calls do not install the factory again.
    static const bool isInstalled = [] {
        QAccessible::installFactory(makeSpoken);
        return true;
    }();
    Q_UNUSED(isInstalled)
    widget->setProperty(roleProperty, int(role));
    widget->setProperty(selectedProperty, isSelected);
    widget->setAccessibleName(text);
}

void setSpokenPlace(QWidget& widget, const QString& place)
{
    // An unchanged name is not announced twice, and a new one is spoken only while the widget has
    // the focus.
    if (widget.accessibleName() == place)
        return;
    widget.setAccessibleName(place);
    if (widget.hasFocus())
        announce(place, &widget);
}
