/*
 * Chooses a form from the width and the quick estimate flag, then shows, hides and places the
 * parts by hand, without a Qt layout. applyForm() runs when the form changes and resets the
 * drawer, while place() alone is enough for a resize within one form. The drawer is moved by
 * `slid_`, which slide() animates and placeDrawer() turns into a position, so a resize during the
 * movement keeps its progress.
 */
#include "constructor/editor_layout.h"

#include "specification/constructor_colors.h"
#include "specification/narrow_parts.h"
#include "ui/display/hairline.h"
#include "ui/element_key.h"
#include "ui/theme/animate.h"

#include <QEvent>
#include <QPainter>
#include <QResizeEvent>

#include <algorithm>

using namespace Qt::StringLiterals;

static constexpr int specificationWidth = 340;

// Too little width wins over the quick estimate. Otherwise, without a quick estimate, 719 is
// narrow and 720 is wide.
EditorForm editorFormFor(int width, bool isQuickEstimate)
{
    if (width < leastEditorWidth)
        return EditorForm::tooNarrow;
    if (isQuickEstimate)
        return EditorForm::quickEstimate;
    return width < leastWideEditor ? EditorForm::narrow : EditorForm::wide;
}

// Darkens the canvas behind the sliding panel.
class PanelScrim : public QWidget {
public:
    using QWidget::QWidget;

protected:
    void paintEvent(QPaintEvent* /*event*/) override { QPainter(this).fillRect(rect(), withOpacity(Qt::black, 0.32)); }
};

EditorLayout::EditorLayout(const Parts& parts, QWidget* parent)
    : QWidget(parent), parts_(parts), scrim_(new PanelScrim(this)), line_(new Hairline(Qt::Vertical, this)),
      notice_(narrowWindowNotice())
{
    for (QWidget* part : {parts.canvas, parts.specification, parts.steps, parts.cards, notice_})
        part->setParent(this);
    scrim_->installEventFilter(this);
    applyForm();
}

void EditorLayout::setQuickEstimate(bool isQuickEstimate)
{
    // Does nothing when the flag stays the same, so callers may repeat it freely without closing
    // an open drawer.
    if (std::exchange(isQuickEstimate_, isQuickEstimate) != isQuickEstimate)
        applyForm();
}

void EditorLayout::resizeEvent(QResizeEvent* event)
{
    if (editorFormFor(width(), isQuickEstimate_) != form_)
        return applyForm();
    place();
    // A quick estimate that shrinks from 730 to 700 keeps its form, so the crossing of 720 has to
    // be announced separately.
    if ((event->oldSize().width() < leastWideEditor) != (width() < leastWideEditor))
        emit formChanged(form_); // the canvas of the quick estimate has a compact form, too
}

void EditorLayout::applyForm()
{
    form_ = editorFormFor(width(), isQuickEstimate_);
    setElementKey(this, form_ == EditorForm::quickEstimate ? u"constructor-quick-estimate-layout"_s : QString());
    const bool isWide = form_ == EditorForm::wide;
    isOpen_ = false;
    slid_ = 0;
    notice_->setVisible(form_ == EditorForm::tooNarrow);
    parts_.canvas->setVisible(form_ != EditorForm::tooNarrow);
    parts_.steps->setVisible(form_ == EditorForm::narrow);
    parts_.cards->setVisible(form_ == EditorForm::quickEstimate);
    parts_.specification->setVisible(isWide);
    line_->setVisible(isWide);
    scrim_->hide();
    if (drawer_)
        drawer_->hide();
    // The geometry is set before the signal, so that listeners read the widths of the new form.
    place();
    emit formChanged(form_);
}

void EditorLayout::place()
{
    notice_->setGeometry(rect());
    QRect room = rect();
    if (form_ == EditorForm::wide) {
        parts_.specification->setGeometry(0, 0, specificationWidth, height());
        line_->setGeometry(specificationWidth, 0, 1, height());
        room.setLeft(specificationWidth + 1);
    }
    if (form_ == EditorForm::narrow) {
        const int stepsHeight = parts_.steps->sizeHint().height();
        parts_.steps->setGeometry(0, 0, width(), stepsHeight);
        room.setTop(stepsHeight);
    }
    if (form_ == EditorForm::quickEstimate) {
        const int cardsHeight = parts_.cards->sizeHint().height();
        parts_.cards->setGeometry(0, height() - cardsHeight, width(), cardsHeight);
        room.setHeight(height() - cardsHeight);
    }
    parts_.canvas->setGeometry(room);
    placeDrawer();
}

void EditorLayout::placeDrawer()
{
    if (!drawer_ || form_ == EditorForm::wide)
        return;
    // A quick estimate 800 wide gets 46 %, which is 368, within 300 to 420. The narrow form takes
    // 90 % within 300 to 360, so at 600 the 540 are cut to 360.
    const int drawerWidth = form_ == EditorForm::quickEstimate ? std::max(300, std::min(width() * 46 / 100, 420))
                                                               : std::clamp(width() * 9 / 10, 300, 360);
    const QRect room = parts_.canvas->geometry();
    scrim_->setGeometry(room);
    // At 0 the drawer lies wholly left of the canvas. At 0.5 a drawer of 360 has moved out by 180.
    drawer_->setGeometry(room.left() - qRound((1 - slid_) * drawerWidth), room.top(), drawerWidth, room.height());
}

void EditorLayout::openSpecificationPanel()
{
    if (form_ == EditorForm::wide || form_ == EditorForm::tooNarrow || isOpen_)
        return;
    // The drawer is made once and only hidden afterwards, so it keeps its state between openings.
    if (!drawer_) {
        drawer_ = parts_.makeDrawer();
        drawer_->setParent(this);
    }
    scrim_->show();
    // The order matters: the scrim must cover the canvas, and the drawer must then be raised above
    // the scrim.
    scrim_->raise();
    drawer_->show();
    drawer_->raise();
    slide(true);
}

void EditorLayout::closeSpecificationPanel()
{
    if (!isOpen_)
        return;
    // The scrim goes at once, so the canvas takes presses while the drawer is still sliding out.
    scrim_->hide();
    slide(false);
}

void EditorLayout::slide(bool isOpen)
{
    isOpen_ = isOpen;
    // Starting from the present place avoids a jump: a drawer closed at 0.6 moves from 0.6 to 0.
    const double from = slid_;
    const double to = isOpen ? 1 : 0;
    animate(this, 180, [=, this, slide = ++slides_](qreal step) {
        // Each slide keeps its own number. Once a newer one has raised `slides_`, the older
        // callback no longer moves the drawer.
        if (slide != slides_ || form_ == EditorForm::wide)
            return;
        slid_ = from + (to - from) * step;
        placeDrawer();
        if (step >= 1 && !isOpen_)
            drawer_->hide(); // Tab does not lead into what cannot be seen
    });
}

bool EditorLayout::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == scrim_ && event->type() == QEvent::MouseButtonPress) {
        closeSpecificationPanel();
        // The press is used up here and only closes the drawer.
        return true;
    }
    return QWidget::eventFilter(watched, event);
}
