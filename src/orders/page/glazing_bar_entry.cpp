#include "orders/page/glazing_bar_entry.h"

#include "catalog_data/decorative_bars.h"
#include "order_data/order_record.h"
#include "ui/controls/note_box.h"
#include "ui/dialogs/dialog.h"
#include "ui/element_key.h"

#include <QVBoxLayout>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

struct Obstacle {
    QString title;
    QString text;
};

const Obstacle checkFailed{u"Не удалось открыть шпросы"_s,
    u"Не удалось проверить наличие шпросов в справочнике. Повторите попытку. Если проблема останется, обратитесь к "
    "администратору."_s};
const Obstacle noBars{u"Шпросы пока недоступны"_s,
    u"В справочнике «Шпросы» этого производства пока нет ни одного наименования.\n\nПопросите администратора, старшего "
    "менеджера или начальника производства добавить шпрос в разделе «Справочники → Шпросы». После этого раздел станет "
    "доступен."_s};
const Obstacle noActiveBars{u"Шпросы пока недоступны"_s,
    u"В справочнике «Шпросы» есть наименования, но все они выключены.\n\nПопросите администратора, старшего менеджера "
    "или начальника производства активировать хотя бы один шпрос. После этого раздел станет доступен."_s};

void showGlazingBarsUnavailableDialog(QWidget& page, const Obstacle& obstacle)
{
    auto* dialog = setElementKey(new DialogOf<bool>({.title = obstacle.title, .width = 440, .hasCross = false}),
        u"spross-catalog-unavailable-dialog"_s);
    dialog->body()->addWidget(new NoteBox({.text = obstacle.text}));
    Button* understood = dialog->addButton({.text = u"Понятно"_s, .kind = ButtonKind::filled});
    QObject::connect(understood, &Button::clicked, dialog, [dialog] { dialog->closeWith(true); });
    openDialog(page, dialog);
}

bool hasGlazingBars(const QJsonObject& order)
{
    return std::ranges::any_of(orderItemsOf(order), [](const QJsonObject& item) {
        return !objectOf(objectOf(item, u"configuration"), u"decorativeBars").isEmpty();
    });
}

// The production's bars, or nothing when the member has been told why there are none to lay out. Those that an order
// has already can be looked at and removed all the same.
Task<std::optional<QList<QJsonObject>>> barsToLayOut(OrderPageState& state, QWidget& page)
{
    const QString productionId = textOf(state.order(), u"production_id");
    Obstacle obstacle = checkFailed;
    if (!productionId.isEmpty()) {
        try {
            const QList<QJsonObject> bars = co_await fetchDecorativeBars(state.api(), productionId);
            const auto isActive = [](const QJsonObject& bar) { return isTrue(bar, u"is_active"); };
            if (std::ranges::any_of(bars, isActive) || hasGlazingBars(state.order()))
                co_return bars;
            obstacle = bars.isEmpty() ? noBars : noActiveBars;
        } catch (const std::exception&) {
            // The check has failed, whatever the reason.
        }
    }
    showGlazingBarsUnavailableDialog(page, obstacle);
    co_return std::nullopt;
}

} // namespace

Task<> openGlazingBarLayout(OrderPageState& state, QWidget& page, GlazingBarLayout showLayout)
{
    constexpr int leastWindow = 900;
    if (page.window()->width() < leastWindow) {
        showSnackBar(page, u"Раскладка шпросов доступна только на компьютере."_s);
        co_return;
    }
    OrderPageState::OrderOperation operation = state.beginOrderOperation();
    if (!operation || !co_await state.flushPendingQuantities())
        co_return;
    const std::optional<QList<QJsonObject>> bars = co_await barsToLayOut(state, page);
    const bool hasChangedOrder = bars && co_await showLayout(*bars);
    operation.reset();
    if (hasChangedOrder)
        co_await state.reloadOrderDetail();
}
