/*
 * Lets the user pick one of three policies for the corner where the extenders of two sides meet.
 * The rows come from policyTexts; a click on one only moves policy_ through choose(), and the
 * apply button closes the dialog with whatever policy_ then holds. A coloured indicator sits in
 * the corner of the dialog that matches the edited corner of the frame, and the title or the
 * button row leaves room for it.
 */
#include "constructor/menus/corner_joint_dialog.h"

#include "ui/controls/card.h"
#include "ui/dialogs/dialog.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QPainter>
#include <QPainterPath>

using namespace Qt::StringLiterals;

namespace {

using Policy = AdditionalProfileCornerJointPolicy;
using Corner = AdditionalProfileCorner;

// The order here is the order of the rows. A policy missing from this table would get no row, so
// choose() would keep it as the answer with nothing marked.
constexpr std::pair<Policy, QStringView> policyTexts[] = {
    {Policy::none, u"Не учитывать соседний стек"},
    {Policy::horizontalExtends, u"Продлить горизонтальный профиль"},
    {Policy::verticalExtends, u"Продлить вертикальный профиль"},
};

bool isLeft(Corner corner)
{
    return corner == Corner::topLeft || corner == Corner::bottomLeft;
}

bool isTop(Corner corner)
{
    return corner == Corner::topLeft || corner == Corner::topRight;
}

// Gives "topLeft", "bottomRight" and so on. The result ends up in the element keys of the dialog
// and the indicator, so a change here changes those keys.
QString codeOf(Corner corner)
{
    return (isTop(corner) ? u"top"_s : u"bottom"_s) + (isLeft(corner) ? u"Left"_s : u"Right"_s);
}

// The corner of the dialog stands for that of the frame.
class CornerIndicator : public QWidget {
public:
    static constexpr int size = 56;

    CornerIndicator(Corner corner, QWidget* parent) : QWidget(parent), corner_(corner)
    {
        // The indicator lies over the dialog's content, so clicks have to pass through to what is
        // under it.
        setAttribute(Qt::WA_TransparentForMouseEvents);
        setAccessibleName(u"Редактируется "_s + cornerName(corner).toLower() + u" угол"_s);
        resize(size, size);
    }

    void place(QSize dialog)
    {
        // In a dialog of 480 by 300 the indicator for bottomRight goes to (424, 244), and the one
        // for topLeft to (0, 0).
        move(isLeft(corner_) ? 0 : dialog.width() - size, isTop(corner_) ? 0 : dialog.height() - size);
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        constexpr int radius = 12, edge = 5; // the radius is the dialog's
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        QPainterPath shape; // as large as two, so that only one of its corners is round
        // For topRight the shape spans x from -56 to 56 and y from 0 to 112, so only its top right
        // corner falls inside the widget of 56 by 56. The other three corners, and the two sides
        // away from the frame's corner, lie outside and are not seen.
        shape.addRoundedRect(
            isLeft(corner_) ? 0 : -size, isTop(corner_) ? 0 : -size, 2 * size, 2 * size, radius, radius);
        painter.setClipPath(shape);
        painter.fillRect(rect(), faded(QColor(0xFFC107), 0.34));
        // The pen is 10 wide and centred on the outline; the clip leaves the inner 5.
        painter.setPen(QPen(QColor(0xE53935), 2 * edge)); // its outer half is cut off
        painter.drawPath(shape);
    }

private:
    Corner corner_;
};

class CornerJointDialog : public DialogOf<Policy> {
public:
    CornerJointDialog(Corner corner, Policy current);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void addPolicy(Policy policy, const QString& text);
    void choose(Policy policy);

    struct Row {
        Policy policy;
        Card* card;
        IconView* mark;
    };

    Policy policy_;
    QList<Row> rows_;
    CornerIndicator* indicator_;
};

// The indicator is made in the initializer list, so it exists before a resizeEvent can reach this
// class, which uses it without a check.
CornerJointDialog::CornerJointDialog(Corner corner, Policy current)
    : DialogOf({.width = 480, .gap = 8, .hasCross = false}), indicator_(new CornerIndicator(corner, this))
{
    setAccessibleName(u"Настройка стыка: "_s + cornerName(corner).toLower() + u" угол"_s);
    setElementKey(this, u"additional-profile-corner-dialog-"_s + codeOf(corner));
    setElementKey(indicator_, u"additional-profile-corner-indicator-"_s + codeOf(corner));
    constexpr int besideIndicator = 44; // nothing runs under it
    auto* title = new ElidedLabel(
        u"Стык: "_s + cornerName(corner) + u" угол"_s, {.size = 20, .weight = Weight::medium, .lines = 2});
    // Only a corner at the top collides with the title, so the inset of 44 goes to its left or
    // right side, and to neither for the bottom corners.
    title->setContentsMargins(
        corner == Corner::topLeft ? besideIndicator : 0, 20, corner == Corner::topRight ? besideIndicator : 0, 12);
    body()->addWidget(title);
    for (const auto& [policy, text] : policyTexts)
        addPolicy(policy, text.toString());

    Button* apply = addButton({.text = u"Применить"_s, .kind = ButtonKind::filled});
    connect(setElementKey(apply, u"apply-additional-profile-corner"_s), &Button::clicked, this,
        [this] { closeWith(policy_); });
    // At the bottom right the indicator would cover the apply button. A spacer of 44 behind the
    // button pushes it aside; the layout takes ownership of the spacer.
    if (corner == Corner::bottomRight)
        apply->parentWidget()->layout()->addItem(new QSpacerItem(besideIndicator, 0));
    // Has to come after the rows are made, because it marks one of them. It also gives policy_ its
    // first value, so applying without a click returns the current policy.
    choose(current);
}

void CornerJointDialog::addPolicy(Policy policy, const QString& text)
{
    auto* card = new Card({.isClickable = true, .radius = 12});
    card->setAccessibleName(text);
    auto* row = rowIn(card, 12, {12, 12, 12, 12});
    auto* mark = new IconView;
    row->addWidget(mark);
    row->addWidget(new ElidedLabel(text, {.lines = 2}), 1);
    connect(card, &Card::clicked, this, [this, policy] { choose(policy); });
    body()->addWidget(card);
    rows_.append({policy, card, mark});
}

// Sets each row anew from the policy, so the row chosen before loses its mark without having to be
// remembered.
void CornerJointDialog::choose(Policy policy)
{
    policy_ = policy;
    for (const Row& row : std::as_const(rows_)) {
        const bool isChosen = row.policy == policy;
        row.card->setChosen(isChosen);
        row.card->setAccessibleDescription(isChosen ? u"Выбрано"_s : QString());
        row.mark->setIcon(isChosen ? u"radio_button_checked"_s : u"radio_button_unchecked"_s);
        row.mark->setColor(isChosen ? &UiColors::main : &UiColors::secondaryText);
    }
}

void CornerJointDialog::resizeEvent(QResizeEvent* event)
{
    DialogOf::resizeEvent(event);
    // The place depends on the dialog's size for every corner but the top left, so it is worked
    // out again at each resize. Raising keeps the indicator above its sibling widgets.
    indicator_->place(size());
    indicator_->raise();
}

} // namespace

Task<std::optional<AdditionalProfileCornerJointPolicy>> showCornerJointDialog(
    QWidget& canvas, AdditionalProfileCorner corner, AdditionalProfileCornerJointPolicy current)
{
    co_return co_await openDialog(canvas, new CornerJointDialog(corner, current));
}
