/*
 * Pairs a list of sample pictures with a view that paints the chosen one at three sizes. Selecting
 * a name hands the picture to the view, which stores a copy and repaints itself with the palette
 * of its current colours.
 */
#include "tools/drawings/pictures.h"
#include "tools/gallery/exhibit.h"
#include "ui/theme/colors.h"

#include <QHBoxLayout>
#include <QListWidget>
#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

// One picture as a thumbnail, at middle size, and as large as the page allows.
class DrawingView : public QWidget {
public:
    void show(const Picture& picture)
    {
        picture_ = picture;
        update();
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        const ConstructorPalette palette = constructorPaletteOf(colorsOf(this));
        QPainter painter(this);
        painter.fillRect(rect(), palette.panel);
        // The 416 is the 400 of the middle picture plus a gap of 8 on either side. At 1200 × 900
        // the large one gets min(784, 900) = 784, and the middle one runs from 792 to 1192.
        const int large = std::min(width() - 416, height());
        const auto paint = [&](QPoint place, int size, bool hasRemarks) {
            painter.save();
            // Moves the origin for one picture; save and restore keep the shifts from adding up.
            painter.translate(place);
            picture_.paint(painter, size, hasRemarks, palette);
            painter.restore();
        };
        paint({0, 0}, large, true);
        paint({large + 8, 0}, 400, false);
        paint({large + 8, 408}, 56, false);
    }

private:
    Picture picture_;
};

QWidget* drawingsPage()
{
    auto* page = new QWidget;
    auto* row = new QHBoxLayout(page);
    auto* names = new QListWidget;
    auto* view = new DrawingView;
    names->setFixedWidth(180);
    row->addWidget(names);
    row->addWidget(view, 1);
    const QList<Picture> pictures = samplePictures();
    for (const Picture& picture : pictures)
        names->addItem(picture.name);
    // Captures by value, since the local list is gone once the page is returned.
    QObject::connect(names, &QListWidget::currentRowChanged, view, [=](int index) { view->show(pictures[index]); });
    // Comes after the connection, so that this first selection already reaches the view.
    names->setCurrentRow(0);
    return page;
}

const Exhibit drawings(u"drawings"_s, drawingsPage);

} // namespace
