#include "specification/narrow_parts.h"

#include "specification/constructor_colors.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

QWidget* narrowWindowNotice()
{
    auto* notice = new ConstructorSurface;
    auto* column = columnIn(notice, 16, {24, 24, 24, 24});
    column->addWidget(new IconView(u"open_in_full"_s, 36), 0, Qt::AlignHCenter);
    auto* text = new ElidedLabel(u"Увеличьте размеры окна для корректного отображения. Конструктор доступен при ширине "
                                 "от 360 px."_s,
        {.lines = 0, .alignment = Qt::AlignHCenter});
    text->setMaximumWidth(320);
    column->addWidget(text);
    column->addStretch();
    return notice;
}
