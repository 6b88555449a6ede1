#include "specification/statics/statics_card.h"

#include "core/json.h"
#include "specification/statics/statics_details_dialog.h"
#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

#include <QEvent>

using namespace Qt::StringLiterals;

StaticsCardView::StaticsCardView(QWidget* parent)
    : Card({}, parent), settings_(new IconButton({.icon = u"tune"_s, .hint = u"Настройки статики"_s, .size = 28})),
      label_(new ElidedLabel({}, {.weight = Weight::bold, .lines = 0})),
      detail_(new ElidedLabel({}, {.size = 12, .lines = 0})), methodology_(noteLabel({})),
      recommendation_(new ElidedLabel({}, {.size = 12, .lines = 4})),
      details_(new Button({.text = u"Подробнее"_s, .kind = ButtonKind::text, .height = 32}))
{
    setElementKey(this, u"order-item-statics-panel"_s);
    setElementKey(settings_, u"statics-settings-button"_s);
    setElementKey(methodology_, u"statics-methodology-summary"_s);
    setElementKey(details_, u"statics-details-button"_s);

    auto* column = columnIn(this, 6);
    auto* head = addRow(column, 8);
    head->addWidget(new ElidedLabel(u"Статика"_s, {.weight = Weight::bold, .color = &UiColors::secondaryText}));
    head->addWidget(new StatusChip({.text = u"Рекомендательно"_s, .isPill = true}));
    head->addStretch(1);
    head->addWidget(settings_);
    for (ElidedLabel* line : {label_, detail_, methodology_, recommendation_})
        column->addWidget(line);
    column->addWidget(
        setElementKey(new ElidedLabel(staticsDisclaimer(), {.size = 11, .color = &UiColors::secondaryText, .lines = 0}),
            u"statics-required-disclaimer"_s));
    column->addWidget(details_, 0, Qt::AlignLeft);
    connect(settings_, &IconButton::clicked, this, &StaticsCardView::settingsRequested);
    connect(details_, &Button::clicked, this, [this] {
        StaticsStatusView status = status_;
        status.color = legible(status.color, colorsOf(this));
        openDialog(*this, new StaticsDetailsDialog(model_.analysis, status));
    });
    show(StaticsCardModel());
}

void StaticsCardView::show(const StaticsCardModel& model)
{
    model_ = model;
    status_ = staticsStatusOf(model.analysis, model.settings);
    settings_->setVisible(model.hasSettingsButton);
    label_->setText(status_.label);
    detail_->setText(status_.detail);
    detail_->setVisible(!status_.detail.isEmpty() && status_.detail != status_.label);
    methodology_->setText(u"Методика: "_s + staticsMethodology(model.analysis));
    const QStringList recommendations = textsOf(listOf(model.analysis, u"recommendations"));
    recommendation_->setText(u"Рекомендация: "_s + recommendations.value(0));
    recommendation_->setVisible(!recommendations.isEmpty());
    details_->setVisible(!model.analysis.isEmpty());
    refreshColors();
}

void StaticsCardView::refreshColors()
{
    const QColor color = legible(status_.color, colorsOf(this));
    label_->setColor(color);
    detail_->setColor(color);
}

void StaticsCardView::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::PaletteChange || event->type() == QEvent::ParentChange)
        refreshColors();
    Card::changeEvent(event);
}
