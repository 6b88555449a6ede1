#include "orders/materials/additional_materials_view.h"

#include "core/text.h"
#include "orders/materials/material_rows.h"
#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/hairline.h"
#include "ui/display/picture_view.h"
#include "ui/display/pictures.h"
#include "ui/display/section_heading.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/lists/list_row.h"
#include "ui/pages/back_button.h"

#include <QNetworkReply>
#include <QScrollArea>

using namespace Qt::StringLiterals;

namespace {

QString sizeText(std::optional<double> width, std::optional<double> height)
{
    if (!width || !height)
        return u"не рассчитан"_s;
    return formatMillimetres(*width) + u" × "_s + formatMillimetres(*height) + u" мм"_s;
}

QScrollArea* scrollArea()
{
    auto* area = new QScrollArea;
    area->setFrameShape(QFrame::NoFrame);
    area->setWidgetResizable(true);
    area->setFocusPolicy(Qt::NoFocus);
    area->viewport()->setAutoFillBackground(false);
    return area;
}

} // namespace

AdditionalMaterialsView::AdditionalMaterialsView(QUrl server, QWidget* parent)
    : QWidget(parent), server_(std::move(server)), chosenKey_(additionalMaterialsCategories().first().key)
{
    auto* column = columnIn(this, 0);
    column->addWidget(buildPosition());
    column->addWidget(new Hairline);
    auto* row = addRow(column, 0, 1);
    row->addWidget(categories_ = buildCategories());
    row->addWidget(line_ = new Hairline(Qt::Vertical));
    row->addWidget(contentsSide_ = buildContents(), 1);
}

QWidget* AdditionalMaterialsView::buildPosition()
{
    auto* card = new QWidget;
    auto* row = rowIn(card, 16, {24, 4, 24, 16});
    picture_ = new PictureView({.size = {76, 76}, .radius = 8, .icon = u"window"_s});
    row->addWidget(picture_);
    auto* texts = addColumn(row, 2, 1);
    title_ = headingLabel({});
    system_ = new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText});
    frame_ = new ElidedLabel({}, {.size = 12});
    mounting_ = new ElidedLabel({}, {.size = 12});
    for (ElidedLabel* text : {title_, system_, frame_, mounting_})
        texts->addWidget(text);
    return card;
}

QWidget* AdditionalMaterialsView::buildCategories()
{
    auto* area = scrollArea();
    auto* list = new QWidget;
    auto* column = columnIn(list, 4, {12, 12, 12, 12});
    const auto addHeading = [column](const QString& text, const TextLook& look) {
        auto* heading = new ElidedLabel(text, look);
        heading->setContentsMargins(12, 8, 12, 4); // above the texts of the rows
        column->addWidget(heading);
    };
    const TextLook section{.size = 12, .weight = Weight::medium, .color = &UiColors::secondaryText};
    addHeading(u"Группы материалов"_s, {.weight = Weight::bold});
    addHeading(u"Из конструкции"_s, section);
    column->addWidget(fromConstruction_ = new KeyedRows({.gap = 2}));
    addHeading(u"Добавляется вручную"_s, section);
    column->addWidget(addedByHand_ = new KeyedRows({.gap = 2}));
    column->addStretch(1);
    area->setWidget(list);
    list->setAutoFillBackground(false);
    return area;
}

QWidget* AdditionalMaterialsView::buildContents()
{
    auto* side = new QWidget;
    auto* column = columnIn(side, 0);
    auto* head = withGap(new QHBoxLayout, 8, {24, 16, 24, 12});
    column->addLayout(head);
    back_ = new BackButton(u"Назад к категориям"_s);
    heading_ = new SectionHeading({}, {});
    edit_ = new Button({.text = u"Изменить в конструкторе"_s, .icon = u"edit"_s, .kind = ButtonKind::outlined});
    head->addWidget(back_);
    head->addWidget(heading_, 1);
    head->addWidget(edit_);
    column->addWidget(new Hairline);
    column->addWidget(contents_ = scrollArea(), 1);
    connect(edit_, &Button::clicked, this, &AdditionalMaterialsView::editWanted);
    connect(back_, &IconButton::clicked, this, [this] {
        showsContents_ = false;
        refresh();
    });
    return side;
}

