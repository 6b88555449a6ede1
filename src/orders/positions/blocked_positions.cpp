#include "orders/positions/blocked_positions.h"

#include "core/json.h"
#include "order_data/order_record.h"
#include "ui/dialogs/questions.h"

using namespace Qt::StringLiterals;

QStringList blockedPositionsOf(const QJsonObject& order)
{
    QStringList blocked;
    for (const QJsonObject& item : orderItemsOf(order)) {
        const QJsonObject status = objectOf(item, u"position_status");
        if (textOf(status, u"status") != "blocked"_L1)
            continue;
        const QString reasons = textsOf(listOf(status, u"reasons")).join(u"; "_s);
        blocked << u"Позиция "_s + shownNumberOf(item) + u": "_s
                + (reasons.isEmpty() ? u"не поддерживается"_s : reasons);
    }
    return blocked;
}

Task<bool> confirmBlockedPositions(QWidget& screen, QJsonObject order, QString deed)
{
    constexpr qsizetype mostNamed = 6;
    QStringList blocked = blockedPositionsOf(order);
    if (blocked.isEmpty())
        co_return true;
    if (const qsizetype others = blocked.size() - mostNamed; others > 0)
        blocked = blocked.first(mostNamed) << u"и ещё: %1"_s.arg(others);
    co_return co_await confirmDialog(screen,
        {.title = u"Не всё можно изготовить"_s,
            .text = blocked.join(u'\n'),
            .confirmText = deed,
            .cancelText = u"Вернуться"_s});
}
