/*
 * Draws the cross section of a profile element as SVG and attaches it to the element as a data
 * URL. The role picks the arrangement of walls, chambers and seals, and the element's dimensions
 * in millimetres serve directly as SVG units. For some articles the drawing is converted to PNG,
 * cut short or left out, so that clients meet those cases too.
 */
#include "demo/catalogs/catalogs.h"

#include <QBuffer>
#include <QImage>
#include <QPainter>
#include <QSvgRenderer>

using namespace Qt::StringLiterals;

// Cross sections of the profiles, plain but to scale: the weather is on the left, the room on the right.

namespace {

// Collects SVG shapes in the order they are drawn, and later ones cover earlier ones. Depth runs
// along x, and y grows downwards.
struct Section {
    double depthMm;
    double heightMm;
    QByteArray shapes = {};

    void box(double x, double y, double width, double height, const char* look)
    {
        // One decimal with a point whatever the locale, as SVG requires.
        const auto number = [](double value) { return QByteArray::number(value, 'f', 1); };
        shapes += "<rect x=\"" + number(x) + "\" y=\"" + number(y) + "\" width=\"" + number(width) + "\" height=\""
            + number(height) + "\" rx=\"1\" " + look + "/>";
    }
    void wall(double x, double y, double width, double height)
    {
        box(x, y, width, height, R"(fill="#F4F2EC" stroke="#6B6B6B" stroke-width="0.8")");
    }
    // A hollow profile with as many chambers side by side as its depth allows.
    void hollow(double x, double y, double width, double height)
    {
        wall(x, y, width, height);
        // A 64 mm width gives int(64 / 14) = 4 chambers at a pitch of (64 - 3) / 4 = 15.25 mm,
        // each 12.25 mm wide, which leaves 3 mm of material between and around them. Below 14 mm
        // there is still one chamber.
        const int chambers = std::max(1, int(width / 14));
        const double chamber = (width - 3) / chambers;
        for (int i = 0; i < chambers; ++i)
            box(x + 3 + i * chamber, y + 3, chamber - 3, height - 6,
                R"(fill="#FFFFFF" stroke="#9A9A9A" stroke-width="0.5")");
    }
    void seal(double x, double y) { box(x, y, 4, 3, R"(fill="#3A3A3A")"); }
};

void drawSection(Section& section, const QString& role)
{
    const double depth = section.depthMm;
    const double height = section.heightMm;
    // At most 20 mm, and a third of a low profile: height 45 gives 15. The body between two lips
    // thus keeps at least a third of the height.
    const double lip = std::min(20.0, height / 3); // stands before the glass or the sash
    if (role == "mullion"_L1 || role == "stulp"_L1) {
        // Both ends of the outer wall stand out past the body, since a mullion or stulp holds
        // something on either side; a frame does so at the top only.
        section.wall(0, 0, 6, height);
        section.hollow(6, lip, depth - 6, height - 2 * lip);
        section.seal(6, 2);
        section.seal(6, height - 5);
    } else if (role == "frame"_L1) {
        section.wall(0, 0, 6, height);
        section.hollow(6, lip, depth - 6, height - lip);
        section.seal(6, 2);
    } else if (role == "sash"_L1) {
        // The outer wall stands out at the top and the inner one at the bottom, which gives the
        // sash its stepped shape.
        section.wall(0, 0, 6, height - lip);
        section.hollow(6, lip, depth - 12, height - 2 * lip);
        section.wall(depth - 6, lip, 6, height - lip);
        section.seal(6, 2);
        section.seal(depth - 10, height - 5);
    } else if (role == "glazing_bead"_L1) {
        section.hollow(0, 0, depth, height);
        // Lies left of the bead, at negative x; the margin of the viewBox keeps it visible.
        section.seal(-4, 2);
    } else if (role == "reinforcement"_L1) {
        const char* steel = R"(fill="#8C98A4")";
        // Three steel strips form a channel open at the bottom.
        section.box(0, 0, depth, 3, steel);
        section.box(0, 0, 3, height, steel);
        section.box(depth - 3, 0, 3, height, steel);
    } else {
        section.hollow(0, 0, depth, height);
    }
}

QByteArray asPng(const QByteArray& svg)
{
    QSvgRenderer renderer(svg);
    // Eight pixels per millimetre: a viewBox of 82 by 68 becomes 656 by 544 pixels. The image
    // starts with undefined content and the SVG has no background, hence the white fill.
    QImage image(renderer.viewBoxF().size().toSize() * 8, QImage::Format_ARGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    renderer.render(&painter);
    QBuffer file;
    file.open(QIODevice::WriteOnly);
    image.save(&file, "PNG");
    return file.data();
}

} // namespace

QByteArray demoSectionDrawing(const QJsonObject& element)
{
    const QString role = textOf(element, u"role");
    Section section{numberOf(element, u"mounting_depth_mm", 70), numberOf(element, u"width_mm", 60)};
    // With 70 mm of depth and a 24 mm glass unit the bead gets 70 - (20 + 24) = 26 mm. The depth
    // must be final before drawing, because both the shapes and the viewBox use it.
    if (role == "glazing_bead"_L1) // fills what the glass leaves free
        section.depthMm -= 20 + numberOf(element, u"glass_unit_thickness_mm");
    if (role == "reinforcement"_L1)
        section.depthMm = 30;
    drawSection(section, role);
    // The viewBox leaves 6 mm free on the left and right and 4 mm above and below, so outlines and
    // the bead's seal are not clipped.
    return R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="-6 -4 )" + QByteArray::number(section.depthMm + 12) + ' '
        + QByteArray::number(section.heightMm + 8) + "\">" + section.shapes + "</svg>";
}

void addSectionDrawing(QJsonObject& element)
{
    // The part after the first dot is dropped, so variants of an article share its drawing and its
    // special cases.
    const QString article = textOf(element, u"article").section(u'.', 0, 0);
    if (article == "F-70R"_L1 || article == "T-72"_L1 || article == "K-21"_L1)
        return; // nobody has drawn it yet
    const bool isPng = article == "F-70U"_L1 || article == "S-86"_L1 || article == "K-11"_L1;
    const QByteArray drawing = demoSectionDrawing(element);
    QByteArray file = isPng ? asPng(drawing) : drawing;
    // Cut before the base64 step, so the data URL itself stays well formed while the image inside
    // is incomplete.
    if (article == "S-77"_L1 || article == "K-20"_L1)
        file.truncate(file.size() / 2); // the upload broke off
    // The media type and the file extension differ for SVG, so the two are chosen separately.
    const QString type = isPng ? u"png"_s : u"svg+xml"_s;
    element.insert("drawing_file_name"_L1, article + (isPng ? u".png"_s : u".svg"_s));
    element.insert("drawing_data_url"_L1, u"data:image/%1;base64,%2"_s.arg(type, QString::fromLatin1(file.toBase64())));
}
