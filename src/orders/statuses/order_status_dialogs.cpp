#include "orders/statuses/order_status_dialogs.h"

#include "orders/cards/order_status_badge.h"
#include "orders/statuses/reopen_order_prompt.h"
#include "ui/controls/card.h"
#include "ui/dialogs/dialog.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/theme/icons.h"

using namespace Qt::StringLiterals;

namespace {

using Kind = OrderStatusTransitionKind;

const QString reasonIsKept = u"Причина сохранится в истории изменений."_s;
const QString reasonIsMissing = u"Укажите причину"_s;

QString orderLine(const QString& number)
{
    return u"Заказ "_s + number;
}

OrderStatusBadge* badgeOf(const QString& status, const OrderStatusCatalog& catalog)
{
    auto* badge = new OrderStatusBadge;
    badge->set(orderStatusLabelOf(status, catalog), orderStatusColorOf(status, catalog));
    return badge;
}

Card* transitionRow(const OrderStatusTransition& transition, const OrderStatusCatalog& catalog)
{
    const QString action = transitionActionLabel(transition, catalog);
    auto* card = new Card({.isClickable = true, .padding = 0});
    card->setAccessibleName(action);
    setElementKey(card, u"order-status-"_s + nameOf(transition.kind) + u'-' + transition.status);
    if (transition.kind == Kind::cancel)
        card->setEdge(&UiColors::error);
    auto* row = rowIn(card, 8, {12, 10, 8, 10});
    auto* texts = addColumn(row, 2, 1);
    texts->addWidget(badgeOf(transition.status, catalog));
    texts->addWidget(new ElidedLabel(action, {.size = 12, .color = &UiColors::secondaryText, .lines = 2}));
    if (!transition.warning.isEmpty())
        texts->addWidget(new ElidedLabel(transition.warning, {.size = 12, .color = &UiColors::attention, .lines = 0}));
    row->addWidget(new IconView(u"chevron_right"_s, 20));
    return card;
}

} // namespace

QString transitionActionLabel(const OrderStatusTransition& transition, const OrderStatusCatalog& catalog)
{
    const QString label = orderStatusLabelOf(transition.status, catalog);
    if (transition.kind == Kind::rollback)
        return u"Вернуть в «"_s + label + u'»';
    if (const std::optional<OrderStage> stage = orderStageNamed(transition.status))
        switch (*stage) {
        case OrderStage::measurement:
            return u"Вернуть заказ на этап замера"_s;
        case OrderStage::calculation:
            return u"Передать заказ на подготовку КП"_s;
        case OrderStage::inWork:
            return u"Подтвердить, что заказ принят в работу"_s;
        case OrderStage::production:
            return u"Передать заказ в производство"_s;
        case OrderStage::ready:
            return u"Отметить готовность заказа"_s;
        case OrderStage::onInstallation:
            return u"Зафиксировать, что заказ на монтаже"_s;
        case OrderStage::completed:
            return u"Закрыть заказ как завершённый"_s;
        case OrderStage::cancelled:
            return u"Отменить заказ"_s;
        }
    return u"Присвоить статус «"_s + label + u'»';
}

Task<std::optional<OrderStatusTransition>> showOrderStatusMenu(QWidget& screen, QString orderNumber,
    QString currentStatus, QList<OrderStatusTransition> transitions, OrderStatusCatalog catalog)
{
    auto* dialog =
        new DialogOf<OrderStatusTransition>({.title = u"Изменить статус"_s, .width = 420, .gap = 8, .hasCross = false});
    dialog->body()->addWidget(new ElidedLabel(orderLine(orderNumber), {.weight = Weight::medium}));
    dialog->body()->addWidget(noteLabel(u"Текущий статус"_s));
    dialog->body()->addWidget(badgeOf(currentStatus, catalog));

    const std::pair<Kind, QString> groups[]{{Kind::forward, u"Следующий этап"_s},
        {Kind::rollback, u"Исправить ошибку"_s}, {Kind::cancel, u"Отмена заказа"_s}};
    for (const auto& [kind, title] : groups) {
        bool hasTitle = false;
        for (const OrderStatusTransition& transition : std::as_const(transitions)) {
            if (transition.kind != kind)
                continue;
            if (!std::exchange(hasTitle, true)) {
                dialog->body()->addSpacing(8);
                dialog->body()->addWidget(new ElidedLabel(title, {.size = 12, .weight = Weight::bold}));
            }
            Card* row = transitionRow(transition, catalog);
            QObject::connect(row, &Card::clicked, dialog, [dialog, transition] { dialog->closeWith(transition); });
            dialog->body()->addWidget(row);
        }
    }
    dialog->addCancelButton(u"Закрыть"_s)->setFocus(); // a hasty Enter moves no order on
    co_return co_await openDialog(screen, dialog);
}

