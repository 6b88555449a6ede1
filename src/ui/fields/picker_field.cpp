#include "ui/fields/picker_field.h"

#include "ui/controls/icon_button.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QHBoxLayout>
#include <QPainter>

using namespace Qt::StringLiterals;

class PickerField::Face : public Pressable {
public:
    Face()
    {
        setFont(textFont());
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    }
    QSize sizeHint() const override { return {int(QFontMetricsF(font()).horizontalAdvance(text())) + arrow + 8, 36}; }
    QSize minimumSizeHint() const override { return {64, 20}; }

    bool hasArrow = true, isMissing = false, isReadOnly = false;

protected:
    bool takesPresses() const override { return !isReadOnly; }
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        const QColor ink = isMissing ? colors.secondaryText : colors.text;
        QPainter painter(this);
        painter.setPen(isEnabled() ? ink : faded(colors.text, disabledShare));
        drawLine(painter, QRectF(rect()).adjusted(0, 0, hasArrow ? -arrow - 8 : 0, 0), text());
        if (hasArrow)
            drawIcon(painter, QRectF(width() - arrow, (height() - arrow) / 2, arrow, arrow), u"arrow_drop_down"_s,
                isEnabled() ? colors.secondaryText : faded(colors.text, disabledShare));
    }

private:
    static constexpr int arrow = 20;
};

PickerField::PickerField(const PickerFieldOptions& options, QWidget* parent)
    : FieldFrame(
        {.label = options.label, .help = options.help, .icon = options.icon, .height = options.height}, parent),
      face_(new Face),
      clear_(new IconButton({.icon = u"close"_s, .hint = options.clearHint, .size = 32, .iconSize = 18}))
{
    box()->addWidget(face_, 1);
    box()->addWidget(clear_);
    followFocusOf(face_);
    refresh();
    connect(face_, &Face::clicked, this, &PickerField::pressed);
    connect(clear_, &IconButton::clicked, this, &PickerField::cleared);
}

void PickerField::setValue(const QString& text, bool isMissing)
{
    face_->isMissing = isMissing;
    face_->setText(text);
    face_->update();
    setSpokenValue(text);
}

void PickerField::setClearable(bool isClearable)
{
    isClearable_ = isClearable;
    refresh();
}

void PickerField::setReadOnly(bool isReadOnly)
{
    face_->isReadOnly = isReadOnly;
    face_->setFocusPolicy(isReadOnly ? Qt::NoFocus : Qt::StrongFocus);
    face_->setCursor(isReadOnly ? Qt::ArrowCursor : Qt::PointingHandCursor);
    setFixed(isReadOnly);
    refresh();
}

void PickerField::refresh()
{
    const bool hasCross = isClearable_ && !face_->isReadOnly;
    clear_->setVisible(hasCross);
    face_->hasArrow = !hasCross && !face_->isReadOnly;
    face_->update();
    const QMargins margins = box()->contentsMargins();
    box()->setContentsMargins(margins.left(), 0, hasCross ? 6 : 8, 0);
}
