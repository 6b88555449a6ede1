/*
 * Shows a position's status as a card: a bold line, reasons, remarks, diagnostic codes and a
 * button to retry. show() spreads a PositionStatusText over these parts, and setLow() switches
 * between the full and the compact form. The two may be called in any order, because the form is
 * remembered and applied again after each new text. Rows are kept from one text to the next and
 * only their content changes.
 */
#include "specification/status/position_status_card.h"

#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QColor informationBlue(0x19, 0x76, 0xD2);
constexpr int markWidth = 15; // all texts begin at one line

// One widget for each text. Those at hand are used again, so that nothing flickers when a check repeats itself.
template <typename Row, typename Set> void fitRows(QLayout* rows, const QStringList& texts, Set set)
{
    // Deleting a widget also takes its item out of the layout, so count() falls with each turn.
    // Five rows and two texts lose the last three rows.
    while (rows->count() > texts.size())
        delete rows->itemAt(rows->count() - 1)->widget();
    while (rows->count() < texts.size())
        rows->addWidget(new Row);
    // The cast relies on the layout holding nothing but Row widgets, so one layout must always be
    // filled with the same type.
    for (int at = 0; at < texts.size(); ++at)
        set(static_cast<Row*>(rows->itemAt(at)->widget()), texts[at]);
    // Hides the widget around the rows, not just the rows, so that an empty group leaves no gap in
    // the column.
    rows->parentWidget()->setVisible(!texts.isEmpty());
}

// Gives the rows a widget of their own, which fitRows can hide as a whole through parentWidget().
QVBoxLayout* addRows(QBoxLayout* column)
{
    auto* rows = new QWidget;
    column->addWidget(rows);
    return columnIn(rows, 6);
}

class ReasonRow : public QWidget {
public:
    ReasonRow()
        : bullet_(new ElidedLabel(u"•"_s, {.size = 12, .alignment = Qt::AlignHCenter})),
          text_(new ElidedLabel({}, {.size = 12, .lines = 0}))
    {
        bullet_->setFixedWidth(markWidth);
        auto* row = rowIn(this, 6);
        // Keeps the bullet beside the first line when the reason wraps.
        row->addWidget(bullet_, 0, Qt::AlignTop);
        row->addWidget(text_, 1);
    }
    void show(const QString& reason, const QColor& color)
    {
        text_->setText(reason);
        text_->setColor(color);
        bullet_->setColor(color);
    }

private:
    ElidedLabel *bullet_, *text_;
};

} // namespace

// The codes of everything that was said, as support wants to hear them.
class DiagnosticCodeChips : public QWidget {
public:
    DiagnosticCodeChips()
    {
        auto* column = columnIn(this, 6);
        column->addWidget(
            heading_ = new ElidedLabel({}, {.size = 11, .weight = Weight::bold, .color = &UiColors::secondaryText}));
        column->addWidget(place_ = new QWidget);
        chips_ = new FlowLayout(place_, {.gap = 6, .lineGap = 6});
    }
    void show(const QStringList& codes)
    {
        // This makes the chips' place visible again whenever there are codes. setLow has to follow
        // to hide it in the compact form, and codes_ has to be set before that, as the heading is
        // built from it.
        fitRows<StatusChip>(chips_, codes, [](StatusChip* chip, const QString& code) { chip->set({.text = code}); });
        codes_ = codes;
        setLow(isLow_);
        setVisible(!codes.isEmpty());
    }
    void setLow(bool isLow) // then all of them stand in one line
    {
        isLow_ = isLow;
        // For codes A and B the compact heading reads "Коды диагностики: A, B", while the full
        // form keeps the bare title above the chips.
        heading_->setText(u"Коды диагностики"_s + (isLow ? u": "_s + codes_.join(u", "_s) : QString()));
        place_->setVisible(!isLow);
    }

private:
    ElidedLabel* heading_;
    QWidget* place_;
    FlowLayout* chips_;
    QStringList codes_;
    bool isLow_ = false;
};

PositionInfoMessageRow::PositionInfoMessageRow(QWidget* parent)
    : QWidget(parent), text_(new ElidedLabel({}, {.size = 12, .lines = 0}))
{
    auto* icon = new IconView(u"info_outline"_s, markWidth);
    icon->setColor(informationBlue);
    text_->setColor(informationBlue);
    auto* row = rowIn(this, 6);
    row->addWidget(icon, 0, Qt::AlignTop);
    row->addWidget(text_, 1);
}

void PositionInfoMessageRow::setText(const QString& text)
{
    text_->setText(text);
}

void PositionInfoMessageRow::setLines(int most)
{
    if (text_->look().lines != most)
        text_->setLook({.size = 12, .lines = most});
}

void PositionStatusCard::fitMessages()
{
    // Rows that show() has just made start without a limit, so this has to run after each new text
    // as well as after a change of form.
    for (int at = 0; at < messages_->count(); ++at)
        static_cast<PositionInfoMessageRow*>(messages_->itemAt(at)->widget())->setLines(isLow_ ? 2 : 0);
}

void PositionStatusCard::setLow(bool isLow)
{
    // Has to be set before fitMessages(), which reads it.
    isLow_ = isLow;
    fitMessages();
    heading_->setVisible(!isLow);
    codes_->setLow(isLow);
    withGap(layout(), isLow ? 6 : 8, isLow ? QMargins(12, 8, 12, 6) : QMargins(12, 12, 12, 10));
}

PositionStatusCard::PositionStatusCard(QWidget* parent)
    : QWidget(parent), heading_(new ElidedLabel(u"Статус позиции"_s,
                           {.size = 12, .weight = Weight::bold, .color = &UiColors::secondaryText})),
      line_(new ElidedLabel({}, {.weight = Weight::bold, .lines = 0}))
{
    setElementKey(this, u"order-item-position-status-panel"_s);
    auto* column = columnIn(this);
    column->addWidget(heading_);
    column->addWidget(line_);
    reasons_ = addRows(column);
    messages_ = addRows(column);
    column->addWidget(codes_ = new DiagnosticCodeChips);
    retry_ = new Button({.text = u"Повторить подбор"_s, .icon = u"refresh"_s, .height = 32});
    column->addWidget(retry_, 0, Qt::AlignLeft);
    // Takes up spare height, so that the parts stay together at the top.
    column->addStretch();
    connect(retry_, &Button::clicked, this, &PositionStatusCard::retryPressed);
    // Both calls reach into the child widgets and so come after all of them are made. The empty
    // text keeps the card hidden until there is a status.
    setLow(false);
    show(PositionStatusText());
}

void PositionStatusCard::show(const PositionStatusText& status, bool canRetry)
{
    line_->setText(status.line);
    line_->setColor(status.color);
    // Reasons take the colour of the status, whereas remarks keep their own blue.
    fitRows<ReasonRow>(
        reasons_, status.reasons, [&](ReasonRow* row, const QString& reason) { row->show(reason, status.color); });
    fitRows<PositionInfoMessageRow>(
        messages_, status.messages, [](PositionInfoMessageRow* row, const QString& message) { row->setText(message); });
    fitMessages();
    codes_->show(status.codes);
    retry_->setVisible(canRetry);
    // The line alone decides: without it the card is hidden, even if there are reasons or codes.
    setVisible(!status.line.isEmpty());
}
