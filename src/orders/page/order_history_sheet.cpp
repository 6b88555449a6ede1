#include "orders/page/order_history_sheet.h"

#include "core/text.h"
#include "order_data/order_history.h"
#include "ui/controls/card.h"
#include "ui/dialogs/sheet.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/pages/load_view.h"
#include "ui/pages/scroll_page.h"

using namespace Qt::StringLiterals;

namespace {

Card* cardOf(const OrderHistoryEntry& entry)
{
    const QString position = entry.positionLabel.isEmpty() ? QString() : u" · "_s + entry.positionLabel;
    const QString actor = entry.actorName.isEmpty() ? u"Система"_s : entry.actorName;
    const QString time = entry.occurredAt ? formatDateTime(*entry.occurredAt) : u"Время не указано"_s;
    auto* card = new Card({.padding = 0});
    auto* column = columnIn(card, 2, {16, 12, 16, 12});
    column->addWidget(new ElidedLabel(entry.title + position, {.weight = Weight::bold, .lines = 0}));
    column->addWidget(new ElidedLabel(actor + u" · "_s + time, {.size = 12, .color = &UiColors::secondaryText}));
    for (const OrderHistoryChange& change : entry.changes) {
        column->addSpacing(7);
        column->addWidget(new ElidedLabel(change.label, {.size = 12, .lines = 0}));
        column->addWidget(
            new ElidedLabel(change.before + u" → "_s + change.after, {.weight = Weight::medium, .lines = 0}));
    }
    return card;
}

class HistorySheet : public DialogOf<bool> {
public:
    HistorySheet(ApiClient& api, QString orderId)
        : DialogOf({.title = u"История изменений"_s, .sheetShare = 82, .isTall = true}),
          list_(new ScrollPage({.mostWidth = 760, .gap = 8})), view_(new LoadView(list_))
    {
        setContent(view_);
        view_->setErrorLook({.icon = u"error_outline"_s}); // opening it again asks anew
        view_->setEmpty({.icon = u"history"_s, .text = u"История пока пуста"_s});
        load(api, std::move(orderId));
    }

private:
    Task<> load(ApiClient& api, QString orderId)
    {
        view_->show(true);
        QList<OrderHistoryEntry> entries;
        bool hasFailed = false;
        try {
            entries = co_await fetchOrderChangeHistory(api, orderId);
        } catch (const std::exception&) {
            hasFailed = true;
        }
        for (const OrderHistoryEntry& entry : std::as_const(entries))
            list_->content()->addWidget(cardOf(entry));
        list_->content()->addStretch(1);
        view_->show(false, hasFailed ? u"Не удалось загрузить историю заказа"_s : QString(), entries.isEmpty());
    }

    ScrollPage* list_;
    LoadView* view_;
};

} // namespace

void openOrderHistorySheet(QWidget& screen, ApiClient& api, const QString& orderId)
{
    showSheet(screen, new HistorySheet(api, orderId), DialogShape::bottomSheet);
}
