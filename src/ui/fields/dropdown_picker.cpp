#include "ui/fields/dropdown_picker.h"

#include "ui/overlays/hint.h"
#include "ui/overlays/overlay_host.h"
#include "ui/overlays/popup_list.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QKeyEvent>
#include <QPainter>

using namespace Qt::StringLiterals;

static constexpr int arrow = 20, gap = 8;

static QFont fontOf(PickerLook look)
{
    switch (look) {
    case PickerLook::boxed:
        return textFont(13);
    case PickerLook::compact:
        return textFont(12, Weight::bold);
    case PickerLook::bare:
        break;
    }
    return textFont();
}

DropdownPicker::DropdownPicker(DropdownPickerOptions options, QWidget* parent)
    : Pressable(parent), options_(std::move(options))
{
    setFont(fontOf(options_.look));
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    connect(this, &DropdownPicker::clicked, this, &DropdownPicker::togglePickerList);
    showCurrent();
}

void DropdownPicker::setChoices(const QList<Choice>& choices)
{
    choices_ = choices;
    if (!pickerHasChoices())
        closePickerOverlay();
    showCurrent();
}

void DropdownPicker::setCurrent(const QString& key)
{
    current_ = key;
    showCurrent();
}

void DropdownPicker::setReadOnly(bool isReadOnly)
{
    isReadOnly_ = isReadOnly;
    setFocusPolicy(isReadOnly ? Qt::NoFocus : Qt::StrongFocus);
    if (isReadOnly)
        closePickerOverlay();
    showCurrent();
}

void DropdownPicker::setPlaceholder(const QString& text)
{
    options_.placeholder = text;
    showCurrent();
}

const Choice* DropdownPicker::shownChoice() const
{
    const auto found = std::ranges::find(choices_, current_, &Choice::key);
    return found == choices_.end() ? nullptr : &*found;
}

void DropdownPicker::showCurrent()
{
    const Choice* shown = shownChoice();
    setText(shown ? shown->text : options_.placeholder);
    if (!options_.label.isEmpty())
        setAccessibleName(options_.label + u", "_s + text());
    setCursor(pickerHasChoices() ? Qt::PointingHandCursor : Qt::ArrowCursor);
    update();
}

void DropdownPicker::togglePickerList()
{
    if (!pickerHasChoices())
        return;
    if (isOpen_)
        closePickerOverlay();
    else
        openPickerList();
}

void DropdownPicker::closePickerOverlay()
{
    OverlayHost* host = OverlayHost::of(this);
    if (isOpen_ && host)
        host->closeLists();
}

Task<> DropdownPicker::openPickerList()
{
    const QList<Choice> choices = choices_; // may be replaced while the list is open
    QList<PopupRow> rows;
    for (const Choice& choice : choices)
        rows << PopupRow{.text = choice.text,
            .detail = choice.detail,
            .icon = choice.icon,
            .picture = choice.picture,
            .pictureAfter = choice.pictureAfter,
            .key = choice.elementKey,
            .isCurrent = choice.key == current_,
            .isEnabled = choice.isEnabled};
    const QRect place =
        box_ ? QRect(box_->mapTo(window(), QPoint()) - mapTo(window(), QPoint()), box_->size()) : rect();
    isOpen_ = true;
    emit openChanged(true);
    update();
    const int textSize = options_.look == PickerLook::bare ? 14 : 13;
    const auto index = co_await chooseFromList(*this, rows, {.popup = {.at = place}, .textSize = textSize});
    isOpen_ = false;
    emit openChanged(false);
    update();
    if (!index)
        co_return;
    setCurrent(choices[*index].key);
    emit chosen(choices[*index].key);
}

bool DropdownPicker::event(QEvent* event)
{
    const int padding = options_.look == PickerLook::boxed ? 20 : 0;
    const int room = width() - padding - arrow - gap;
    if (event->type() == QEvent::ToolTip && hintOf(this).isEmpty() && fontMetrics().horizontalAdvance(text()) > room) {
        showHint(this, rect(), text()); // a name that does not fit can be read whole
        return true;
    }
    return Pressable::event(event);
}

void DropdownPicker::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::EnabledChange && !isEnabled())
        closePickerOverlay();
    Pressable::changeEvent(event);
}

void DropdownPicker::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Down || event->key() == Qt::Key_Up || event->key() == Qt::Key_F4)
        togglePickerList();
    else
        Pressable::keyPressEvent(event);
}

QSize DropdownPicker::sizeHint() const
{
    const int text = int(QFontMetricsF(font()).horizontalAdvance(this->text())) + 1;
    return {text + arrow + gap + (options_.look == PickerLook::boxed ? 20 : 0),
        options_.look == PickerLook::boxed         ? 48
            : options_.look == PickerLook::compact ? 32
                                                   : 36};
}

QSize DropdownPicker::minimumSizeHint() const
{
    constexpr int least = 64;
    return {least, sizeHint().height()};
}

void DropdownPicker::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    if (options_.look == PickerLook::boxed) {
        drawBox(painter, rect(), 6, colors.surface, isOpen_ ? colors.main : colors.outline);
        drawContent(painter, QRectF(rect()).adjusted(10, 0, -10, 0));
    } else {
        drawContent(painter, rect());
    }
    if (showsFocus() && options_.look != PickerLook::bare)
        drawFocusRing(painter, rect(), 6, colors);
}

void DropdownPicker::drawContent(QPainter& painter, QRectF place) const
{
    const UiColors& colors = colorsOf(this);
    const Choice* shown = shownChoice();
    const qreal middle = place.center().y();
    const auto drawPicture = [&](const QPixmap& picture, bool isBefore) {
        if (picture.isNull())
            return;
        const QSizeF size = picture.deviceIndependentSize();
        const qreal left = isBefore ? place.left() : place.right() - size.width();
        painter.drawPixmap(QPointF(left, middle - size.height() / 2), picture);
        place.adjust(isBefore ? size.width() + gap : 0, 0, isBefore ? 0 : -size.width() - gap, 0);
    };
    if (!isReadOnly_) {
        drawIcon(painter, QRectF(place.right() - arrow, middle - arrow / 2, arrow, arrow),
            isOpen_ ? u"arrow_drop_up"_s : u"arrow_drop_down"_s,
            isEnabled() ? colors.secondaryText : faded(colors.text, disabledShare));
        place.setRight(place.right() - arrow - gap);
    }
    if (shown) {
        drawPicture(shown->picture, true);
        drawPicture(shown->pictureAfter, false);
    }
    const QColor ink = !pickerHasChoices() && !isReadOnly_ ? faded(colors.secondaryText, 0.65)
        : shown                                            ? colors.text
                                                           : colors.secondaryText;
    painter.setPen(ink);
    drawLine(painter, place, text());
}
