#include "pricing/markup_profile_row.h"

#include "core/json.h"
#include "ui/controls/menu.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/theme/marks.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

static constexpr int profileRowPadding = 12, profileRowHeight = 56;

MarkupProfileRow::MarkupProfileRow()
    : Card({.isClickable = true, .padding = 0}), name_(new ElidedLabel({}, {.weight = Weight::bold})),
      detail_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText})),
      menu_(new MenuButton(u"Действия с профилем"_s, 32))
{
    setFixedHeight(profileRowHeight);
    constexpr int textLeft = profileRowPadding + tickSize + 12;
    QHBoxLayout* row = rowIn(this, 8, {textLeft, 0, 4, 0});
    QVBoxLayout* texts = addColumn(row, 2, 1);
    texts->addStretch(1);
    texts->addWidget(name_);
    texts->addWidget(detail_);
    texts->addStretch(1);
    row->addWidget(menu_);
}

void MarkupProfileRow::refresh(const QJsonObject& profile, const QString& detail, bool isChosen)
{
    name_->setText(trimmedOrNull(profile, u"name").value_or(u"Профиль"_s));
    detail_->setText(detail);
    menu_->setVisible(isTrue(profile, u"can_edit"));
    isChosen_ = isChosen;
    setChosen(isChosen);
    setAccessibleName(name_->text() + u", "_s + detail_->text());
    setAccessibleDescription(isChosen ? u"Выбрано"_s : QString());
    update();
}

void MarkupProfileRow::paintEvent(QPaintEvent* event)
{
    Card::paintEvent(event);
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    if (isChosen_)
        drawBox(painter, rect(), 8, faded(colors.main, choiceShare));
    const QRectF mark(profileRowPadding, (height() - tickSize) / 2, tickSize, tickSize);
    drawRadio(painter, mark, isChosen_, colors, isEnabled());
}
