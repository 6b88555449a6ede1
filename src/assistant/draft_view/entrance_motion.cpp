/*
 * Animates a pane's margins over 180 milliseconds while a FadingPicture without a picture uncovers
 * it. With reduced motion the pane simply stands in place.
 */
#include "assistant/draft_view/entrance_motion.h"

#include "assistant/draft_view/fading_picture.h"
#include "ui/theme/animate.h"

void slideIn(QWidget* pane, Qt::Edge from)
{
    constexpr int duration = 180, way = 8;
    if (isMotionReduced())
        return;
    animate(pane, duration, [pane, from](qreal share) {
        // Halfway rest is 4, and margins of 4 and -4 shift the content without resizing it.
        const int rest = qRound(way * (1 - share));
        if (from == Qt::BottomEdge)
            pane->setContentsMargins(0, rest, 0, -rest);
        else
            pane->setContentsMargins(-rest, 0, rest, 0);
    });
    new FadingPicture(pane, {}, duration);
}
