/*
 * Builds a dialog as a column of header, scrolling body, error line and footer, and controls when
 * it may be closed. Busy and held states both pass through refreshWaysOut, which shuts the footer
 * and the cross and starts a timer; if the work outlasts it, openWaysOut allows closing again.
 * Leaving may ask about unsaved work first, while cancelling closes at once. The free functions at
 * the end close a dialog from a widget inside it, with or without an answer.
 */
#include "ui/dialogs/dialog.h"

#include "ui/controls/icon_button.h"
#include "ui/dialogs/dialog_layer.h"
#include "ui/dialogs/questions.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/spoken_label.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"
#include "ui/overlays/overlay_host.h"
#include "ui/platform/announce.h"

#include <QApplication>
#include <QKeyEvent>
#include <QPainter>
#include <QScrollArea>
#include <QScrollBar>

using namespace Qt::StringLiterals;

static constexpr int side = 24; // around the content

Dialog::Dialog(DialogOptions options) : options_(std::move(options)), column_(columnIn(this, 0))
{
    setSpokenLabel(this, options_.title, QAccessible::Dialog);
    // The build order is the order in the column. setBusy relies on the header being item 0.
    buildHeader();
    buildBody();
    buildFooter();
    longWork_.setSingleShot(true);
    connect(&longWork_, &QTimer::timeout, this, &Dialog::openWaysOut);
}

void Dialog::buildHeader()
{
    head_ = new QWidget;
    auto* row = rowIn(head_, 8, {side, 16, options_.hasCross ? 14 : side, 8});
    title_ = new ElidedLabel(options_.title, {.size = 20, .weight = Weight::medium, .lines = 3});
    title_->setContentsMargins(0, 5, 0, 5); // a single line stands level with the cross
    if (!options_.icon.isEmpty()) {
        auto* place = addColumn(row, 0);
        place->addSpacing(7); // level with the first line
        place->addWidget(new IconView(options_.icon, 24, &UiColors::text));
        place->addStretch(1);
    }
    auto* titles = addColumn(row, 0, 1);
    titles->addWidget(title_);
    subtitle_ = new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 2});
    titles->addWidget(subtitle_);
    setSubtitle(options_.subtitle);
    header_ = addRow(row, 4);
    if (options_.hasCross) {
        cross_ = new IconButton({.icon = u"close"_s, .hint = u"Закрыть"_s});
        cross_->setFocusPolicy(Qt::NoFocus); // Escape does the same
        row->addWidget(cross_, 0, Qt::AlignTop);
        connect(cross_, &IconButton::clicked, this, [this] {
            if (options_.asksAtCross)
                leave();
            else
                cancel();
        });
    }
    column_->addWidget(head_);
    if (!options_.hasCross && options_.title.isEmpty())
        head_->hide(); // the content has a head of its own
}

void Dialog::buildBody()
{
    auto* rows = new QWidget;
    body_ = columnIn(rows, options_.gap, {side, 4, side, 8});
    rows->installEventFilter(this);
    area_ = new QScrollArea;
    area_->setFrameShape(QFrame::NoFrame);
    area_->setWidgetResizable(true);
    area_->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    area_->setFocusPolicy(Qt::NoFocus);
    area_->setMinimumHeight(1); // by itself it takes more than a single line of text needs, and squeezes the buttons
    area_->setWidget(rows);
    // Must follow setWidget, which turns the background fill on.
    rows->setAutoFillBackground(false);
    area_->viewport()->setAutoFillBackground(false);
    column_->addWidget(area_, 1);
    // The dialog paints the hairlines outside the scroll area, so scrolling alone would not
    // refresh them.
    connect(area_->verticalScrollBar(), &QScrollBar::valueChanged, this, qOverload<>(&QWidget::update));
    connect(area_->verticalScrollBar(), &QScrollBar::rangeChanged, this, qOverload<>(&QWidget::update));
}

void Dialog::buildFooter()
{
    error_ = new ElidedLabel({}, {.size = 13, .color = &UiColors::error, .lines = 4});
    error_->setContentsMargins(side, 8, side, 0);
    error_->hide();
    column_->addWidget(error_);
    foot_ = new QWidget;
    footer_ = rowIn(foot_, 8, {side - 12, 12, side, 20}); // the text of a button at the left stands under the title
    footer_->addStretch(1);
    column_->addWidget(foot_);
}

void Dialog::setTitle(const QString& title)
{
    options_.title = title;
    title_->setText(title);
    setAccessibleName(title);
}

