#include "specification/statics/statics_card.h"

#include "core/json.h"
#include "specification/statics/statics_details_dialog.h"
#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"

#include <QEvent>

using namespace Qt::StringLiterals;

StaticsCardView::StaticsCardView(QWidget* parent)
    : Card({}, parent), advisory_(new StatusChip({.text = u"Рекомендательно"_s, .isPill = true})),
      settings_(new IconButton({.icon = u"tune"_s, .hint = u"Настройки статики"_s, .size = 28})),
      brief_(new ElidedLabel({}, {.size = 12, .weight = Weight::bold, .lines = 2})),
      label_(new ElidedLabel({}, {.weight = Weight::bold, .lines = 0})),
      detail_(new ElidedLabel({}, {.size = 12, .lines = 0})), methodology_(noteLabel({})),
      recommendation_(new ElidedLabel({}, {.size = 12, .lines = 4})),
      disclaimer_(new ElidedLabel(staticsDisclaimer(), {.size = 11, .color = &UiColors::secondaryText, .lines = 0})),
      briefDisclaimer_(new ElidedLabel(staticsDisclaimer(), {.size = 11, .color = &UiColors::secondaryText})),
      details_(new Button({.text = u"Подробнее"_s, .kind = ButtonKind::text, .height = 32}))
{
    setElementKey(this, u"order-item-statics-panel"_s);
    setElementKey(settings_, u"statics-settings-button"_s);
    setElementKey(methodology_, u"statics-methodology-summary"_s);
    for (ElidedLabel* one : {disclaimer_, briefDisclaimer_}) // the card shows one of them
        setElementKey(one, u"statics-required-disclaimer"_s);
    setElementKey(details_, u"statics-details-button"_s);

    auto* column = columnIn(this, 6);
    auto* top = addRow(column, 8);
    auto* lines = addColumn(top, 2, 1);
    auto* head = addRow(lines, 8);
    head->addWidget(new ElidedLabel(u"Статика"_s, {.weight = Weight::bold, .color = &UiColors::secondaryText}));
    head->addWidget(advisory_);
    head->addWidget(brief_, 1);
    head->addStretch();
    lines->addWidget(briefDisclaimer_);
    top->addWidget(settings_);
    for (ElidedLabel* line : {label_, detail_, methodology_, recommendation_, disclaimer_})
        column->addWidget(line);
    column->addWidget(details_, 0, Qt::AlignLeft);
    column->addStretch();
    connect(settings_, &IconButton::clicked, this, &StaticsCardView::settingsRequested);
    connect(details_, &Button::clicked, this, &StaticsCardView::openDetails);
    connect(this, &Card::clicked, this, &StaticsCardView::openDetails);
    show(StaticsCardModel());
}

void StaticsCardView::openDetails()
{
    StaticsStatusView status = status_;
    status.color = legible(status.color, colorsOf(this));
    openDialog(*this, new StaticsDetailsDialog(model_.analysis, status));
}

void StaticsCardView::show(const StaticsCardModel& model)
{
    model_ = model;
    status_ = staticsStatusOf(model.analysis, model.settings);
    refresh();
}

void StaticsCardView::setLow(bool isLow)
{
    if (std::exchange(isLow_, isLow) != isLow)
        refresh();
}

void StaticsCardView::refresh()
{
    const QStringList recommendations = textsOf(listOf(model_.analysis, u"recommendations"));
    const bool hasAnalysis = !model_.analysis.isEmpty();
    const bool hasDetail = !status_.detail.isEmpty() && status_.detail != status_.label;
    settings_->setVisible(model_.hasSettingsButton);
    brief_->setText(status_.label);
    label_->setText(status_.label);
    detail_->setText(status_.detail);
    methodology_->setText(u"Методика: "_s + staticsMethodology(model_.analysis));
    recommendation_->setText(u"Рекомендация: "_s + recommendations.value(0));

    brief_->setVisible(isLow_);
    for (QWidget* part : std::initializer_list<QWidget*>{advisory_, label_, methodology_, disclaimer_})
        part->setVisible(!isLow_);
    briefDisclaimer_->setVisible(isLow_ && hasAnalysis); // nobody takes a green line for a verdict
    detail_->setVisible(!isLow_ && hasDetail);
    recommendation_->setVisible(!isLow_ && !recommendations.isEmpty());
    details_->setVisible(!isLow_ && hasAnalysis);

    const int inset = isLow_ ? 6 : 12;
    setContentsMargins(12, inset, 12, inset);
    setClickable(isLow_ && hasAnalysis);
    setAccessibleName(u"Статика: "_s + status_.label);
    setHint(this, isLow_ ? (hasDetail ? status_.detail + u'\n' : QString()) + staticsDisclaimer() : QString());
    refreshColors();
}

void StaticsCardView::refreshColors()
{
    const QColor color = legible(status_.color, colorsOf(this));
    brief_->setColor(color);
    label_->setColor(color);
    detail_->setColor(color);
}

void StaticsCardView::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::PaletteChange || event->type() == QEvent::ParentChange)
        refreshColors();
    Card::changeEvent(event);
}
