#include "ui/fields/field_frame.h"

#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/platform/announce.h"
#include "ui/pressable.h"
#include "ui/theme/colors.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QEvent>
#include <QPainter>

// The box with its border.
class FieldBox : public QWidget {
public:
    explicit FieldBox(QString icon) : icon_(std::move(icon)) { setAttribute(Qt::WA_Hover); }

    void set(bool FieldBox::*mark, bool value)
    {
        if (std::exchange(this->*mark, value) != value)
            update();
    }

    bool isOpen = false, hasError = false, isFixed = false;

protected:
    bool eventFilter(QObject* /*editor*/, QEvent* event) override
    {
        if (event->type() == QEvent::FocusIn || event->type() == QEvent::FocusOut)
            update();
        return false;
    }
    bool hasFocusInside() const // one that is only pressed shows the keyboard's focus only
    {
        const auto* pressed = qobject_cast<const Pressable*>(focusProxy());
        return pressed ? pressed->showsFocus() : focusProxy() && focusProxy()->hasFocus();
    }
    void mousePressEvent(QMouseEvent* /*event*/) override
    {
        if (focusProxy())
            focusProxy()->setFocus(Qt::MouseFocusReason);
    }
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        const bool isActive = isEnabled() && (isOpen || hasFocusInside());
        QColor edge = mixed(colors.fieldOutline, colors.text, underMouse() ? 0.3 : 0);
        if (!isEnabled() || (isFixed && !isActive))
            edge = colors.outline;
        else if (hasError)
            edge = colors.error;
        else if (isActive)
            edge = colors.main;
        QPainter painter(this);
        drawBox(painter, rect(), 8, isEnabled() && !isFixed ? colors.field : faded(colors.text, hoverShare / 2), edge,
            isActive ? 2 : 1);
        if (!icon_.isEmpty())
            drawIcon(painter, QRectF(12, std::min(12, (height() - 20) / 2), 20, 20), icon_,
                isEnabled() ? colors.secondaryText : faded(colors.text, disabledShare));
    }

private:
    QString icon_;
};

// Beside a taller neighbour the field stays at the top, but it does not ask for height itself.
class FieldColumn : public QVBoxLayout {
public:
    using QVBoxLayout::QVBoxLayout;
    Qt::Orientations expandingDirections() const override { return Qt::Horizontal; }
};

FieldFrame::FieldFrame(const FieldFrameOptions& options, QWidget* parent)
    : QWidget(parent),
      label_(new ElidedLabel({}, {.size = 12, .weight = Weight::medium, .color = &UiColors::secondaryText})),
      box_(new FieldBox(options.icon)), content_(rowIn(box_, 8, {options.icon.isEmpty() ? 12 : 40, 0, 12, 0})),
      message_(new ElidedLabel({}, {.size = 12, .lines = 3})), spokenLabel_(options.spokenLabel)
{
    constexpr int gap = 4;
    auto* column = withGap(new FieldColumn(this), gap);
    column->addWidget(label_);
    column->addWidget(box_);
    column->addWidget(message_);
    column->addStretch(1);
    label_->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    setBoxHeight(options.height);
    setLabel(options.label);
    setHelp(options.help);
}

void FieldFrame::setLabel(const QString& label)
{
    label_->setText(label);
    label_->setVisible(!label.isEmpty());
    nameEditor();
}

QString FieldFrame::label() const
{
    return label_->text();
}

void FieldFrame::setSpokenValue(const QString& value)
{
    spokenValue_ = value;
    nameEditor();
}

QString FieldFrame::spokenLabel() const
{
    return label_->text().isEmpty() ? spokenLabel_ : label_->text();
}

void FieldFrame::nameEditor()
{
    QStringList name{spokenLabel(), spokenValue_};
    name.removeAll(QString());
    if (focusProxy())
        focusProxy()->setAccessibleName(name.join(QStringLiteral(", ")));
}

void FieldFrame::setHelp(const QString& help)
{
    help_ = help;
    showMessage();
}

void FieldFrame::setError(const QString& error)
{
    error_ = error;
    showMessage();
}

void FieldFrame::refuse(const QString& reason)
{
    if (std::exchange(refusal_, reason) != reason)
        showMessage();
}

void FieldFrame::showMessage()
{
    const QString fault = refusal_.isEmpty() ? error_ : refusal_, message = fault.isEmpty() ? help_ : fault;
    box_->set(&FieldBox::hasError, !fault.isEmpty());
    message_->setColor(fault.isEmpty() ? &UiColors::secondaryText : &UiColors::error);
    message_->setText(message);
    message_->setVisible(!message.isEmpty());
    if (focusProxy())
        focusProxy()->setAccessibleDescription(message);
    if (std::exchange(spokenFault_, fault) != fault && !fault.isEmpty() && isVisible())
        announce(spokenLabel().isEmpty() ? fault : spokenLabel() + QStringLiteral(": ") + fault, this);
}

void FieldFrame::setBoxHeight(int least)
{
    box_->setFixedHeight(least);
}

void FieldFrame::setFixed(bool isFixed)
{
    box_->set(&FieldBox::isFixed, isFixed);
}

void FieldFrame::setOpen(bool isOpen)
{
    box_->set(&FieldBox::isOpen, isOpen);
}

void FieldFrame::followFocusOf(QWidget* editor)
{
    editor->installEventFilter(box_);
    editor->setAccessibleDescription(message_->text());
    box_->setFocusProxy(editor);
    setFocusProxy(editor);
    nameEditor();
}

bool FieldFrame::event(QEvent* event)
{
    // A disabled field must not press the card under it.
    const auto type = event->type();
    if (type == QEvent::MouseButtonPress || type == QEvent::MouseButtonRelease || type == QEvent::MouseButtonDblClick)
        return true;
    return QWidget::event(event);
}

void FieldFrame::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::EnabledChange && !isEnabled())
        setOpen(false);
    QWidget::changeEvent(event);
}
