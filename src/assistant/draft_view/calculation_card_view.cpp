#include "assistant/draft_view/calculation_card_view.h"

#include "assistant/draft_view/calculation_notes_box.h"
#include "assistant/draft_view/calculation_status_chip.h"
#include "core/text.h"
#include "ui/beside_or_below.h"
#include "ui/controls/button.h"
#include "ui/controls/expandable_box.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static QString categoryWords(const QString& pricingCategory)
{
    if (pricingCategory == u"standard_windows")
        return u"Стандартные окна"_s;
    return pricingCategory == u"nonstandard_windows" ? u"Нестандартные окна"_s : u"Текущая категория изделия"_s;
}

CalculationCardView::CalculationCardView(const AiProductCalculationCard& card, QWidget* parent)
    : Card({.padding = 13, .radius = 12, .isTinted = true}, parent),
      isReady_(card.status == AiProductCalculationStatus::ready)
{
    setElementKey(this, u"ai-product-calculation-"_s + card.draftId);
    setAccessibleName(
        isReady_ ? u"Предварительный расчёт Rivton Core готов"_s : u"Предварительный расчёт Rivton Core неполный"_s);
    auto* column = columnIn(this, 12);
    addHead(card.status);
    addAmount(card.amount);
    addReasons(card);
    column->addWidget(noteLabel(u"Это не КП и не сохранённый заказ. Перед созданием заказа данные будут проверены "
                                u"заново, а действие потребует подтверждения."_s));
    if (card.provenance)
        addProvenance(*card.provenance);
    order_ = new Button({.text = u"Создать заказ"_s, .icon = u"shopping_cart"_s, .kind = ButtonKind::filled});
    setElementKey(order_, u"ai-product-create-order"_s);
    column->addWidget(order_, 0, Qt::AlignRight);
    connect(order_, &Button::clicked, this, &CalculationCardView::orderWanted);
    offerOrder(false);
}

void CalculationCardView::addHead(AiProductCalculationStatus status)
{
    auto* head = new QWidget;
    auto* row = rowIn(head, 10);
    row->addWidget(new IconView(u"calculate"_s, 24, calculationStatusColor(status)));
    auto* texts = addColumn(row, 2, 1);
    texts->addWidget(new ElidedLabel(u"Предварительный расчёт Core"_s, {.weight = Weight::bold, .lines = 0}));
    texts->addWidget(noteLabel(u"Рассчитано текущими правилами Rivton · ничего не сохранено"_s));
    row->addWidget(new CalculationStatusChip(status));
    layout()->addWidget(head);
}

void CalculationCardView::addAmount(const std::optional<AiCalculationAmount>& amount)
{
    auto* box = new Card;
    box->setEdge(&UiColors::outline);
    layout()->addWidget(box);
    if (!amount) {
        setElementKey(box, u"ai-product-calculation-no-amount"_s);
        columnIn(box)->addWidget(paragraphLabel(u"Сумма не показана: Core не подтвердил полный расчёт."_s));
        return;
    }
    setElementKey(box, u"ai-product-calculation-amount"_s);
    auto* parts = new BesideOrBelow(box, {.leastWidth = 300, .gap = 12, .lineGap = 4});
    parts->addWidget(new ElidedLabel(u"Ориентировочная цена изделия"_s, {.weight = Weight::bold, .lines = 0}));
    parts->addWidget(new ElidedLabel(
        formatMoney(amount->totalPrice, 2, 2), {.size = 18, .weight = Weight::bold, .color = &UiColors::main}));
}

void CalculationCardView::addReasons(const AiProductCalculationCard& card)
{
    if (!card.blockers.isEmpty())
        layout()->addWidget(new CalculationNotesBox(u"Что мешает полному расчёту"_s, card.blockers, NoteTone::error));
    if (!card.warnings.isEmpty())
        layout()->addWidget(new CalculationNotesBox(u"Что нужно учесть"_s, card.warnings, NoteTone::attention));
}

void CalculationCardView::addProvenance(const AiCalculationProvenance& provenance)
{
    auto* box = new ExpandableBox(u"Как получен расчёт"_s, u"Текущие данные Core и pricing v2"_s);
    setElementKey(box, u"ai-product-calculation-provenance"_s);
    box->setIcon(u"fact_check"_s);
    box->body()->addWidget(
        paragraphLabel(u"Конфигурация заново собрана из доступного каталога выбранного производства. Цена рассчитана "
                       u"штатным движком Rivton для категории «%1»; версия сборщика: %2."_s.arg(
                           categoryWords(provenance.pricingCategory), provenance.resolvedBuilderVersion)));
    layout()->addWidget(box);
}

void CalculationCardView::offerOrder(bool isOffered, bool isLocked)
{
    order_->setVisible(isReady_ && isOffered);
    order_->setEnabled(!isLocked);
}
