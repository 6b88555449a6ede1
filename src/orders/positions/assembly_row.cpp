#include "orders/positions/assembly_row.h"

#include "core/json.h"
#include "drawing/positions/position_thumbnail.h"
#include "orders/positions/assembly_texts.h"
#include "orders/positions/columns_layout.h"
#include "orders/positions/position_picture.h"
#include "orders/prices/position_price_display.h"
#include "ui/controls/menu.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

void showChevron(IconButton& chevron, bool isExpanded)
{
    chevron.setIcon(isExpanded ? u"expand_less"_s : u"expand_more"_s);
    chevron.setHint(isExpanded ? u"Свернуть"_s : u"Развернуть"_s);
}

void showPrice(PositionPriceDisplay& view, const ShownAssembly& assembly)
{
    if (const AssemblyStatus price = assemblyStatusLine(assembly.group); !price.note.isEmpty())
        view.showNote(price.note, price.color);
    else
        view.show(assembly.price);
}

void showDrawing(
    PositionPicture& picture, const QJsonObject& group, QSize size, ThumbnailConstructionCache& constructions)
{
    picture.showAssembly(parseAssemblyPreviewModules(group, constructions), parseAssemblyPreviewConnections(group),
        textOf(group, u"constructor_preview_data_url"), size);
}

QSize assemblyCardThumbnailBox(const QJsonObject& group, int width)
{
    const QSizeF size = itemSizeOrDefault(group);
    const double ratio = size.width() > 0 && size.height() > 0 ? size.width() / size.height() : 2.4;
    return {width, std::clamp(int(width / ratio), 56, 104)};
}

QString contentsOf(const QJsonObject& group)
{
    QStringList lines;
    for (const QJsonObject& module : objectsOf(listOf(group, u"modules")))
        lines << moduleLabelOf(module);
    for (const QJsonObject& connection : objectsOf(listOf(group, u"connections")))
        lines << connectorLabelOf(connection);
    return lines.join(u'\n');
}

} // namespace

AssemblyTableRow::AssemblyTableRow(ThumbnailConstructionCache& constructions, QWidget* parent)
    : PositionsTableRow(Place::middle, parent), constructions_(constructions),
      chevron_(new IconButton({.icon = u"expand_more"_s, .hint = u"Развернуть"_s, .size = 28})),
      open_(new IconButton({.icon = u"open_in_new"_s, .hint = u"Открыть сборку"_s, .size = 32, .iconSize = 18})),
      number_(new ElidedLabel({}, {.weight = Weight::bold})), sizes_(new ElidedLabel),
      parts_(new ElidedLabel({}, {.size = 13})), quantity_(new ElidedLabel({}, {.size = 13, .weight = Weight::bold})),
      picture_(new PositionPicture), price_(new PositionPriceDisplay)
{
    auto* number = withGap(new QHBoxLayout, 2);
    number->addWidget(chevron_);
    number->addWidget(number_, 1);
    cells()->addCell(number);
    picture_->setContentsMargins(0, 0, PositionColumns::pictureGap, 0);
    cells()->addCell(picture_, Qt::AlignLeft);
    cells()->addCell(new ElidedLabel(u"Сборная"_s, {.weight = Weight::bold}));
    cells()->addCell(sizes_);
    cells()->addCell(parts_);
    quantity_->setContentsMargins(PositionColumns::quantityIndent + 6, 0, 0, 0);
    cells()->addCell(quantity_);
    cells()->addCell(price_);
    cells()->addCell(open_, Qt::AlignRight);
}

void AssemblyTableRow::show(const ShownAssembly& assembly)
{
    const bool isSameDrawing = shown_ && shown_->group == assembly.group && shown_->picture == assembly.picture;
    const bool isSame = isSameDrawing && shown_ == assembly;
    shown_ = assembly;
    if (isSame)
        return;
    if (!isSameDrawing)
        showDrawing(*picture_, assembly.group, assembly.picture, constructions_);
    showChevron(*chevron_, assembly.isExpanded);
    number_->setText(QString::number(assembly.displayNumber));
    sizes_->setText(assemblySizesText(assembly.group) + u" мм"_s);
    parts_->setText(assemblyPartsText(assembly.group));
    quantity_->setText(assembly.quantity);
    quantity_->setColor(assembly.hasMixedQuantities ? &UiColors::error : &UiColors::text);
    showPrice(*price_, assembly);
    setAccessibleName(u"Открыть сборную позицию "_s + assemblyTitle(assembly.group, assembly.displayNumber));
    setAccessibleDescription(QStringList{sizes_->text(), assembly.quantity, price_->text()}.join(u", "_s));
}

AssemblyCard::AssemblyCard(ThumbnailConstructionCache& constructions, QWidget* parent)
    : Card({.isClickable = true}, parent), constructions_(constructions),
      chevron_(new IconButton({.icon = u"expand_more"_s, .hint = u"Развернуть"_s, .size = 32})),
      menu_(new MenuButton(u"Действия со сборной позицией"_s, 32)),
      title_(new ElidedLabel({}, {.weight = Weight::bold})), summary_(new ElidedLabel({}, {.size = 12, .lines = 2})),
      contents_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText, .lines = 0})),
      picture_(new PositionPicture), price_(new PositionPriceDisplay(Qt::AlignLeft))
{
    auto* column = columnIn(this, 6);
    auto* head = addRow(column, 4);
    head->addWidget(title_, 1);
    head->addWidget(chevron_);
    head->addWidget(menu_);
    column->addWidget(picture_);
    for (QWidget* part : std::initializer_list<QWidget*>{summary_, price_, contents_})
        column->addWidget(part);
}

void AssemblyCard::show(const ShownAssembly& assembly)
{
    const bool isSameDrawing = shown_ && shown_->group == assembly.group;
    const bool isSame = isSameDrawing && shown_ == assembly;
    shown_ = assembly;
    if (isSame)
        return;
    if (!isSameDrawing)
        showPicture();
    const QString title = assemblyTitle(assembly.group, assembly.displayNumber);
    showChevron(*chevron_, assembly.isExpanded);
    menu_->setVisible(!assembly.isReadOnly);
    title_->setText(title);
    summary_->setText(assemblySizesText(assembly.group) + u" мм · "_s + assembly.quantity + u" · "_s
        + assemblyPartsText(assembly.group));
    showPrice(*price_, assembly);
    contents_->setText(contentsOf(assembly.group));
    contents_->setVisible(assembly.isExpanded);
    setAccessibleName(u"Открыть сборную позицию "_s + title);
    setAccessibleDescription(summary_->text() + u", "_s + price_->text());
}

void AssemblyCard::showPicture()
{
    const QSize box = assemblyCardThumbnailBox(shown_->group, contentsRect().width());
    showDrawing(*picture_, shown_->group, box, constructions_);
}

void AssemblyCard::resizeEvent(QResizeEvent* event)
{
    Card::resizeEvent(event);
    if (shown_ && picture_->sizeHint().width() != contentsRect().width())
        showPicture();
}
