#include "installations/calendar/installation_filter_bar.h"

#include "core/text.h"
#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/search_field.h"
#include "ui/flow_layout.h"
#include "ui/platform/announce.h"

#include <QApplication>
#include <QPainter>

#include <algorithm>

using namespace Qt::StringLiterals;

static constexpr int fieldHeight = 36;

static SearchField* buildSearch()
{
    return new SearchField(u"Заказ, клиент или адрес"_s);
}

static DropdownField* buildChoice(const QString& name)
{
    return new DropdownField({.spokenLabel = name, .height = fieldHeight}); // its entries name it for everybody else
}

InstallationFilterBar::InstallationFilterBar(InstallationsState& state)
    : state_(state), row_(new FlowLayout(this, {.gap = 10, .lineGap = 10})),
      count_(new ElidedLabel({}, {.color = &UiColors::secondaryText}))
{
    row_->setContentsMargins(16, 8, 16, 8);
}

void InstallationFilterBar::addField(QWidget* field, int width)
{
    fields_.append({field, width});
    field->setFixedWidth(width);
    row_->addWidget(field);
}

void InstallationFilterBar::addPart(QWidget* part)
{
    row_->addWidget(part);
}

void InstallationFilterBar::addCount()
{
    row_->addWidget(count_);
}

void InstallationFilterBar::showCount(const QString& text)
{
    if (text != count_->text() && isAncestorOf(QApplication::focusWidget()))
        announce(text, this); // what was typed or chosen here has changed it
    count_->setText(text);
}

void InstallationFilterBar::resizeEvent(QResizeEvent* event)
{
    constexpr int leastWide = 720;
    for (const auto& [field, usual] : std::as_const(fields_))
        field->setFixedWidth(width() < leastWide ? std::max(0, row_->contentsRect().width()) : usual);
    QWidget::resizeEvent(event);
}

void InstallationFilterBar::paintEvent(QPaintEvent* /*event*/)
{
    QPainter(this).fillRect(rect(), colorsOf(this).surface);
}

CalendarFilterBar::CalendarFilterBar(InstallationsState& state)
    : InstallationFilterBar(state), installer_(buildChoice(u"Монтажник"_s))
{
    auto* search = buildSearch();
    auto* today = new Button({.text = u"Сегодня"_s, .icon = u"today"_s, .kind = ButtonKind::text});
    addField(search, 300);
    addField(installer_, 230);
    addPart(today);
    addCount();
    connect(search, &SearchField::searched, &state, &InstallationsState::searchCalendar);
    connect(installer_, &DropdownField::chosen, &state, &InstallationsState::changeInstallerFilter);
    connect(today, &Button::clicked, &state, &InstallationsState::showToday);
}

void CalendarFilterBar::refresh(const QString& countText)
{
    QList<Choice> choices{{{}, u"Все монтажники"_s}};
    for (const InstallationAssignee& one : state().installerChoices())
        choices.append({one.id, one.name});
    installer_->setVisible(choices.size() > 1);
    installer_->setChoices(choices);
    installer_->setCurrent(state().installerFilter());
    showCount(countText);
}

ListFilterBar::ListFilterBar(InstallationsState& state)
    : InstallationFilterBar(state), status_(buildChoice(u"Статус"_s)),
      period_(new Button({.text = u"Период"_s, .icon = u"date_range"_s, .kind = ButtonKind::text})),
      clearPeriod_(new IconButton({.icon = u"clear"_s, .hint = u"Сбросить период"_s}))
{
    auto* search = buildSearch();
    status_->setChoices({{{}, u"Все статусы"_s}, {u"planned"_s, u"Запланирован"_s}, {u"in_progress"_s, u"В работе"_s},
        {u"completed"_s, u"Завершён"_s}, {u"cancelled"_s, u"Отменён"_s}});
    addField(search, 300);
    addField(status_, 210);
    addPart(period_);
    addPart(clearPeriod_);
    addCount();
    connect(search, &SearchField::searched, &state, &InstallationsState::searchList);
    connect(status_, &DropdownField::chosen, &state, &InstallationsState::changeListStatusFilter);
    connect(period_, &Button::clicked, this, &ListFilterBar::periodWanted);
    connect(clearPeriod_, &IconButton::clicked, &state, &InstallationsState::clearListPeriod);
}

void ListFilterBar::refresh(const QString& countText)
{
    const auto& period = state().listPeriod();
    status_->setCurrent(state().statusFilter());
    period_->setText(period ? formatDate(period->from) + u" — "_s + formatDate(period->to) : u"Период"_s);
    clearPeriod_->setVisible(period.has_value());
    showCount(countText);
}
