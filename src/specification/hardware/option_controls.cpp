#include "specification/hardware/option_controls.h"

#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/theme/marks.h"
#include "ui/theme/painting.h"

#include <QPainter>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr int optionHeight = 28;
constexpr int optionTextLeft = tickSize + 9;
constexpr int optionMostLines = 4;

QFont optionFont()
{
    return textFont(11, Weight::bold);
}

} // namespace

OptionSwitchRow::OptionSwitchRow(QWidget* parent) : Pressable(parent), hint_(new HoverHint(this, {}, optionTextLeft))
{
    setCheckable(true);
    QSizePolicy policy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    policy.setHeightForWidth(true);
    setSizePolicy(policy);
    setCursor(Qt::PointingHandCursor);
    connect(this, &Pressable::clicked, this, [this] { emit switched(!isChecked()); });
}

void OptionSwitchRow::show(const QString& label, bool isOn, bool isEnabled, const QString& tooltip)
{
    if (text() != label) {
        setText(label);
        updateGeometry();
    }
    setChecked(isOn);
    setEnabled(isEnabled);
    setAccessibleDescription(tooltip);
    hint_->setMessage(tooltip);
    update();
}

QSize OptionSwitchRow::sizeHint() const
{
    const int width = int(std::ceil(QFontMetricsF(optionFont()).horizontalAdvance(text())));
    return {optionTextLeft + width, optionHeight};
}

int OptionSwitchRow::heightForWidth(int width) const
{
    TextLines lines;
    lines.layOut(text(), optionFont(), width - optionTextLeft, optionMostLines);
    return std::max(optionHeight, lines.height() + 2 * ((optionHeight - linePitch(11)) / 2));
}

void OptionSwitchRow::resizeEvent(QResizeEvent* event)
{
    Pressable::resizeEvent(event);
    lines_.layOut(text(), optionFont(), width() - optionTextLeft, optionMostLines);
    hint_->setAnchorWidth(optionTextLeft + int(std::ceil(lines_.width())));
}

void OptionSwitchRow::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    if (!isEnabled())
        painter.setOpacity(0.42);
    lines_.layOut(text(), optionFont(), width() - optionTextLeft, optionMostLines);
    const QRectF tick(0, (optionHeight - tickSize) / 2, tickSize, tickSize);
    drawTick(painter, tick, isChecked() ? Qt::Checked : Qt::Unchecked, colors);
    painter.setPen(isEnabled() ? colors.text : colors.secondaryText);
    lines_.draw(painter, QPointF(optionTextLeft, (optionHeight - linePitch(11)) / 2));
    if (showsFocus())
        drawFocusRing(painter, tick, 5, colors);
}

OptionChoiceTile::OptionChoiceTile(const QString& label, QWidget* parent)
    : ChoiceChip({.text = label}, parent), hint_(new HoverHint(this, {}, 0))
{
    setCheckable(true);
}

void OptionChoiceTile::show(const QString& label, bool isChosen, bool isEnabled, const QString& tooltip)
{
    if (text() != label)
        set({.text = label});
    setChecked(isChosen && isEnabled);
    setEnabled(isEnabled);
    setAccessibleDescription(tooltip);
    hint_->setMessage(tooltip);
    hint_->setAnchorWidth(sizeHint().width());
}

OptionsGroup::OptionsGroup(const QString& title, QWidget* content, QWidget* parent) : QWidget(parent)
{
    auto* column = columnIn(this, 5);
    column->addWidget(
        new ElidedLabel(title, {.size = 11, .weight = Weight::bold, .color = &UiColors::secondaryText, .lines = 0}));
    column->addWidget(content);
}

OptionNote::OptionNote(const QString& icon, const QString& text, QWidget* parent) : QWidget(parent)
{
    auto* row = rowIn(this, 7, {8, 7, 8, 7});
    row->addWidget(new IconView(icon, 15, &UiColors::accent), 0, Qt::AlignTop);
    row->addWidget(new ElidedLabel(text, {.size = 11, .color = &UiColors::secondaryText, .lines = 0}), 1);
}

void OptionNote::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    drawBox(painter, rect(), 7, mixed(colors.surface, colors.accent, 0.12), mixed(colors.surface, colors.accent, 0.3));
}

SpecSectionPanel::SpecSectionPanel(const QString& heading, QWidget* parent) : Card({}, parent)
{
    content_ = columnIn(this, 10);
    content_->addWidget(new ElidedLabel(heading, {.weight = Weight::bold, .lines = 0}));
}
