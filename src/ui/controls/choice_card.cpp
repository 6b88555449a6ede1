/*
 * Adds a mark in the top right corner to a clickable card and tells screen readers whether it is
 * chosen. A radio mark shows both states, a check mark just the chosen one.
 */
#include "ui/controls/choice_card.h"

#include "ui/theme/colors.h"
#include "ui/theme/icons.h"
#include "ui/theme/marks.h"

#include <QPainter>

using namespace Qt::StringLiterals;

ChoiceCard::ChoiceCard(ChoiceMark mark, QWidget* parent) : Card({.isClickable = true}, parent), mark_(mark) { }

// Hides the setter of Card, which is not virtual: a call through a Card pointer would change the
// border but neither mark nor description.
void ChoiceCard::setChosen(bool isChosen)
{
    isChosen_ = isChosen;
    Card::setChosen(isChosen);
    setAccessibleDescription(isChosen ? u"Выбрано"_s : QString());
}

void ChoiceCard::paintEvent(QPaintEvent* event)
{
    Card::paintEvent(event);
    const UiColors& colors = colorsOf(this);
    constexpr int toEdge = 10;
    const QRectF place(width() - toEdge - tickSize, toEdge, tickSize, tickSize);
    QPainter painter(this);
    if (mark_ == ChoiceMark::radio)
        drawRadio(painter, place, isChosen_, colors, isEnabled());
    else if (mark_ == ChoiceMark::check && isChosen_)
        drawIcon(painter, place, u"check_circle"_s, colors.main);
}
