#include "ui/menu.h"

PopupListLook menuLook(const QRect& at, int rowHeight)
{
    return {.popup = {.place = PopupPlace::menu, .at = at},
        .rowHeight = rowHeight,
        .textSize = rowHeight < 40 ? 13 : 14,
        .isMenu = true};
}