void AdditionalMaterialsView::show(const AdditionalMaterialsSummary& summary)
{
    summary_ = summary;
    const AdditionalMaterialsPosition& position = summary.position;
    const bool saysPosition = position.label.toLower().startsWith(u"позиция"_s);
    title_->setText(saysPosition ? position.label : u"Позиция "_s + position.label);
    system_->setText(position.profileSystemLabel);
    frame_->setText(u"Рама: "_s + sizeText(position.frameWidthMm, position.frameHeightMm));
    mounting_->setText(u"Монтажный габарит: "_s + sizeText(position.mountingWidthMm, position.mountingHeightMm));
    showPicture(position.previewUrl);
    refresh();
}

void AdditionalMaterialsView::showPicture(const QString& url)
{
    if (url.startsWith(u"data:image/"_s))
        return picture_->setBytes(bytesOfDataUrl(url));
    picture_->setBytes({});
    const QUrl address(url);
    const auto origin = [](const QUrl& of) {
        return of.adjusted(QUrl::RemovePath | QUrl::RemoveQuery | QUrl::RemoveFragment);
    };
    if (origin(address) != origin(server_)) // whoever stored the address would learn who opens the order, and when
        return;
    QNetworkRequest request(address);
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::SameOriginRedirectPolicy);
    QNetworkReply* reply = network_.get(request);
    connect(reply, &QNetworkReply::finished, this, [this, reply] {
        picture_->setBytes(reply->readAll()); // what is no picture leaves the symbol
        reply->deleteLater();
    });
}

void AdditionalMaterialsView::choose(const QString& key)
{
    chosenKey_ = key;
    showsContents_ = true;
    refresh();
}

void AdditionalMaterialsView::refresh()
{
    const QList<AdditionalMaterialsCategory> categories = visibleCategories(summary_);
    const auto chosen = std::ranges::find(categories, chosenKey_, &AdditionalMaterialsCategory::key);
    const AdditionalMaterialsCategory& category = chosen == categories.end() ? categories.first() : *chosen;
    chosenKey_ = category.key;
    for (KeyedRows* rows : {fromConstruction_, addedByHand_}) {
        QList<AdditionalMaterialsCategory> own = categories;
        own.removeIf([&](const auto& one) { return one.isFromConstruction != (rows == fromConstruction_); });
        showCategories(*rows, own);
    }
    heading_->setTitle(category.label);
    heading_->setSubtitle(category.isFromConstruction ? u"Формируется автоматически из конструкции"_s
                                                      : u"Материалы, которые добавляются к позиции отдельно"_s);
    edit_->setVisible(category.key == "additional_profiles"_L1);
    contents_->setWidget(materialsContents(summary_, category));
    contents_->widget()->setAutoFillBackground(false);
    arrange();
}

void AdditionalMaterialsView::showCategories(KeyedRows& rows, const QList<AdditionalMaterialsCategory>& categories)
{
    rows.show(rowsOf(
        categories, &AdditionalMaterialsCategory::key,
        [this](const AdditionalMaterialsCategory& category) {
            auto* row = new ListRow;
            connect(row, &ListRow::clicked, this, [this, key = category.key] { choose(key); });
            return row;
        },
        [this](ListRow* row, const AdditionalMaterialsCategory& category) {
            const AdditionalMaterialsGroup* group = summary_.group(category.key);
            const qsizetype count = group ? group->items.size() : 0;
            const bool isMissing = !group && category.key != "additional_profiles"_L1;
            row->set({.title = category.label,
                .detail = isMissing ? u"Не подключено"_s : QString(),
                .icon = category.icon,
                .value = count ? QString::number(count) : QString(),
                .hasChevron = count == 0,
                .isChosen = category.key == chosenKey_});
        }));
}

void AdditionalMaterialsView::arrange()
{
    constexpr int leastWide = 920, categoriesWidth = 292;
    const bool isNarrow = width() < leastWide;
    categories_->setVisible(!isNarrow || !showsContents_);
    categories_->setFixedWidth(isNarrow ? width() : categoriesWidth);
    line_->setVisible(!isNarrow);
    contentsSide_->setVisible(!isNarrow || showsContents_);
    back_->setVisible(isNarrow);
}

void AdditionalMaterialsView::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    arrange();
}
