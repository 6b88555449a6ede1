#include "specification/constructor_colors.h"
#include "specification/status/position_status_card.h"
#include "tools/gallery/exhibit.h"
#include "ui/flow_layout.h"

#include <QJsonArray>

using namespace Qt::StringLiterals;

namespace {

void addCard(QLayout* page, const QJsonObject& status, bool canRetry = false, PositionStatusParts parts = {})
{
    auto* surface = new ConstructorSurface;
    surface->setFixedWidth(340);
    auto* card = new PositionStatusCard(surface);
    (new QVBoxLayout(surface))->addWidget(card);
    surface->layout()->setContentsMargins({});
    card->show(positionStatusText(status, parts), canRetry);
    page->addWidget(surface);
}

QJsonObject statusOf(const QString& status, const QStringList& reasons = {}, const QStringList& codes = {},
    const QStringList& messages = {})
{
    return {{u"status"_s, status}, {u"reasons"_s, QJsonArray::fromStringList(reasons)},
        {u"reason_codes"_s, QJsonArray::fromStringList(codes)},
        {u"info_messages"_s, QJsonArray::fromStringList(messages)}};
}

const Exhibit statuses(u"position-status"_s, [] {
    auto* page = new QWidget;
    auto* cards = new FlowLayout(page, {.gap = 16, .lineGap = 16, .alignment = Qt::AlignLeft | Qt::AlignTop});
    cards->setContentsMargins(16, 16, 16, 16);
    addCard(cards, statusOf(u"ready"_s));
    addCard(cards, statusOf(u"ready"_s, {}, {}, {u"Масса изделия около 74 кг."_s}));
    addCard(cards, statusOf(u"input_required"_s, {u"Проверяем позицию после изменения данных."_s}));
    addCard(
        cards, statusOf(u"review"_s, {u"Не удалось проверить актуальный статус позиции. Повторите подбор."_s}), true);
    addCard(cards,
        statusOf(u"blocked"_s,
            {u"Секция 2: нет подходящей фурнитуры для поворотно-откидной створки (фальц 1740 × 1380 мм). Ширина по фальцу 1740 мм больше допустимых 1650 мм"_s,
                u"Для стеклопакета 52 мм нет штапика."_s},
            {u"hardware_sash_size_unsupported"_s, u"nonstandard_arch_reinforcement_stock_length_exceeded"_s},
            {u"Масса изделия около 174 кг."_s,
                u"Дверная фурнитура выбирается вручную: строки сохраняются в заказе, но production-ready расчёт будет подключён отдельным шагом."_s}));
    addCard(cards, statusOf(u"blocked"_s, {u"Выберите заполнение или пункт «Без заполнения»."_s}));
    return page;
});

} // namespace
