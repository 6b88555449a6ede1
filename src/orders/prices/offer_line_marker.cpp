#include "orders/prices/offer_line_marker.h"

#include "order_data/offer_changes.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/note_box.h"
#include "ui/dialogs/dialog.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/navigation.h"
#include "ui/overlays/hint.h"

using namespace Qt::StringLiterals;

namespace {

struct LineStateLook {
    QString text;
    QColor color; // invalid: the theme's muted one
};

LineStateLook lookOf(const QString& lineState)
{
    if (lineState == "frozen"_L1)
        return {u"по КП"_s, QColor(0x2E7D32)};
    if (lineState == "changed"_L1)
        return {u"изменена"_s, QColor(0xF57C00)};
    if (lineState == "new"_L1)
        return {u"новая"_s, QColor(0x1565C0)};
    if (lineState == "removed"_L1)
        return {u"удалена"_s, QColor(0xC62828)};
    return {lineState, {}};
}

// Text that can be marked and copied.
QLabel* selectableLabel(const QString& text, const QFont& font)
{
    auto* label = new QLabel(text);
    label->setTextFormat(Qt::PlainText);
    label->setFont(font);
    label->setWordWrap(true);
    label->setTextInteractionFlags(Qt::TextSelectableByMouse | Qt::TextSelectableByKeyboard);
    return label;
}

void addEvents(QVBoxLayout* column, const QStringList& events)
{
    if (events.isEmpty())
        return;
    column->addWidget(new ElidedLabel(u"Хронология"_s, {.weight = Weight::bold}));
    QVBoxLayout* rows = addColumn(column, 10);
    for (const QString& event : events) {
        QHBoxLayout* row = addRow(rows, 8);
        row->addWidget(new IconView(u"lens"_s, 14, &UiColors::accent), 0, Qt::AlignTop);
        row->addWidget(selectableLabel(event, textFont(13, Weight::medium)), 1);
    }
}

QWidget* pageAround(QWidget* widget)
{
    for (QWidget* around = widget; around; around = around->parentWidget())
        if (qobject_cast<Page*>(around))
            return around;
    return widget->window();
}

} // namespace

OfferLineChangeMarker::OfferLineChangeMarker(QWidget* parent)
    : QWidget(parent), label_(new ElidedLabel({}, {.size = 11, .weight = Weight::bold})),
      help_(new IconButton({.icon = u"help_outline"_s, .hint = u"Что изменилось"_s, .size = 20, .iconSize = 15}))
{
    QHBoxLayout* row = rowIn(this, 3);
    row->addWidget(label_);
    row->addWidget(help_);
    row->addStretch(1);
    connect(help_, &IconButton::clicked, this, [this] { openOfferChangeLog(*pageAround(this), details_); });
}

void OfferLineChangeMarker::set(const QString& lineState, const QJsonObject& changeDetails)
{
    const LineStateLook look = lookOf(lineState);
    const bool isChanged = lineState == "changed"_L1;
    details_ = changeDetails;
    label_->setText(look.text);
    label_->setColor(look.color);
    help_->setColor(look.color);
    help_->setVisible(isChanged);
    const QString hint = isChanged ? offerChangeTooltipText(changeDetails) : QString();
    setHint(this, hint);
    if (isChanged)
        help_->setHint(hint);
}

void openOfferChangeLog(QWidget& opener, const QJsonObject& changeDetails)
{
    auto* dialog = new DialogOf<bool>({.title = u"Изменения позиции"_s, .width = 680, .gap = 16});
    dialog->body()->addWidget(new NoteBox(
        {.text = baseOfferDates(changeDetails), .title = baseOfferTitle(changeDetails), .icon = u"description"_s}));
    dialog->body()->addWidget(new ElidedLabel(u"Что изменилось"_s, {.weight = Weight::bold}));
    QStringList changes = offerChangeLines(changeDetails);
    if (changes.isEmpty())
        changes << u"Детали изменений пока недоступны"_s;
    QVBoxLayout* lines = addColumn(dialog->body(), 6);
    for (const QString& change : std::as_const(changes))
        lines->addWidget(selectableLabel(change, textFont(14)));
    addEvents(dialog->body(), offerChangeEventLines(changeDetails));
    dialog->addCancelButton(u"Закрыть"_s);
    openDialog(opener, dialog);
}
