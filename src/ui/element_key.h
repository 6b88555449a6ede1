#pragma once

#include <QWidget>

// The fixed names of interface elements ("order-item-position-status-panel"), by which tests find them.
template <typename Widget> Widget* setElementKey(Widget* widget, const QString& key)
{
    widget->setObjectName(key);
    return widget;
}
