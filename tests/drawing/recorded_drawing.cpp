/*
 * Records the texts and dashed lines of a drawing in place of painting them. recorded() lets
 * ConstructionPainter paint on a RecordingDevice, QPainter hands the work to the device's
 * Recorder, and that writes into the RecordedDrawing which recorded() returns. Boxes and lines are
 * stored in the device's coordinates, so they can be compared with each other directly.
 */
#include "recorded_drawing.h"

#include <QPaintEngine>
#include <QPainter>

namespace {

// Claims all features so that QPainter passes its calls on without emulating any. The engine then
// gets untransformed coordinates and has to apply the painter's transform itself. Shapes and
// pixmaps are dropped.
class Recorder : public QPaintEngine {
public:
    explicit Recorder(RecordedDrawing& drawing) : QPaintEngine(AllFeatures), drawing_(drawing) { }

    bool begin(QPaintDevice*) override { return true; }
    bool end() override { return true; }
    Type type() const override { return User; }
    void updateState(const QPaintEngineState&) override { }
    void drawPixmap(const QRectF&, const QPixmap&, const QRectF&) override { }
    void drawPolygon(const QPointF*, int, PolygonDrawMode) override { }
    void drawPath(const QPainterPath&) override { }
    void drawEllipse(const QRectF&) override { }
    void drawRects(const QRectF*, int) override { }
    void drawLines(const QLineF* lines, int count) override
    {
        if (painter()->pen().style() != Qt::SolidLine)
            for (int i = 0; i < count; ++i)
                drawing_.dashedLines.append(painter()->combinedTransform().map(lines[i]));
    }
    // The point given is the left end of the baseline. The font must have its size in pixels,
    // since pixelSize() is -1 for one set in points. A text turned by 90 degrees gets an exact
    // box, one at a slant the upright box around it.
    void drawTextItem(const QPointF& at, const QTextItem& item) override
    {
        // Letters and digits reach about 0.72 of the font's size above the line.
        const QRectF letters(
            at.x(), at.y() - 0.72 * item.font().pixelSize(), item.width(), 0.72 * item.font().pixelSize());
        drawing_.texts.append({item.text(), painter()->combinedTransform().mapRect(letters)});
    }

private:
    RecordedDrawing& drawing_;
};

// Holds the engine, which keeps a reference to the drawing, so the drawing must outlive the
// device.
class RecordingDevice : public QPaintDevice {
public:
    RecordingDevice(RecordedDrawing& drawing, QSize size) : engine_(drawing), size_(size) { }

    QPaintEngine* paintEngine() const override { return &engine_; }

protected:
    int metric(PaintDeviceMetric metric) const override
    {
        switch (metric) {
        case PdmWidth:
            return size_.width();
        case PdmHeight:
            return size_.height();
        case PdmDpiX:
        case PdmDpiY:
        case PdmPhysicalDpiX:
        case PdmPhysicalDpiY:
            // A fixed resolution, and a pixel ratio of 1 below, keep the measures independent of
            // the machine's screen.
            return 96;
        case PdmDepth:
            return 32;
        case PdmDevicePixelRatio:
            return 1;
        case PdmDevicePixelRatioScaled:
            return int(devicePixelRatioFScale());
        default:
            return QPaintDevice::metric(metric);
        }
    }

private:
    // Mutable because paintEngine() is const but has to return a pointer through which the engine
    // can be changed.
    mutable Recorder engine_;
    QSize size_;
};

} // namespace

bool RecordedText::isCrossedBy(const QLineF& line) const
{
    const QLineF edges[] = {{box.topLeft(), box.topRight()}, {box.bottomLeft(), box.bottomRight()},
        {box.topLeft(), box.bottomLeft()}, {box.topRight(), box.bottomRight()}};
    for (const QLineF& edge : edges)
        if (edge.intersects(line, nullptr) == QLineF::BoundedIntersection)
            return true;
    // A line that crosses no edge is either wholly inside or wholly outside, so one of its ends
    // decides.
    return box.contains(line.p1());
}

RecordedDrawing recorded(const ConstructionDrawing& drawing, QSizeF box)
{
    // The order matters: the painter goes first at the end, then the device, and the result they
    // write to outlasts both.
    RecordedDrawing result;
    RecordingDevice device(result, box.toSize());
    QPainter painter(&device);
    ConstructionPainter(drawing).paint(painter, box);
    return result;
}
