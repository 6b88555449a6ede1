#include "ui/controls/menu.h"

using namespace Qt::StringLiterals;

PopupListLook menuLook(const QRect& at, int rowHeight)
{
    return {.popup = {.place = PopupPlace::menu, .at = at},
        .rowHeight = rowHeight,
        .textSize = rowHeight < 40 ? 13 : 14,
        .isMenu = true};
}

MenuButton::MenuButton(const QString& hint, int size) : IconButton({.icon = u"more_vert"_s, .hint = hint, .size = size})
{
}
