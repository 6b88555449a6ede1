#include "ui/controls/expandable_box.h"

#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/pressable.h"
#include "ui/theme/animate.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

class ExpandableBox::Head : public Pressable {
public:
    Head()
    {
        auto* row = rowIn(this, 8, {16, 10, 12, 10});
        setCheckable(true);
        setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred); // a long title wraps
        row->addWidget(icon);
        icon->hide();
        auto* texts = addColumn(row, 2, 1);
        texts->addWidget(title);
        texts->addWidget(subtitle);
        row->addSpacing(chevron);
        connect(this, &Head::toggled, this, [this](bool isOpen) { turn_.glideTo(isOpen); });
    }

    IconView* icon = new IconView;
    ElidedLabel* title = new ElidedLabel({}, {.weight = Weight::bold, .lines = 0});
    ElidedLabel* subtitle = noteLabel({});

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        const QRect inside = rect().adjusted(1, 1, -1, -1);
        QPainter painter(this);
        drawBox(painter, inside, 7, stateLayer(colors.text));
        painter.save();
        painter.translate(width() - 12 - chevron / 2, height() / 2);
        painter.rotate(turn_ * 180);
        drawIcon(painter, QRectF(-chevron / 2, -chevron / 2, chevron, chevron), u"expand_more"_s, colors.secondaryText);
        painter.restore();
        if (showsFocus())
            drawFocusRing(painter, inside, 7, colors);
    }

private:
    static constexpr int chevron = 24;
    GlidingValue turn_{this, 150};
};

ExpandableBox::ExpandableBox(const QString& title, const QString& subtitle, QWidget* parent)
    : QWidget(parent), head_(new Head), content_(new QWidget), body_(columnIn(content_, 12, {16, 4, 16, 16}))
{
    auto* column = columnIn(this, 0);
    column->addWidget(head_);
    column->addWidget(content_);
    content_->hide();
    setTitle(title);
    setSubtitle(subtitle);
    connect(head_, &Head::toggled, this, [this](bool isOpen) {
        content_->setVisible(isOpen && body_->count() > 0);
        emit openChanged(isOpen);
    });
}

void ExpandableBox::setTitle(const QString& title)
{
    head_->setText(title);
    head_->title->setText(title);
}

void ExpandableBox::setSubtitle(const QString& subtitle)
{
    head_->subtitle->setText(subtitle);
    head_->subtitle->setVisible(!subtitle.isEmpty());
}

void ExpandableBox::setIcon(const QString& icon, QColor UiColors::*color)
{
    head_->icon->setIcon(icon);
    head_->icon->setColor(color);
    head_->icon->show();
}

void ExpandableBox::setSubtitleColor(QColor UiColors::*color)
{
    head_->subtitle->setColor(color);
}

bool ExpandableBox::isOpen() const
{
    return head_->isChecked();
}

void ExpandableBox::setOpen(bool isOpen)
{
    head_->setChecked(isOpen);
}

void ExpandableBox::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    drawBox(painter, rect(), 8, colors.surface, colors.outline);
}