void Dialog::setSubtitle(const QString& subtitle)
{
    subtitle_->setText(subtitle);
    subtitle_->setVisible(!subtitle.isEmpty());
}

// Afterwards body() returns null, so rows can no longer be added there. The replaced layout item
// belongs to the caller and is deleted here.
void Dialog::setContent(QWidget* content)
{
    delete column_->replaceWidget(area_, content);
    area_->deleteLater();
    area_ = nullptr;
    body_ = nullptr;
    column_->setStretchFactor(content, 1);
    // Adding a button or another footer control later shows the footer again.
    foot_->setVisible(mainButton_); // else the content reaches down to the edge
}

Button* Dialog::addButton(ButtonOptions options)
{
    auto* button = new Button(std::move(options));
    footer_->addWidget(button);
    foot_->show();
    // The button added last is the one Enter presses and the one that shows busy.
    mainButton_ = button;
    return button;
}

// Does not place the button in the footer; it only moves the role and the busy state to it. The
// button must not be null.
void Dialog::setMainButton(Button* button)
{
    if (mainButton_)
        mainButton_->setBusy(false);
    mainButton_ = button;
    button->setBusy(isBusy_);
}

Button* Dialog::addCancelButton(const QString& text)
{
    auto* button = new Button({.text = text, .kind = ButtonKind::text});
    footer_->addWidget(button);
    foot_->show();
    connect(button, &Button::clicked, this, &Dialog::cancel);
    return button;
}

void Dialog::addBesideButtons(QWidget* control)
{
    footer_->insertWidget(footer_->count() - 1, control);
    foot_->show();
}

void Dialog::setFooter(QWidget* buttons)
{
    // Item 0 is taken to be the stretch from buildFooter, so call this on a footer that has
    // nothing to its left yet.
    delete footer_->takeAt(0);
    footer_->addWidget(buttons, 1);
    foot_->show();
}

void Dialog::setError(const QString& text)
{
    error_->setText(text);
    error_->setVisible(!text.isEmpty());
    announce(text, this);
    emit heightChanged();
}

void Dialog::setBusy(bool isBusy)
{
    if (std::exchange(isBusy_, isBusy) == isBusy)
        return;
    // Remembered before the parts are disabled, because disabling the focused widget takes its
    // focus away.
    if (isBusy)
        focusBeforeBusy_ = focusWidget();
    // Starts at 1 to spare the header, whose cross is handled by refreshWaysOut.
    for (int i = 1; i < column_->count(); ++i)
        if (QWidget* part = column_->itemAt(i)->widget())
            part->setEnabled(!isBusy);
    // Comes after the loop, which has just enabled the footer when work ends; if the dialog is
    // still held, this disables it again.
    refreshWaysOut();
    if (mainButton_)
        mainButton_->setBusy(isBusy);
    if (!isBusy && focusBeforeBusy_ && focusBeforeBusy_->isVisible()) // not when the work has closed the dialog
        focusBeforeBusy_->setFocus();
}

void Dialog::setHeld(bool isHeld)
{
    if (std::exchange(isHeld_, isHeld) == isHeld)
        return;
    QWidget* focused = focusWidget();
    // Disabling the footer moves the focus off a button in it. Taking the focus before and after
    // this call records both the pressed button and where the focus went, so release can tell
    // whether it has moved since.
    refreshWaysOut();
    if (isHeld) {
        pressed_ = foot_->isAncestorOf(focused) ? focused : nullptr;
        focusWhileHeld_ = focusWidget();
    } else if (pressed_ && focusWidget() == focusWhileHeld_) { // the member has not gone elsewhere
        pressed_->setFocus();
    }
}

void Dialog::refreshWaysOut()
{
    const bool isShut = isBusy_ || isHeld_;
    foot_->setEnabled(!isShut);
    // A second reason to wait neither restarts the clock nor shuts a cross that was opened again.
    // With the default patience, busy at 0 s and held at 5 s still opens the ways out at 8 s.
    if (isShut && (isWorkLong_ || longWork_.isActive()))
        return;
    if (cross_)
        cross_->setEnabled(!isShut);
    if (isShut)
        return longWork_.start(patience);
    longWork_.stop();
    // Only long work clears the error line; after short work it stays as it is.
    if (std::exchange(isWorkLong_, false))
        setError({});
}

