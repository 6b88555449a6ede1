#include "ui/fields/text_field.h"

#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/fields/growing_text_edit.h"

#include <QHBoxLayout>
#include <QLineEdit>

using namespace Qt::StringLiterals;

static void showThrough(QWidget* editor) // the box around it paints the background
{
    QPalette palette;
    palette.setBrush(QPalette::Base, Qt::transparent);
    editor->setPalette(palette);
}

TextField::TextField(const TextFieldOptions& options, QWidget* parent)
    : FieldFrame(
        {.label = options.label, .help = options.help, .icon = options.icon, .height = options.height}, parent),
      suffix_(new ElidedLabel({}, {.color = &UiColors::secondaryText}))
{
    if (options.mostLines > 1)
        buildLines(options);
    else
        buildLine(options);
    showThrough(editor());
    box()->addWidget(editor(), 1);
    box()->addWidget(suffix_);
    followFocusOf(editor());
    setSuffix(options.suffix);
    if (options.isSecret && options.hasEye)
        buildEye();
    else if (options.isSecret)
        showSecret(false);
}

void TextField::buildLine(const TextFieldOptions& options)
{
    line_ = new QLineEdit;
    line_->setFrame(false);
    line_->setTextMargins(-2, 0, -2, 1); // takes back Qt's own inner margin, and a pixel too low
    line_->setPlaceholderText(options.hint);
    limit_ = options.limit;
    connect(line_, &QLineEdit::textChanged, this, [this] {
        if (!cutToLimit())
            tell();
    });
    connect(line_, &QLineEdit::returnPressed, this, &TextField::submitted);
}

void TextField::buildLines(const TextFieldOptions& options)
{
    lines_ = new GrowingTextEdit(options.leastLines, options.mostLines, options.limit);
    lines_->setHintText(options.hint);
    constexpr int inset = 12, around = 2 * inset;
    box()->setContentsMargins(box()->contentsMargins().left(), inset, inset, inset); // a pictogram keeps its place
    connect(lines_, &GrowingTextEdit::heightWanted, this, [this](int height) { setBoxHeight(height + around); });
    connect(lines_, &QPlainTextEdit::textChanged, this, &TextField::tell);
    setBoxHeight(lines_->wantedHeight() + around);
}

void TextField::buildEye()
{
    eye_ = new IconButton({.icon = {}, .hint = {}, .size = 32});
    eye_->setFocusPolicy(Qt::NoFocus); // Tab leads from field to field
    showSecret(false);
    setTrailing(eye_);
    connect(eye_, &IconButton::clicked, this, [this] {
        const bool isShown = line_->echoMode() == QLineEdit::Password;
        showSecret(isShown);
        emit secretShown(isShown);
    });
}

QWidget* TextField::editor() const
{
    return line_ ? static_cast<QWidget*>(line_) : lines_;
}

QString TextField::text() const
{
    return line_ ? line_->text() : lines_->toPlainText();
}

bool TextField::holdsTypedText() const
{
    return text().trimmed() != given_.trimmed();
}

void TextField::setText(const QString& text)
{
    given_ = text;
    if (text == this->text())
        return;
    isFilling_ = true;
    if (line_)
        line_->setText(text);
    else
        lines_->setPlainText(text);
    isFilling_ = false;
}

// Qt's own limit cuts a pasted text before the field has cleaned it, and what is left of a phone number looks like one.
// What came last gives way; a longer text that the program gave stays.
bool TextField::cutToLimit()
{
    const int surplus = int(line_->text().size() - std::max<qsizetype>(limit_, given_.size()));
    if (!limit_ || isFilling_ || surplus <= 0)
        return false;
    line_->setSelection(std::max(0, line_->cursorPosition() - surplus), surplus);
    line_->del(); // and tells
    refuse(tooLongText(limit_));
    return true;
}

QString TextField::tooLongText(int limit)
{
    return u"Не больше %1 символов"_s.arg(limit);
}

void TextField::tell()
{
    refuse({});
    if (!isFilling_)
        emit edited(text());
    emit changed(text());
}

void TextField::setHint(const QString& hint)
{
    if (line_)
        line_->setPlaceholderText(hint);
    else
        lines_->setHintText(hint);
}

void TextField::setSuffix(const QString& suffix)
{
    suffix_->setText(suffix);
    suffix_->setVisible(!suffix.isEmpty());
}

void TextField::setReadOnly(bool isReadOnly)
{
    if (line_)
        line_->setReadOnly(isReadOnly);
    else
        lines_->setReadOnly(isReadOnly);
    setFixed(isReadOnly);
}

void TextField::setTrailing(QWidget* control)
{
    box()->addWidget(control);
    const QMargins margins = box()->contentsMargins();
    box()->setContentsMargins(margins.left(), 0, 6, 0);
}

void TextField::showSecret(bool isShown)
{
    line_->setEchoMode(isShown ? QLineEdit::Normal : QLineEdit::Password);
    if (!eye_)
        return;
    eye_->setIcon(isShown ? u"visibility_off"_s : u"visibility"_s);
    eye_->setHint(isShown ? u"Скрыть пароль"_s : u"Показать пароль"_s);
}

void TextField::selectAll()
{
    if (line_)
        line_->selectAll();
    else
        lines_->selectAll();
}
