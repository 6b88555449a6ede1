#include "documents/print_dialog/offer_position_choice.h"

#include "core/text.h"
#include "documents/print_dialog/edited_document.h"
#include "ui/controls/segmented_choice.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"

using namespace Qt::StringLiterals;

namespace {

QString offerPositionLabel(const QJsonObject& item)
{
    for (const QStringView key : {u"position_display_label", u"position_label"})
        if (const auto label = trimmedOrNull(item, key))
            return *label;
    const auto number = parseInteger(item.value("position_number"_L1));
    return number ? u"Позиция %1"_s.arg(*number) : u"Позиция"_s;
}

QString offerPositionDetail(const QJsonObject& item)
{
    QStringList parts;
    const QJsonValue width = item.value("width_mm"_L1);
    const QJsonValue height = item.value("height_mm"_L1);
    if (width.isDouble() && height.isDouble())
        parts << formatNumber(width.toDouble(), 0, 0, false) + u" × "_s + formatNumber(height.toDouble(), 0, 0, false)
                + u" мм"_s;
    if (const QString system = trimmedTextOf(item, u"profile_system_name"); !system.isEmpty())
        parts << system;
    return parts.join(u" · "_s);
}

} // namespace

OfferPositionChoice::OfferPositionChoice(EditedDocument& document, QWidget* parent)
    : QWidget(parent), document_(document),
      scope_(new SegmentedChoice({{.key = u"order"_s, .text = u"Весь заказ"_s, .icon = u"list_alt"_s},
          {.key = u"selected_items"_s, .text = u"Выбранные"_s, .icon = u"checklist"_s}})),
      summary_(noteLabel({})),
      positions_(new DataTable(
          {.columns = {{}}, .rowHeight = 48, .headerHeight = 0, .mostRowsHeight = 220, .isClickable = true}))
{
    setElementKey(positions_, u"offer-positions"_s);
    QVBoxLayout* column = columnIn(this, 8);
    QHBoxLayout* head = addRow(column, 12);
    head->addWidget(headingLabel(u"Состав КП"_s), 1);
    head->addWidget(scope_);
    column->addWidget(summary_);
    column->addWidget(positions_);
    connect(scope_, &SegmentedChoice::chosen, &document, &EditedDocument::changePrintScope);
    connect(positions_, &DataTable::marked, &document,
        [&document](const QString& id, int, bool isOn) { document.toggleOfferPosition(id, isOn); });
    // By its words, and with the space bar.
    connect(positions_, &DataTable::rowPressed, this, [this](const QString& id) {
        if (scope_->isEnabled())
            document_.toggleOfferPosition(id, !document_.isInOffer(id));
    });
}

void OfferPositionChoice::refresh(bool isHeld)
{
    const int all = int(document_.allOrderItemIds().size());
    scope_->setCurrent(document_.options().scope);
    scope_->setEnabled(!isHeld);
    summary_->setText(document_.request().isWholeOrder()
            ? u"В КП попадут все позиции заказа: %1 из %1."_s.arg(all)
            : u"В КП попадут отмеченные позиции: %1 из %2."_s.arg(document_.selectedCount()).arg(all));
    const auto idOf = [](const QJsonObject& item) { return trimmedTextOf(item, u"id"); };
    positions_->show(tableRowsOf(document_.args().items, idOf, [this, idOf, isHeld](const QJsonObject& item) {
        return TableRow{.cells = {{.text = offerPositionLabel(item),
                            .detail = offerPositionDetail(item),
                            .mark = TableMark::tick,
                            .isMarked = document_.isInOffer(idOf(item)),
                            .isMarkEnabled = !isHeld}}};
    }));
}