static QString plannedLine(const QString& installation)
{
    return installation.isEmpty() ? QString() : u"\nЗапланирован монтаж: "_s + installation;
}

Task<> showStatusChangeReasonDialog(QWidget& screen, StatusChange change, OrderStatusCatalog catalog, SendText send)
{
    const bool isCancel = change.transition.kind == Kind::cancel;
    const QString from = orderStatusLabelOf(change.currentStatus, catalog);
    const QString to = orderStatusLabelOf(change.transition.status, catalog);
    const QString text = isCancel ? u"Заказ %1 будет отменён и перемещён в архив."_s.arg(change.orderNumber)
                                  : u"Заказ %1 будет возвращён из «%2» в «%3»."_s.arg(change.orderNumber, from, to);
    co_await promptDialog(screen,
        {.title = isCancel ? u"Отменить заказ?"_s : u"Вернуть статус?"_s,
            .text = text + plannedLine(change.installation) + u'\n' + reasonIsKept,
            .warning = change.transition.warning,
            .warningKey = u"order-status-change-warning"_s,
            .label = u"Причина"_s,
            .hint = isCancel ? u"Например: клиент отказался от заказа"_s : u"Например: статус изменён по ошибке"_s,
            .confirmText = isCancel ? u"Отменить заказ"_s : u"Вернуть статус"_s,
            .cancelText = u"Назад"_s,
            .fieldKey = u"order-status-change-reason"_s,
            .confirmKey = u"confirm-order-status-change"_s,
            .missingText = reasonIsMissing,
            .isDestructive = isCancel,
            .sending = {std::move(send)}});
}

Task<> showReleaseNoteDialog(QWidget& screen, QString orderNumber, SendText send)
{
    co_await promptDialog(screen,
        {.title = u"Выдать заказ?"_s,
            .text = orderLine(orderNumber),
            .label = u"Примечание к выдаче"_s,
            .confirmText = u"Выдать заказ"_s,
            .confirmIcon = u"inventory_2"_s,
            .fieldKey = u"ready-order-release-note"_s,
            .confirmKey = u"confirm-ready-order-release"_s,
            .width = 380,
            .sending = {std::move(send)}});
}

Task<> showRevokeReleaseDialog(QWidget& screen, QString orderNumber, SendText send)
{
    co_await promptDialog(screen,
        {.title = u"Отменить выдачу?"_s,
            .text = orderLine(orderNumber),
            .label = u"Причина"_s,
            .confirmText = u"Отменить выдачу"_s,
            .cancelText = u"Закрыть"_s,
            .fieldKey = u"ready-order-release-revoke-reason"_s,
            .missingText = reasonIsMissing,
            .width = 380,
            .sending = {std::move(send)}});
}

Task<> showReopenOrderDialog(QWidget& screen, QString orderNumber, SendText send)
{
    co_await promptDialog(screen, reopenOrderPrompt(orderNumber, {std::move(send)}));
}

Task<std::optional<QString>> showOrderSubstatusPicker(
    QWidget& screen, QString orderNumber, QList<OrderSubstatus> substatuses, QString currentId)
{
    QList<PopupRow> rows{{.text = u"Без подстатуса"_s, .isCurrent = currentId.isEmpty()}};
    for (const OrderSubstatus& substatus : substatuses)
        rows.append({.text = substatus.label,
            .picture = appIcon(u"circle"_s, QColor::fromRgba(substatus.color), 14, screen.devicePixelRatioF()),
            .isCurrent = substatus.id == currentId});
    const auto index =
        co_await choiceDialog(screen, {.title = u"Подстатус заказа"_s, .text = orderLine(orderNumber), .rows = rows});
    if (!index)
        co_return std::nullopt;
    co_return *index == 0 ? QString() : substatuses[*index - 1].id;
}

Task<std::optional<ReadyOrderScenario>> showReadyScenarioDialog(QWidget& screen, QString orderNumber)
{
    const auto index = co_await choiceDialog(screen,
        {.title = u"Сценарий готового заказа"_s,
            .text = orderLine(orderNumber),
            .rows = {{.text = readyScenarioLabel(true),
                         .icon = u"handyman"_s,
                         .key = u"ready-order-with-installation"_s},
                {.text = readyScenarioLabel(false),
                    .icon = u"inventory_2"_s,
                    .key = u"ready-order-without-installation"_s}},
            .width = 360});
    if (!index)
        co_return std::nullopt;
    co_return *index == 0 ? ReadyOrderScenario::installation : ReadyOrderScenario::pickup;
}

Task<bool> showCancelOrderConfirm(QWidget& screen, QString orderNumber, QString installation)
{
    return confirmDialog(screen,
        {.title = u"Удалить заказ?"_s,
            .text = u"Заказ %1 будет переведён в статус \"Отменён\"."_s.arg(orderNumber) + plannedLine(installation),
            .confirmText = u"Удалить"_s,
            .isDestructive = true});
}
