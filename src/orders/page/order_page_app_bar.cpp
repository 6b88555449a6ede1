#include "orders/page/order_page_app_bar.h"

#include "orders/open_order/order_page_state.h"
#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/pages/back_button.h"

using namespace Qt::StringLiterals;

// A button with its name where the window is wide enough, else only its pictogram.
class OrderPageActionButton : public QWidget {
public:
    OrderPageActionButton(const QString& icon, const QString& text)
        : button_(new Button({.text = text, .icon = icon, .kind = ButtonKind::text})),
          iconButton_(new IconButton({.icon = icon, .hint = text}))
    {
        QHBoxLayout* row = rowIn(this, 0);
        row->addWidget(button_);
        row->addWidget(iconButton_);
        setWide(true);
    }
    void setWide(bool isWide)
    {
        button_->setVisible(isWide);
        iconButton_->setVisible(!isWide);
    }
    void setHint(const QString& text)
    {
        ::setHint(button_, text);
        iconButton_->setHint(text);
    }
    template <typename Receiver> void whenPressed(Receiver* receiver, void (Receiver::*pressed)())
    {
        connect(button_, &Button::clicked, receiver, pressed);
        connect(iconButton_, &IconButton::clicked, receiver, pressed);
    }

private:
    Button* button_;
    IconButton* iconButton_;
};

OrderPageAppBar::OrderPageAppBar(QWidget* parent) : PageBar({}, parent)
{
    auto* back = new BackButton;
    setLeading(back);
    connect(back, &BackButton::clicked, this, &OrderPageAppBar::backPressed);

    history_ = addIconButton(u"history"_s, u"История изменений"_s, &OrderPageAppBar::historyPressed);
    setElementKey(history_, u"order-change-history-button"_s);
    reassign_ = addIconButton(u"person_add"_s, u"Сменить ответственного"_s, &OrderPageAppBar::reassignPressed);
    setElementKey(reassign_, u"order-reassign-button"_s);
    calculate_ = addActionButton(u"calculate"_s, u"Рассчитать"_s, &OrderPageAppBar::calculatePressed);
    pricing_ = addActionButton(u"price_change"_s, u"Ценообразование"_s, &OrderPageAppBar::pricingPressed);
    offer_ = addActionButton(u"mark_email_read"_s, u"Выдать КП"_s, &OrderPageAppBar::offerPressed);
    restore_ = addIconButton(u"unarchive"_s, u"Восстановить из архива"_s, &OrderPageAppBar::restorePressed);
    pricing_->setHint(u"Ценообразование заказа"_s);
}

IconButton* OrderPageAppBar::addIconButton(const QString& icon, const QString& hint, void (OrderPageAppBar::*pressed)())
{
    auto* button = new IconButton({.icon = icon, .hint = hint});
    connect(button, &IconButton::clicked, this, pressed);
    addAction(button);
    return button;
}

OrderPageActionButton* OrderPageAppBar::addActionButton(
    const QString& icon, const QString& text, void (OrderPageAppBar::*pressed)())
{
    auto* button = new OrderPageActionButton(icon, text);
    button->whenPressed(this, pressed);
    addAction(button);
    return button;
}

void OrderPageAppBar::refresh(const OrderPageState& state, bool mayManagePricing)
{
    const QJsonObject& order = state.order();
    const OrderAccess access = orderAccessOf(order);
    setTitle(textOr(order.value("order_number_display"_L1), u"Заказ"_s));
    const bool hasOffer = hasActiveOffer(order);
    calculate_->setHint(hasOffer ? u"Показать текущую стоимость заказа"_s : u"Пересчитать стоимость заказа"_s);
    offer_->setHint(hasOffer ? u"Создать новую редакцию КП"_s : u"Выдать КП"_s);

    allowed_.clear();
    if (access.canReassign)
        allowed_ << reassign_;
    if (mayManagePricing && access.canEdit)
        allowed_ << calculate_ << pricing_ << offer_;
    if (isArchivedOrder(order) && access.canRestore)
        allowed_ << restore_;
    showActions(!state.isHeldUp() && (state.isFullOrderLoaded() || !state.isOrderPageBlocked()));
}

void OrderPageAppBar::showActions(bool areFree)
{
    for (QWidget* action : std::initializer_list<QWidget*>{reassign_, calculate_, pricing_, offer_, restore_}) {
        QSizePolicy policy = action->sizePolicy();
        policy.setRetainSizeWhenHidden(allowed_.contains(action)); // else the others would jump from under the pointer
        action->setSizePolicy(policy);
        action->setVisible(areFree && allowed_.contains(action));
    }
}

void OrderPageAppBar::resizeEvent(QResizeEvent* event)
{
    constexpr int leastWideWindow = 780;
    for (OrderPageActionButton* button : {calculate_, pricing_, offer_})
        button->setWide(window()->width() >= leastWideWindow);
    PageBar::resizeEvent(event);
}