void Dialog::openWaysOut()
{
    const OverlayHost* host = OverlayHost::of(this);
    // A question in front of the dialog is waiting for a person, not for the work, so the full
    // patience starts again.
    if (QApplication::activeModalWidget() || (host && !host->isOnTop(this))) // it waits for an answer of the member
        return longWork_.start(patience);
    // From here mayClose() is true although the work goes on. The footer stays disabled.
    isWorkLong_ = true;
    if (cross_)
        cross_->setEnabled(true);
    // setBusy has disabled the error line with the other parts, but this message has to be
    // readable.
    error_->setEnabled(true);
    setError(
        u"Это занимает больше времени, чем обычно. Окно можно закрыть (Esc), но потом проверьте, всё ли сохранилось."_s);
}

void Dialog::cancel()
{
    // Closes without giving a value, unlike DialogOf::closeWith.
    closeDialog(this);
}

bool Dialog::hasUnsavedWork() const
{
    return std::ranges::any_of(findChildren<TextField*>(), &TextField::holdsTypedText);
}

Task<> Dialog::leave()
{
    // Evaluated from left to right: the question appears only when there is unsaved work that is
    // not already being saved.
    if (isAllBeingSaved() || !hasUnsavedWork() || co_await confirmLeaving(*this))
        cancel();
}

int Dialog::heightFor(int width, int mostBody) const
{
    const auto heightOf = [width](const QWidget* part) {
        return part->hasHeightForWidth() ? part->heightForWidth(width) : part->sizeHint().height();
    };
    int height = 0;
    for (int i = 0; i < column_->count(); ++i) {
        const QWidget* part = column_->itemAt(i)->widget();
        // The scroll area counts with the height of its content, up to mostBody: a header of 60, a
        // body of 700 limited to 400 and a footer of 68 give 528. isHidden() rather than
        // isVisible() lets this work before the dialog is shown.
        if (part && !part->isHidden())
            height += part == area_ ? std::min(mostBody, heightOf(area_->widget())) : heightOf(part);
    }
    return height;
}

bool Dialog::eventFilter(QObject* watched, QEvent* event)
{
    // The rows of the body receive this event when their content needs a new layout, which may
    // change the height the dialog wants.
    if (event->type() == QEvent::LayoutRequest)
        emit heightChanged();
    return QWidget::eventFilter(watched, event);
}

void Dialog::keyPressEvent(QKeyEvent* event)
{
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    // A held-down Enter counts once. While the dialog is held, a main button in the disabled
    // footer reports itself disabled, so Enter does nothing then either.
    if (isEnter && !event->isAutoRepeat() && !isBusy_ && mainButton_ && mainButton_->isEnabled())
        mainButton_->click();
    else
        QWidget::keyPressEvent(event);
}

// Hairlines where the body is cut off.
void Dialog::paintEvent(QPaintEvent* /*event*/)
{
    if (!area_)
        return;
    QPainter painter(this);
    const QScrollBar* bar = area_->verticalScrollBar();
    const QRect place = area_->geometry();
    const QColor line = colorsOf(this).outline;
    // A body of 700 in a view of 400 scrolls from 0 to 300: at 0 only the lower line shows, at 120
    // both, at 300 only the upper one. When everything fits, neither does.
    if (bar->value() > bar->minimum())
        painter.fillRect(0, place.top() - 1, width(), 1, line);
    if (bar->value() < bar->maximum())
        painter.fillRect(0, place.bottom() + 1, width(), 1, line);
}

void showDialog(QWidget& opener, Dialog* dialog, DialogShape shape)
{
    (new DialogLayer(opener, dialog, shape))->open();
}

template <typename Value> static void closeWith(QWidget* inside, const Value& value)
{
    // Starts at the widget itself and climbs to the nearest dialog that answers this very type. A
    // dialog of another type is passed over, and without a match nothing closes.
    for (; inside; inside = inside->parentWidget())
        if (auto* dialog = dynamic_cast<DialogOf<Value>*>(inside))
            return dialog->closeWith(value);
}

void closeDialog(QWidget* inside)
{
    // Does nothing for a widget that stands in no layer.
    if (OverlayLayer* layer = OverlayLayer::of(inside))
        layer->close();
}

void closeDialogWithTrue(QWidget* inside)
{
    closeWith(inside, true);
}

void closeDialogWithFalse(QWidget* inside)
{
    closeWith(inside, false);
}

void closeDialogWithText(QWidget* inside, const QString& text)
{
    closeWith(inside, text);
}
