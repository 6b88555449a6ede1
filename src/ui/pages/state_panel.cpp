/*
 * Shows an icon, a title, a text and a button in the middle of the space it gets. The constructor
 * builds the parts once and `set` fills them, so a panel can go from one state to another without
 * new widgets.
 */
#include "ui/pages/state_panel.h"

#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"

StatePanel::StatePanel(const StatePanelOptions& options, QWidget* parent)
    : QWidget(parent), icon_(new IconView),
      title_(new ElidedLabel({}, {.size = 16, .weight = Weight::bold, .lines = 0, .alignment = Qt::AlignHCenter})),
      text_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0, .alignment = Qt::AlignHCenter})),
      button_(new Button({.text = {}, .kind = ButtonKind::outlined}))
{
    constexpr int mostWidth = 480;
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    auto* column = columnIn(this, 8, {24, 24, 24, 24});
    column->addStretch(2);
    column->addWidget(icon_, 0, Qt::AlignHCenter);
    column->addSpacing(4);
    for (ElidedLabel* label : {title_, text_}) {
        label->setMaximumWidth(mostWidth);
        auto* row = addRow(column, 0);
        row->addStretch(1);
        // The label takes nearly all the width up to its maximum, and the stretches share the
        // rest: of 952 pixels it gets 480, with 236 on each side.
        row->addWidget(label, 1000); // as wide as it may be
        row->addStretch(1);
    }
    column->addSpacing(8);
    column->addWidget(button_, 0, Qt::AlignHCenter);
    // Spare height is split two to three: of 500 pixels 200 go above and 300 below.
    column->addStretch(3); // a little above the middle looks like the middle
    connect(button_, &Button::clicked, this, &StatePanel::pressed);
    set(options);
}

// Each call replaces the whole state. A part with an empty string is hidden and takes no room.
void StatePanel::set(const StatePanelOptions& options)
{
    icon_->setIcon(options.icon);
    icon_->setSize(options.iconSize);
    icon_->setColor(options.isError ? &UiColors::error : &UiColors::secondaryText);
    icon_->setVisible(!options.icon.isEmpty());
    title_->setText(options.title);
    title_->setVisible(!options.title.isEmpty());
    text_->setText(options.text);
    text_->setVisible(!options.text.isEmpty());
    button_->setText(options.buttonText);
    button_->setIcon(options.buttonIcon);
    button_->setKind(options.isMainButton ? ButtonKind::filled : ButtonKind::outlined);
    button_->setVisible(!options.buttonText.isEmpty());
}
