#include "specification/side_panel.h"

#include "specification/step_bar.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

#include <QPainter>

using namespace Qt::StringLiterals;

ConstructorSidePanel::ConstructorSidePanel(SpecificationState& state, QSettings* preferences, QWidget* parent)
    : SpecificationPanel(state, preferences, parent),
      title_(new ElidedLabel({}, {.size = 16, .weight = Weight::bold, .lines = 2}))
{
    auto* head = new QWidget;
    head->setFixedHeight(48);
    auto* row = rowIn(head, 8, {16, 0, 6, 0});
    row->addWidget(title_, 1);
    auto* cross = new IconButton({.icon = u"close"_s, .hint = u"Закрыть"_s});
    row->addWidget(cross);
    setHead(head);
    connect(cross, &IconButton::clicked, this, &ConstructorSidePanel::closeRequested);
    const auto showTitle = [this, &state] { title_->setText(titleOf(state.facts().progress.step)); };
    connect(&state, &State::changed, this, showTitle);
    showTitle();
}

void ConstructorSidePanel::paintEvent(QPaintEvent* event)
{
    SpecificationPanel::paintEvent(event);
    QPainter(this).fillRect(
        QRect(width() - 1, 0, 1, height()), colors().outline); // the canvas shines through beside it
}
