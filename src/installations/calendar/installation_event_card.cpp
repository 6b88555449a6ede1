#include "installations/calendar/installation_event_card.h"

#include "installations/calendar/installation_month.h"
#include "installations/calendar/installations_by_day.h"
#include "ui/beside_or_below.h"
#include "ui/controls/icon_button.h"
#include "ui/display/detail_line.h"
#include "ui/display/divider.h"
#include "ui/display/money_figure.h"
#include "ui/display/status_chip.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QEvent>
#include <QPainter>

using namespace Qt::StringLiterals;

// Where there is room, states and installer stand in a column of their own, below each other from card to card.
static constexpr BesideOrBelowOptions besideColumn{.leastWidth = 600, .gap = 12, .lineGap = 6, .besideWidth = 330};

static constexpr qreal mutedShare = 0.72;

InstallationEventCard::InstallationEventCard(InstallationEventCardOptions options)
    : options_(options), time_(new ElidedLabel({}, {.size = 12, .weight = Weight::bold, .lines = 2})),
      order_(new ElidedLabel({}, {.weight = Weight::bold})),
      client_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText})), status_(new StatusChip),
      confirmation_(new StatusChip), address_(new CardInfoRow(u"place"_s)),
      installer_(new CardInfoRow(u"engineering"_s)),
      reschedule_(new IconButton(
          {.icon = u"edit_calendar"_s, .hint = u"Назначить или перенести"_s, .size = 32, .iconSize = 19}))
{
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred);
    auto* column = columnIn(this, 6, {12, 10, 8, 10});
    auto* top = addRow(column);
    auto* texts = addColumn(top, 6, 1);
    texts->addWidget(buildHead());
    texts->addWidget(buildPlace());
    top->addWidget(reschedule_, 0, Qt::AlignTop);
    if (options.showsMoney)
        column->addWidget(buildMoney());
    connect(this, &InstallationEventCard::clicked, this, [this] { emit openWanted(installation_); });
    connect(reschedule_, &IconButton::clicked, this, [this] { emit rescheduleWanted(installation_); });
}

QWidget* InstallationEventCard::buildHead()
{
    constexpr int dateWidth = 150, hoursWidth = 74;
    auto* names = new QWidget;
    auto* row = rowIn(names, 12);
    time_->setFixedWidth(options_.showsDate ? dateWidth : hoursWidth);
    time_->setContentsMargins(0, 2, 0, 0); // on the line of the larger number beside it
    row->addWidget(time_, 0, Qt::AlignTop);
    auto* column = addColumn(row, 2, 1);
    column->addWidget(order_);
    column->addWidget(client_);

    auto* states = new QWidget;
    auto* flow = new FlowLayout(states, {.gap = 6, .lineGap = 4});
    flow->addWidget(status_);
    flow->addWidget(confirmation_);

    auto* head = new QWidget;
    auto* parts = new BesideOrBelow(head, besideColumn);
    parts->addWidget(names);
    parts->addWidget(states);
    return head;
}

QWidget* InstallationEventCard::buildPlace()
{
    auto* place = new QWidget;
    auto* parts = new BesideOrBelow(place, besideColumn);
    parts->addWidget(address_);
    parts->addWidget(installer_);
    return place;
}

QWidget* InstallationEventCard::buildMoney()
{
    auto* money = new QWidget;
    auto* column = columnIn(money, 6);
    column->addWidget(new Divider);
    auto* row = addRow(column, 12);
    price_ = new MoneyFigure(u"Цена"_s, 0);
    costs_ = new MoneyFigure(u"Затраты"_s, 0);
    margin_ = new MoneyFigure(u"Маржа"_s, 0, true);
    for (MoneyFigure* figure : {price_, costs_, margin_})
        row->addWidget(figure, 1);
    unpriced_ = new ElidedLabel({}, {.size = 12, .weight = Weight::medium, .color = &UiColors::error});
    column->addWidget(unpriced_);
    return money;
}

void InstallationEventCard::refresh(const InstallationSummary& installation, bool mayManage, QDate day)
{
    installation_ = installation;
    const InstallationCalendarTone tone = calendarToneOf(installation);
    const QString time = options_.showsDate ? installationDateText(installation) : timeRangeText(installation, day);
    const QString who = installation.assigneeName.isEmpty() ? u"Монтажник не назначен"_s : installation.assigneeName;
    time_->setText(time);
    order_->setText(u"Заказ "_s + installation.orderNumber);
    client_->setText(installation.clientName);
    address_->setText(installation.address);
    installer_->setText(who);
    QSizePolicy place = reschedule_->sizePolicy();
    place.setRetainSizeWhenHidden(mayManage); // what stands before it keeps its column
    reschedule_->setSizePolicy(place);
    reschedule_->setVisible(mayManage && canBeMoved(installation));
    if (options_.showsMoney) {
        price_->setAmount(installation.totalSale);
        costs_->setAmount(installation.totalCost);
        margin_->setAmount(installation.totalSale - installation.totalCost);
        unpriced_->setText(u"Без цены: "_s + QString::number(installation.unpricedLineCount));
        unpriced_->setVisible(!installation.isPricingComplete);
    }
    setAccessibleName(QStringList{order_->text(), installation.clientName, time, toneStatusLabel(installation, tone),
        confirmationText(installation), installation.address, who}
                          .join(u", "_s));
    showStates();
}

// Colours of states are none of the theme's roles, so they are worked out anew with each theme.
void InstallationEventCard::showStates()
{
    const UiColors& colors = colorsOf(this);
    const InstallationCalendarTone tone = calendarToneOf(installation_);
    const auto dimmed = [&](const QColor& color) { // what is over steps back
        return tone == InstallationCalendarTone::muted ? mixed(colors.surface, color, mutedShare) : color;
    };
    time_->setColor(dimmed(toneColor(tone, colors)));
    order_->setColor(dimmed(colors.text));
    status_->set({.text = toneStatusLabel(installation_, tone), .color = dimmed(toneColor(tone, colors))});
    confirmation_->set({.text = confirmationText(installation_),
        .color = dimmed(confirmationColor(installation_, colors)),
        .icon = u"inventory_2"_s});
    update();
}

void InstallationEventCard::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::PaletteChange)
        showStates();
    Pressable::changeEvent(event);
}

void InstallationEventCard::paintEvent(QPaintEvent* /*event*/)
{
    constexpr int radius = 8;
    constexpr qreal edge = 0.35, filling = 0.045;
    const UiColors& colors = colorsOf(this);
    const InstallationCalendarTone tone = calendarToneOf(installation_);
    const bool isMuted = tone == InstallationCalendarTone::muted;
    const QColor color = toneColor(tone, colors);
    QPainter painter(this);
    drawBox(painter, rect(), radius, isMuted ? colors.page : mixed(colors.surface, color, filling),
        faded(color, isMuted ? edge * mutedShare : edge));
    drawBox(painter, rect(), radius, stateLayer(colors.text));
    if (showsFocus())
        drawFocusRing(painter, rect(), radius, colors);
}
