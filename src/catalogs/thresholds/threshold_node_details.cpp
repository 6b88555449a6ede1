#include "catalogs/thresholds/threshold_node_details.h"

#include "catalogs/thresholds/threshold_colors.h"
#include "catalogs/thresholds/threshold_texts.h"
#include "core/text.h"
#include "ui/controls/button.h"
#include "ui/controls/card.h"
#include "ui/dialogs/toast.h"
#include "ui/display/elided_label.h"
#include "ui/display/labeled_value.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/open_url.h"
#include "ui/overlays/hint.h"

#include <QUrl>

using namespace Qt::StringLiterals;

ThresholdNodeDetails::ThresholdNodeDetails()
    : missing_(new ElidedLabel(
        u"Для этой рамы ещё не выбран порог и способ соединения."_s, {.color = &UiColors::secondaryText, .lines = 0})),
      box_(new Card({.padding = 0, .isTinted = true})), review_(new StatusChip),
      testPrice_(new StatusChip(
          {.text = u"Тестовая цена порога 999 ₽/м"_s, .color = thresholdUnsaved, .isPill = true})),
      evidence_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0})),
      source_(new Button({.text = u"Открыть источник"_s, .icon = u"open_in_new"_s, .kind = ButtonKind::text}))
{
    constexpr int factWidth = 216;
    auto* column = columnIn(this, 0);
    column->addWidget(missing_);
    column->addWidget(box_);
    auto* inside = columnIn(box_, 4);
    auto* texts = addColumn(inside, 10);
    texts->setContentsMargins(12, 12, 12, 0);
    auto* list = new FlowLayout(nullptr, {.gap = 18, .lineGap = 10, .alignment = Qt::AlignLeft | Qt::AlignTop});
    texts->addLayout(list);
    auto* chips = new FlowLayout;
    texts->addLayout(chips);
    for (const ThresholdFact& fact : thresholdNodeFacts({}, {})) {
        auto* value = new LabeledValue(fact.label);
        value->setFixedWidth(factWidth);
        value->setLines(0);
        list->addWidget(value);
        facts_.append(value);
    }
    chips->addWidget(review_);
    chips->addWidget(testPrice_);
    setHint(testPrice_,
        u"999 ₽/м "
        u"сохранено в Финансах как тестовый маркер только для погонного метра порога. Цены соединителей за штуку "
        u"настраиваются отдельно."_s);
    texts->addWidget(evidence_);
    inside->addWidget(source_, 0, Qt::AlignLeft); // its pictogram stands under the texts
    connect(source_, &Button::clicked, this, &ThresholdNodeDetails::openCatalogSourceLink);
}

void ThresholdNodeDetails::refresh(const ThresholdRuleFacts& facts, ThresholdPricing pricing)
{
    missing_->setVisible(facts.selected.isEmpty());
    box_->setVisible(!facts.selected.isEmpty());
    const QList<ThresholdFact> list = thresholdNodeFacts(facts, pricing);
    for (qsizetype i = 0; i < list.size(); ++i) {
        facts_[i]->setValue(list[i].value);
        facts_[i]->setVisible(!list[i].value.isEmpty());
    }
    if (isThresholdVariantConfirmed(facts.selected))
        review_->set({.text = u"Вариант подтверждён"_s, .color = thresholdReady, .isPill = true});
    else
        review_->set({.text = thresholdVariantStatusLabel(facts.selected), .isPill = true, .role = &UiColors::error});
    testPrice_->setVisible(hasThresholdTestPrice(facts, pricing));
    evidence_->setText(trimmedTextOf(facts.selected, u"evidence_note"));
    evidence_->setVisible(!evidence_->text().isEmpty());
    sourceUrl_ = trimmedTextOf(facts.selected, u"source_url");
    source_->setVisible(!sourceUrl_.isEmpty());
    box_->layout()->setContentsMargins(0, 0, 0, sourceUrl_.isEmpty() ? 12 : 4);
    setElementKey(source_, u"aluminum-threshold-source-"_s + textOf(facts.selected, u"id"));
}

void ThresholdNodeDetails::openCatalogSourceLink()
{
    const auto url = tryParseUri(sourceUrl_);
    if (!url || (url->scheme() != "http"_L1 && url->scheme() != "https"_L1)) // QUrl writes schemes in lower case
        showTopToast(*this, u"В каталоге указан некорректный адрес источника."_s, {.type = TopToastType::error});
    else if (!openUrlExternally(*url))
        showTopToast(*this, u"Не удалось открыть источник."_s, {.type = TopToastType::error});
}
