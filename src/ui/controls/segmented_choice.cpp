/*
 * Draws a row of segments in one outlined box and keeps the key of the chosen one. setChoices
 * builds a button for each choice and ends in setCurrent, which sets the checks and focus policies
 * from the stored key. A click goes another way: the buttons exclude each other by themselves, and
 * the handler only stores the new key and emits chosen. So chosen reports clicks, and setting the
 * key from code stays silent.
 */
#include "ui/controls/segmented_choice.h"

#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/pressable.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QKeyEvent>
#include <QPainter>

#include <algorithm>
#include <cmath>

class SegmentedChoice::Segment : public Pressable {
public:
    explicit Segment(const Choice& choice) : choice_(choice)
    {
        setCheckable(true);
        setAutoExclusive(true); // the arrow keys go from one to the next
        setText(choice.text);
        setFont(textFont(13, Weight::medium));
        setEnabled(choice.isEnabled);
        setObjectName(choice.elementKey);
        setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
        // A segment with only an icon has no text for a screen reader, so its hint becomes its
        // name.
        if (choice.text.isEmpty())
            setAccessibleName(choice.hint);
        setHint(this, choice.hint);
    }

    const Choice& choice() const { return choice_; }
    QSize sizeHint() const override { return {contentWidth() + 2 * padding, 36}; }
    QSize minimumSizeHint() const override { return {contentWidth() + padding, 36}; } // in a narrow panel

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        const QRectF inside = QRectF(rect()).adjusted(3, 3, -3, -3);
        QPainter painter(this);
        if (isChecked())
            drawBox(painter, inside, 6, mixed(colors.surface, colors.main, choiceShare), faded(colors.main, 0.35));
        drawBox(painter, inside, 6, stateLayer(colors.text));
        QColor ink = isChecked() ? colors.main : colors.secondaryText;
        if (!isEnabled())
            ink = faded(colors.text, disabledShare);
        // Icon and text are centred as one group. With a text 50 wide and an icon, the content is
        // 18 + 6 + 50 = 74 and the preferred width 106, so x starts at 16.
        qreal x = std::round((width() - contentWidth()) / 2.0);
        if (!choice_.icon.isEmpty()) {
            drawIcon(painter, QRectF(x, (height() - pictogram) / 2, pictogram, pictogram), choice_.icon, ink);
            x += pictogram + gap;
        }
        painter.setPen(ink);
        drawLine(painter, QRectF(x, 0, width() - x, height()), choice_.text);
        if (showsFocus())
            drawFocusRing(painter, inside, 6, colors);
    }

private:
    static constexpr int padding = 16, pictogram = 18, gap = 6;

    int contentWidth() const
    {
        const int text = int(std::ceil(QFontMetricsF(font()).horizontalAdvance(choice_.text)));
        return text + (choice_.icon.isEmpty() ? 0 : pictogram + (text ? gap : 0));
    }

    Choice choice_;
};

SegmentedChoice::SegmentedChoice(QWidget* parent) : QWidget(parent), row_(rowIn(this, 0))
{
    setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed);
}

SegmentedChoice::SegmentedChoice(const QList<Choice>& choices, QWidget* parent) : SegmentedChoice(parent)
{
    setChoices(choices);
}

void SegmentedChoice::setChoices(const QList<Choice>& choices)
{
    // The list is emptied before the buttons are deleted, so it holds no dangling pointers. The
    // layout drops deleted widgets by itself.
    qDeleteAll(std::exchange(segments_, {}));
    for (const Choice& choice : choices) {
        auto* segment = new Segment(choice);
        row_->addWidget(segment);
        segments_ << segment;
        // The key is captured by value, as the choices may be gone by the time of a click. A click
        // on the chosen segment stores the same key and emits nothing.
        connect(segment, &Segment::clicked, this, [this, key = choice.key] {
            if (std::exchange(current_, key) != key)
                emit chosen(key);
        });
    }
    // The stored key outlives the old buttons, so the new segment with the same key is checked
    // again.
    setCurrent(current_);
}

void SegmentedChoice::setCurrent(const QString& key)
{
    current_ = key;
    const auto isCurrent = [&key](const Segment* segment) { return segment->choice().key == key; };
    const auto current = std::ranges::find_if(segments_, isCurrent);
    // With b chosen among a, b and c, only b is a Tab stop. If b is disabled or the key matches
    // none, all three become stops, or the keyboard could not get into the row.
    const bool isReachable = current != segments_.end() && (*current)->isEnabled();
    for (Segment* segment : std::as_const(segments_)) {
        segment->setChecked(isCurrent(segment));
        // Tab stops at the chosen one, and the arrow keys go on from there.
        segment->setFocusPolicy(isCurrent(segment) || !isReachable ? Qt::StrongFocus : Qt::ClickFocus);
    }
}

void SegmentedChoice::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    drawBox(painter, rect(), 8, colors.surface, colors.outline);
}
