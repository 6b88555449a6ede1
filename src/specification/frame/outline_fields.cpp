/*
 * Sets up the two sliders for outlines with their captions, units and fixed object names; the
 * moving and releasing come from SliderField.
 */
#include "specification/frame/outline_fields.h"

using namespace Qt::StringLiterals;

// No range is given, so SliderField's defaults apply; FrameSection divides the value by 100.
TriangleApexField::TriangleApexField(QWidget* parent)
    : SliderField(
        {.title = u"Положение вершины"_s, .hint = u"По ширине: 0% — слева, 100% — справа"_s, .unit = u"%"_s}, parent)
{
    setObjectName(u"triangle-apex-x-slider"_s);
}

CircleDiameterField::CircleDiameterField(QWidget* parent)
    : SliderField({.title = u"Диаметр"_s,
                      .hint = u"Ширина и высота изменяются одновременно"_s,
                      .unit = u" мм"_s,
                      .least = 300,
                      .most = 3000,
                      .steps = 80},
        parent)
{
    setObjectName(u"circle-diameter-slider"_s);
}
