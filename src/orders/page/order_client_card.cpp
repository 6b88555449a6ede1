#include "orders/page/order_client_card.h"

#include "order_data/order_record.h"
#include "order_data/order_status.h"
#include "orders/page/order_client_facts.h"
#include "orders/prices/commercial_state_block.h"
#include "ui/controls/copyable_label.h"
#include "ui/controls/icon_button.h"
#include "ui/display/detail_line.h"
#include "ui/display/elided_label.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

constexpr TextLook mainLook{.weight = Weight::medium, .lines = 2};
constexpr TextLook quietLook{.size = 13, .color = &UiColors::secondaryText};

// Under a small caption.
QWidget* captioned(const QString& caption, std::initializer_list<QWidget*> values, int mostWidth = 320)
{
    auto* group = new QWidget;
    group->setMaximumWidth(mostWidth);
    QVBoxLayout* column = columnIn(group, 2);
    column->addWidget(offerCaption(caption));
    for (QWidget* value : values)
        column->addWidget(value);
    return group;
}

void showText(QLabel* label, const QString& text)
{
    label->setText(text);
    label->setVisible(!text.isEmpty());
}

} // namespace

OrderClientCard::OrderClientCard(QWidget* parent) : QWidget(parent)
{
    QVBoxLayout* column = columnIn(this, 12, {16, 12, 16, 12});
    column->addWidget(header_ = buildHeader());
    column->addWidget(facts_ = buildFacts());
}

QWidget* OrderClientCard::buildHeader()
{
    auto* header = new QWidget;
    QHBoxLayout* row = rowIn(header, 8);
    QVBoxLayout* texts = addColumn(row, 4, 1);
    texts->addWidget(shortName_ = new ElidedLabel({}, {.size = 16, .weight = Weight::bold}));
    texts->addWidget(headerAddress_ = new CardInfoRow(u"location_on"_s));
    texts->addWidget(headerPhone_ = new CardInfoRow(u"phone"_s));
    row->addWidget(expand_ = new IconButton({.icon = u"expand_more"_s, .hint = u"Показать детали"_s}));
    connect(expand_, &IconButton::clicked, this, [this] {
        isExpanded_ = !isExpanded_;
        arrange();
    });
    return header;
}

QWidget* OrderClientCard::buildFacts()
{
    auto* facts = new QWidget;
    auto* row = new FlowLayout(facts, {.gap = 32, .lineGap = 8, .alignment = Qt::AlignLeft | Qt::AlignTop});
    stage_ = new ElidedLabel({}, {.size = 13, .weight = Weight::bold});
    stage_->setContentsMargins(0, 2, 0, 0); // stands beside larger texts
    scenario_ = new ElidedLabel({}, {.size = 11});
    row->addWidget(captioned(u"Статус"_s, {stage_, scenario_}));
    row->addWidget(offer_ = new CommercialStateBlock);
    connect(offer_, &CommercialStateBlock::versionsPressed, this, &OrderClientCard::offerVersionsPressed);
    name_ = new CopyableLabel(mainLook);
    phone_ = new CopyableLabel(quietLook);
    row->addWidget(clientGroup_ = captioned(u"Клиент"_s, {name_, phone_}));
    address_ = new CopyableLabel(mainLook);
    floor_ = new ElidedLabel({}, quietLook);
    row->addWidget(addressGroup_ = captioned(u"Адрес монтажа"_s, {address_, floor_}));
    created_ = new ElidedLabel({}, mainLook);
    discount_ = new ElidedLabel({}, quietLook);
    row->addWidget(captioned(u"Создан"_s, {created_, discount_}));
    row->addWidget(floorGroup_ = captioned(u"Этаж"_s, {shortFloor_ = new ElidedLabel({}, mainLook)}));
    row->addWidget(discountGroup_ = captioned(u"Скидка"_s, {shortDiscount_ = new ElidedLabel({}, mainLook)}));
    notes_ = new ElidedLabel({}, {.size = 13, .lines = 2});
    row->addWidget(notesGroup_ = captioned(u"Примечания"_s, {notes_}, 300));
    return facts;
}

void OrderClientCard::show(const QJsonObject& order, bool hasPositions)
{
    const OrderClientFacts facts = clientFactsOf(order);
    shortName_->setText(clientShortName(facts.name));
    headerAddress_->setText(facts.address.isEmpty() ? u"Адрес не указан"_s : facts.address);
    showText(headerPhone_, facts.phone);
    showStage(order);
    offer_->show(order, hasPositions);
    name_->setText(facts.name.isEmpty() ? u"—"_s : facts.name);
    showText(phone_, facts.phone);
    address_->setText(facts.address.isEmpty() ? u"—"_s : facts.address);
    showText(floor_, facts.floor.isEmpty() ? QString() : u"Этаж "_s + facts.floor);
    created_->setText(facts.created);
    discount_->setText(u"Скидка: "_s + facts.discount);
    shortFloor_->setText(facts.floor);
    shortDiscount_->setText(facts.discount);
    notes_->setText(facts.notes);
    notesGroup_->setVisible(!facts.notes.isEmpty());
    hasDetails_ = !orderStatusOf(order).isEmpty() || !facts.floor.isEmpty() || !facts.discount.isEmpty()
        || !facts.notes.isEmpty() || !commercialStateOf(order).isEmpty();
    arrange();
}

void OrderClientCard::setOfferOpening(bool isOpening)
{
    offer_->setOpening(isOpening);
}

// With the names and colours that every company knows, whatever it calls its stages.
void OrderClientCard::showStage(const QJsonObject& order)
{
    const QString stage = orderStatusOf(order);
    const bool isReady = orderStageOf(order) == OrderStage::ready;
    stage_->setText(orderStatusLabelOf(stage));
    showText(scenario_, isReady ? readyScenarioLabel(installationRequiredOf(order)) : QString());
    for (ElidedLabel* text : {stage_, scenario_})
        text->setColor(QColor::fromRgba(orderStatusColorOf(stage)));
}

void OrderClientCard::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.fillRect(rect(), colors.surface);
    painter.fillRect(QRect(0, height() - 1, width(), 1), colors.outline);
}

void OrderClientCard::resizeEvent(QResizeEvent* event)
{
    arrange();
    QWidget::resizeEvent(event);
}

void OrderClientCard::arrange()
{
    constexpr int leastWideWindow = 720;
    const bool isWide = window()->width() >= leastWideWindow;
    header_->setVisible(!isWide);
    facts_->setVisible(isWide || (hasDetails_ && isExpanded_));
    constexpr int roomyCard = 1100; // narrower ones keep all on one line by breaking the two longest texts
    for (QWidget* group : {clientGroup_, addressGroup_}) {
        group->setVisible(isWide);
        group->setMaximumWidth(width() < roomyCard ? 200 : 320);
    }
    const bool hasDiscount = !shortDiscount_->text().isEmpty();
    discount_->setVisible(isWide && hasDiscount);
    discountGroup_->setVisible(!isWide && hasDiscount);
    floorGroup_->setVisible(!isWide && !shortFloor_->text().isEmpty());
    expand_->setVisible(hasDetails_);
    expand_->setIcon(isExpanded_ ? u"expand_less"_s : u"expand_more"_s);
    expand_->setHint(isExpanded_ ? u"Скрыть детали"_s : u"Показать детали"_s);
}
