/*
 * Shows what an action did in the orders, with buttons for the preview, the current offer and the
 * order itself. show() replaces the stored result and everything derived from it, so one card can
 * serve several results in turn. Each change of the controller leads to showOpening(), which marks
 * the button whose offer is being opened.
 */
#include "assistant/order_actions/workspace_action_result_card.h"

#include "assistant/assistant_controller.h"
#include "ui/beside_or_below.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

static QString titleOf(const AiWorkspaceActionResult& result)
{
    if (result.operation == AiWorkspaceOrderOperation::createOrder)
        return u"Заказ создан"_s;
    // Any operation but createOrder reads as an addition: position 3 gives "Позиция 3 добавлена".
    return u"Позиция %1 добавлена"_s.arg(result.positionNumber);
}

WorkspaceActionResultCard::WorkspaceActionResultCard(AiAssistantController& assistant)
    : assistant_(assistant), title_(new ElidedLabel({}, {.weight = Weight::bold})),
      number_(new ElidedLabel({}, {.weight = Weight::bold})),
      note_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText, .lines = 0}))
{
    constexpr int roomForBoth = 720;
    auto* content = new QWidget;
    columnIn(this, 0, {12, 10, 12, 10})->addWidget(content);
    auto* parts = new BesideOrBelow(content, {.leastWidth = roomForBoth, .gap = 12, .lineGap = 10});
    auto* texts = new QWidget;
    auto* column = columnIn(texts, 2);
    auto* head = addRow(column, 8); // in one line: below this stands a drawing that needs the room
    head->addWidget(title_);
    head->addWidget(number_, 1);
    column->addWidget(note_);
    parts->addWidget(texts);
    parts->addWidget(buildButtons());
    connect(&assistant, &State::changed, this, &WorkspaceActionResultCard::showOpening);
}

QWidget* WorkspaceActionResultCard::buildButtons()
{
    auto* buttons = new QWidget;
    auto* row = new FlowLayout(buttons, {.gap = 6, .lineGap = 6});
    const auto add = [row](const QString& text, const QString& icon) {
        auto* button = new Button({.text = text, .icon = icon, .kind = ButtonKind::text});
        row->addWidget(button);
        return button;
    };
    preview_ = add(u"Предпросмотр КП"_s, u"preview"_s);
    offer_ = add(u"Текущее КП"_s, u"description"_s);
    open_ = add(u"Открыть заказ"_s, u"open_in_new"_s);
    // The handlers read result_ at the moment of the click and not a copy from the time of
    // connecting, so they need no new connection when show() brings another result.
    connect(preview_, &Button::clicked, this, [this] { assistant_.openResultCommercialPreview(result_); });
    connect(offer_, &Button::clicked, this, [this] { assistant_.openFrozenCommercialArtifact(result_.orderId); });
    connect(open_, &Button::clicked, this, [this] { assistant_.openAssistantOrderRoute(result_.route); });
    return buttons;
}

void WorkspaceActionResultCard::showOpening()
{
    // Without an offer being opened this is null, and neither button is busy. Order and mode must
    // both match: an offer of this order in frozenCurrent mode marks offer_ alone, and one of
    // another order marks nothing here.
    const AiCommercialOpenQuestion* offer = assistant_.openingOffer();
    const auto isOpening = [&](AiCommercialOpenMode mode) {
        return offer && offer->orderId == result_.orderId && offer->mode == mode;
    };
    preview_->setBusy(isOpening(AiCommercialOpenMode::currentPreview));
    offer_->setBusy(isOpening(AiCommercialOpenMode::frozenCurrent));
}

void WorkspaceActionResultCard::show(const std::optional<AiWorkspaceActionResult>& result)
{
    // Only hides the card; result_ and the texts keep their last values until the next result.
    if (!result)
        return hide();
    // This is the show() of QWidget. The header names it in a using declaration, as the overload
    // with a result would otherwise hide it.
    if (parentWidget()) // else it would become a window
        show();
    result_ = *result;
    // An order can gain several positions, so the card is keyed by the item. The buttons open
    // things of the whole order and are keyed by that.
    setElementKey(this, u"ai-workspace-action-result-"_s + result_.orderItemId);
    setElementKey(preview_, u"ai-order-preview-kp-"_s + result_.orderId);
    setElementKey(offer_, u"ai-order-current-kp-"_s + result_.orderId);
    setElementKey(open_, u"ai-order-created-open-"_s + result_.orderId);
    title_->setText(titleOf(result_));
    number_->setText(result_.orderNumberDisplay);
    // Has to follow the change of result_: otherwise a button would keep the busy mark of the
    // former result until the controller changes again.
    showOpening();
    note_->setText(result_.status == AiWorkspaceActionStatus::replayed
            ? u"Показан сохранённый результат. Дубль не создан."_s
            : u"Действие выполнено через Core."_s);
}

void WorkspaceActionResultCard::paintEvent(QPaintEvent* /*event*/)
{
    // The colours are looked up at each painting, so a repaint is enough to take up changed ones.
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    drawBox(
        painter, rect(), 8, mixed(colors.surface, colors.success, 0.08), mixed(colors.surface, colors.success, 0.3));
}
