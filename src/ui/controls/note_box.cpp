#include "ui/controls/note_box.h"

#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/platform/announce.h"
#include "ui/theme/painting.h"

#include <QPainter>
#include <QShowEvent>

using namespace Qt::StringLiterals;

static QColor UiColors::*colorOf(NoteTone tone)
{
    switch (tone) {
    case NoteTone::attention:
        return &UiColors::attention;
    case NoteTone::error:
        return &UiColors::error;
    case NoteTone::success:
        return &UiColors::success;
    case NoteTone::neutral:
        break;
    }
    return &UiColors::secondaryText;
}

static QString iconOf(NoteTone tone)
{
    switch (tone) {
    case NoteTone::attention:
        return u"warning_amber"_s;
    case NoteTone::error:
        return u"error_outline"_s;
    case NoteTone::success:
        return u"check_circle_outline"_s;
    case NoteTone::neutral:
        break;
    }
    return u"info_outline"_s;
}

NoteBox::NoteBox(const NoteBoxOptions& options, QWidget* parent)
    : QWidget(parent), icon_(new IconView), title_(new ElidedLabel({}, {.weight = Weight::bold, .lines = 0})),
      text_(new ElidedLabel({}, {.size = 13, .lines = 0})),
      content_(withGap(new QBoxLayout(QBoxLayout::LeftToRight), 12)),
      button_(new Button({.text = {}, .kind = ButtonKind::text, .height = 32}))
{
    auto* row = rowIn(this, 12, {12, 10, 12, 10});
    row->addWidget(icon_, 0, Qt::AlignTop);
    row->addLayout(content_, 1);
    auto* texts = addColumn(content_, 2, 1);
    texts->addWidget(title_);
    texts->addWidget(text_);
    content_->addWidget(button_, 0, Qt::AlignRight);
    connect(button_, &Button::clicked, this, &NoteBox::pressed);
    set(options);
}

void NoteBox::set(const NoteBoxOptions& options)
{
    tone_ = options.tone;
    const bool isNew = text_->text() != options.text;
    icon_->setIcon(options.icon.isEmpty() ? iconOf(tone_) : options.icon);
    icon_->setColor(colorOf(tone_));
    title_->setText(options.title);
    title_->setVisible(!options.title.isEmpty());
    text_->setText(options.text);
    text_->setVisible(!options.text.isEmpty());
    button_->setText(options.buttonText);
    button_->setVisible(!options.buttonText.isEmpty());
    content_->setDirection(options.isButtonBelow ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight);
    content_->setStretch(0, options.isButtonBelow ? 0 : 1); // the texts take the width, never the height
    content_->setSpacing(options.isButtonBelow ? 4 : 12);
    update();
    if (isNew && isVisible())
        sayFailure();
}

void NoteBox::sayFailure()
{
    if (tone_ == NoteTone::error)
        announce(title_->text().isEmpty() ? text_->text() : title_->text() + u": "_s + text_->text(), this);
}

void NoteBox::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    if (!event->spontaneous())
        sayFailure();
}

void NoteBox::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    const QColor tint = colors.*colorOf(tone_);
    const bool isNeutral = tone_ == NoteTone::neutral;
    QPainter painter(this);
    drawBox(painter, rect(), 8, mixed(colors.surface, tint, isNeutral ? 0.05 : 0.08),
        mixed(colors.surface, tint, isNeutral ? 0.18 : 0.3));
}

NoteBoxOptions savedByColleague(const QString& what)
{
    return {.text = what + u"\nЧтобы оставить своё, сохраните ещё раз."_s,
        .title = u"В другом окне или другим сотрудником уже сохранено другое"_s,
        .tone = NoteTone::attention};
}
